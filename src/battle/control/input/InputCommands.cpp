/*
 * Keeps input commands in a fixed pool and carries lists of them to and from network messages. A
 * list holds pointers to pool records: copying a list takes new records, and Clear gives them
 * back. Its version changes with each added command and is taken over unchanged when a list is
 * cloned or read.
 */
#include "battle/control/input/CInputCommand.h"
#include "battle/control/input/CInputCommandList.h"
#include "engine/Log.h"
#include "netstate/ZMessageBuffer.h"

#include <algorithm>
#include <optional>

using VORN::EInputCommand;
using ZNetworkLayer::ZMessageBuffer;

namespace {

constexpr uint8_t LastVersion = 250;

std::array<CInputCommand, CInputCommand::PoolSize> CommandPool;

std::optional<CInputCommand> ReadCommand(ZMessageBuffer& message) {
    CInputCommand command;
    command.OpCode = EInputCommand{message.Read<uint8_t>()};
    std::vector<uint8_t> arguments(message.Read<uint8_t>());
    message.ReadBytes(arguments);
    // The declared length is one byte, so at most 255 bytes are read before it is checked against
    // what a command can hold.
    if (!message.Ok() || arguments.size() > CInputCommand::MaxArguments) return std::nullopt;
    command.SetArgs(arguments);
    return command;
}

}  // namespace

CInputCommand* CInputCommand::Create(uint16_t characterUDID, EInputCommand cmd) {
    const auto record = std::ranges::find_if(CommandPool, &CInputCommand::IsActive);
    if (record == CommandPool.end()) {
        engine::LogError("[CInputCommand] Pool Is Empty !");
        return nullptr;
    }
    record->mIsFree = false;
    record->OpCode = cmd;
    record->CharacterUDID = characterUDID;
    // The record may still carry the arguments of its last use.
    record->SetArgs({});
    return &*record;
}

void CInputCommandList::AddCommand(CInputCommand& cmd) {
    // Runs from 0 to 250 and starts over: 249, 250, 0.
    Version = Version < LastVersion ? static_cast<uint8_t>(Version + 1) : 0;
    Commands.push_back(&cmd);
}

void CInputCommandList::Clear() {
    // The records go back first; once the pointers are cleared they could no longer be reached.
    for (CInputCommand* command : Commands) CInputCommand::Return(*command);
    Commands.clear();
}

// Leaves Version alone, so that copies keep the number of their source. Without a free record the
// list stays as it is and the result is false.
bool CInputCommandList::AppendCopy(const CInputCommand& original) {
    CInputCommand* copy = CInputCommand::Create(original.OpCode);
    if (!copy) return false;
    copy->SetArgs(original.Args().first(original.RealDataLength));
    Commands.push_back(copy);
    return true;
}

void CInputCommandList::CloneData(const CInputCommandList& other) {
    // Clearing would otherwise empty the source before it is copied.
    if (&other == this) return;
    Version = other.Version;
    Clear();
    for (const CInputCommand* command : other.Commands) AppendCopy(*command);
}

// Deserialize reads in this same order, so the two must change together. A command with 3
// arguments takes 5 bytes: code, length and the arguments.
void CInputCommandList::Serialize(ZMessageBuffer& message) const {
    message.Write(Version);
    message.Write(static_cast<uint8_t>(Commands.size()));
    for (const CInputCommand* command : Commands) {
        message.Write(static_cast<uint8_t>(command->OpCode));
        message.Write(command->RealDataLength);
        message.WriteBytes(command->Args().first(command->RealDataLength));
    }
}

bool CInputCommandList::Deserialize(ZMessageBuffer& message) {
    const auto version = message.Read<uint8_t>();
    // Everything is read into local records first, so a message that breaks off leaves the list
    // and its version untouched.
    std::vector<CInputCommand> received(message.Read<uint8_t>());
    for (CInputCommand& command : received) {
        const std::optional<CInputCommand> read = ReadCommand(message);
        if (!read) return false;
        command = *read;
    }
    if (!message.Ok()) return false;

    Version = version;
    Clear();
    return std::ranges::all_of(received,
                               [this](const CInputCommand& command) { return AppendCopy(command); });
}
