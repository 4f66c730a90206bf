#pragma once

#include "battle/entities/BattleTypes.h"
#include "match/replay/RCommand.h"
#include "netstate/ZMessageBuffer.h"

#include <array>
#include <deque>

class HostMode;

// A real-time battle on its host. It moves by turns, plays the orders of both players, and tells what their
// devices are to show. The program has room for one, and the game must be registered.
class HostedBattle {
public:
    static constexpr int StepsInTurn = 4;
    static constexpr float StepSeconds = 0.025f, TurnSeconds = StepsInTurn * StepSeconds;

    // What a player may ask for: so many lists in a turn, and so many commands in a list.
    static constexpr size_t ListsInTurn = 2, LongestList = 16;

    // The match as ZMultiMatchInfo reads it, with its seed under "_s".
    HostedBattle(const boost::json::value& match, int nodeID);
    HostedBattle(const HostedBattle&) = delete;
    ~HostedBattle();

    // One step of the loading.
    void Load();
    bool IsLoaded() const;
    // A side that nobody plays casts by itself.
    void LeaveToItself(VORN::ETeam team);
    // Both players have loaded.
    void Begin();

    // The message of a player behind its header. False when it cannot be read. Orders for the other side
    // come to nothing.
    bool TakeOrders(VORN::ETeam team, ZNetworkLayer::ZMessageBuffer& message);
    void PlayTurn();
    uint32_t Turn() const { return mTurn; }
    void GiveUp(VORN::ETeam team);
    // Neutral after a draw. None while they fight.
    std::optional<VORN::ETeam> Winner() const;

    // All that has happened since the last time.
    std::span<const CReplayManager::RCommand> TakeNews();

private:
    HostMode& Mode() const;
    void PlayOrders();
    void Advance();

    uint32_t mTurn = 0;
    std::array<std::deque<ZNetworkLayer::ZMessageBuffer>, 2> mOrders;  // by team
    size_t mTold = 0;                                                  // of the recording
};
