/*
 * Keeps an entity's pending orders and carries them through messages. A message holds the version,
 * a count, and for each order its code, argument length and arguments, the first four being one
 * byte each. The list owns its records until they are removed, swapped out or returned to the
 * pool.
 */
#include "battle/entities/CActionList.h"

#include "battle/entities/CAction.h"
#include "netstate/ZMessageBuffer.h"

#include <algorithm>

namespace {

constexpr uint8_t LastVersion = 250;

// None for an order that makes no sense, and when the pool is empty.
CAction* ReadAction(ZNetworkLayer::ZMessageBuffer& ms) {
    const auto opCode = static_cast<VORN::EAction>(ms.Read<uint8_t>());
    const auto length = ms.Read<uint8_t>();
    // Checked before the buffer is used: a longer length would reach past its end. The comparison
    // of the code relies on SKILL_UNSPAWN being the last enumerator.
    if (length > CAction::MaxArguments || opCode > VORN::EAction::SKILL_UNSPAWN) return nullptr;
    std::array<uint8_t, CAction::MaxArguments> buffer;
    const std::span arguments = std::span(buffer).first(length);
    ms.ReadBytes(arguments);
    // A record is taken only after the bytes have arrived, so a message that is cut short costs
    // none here.
    CAction* action = ms.Ok() ? CAction::Create(opCode) : nullptr;
    if (action) action->SetArgs(arguments);
    return action;
}

}  // namespace

void CActionList::AddCommand(CAction* cmd) {
    if (!cmd) return;
    // 249 becomes 250, and 250 becomes 0. Readers must therefore compare versions for being
    // different, not for being greater.
    Version = Version < LastVersion ? static_cast<uint8_t>(Version + 1) : 0;
    Commands.push_back(cmd);
}

void CActionList::RemoveCommand(CAction* cmd) {
    const auto found = std::find(Commands.begin(), Commands.end(), cmd);
    if (found != Commands.end()) Commands.erase(found);
}

void CActionList::Clear() {
    for (CAction* command : Commands) CAction::Return(command);
    Commands.clear();
}

void CActionList::Serialize(ZNetworkLayer::ZMessageBuffer& ms) const {
    // The count travels in one byte, so of 300 orders the first 255 are written.
    const size_t count = std::min<size_t>(Commands.size(), UINT8_MAX);
    ms.Write(Version);
    ms.Write(static_cast<uint8_t>(count));
    for (const CAction* command : std::span(Commands).first(count)) {
        ms.Write(static_cast<uint8_t>(command->OpCode));
        ms.Write(command->DataLength());
        ms.WriteBytes(command->Args().first(command->DataLength()));
    }
}

bool CActionList::Deserialize(ZNetworkLayer::ZMessageBuffer& ms) {
    const auto version = ms.Read<uint8_t>();
    const auto count = ms.Read<uint8_t>();
    std::vector<CAction*> received;
    while (received.size() < count) {
        CAction* action = ReadAction(ms);
        if (!action) break;
        received.push_back(action);
    }
    // A count of 0 is complete too and empties the list.
    const bool complete = ms.Ok() && received.size() == count;
    if (complete) {
        Version = version;
        Commands.swap(received);
    }
    // Either the orders that were replaced, or those of a message that is refused.
    for (CAction* action : received) CAction::Return(action);
    return complete;
}
