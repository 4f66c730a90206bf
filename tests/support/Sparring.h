#pragma once

#include "engine/scene/Component.h"
#include "match/replay/RCommand.h"
#include "support/RoomGuest.h"

#include <chrono>

// The other player of a real-time match. He has no game, but does all that the room asks of him.
class SparringPartner {
public:
    // Picks these heroes and is ready.
    void Join(int port, std::string_view heroes = "h5,h6,h4");
    void Leave() { mGuest.Leave(); }
    RoomGuest& Guest() { return mGuest; }
    // The room's word on who has won, or none yet.
    std::optional<int> Winner() const;
    // As the room has told him, by UDID.
    std::map<uint16_t, int> health;
    void Update();

private:
    void Watch(ZNetworkLayer::ZMessageBuffer& message);
    void Look(const CReplayManager::RCommand& command);

    RoomGuest mGuest;
    std::string mHeroes;
    bool mIsReady = false;
};

// Real time passes in each frame of the player's game, and his partner has a turn. Rooms are programs of
// their own, for which a game that runs as fast as it can would not wait.
class Surroundings : public engine::Component {
public:
    static Surroundings* Begin();

    std::chrono::microseconds pause{1000};
    SparringPartner* partner = nullptr;

protected:
    void FrameStep(float seconds) override;
};
