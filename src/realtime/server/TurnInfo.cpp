/*
 * Holds the actions of one turn and owns them: whatever is dropped, replaced or cleared goes back
 * to ZActionPool. On the wire a turn is a count byte followed by the actions in order.
 */
#include "realtime/server/TurnInfo.h"

#include "netstate/ZMessageBuffer.h"
#include "realtime/network/ZAction.h"

#include <algorithm>
#include <utility>

namespace ZNetworkLayer {

void TurnInfo::AddTurnAction(ZAction* action) {
    // With 256 actions the count byte would wrap to 0, and the reader would miss them all.
    if (m_TurnAction.size() == MaxActions) return ZActionPool::Destroy(action);
    m_TurnAction.push_back(action);
}

void TurnInfo::ReplaceTurnAction(ZAction* action, int16_t type) {
    const auto old = std::ranges::find(m_TurnAction, type, &ZAction::Type);
    if (old == m_TurnAction.end()) return AddTurnAction(action);
    // The new action takes over the old one's position, so the order stays. This works in a full
    // turn too, as the count does not change.
    ZActionPool::Destroy(std::exchange(*old, action));
}

void TurnInfo::Clear() {
    for (const ZAction* action : m_TurnAction) ZActionPool::Destroy(action);
    m_TurnAction.clear();
}

void TurnInfo::Serialize(ZMessageBuffer& message) const {
    message.Write(static_cast<uint8_t>(Count()));
    for (const ZAction* action : m_TurnAction) action->Serialize(message);
}

bool TurnInfo::Deserialize(ZMessageBuffer& message) {
    Clear();
    for (int left = message.Read<uint8_t>(); left > 0; --left) {
        ZAction* const action = ZActionPool::Create();
        // Stored before it is read, so that Clear also returns a half-read action to the pool.
        if (action) m_TurnAction.push_back(action);
        if (!action || !action->DeSerialize(message)) {
            Clear();
            return false;
        }
    }
    return message.Ok();
}

}  // namespace ZNetworkLayer
