/*
 * Runs the clock of a lock-step match and decides when a turn may be played. Actions wait in a
 * ring of turn slots; at each interval the filled slots of coming turns go to the players who
 * don't know them yet, and the current turn is due. It is played as soon as the players in the
 * match are ready for it, then its slot is emptied and the next turn becomes current. The list of
 * players follows the room's OnUserListChange event.
 */
#include "realtime/server/LockStepManager.h"

#include "realtime/network/RoomTypes.h"
#include "realtime/network/ZAction.h"
#include "realtime/server/GameRoomCompoment.h"
#include "realtime/server/ZBaseGameServer.h"

namespace ZNetworkLayer {

LockStepManager::LockStepManager(ZBaseGameServer& server, GameRoomCompoment& room) : m_Server(server) {
    room.OnUserListChange.Add(this, &LockStepManager::TakeUsers);
}

// Known players keep the head turn they have reached. A newcomer starts at the current turn, so he
// does not hold up that one, but he must know the next before it can be played.
void LockStepManager::TakeUsers(const std::vector<ZUser>& users) {
    std::erase_if(m_LockstepUser, [&](const LockStepUser& known) {
        return std::ranges::none_of(users,
                                    [&](const ZUser& user) { return user->ID() == known.ConnectionID(); });
    });
    for (const ZUser& user : users) {
        if (!GetUserWithConnectionID(user->ID())) m_LockstepUser.emplace_back(user->ID(), m_CurrentTurn);
    }
}

// The pointer leads into the vector, so it must not be kept past the next change of the user list.
LockStepManager::LockStepUser* LockStepManager::GetUserWithConnectionID(std::string_view connectionID) {
    const auto user = std::ranges::find(m_LockstepUser, connectionID, &LockStepUser::ConnectionID);
    return user == m_LockstepUser.end() ? nullptr : &*user;
}

void LockStepManager::Update(float dt) {
    m_Timer += dt;
    // The interval is 1000 / 15 = 66 ms, and time beyond it is dropped: with steps of 16 ms a turn
    // falls due after 80.
    if (m_Timer > static_cast<float>(GetGameLogicInterval())) {
        m_Timer = 0;
        m_ExcuteTurn = true;
        _SendTurnAction();
    }
    // A turn that is due but not ready stays due, so it is tried again at each Update and not just
    // at the next interval.
    if (!m_ExcuteTurn || !CanExcute(m_CurrentTurn)) return;
    _SendTurnExcute(m_CurrentTurn);
    // Must come before the increment. With five slots, the one of turn 7 serves turn 12 as soon as
    // turn 8 is current.
    SlotFor(m_CurrentTurn)->Clear();
    ++m_CurrentTurn;
    m_ExcuteTurn = false;
}

bool LockStepManager::CanExcute(int turn) const {
    return turn < TURN_AHEAD || std::ranges::all_of(m_LockstepUser, [=](const LockStepUser& user) {
               return user.IsReadyForTurn(turn);
           });
}

TurnInfo* LockStepManager::SlotFor(int turn) {
    // Counted in 64 bits, so that an extreme turn number cannot overflow. At current turn 7, turn
    // 9 gets slot 9 % 5 = 4. Turn 20 is 13 ahead, which is cut to 5 and gives 12 % 5 = 2, the slot
    // of turn 7 itself: that one is no longer sent and is emptied when played.
    const int64_t ahead = int64_t{turn} - m_CurrentTurn;
    if (ahead < 0) return nullptr;
    return &m_ListTurn[(m_CurrentTurn + std::min<int64_t>(ahead, MAX_CACHE_TURN)) % MAX_CACHE_TURN];
}

void LockStepManager::AddTurnAction(int turn, ZAction* action) {
    TurnInfo* const slot = SlotFor(turn);
    slot ? slot->AddTurnAction(action) : ZActionPool::Destroy(action);
}

void LockStepManager::ReplaceTurnAction(int turn, ZAction* action, int16_t type) {
    TurnInfo* const slot = SlotFor(turn);
    slot ? slot->ReplaceTurnAction(action, type) : ZActionPool::Destroy(action);
}

void LockStepManager::_SendTurnAction() {
    for (int turn = m_CurrentTurn + 1; turn < m_CurrentTurn + MAX_CACHE_TURN; ++turn) {
        const TurnInfo& slot = *SlotFor(turn);
        if (slot.Count() == 0) continue;
        std::vector<ZConnection> receivers;
        for (const LockStepUser& user : m_LockstepUser) {
            const ZConnection connection = m_Server.GetConnectionByID(user.ConnectionID());
            // A turn is sent again at each interval until the player's head turn reaches it.
            if (connection && !user.IsReadyForTurn(turn)) receivers.push_back(connection);
        }
        ZMessageBuffer message = CreateMessage(ZLockStepMessageHeader::TurnInfo);
        message.Write(static_cast<int32_t>(turn));
        slot.Serialize(message);
        m_Server.SendMessageToListConnection(receivers, message, MessageChannel::Room);
    }
}

void LockStepManager::_SendTurnExcute(int turn) {
    ZMessageBuffer message = CreateMessage(ZLockStepMessageHeader::TurnExecute);
    message.Write(static_cast<int32_t>(turn));
    m_Server.SendMessageToAll(message, MessageChannel::Room);
}

}  // namespace ZNetworkLayer
