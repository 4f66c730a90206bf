#include "battle/entities/CActionList.h"

#include "battle/entities/CAction.h"
#include "netstate/ZMessageBuffer.h"

#include <algorithm>

namespace {

struct ReceivedAction {
    VORN::EAction opCode;
    uint8_t length;
    std::array<uint8_t, CAction::MaxArguments> arguments;
};

bool ReadAction(ZNetworkLayer::ZMessageBuffer& ms, ReceivedAction& action) {
    const auto opCode = ms.Read<uint8_t>();
    action.opCode = static_cast<VORN::EAction>(opCode);
    action.length = ms.Read<uint8_t>();
    if (action.length > CAction::MaxArguments || action.opCode > VORN::EAction::SKILL_UNSPAWN) return false;
    ms.ReadBytes(std::span(action.arguments).first(action.length));
    return ms.Ok();
}

}  // namespace

void CActionList::AddCommand(CAction* cmd) {
    if (!cmd) return;
    Version = Version < 250 ? static_cast<uint8_t>(Version + 1) : 0;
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
    const size_t count = std::min<size_t>(Commands.size(), 255);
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
    ReceivedAction read;
    while (ms.Ok() && received.size() < count && ReadAction(ms, read)) {
        CAction* action = CAction::Create(read.opCode);
        if (!action) break;
        action->SetArgs(std::span(read.arguments).first(read.length));
        received.push_back(action);
    }
    const bool complete = ms.Ok() && received.size() == count;
    if (complete) {
        Version = version;
        Commands.swap(received);
    }
    // Either the orders that were replaced, or those of a message that is refused.
    for (CAction* action : received) CAction::Return(action);
    return complete;
}
