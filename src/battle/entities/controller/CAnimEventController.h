#pragma once

#include "engine/Callback.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string_view>
#include <vector>

class CallBackItem;
class CCharacterController;
struct CAnimStateConfig;

// On a character's model: turns the events of an animation (the blow, the cast, its end) into jobs in battle
// time. They come from the file that has the object's name, never from the animator.
class CAnimEventController final : public engine::Component {
public:
    // An animator that stands still would make a round endless.
    static constexpr float SlowestSpeed = 0.01f;

    // Schedules the events of that state, if it has any. They repeat with its clip, `pause` milliseconds
    // after each round. Whoever entered a state before has to clear it first.
    void EnterState(std::string_view stateName, int pause = 0, engine::Callback<> onCompleteCircle = nullptr,
                    engine::Callback<> onBeginNewCircle = nullptr);
    // Times the scheduled events anew, by the animator's present speed.
    void UpdateEvents(int pause);
    // What has not happened yet never will.
    void ClearEvents();

private:
    struct Timing {
        int total, delay;  // in milliseconds
    };
    struct Scheduled {
        std::shared_ptr<CallBackItem> item;
        float normalizedTime;
    };

    void Created() override;
    void Destroyed() override { ClearEvents(); }
    void LoadStateAnimData();
    void AddEvents(int pause, const engine::Callback<>& onCompleteCircle,
                   const engine::Callback<>& onBeginNewCircle);
    Timing TimingAt(float normalizedTime) const;

    engine::Ref<CCharacterController> mCharacterController;
    std::shared_ptr<std::vector<CAnimStateConfig>> mListStateAnimEvent;  // shared by all of its name
    const CAnimStateConfig* mCurStateAnim = nullptr;
    std::vector<Scheduled> mListCurCallBackItem;
};
