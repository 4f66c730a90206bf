#pragma once

#include "engine/Object.h"
#include "realtime/network/ZUserInfo.h"
#include "realtime/server/TurnInfo.h"

namespace ZNetworkLayer {

class GameRoomCompoment;
class ZBaseGameServer;

// The turns of a lock-step match. It collects what the players do in each, tells everybody of the coming
// ones, and has a turn played once all players know it.
class LockStepManager final : public engine::Object {
public:
    class LockStepUser {
    public:
        LockStepUser(std::string connectionID, int headTurn)
            : m_HeadTurn(headTurn), m_ConnectionID(std::move(connectionID)) {}

        const std::string& ConnectionID() const { return m_ConnectionID; }
        void SetCurrentTurn(int turn) { m_HeadTurn = turn; }
        bool IsReadyForTurn(int turn) const { return m_HeadTurn >= turn; }

    private:
        int m_HeadTurn;  // the newest turn that he knows
        std::string m_ConnectionID;
    };

    static constexpr int TARGET_FPS = 15;
    // The first turns are played without asking.
    static constexpr int TURN_AHEAD = 2;
    static constexpr int MAX_CACHE_TURN = 5;
    // Milliseconds from turn to turn.
    static constexpr int GetGameLogicInterval() { return 1000 / TARGET_FPS; }

    // The server must outlive it.
    LockStepManager(ZBaseGameServer& server, GameRoomCompoment& room);

    // In milliseconds.
    void Update(float dt);

    // The next to be played.
    int GetCurrentTurn() const { return m_CurrentTurn; }
    bool CanExcute(int turn) const;
    // It takes the action. Past turns take none, and one too far ahead is lost.
    void AddTurnAction(int turn, ZAction* action);
    void ReplaceTurnAction(int turn, ZAction* action, int16_t type);
    // None when he is not in the match.
    LockStepUser* GetUserWithConnectionID(std::string_view connectionID);

private:
    void TakeUsers(const std::vector<ZUser>& users);
    // None for a turn that is past.
    TurnInfo* SlotFor(int turn);
    void _SendTurnAction();
    void _SendTurnExcute(int turn);

    ZBaseGameServer& m_Server;
    TurnInfo m_ListTurn[MAX_CACHE_TURN];  // a ring
    std::vector<LockStepUser> m_LockstepUser;
    float m_Timer = 0;
    int m_CurrentTurn = 0;
    bool m_ExcuteTurn = false;
};

}  // namespace ZNetworkLayer
