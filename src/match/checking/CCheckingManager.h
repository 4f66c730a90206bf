#pragma once

#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

class CMatchChecking;

// Runs the checking service in a scene that is made for that, and names the hosts of the replays:
//
//     "Checking": {".CCheckingManager": {"ReplayHosts": ["files.example.net"]}}
//
// Anywhere else it destroys its object at once. No scene of the game has one.
class CCheckingManager final : public engine::Component {
public:
    CCheckingManager();
    ~CCheckingManager() override;
    static void Describe(engine::ClassTable<CCheckingManager>& table);

    // The one that was created last, while it lives.
    static CCheckingManager* Instance();
    // For the checker; none before the start, and when the port could not be had.
    CMatchChecking* Service() const { return mService.get(); }

private:
    void Created() override;
    void Started() override;
    void FrameStep(float seconds) override;

    uint16_t mPort = 13578;
    std::string mAddress;  // at which it listens
    std::vector<std::string> mReplayHosts;
    std::unique_ptr<CMatchChecking> mService;
};
