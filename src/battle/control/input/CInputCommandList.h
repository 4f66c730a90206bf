#pragma once

#include "engine/Object.h"

#include <string>
#include <vector>

class CInputCommand;
namespace ZNetworkLayer {
class ZMessageBuffer;
}

// The commands of a team that are not carried out yet. In a message: the version, their count, and of each
// the opcode, the length of its arguments and those.
class CInputCommandList final : public engine::Object {
public:
    CInputCommandList() = default;
    CInputCommandList(const CInputCommandList&) = delete;
    ~CInputCommandList() { Clear(); }

    // Counts the commands that were added, from 0 to 250, and starts again.
    uint8_t Version = 0;
    std::vector<CInputCommand*> Commands;

    void AddCommand(CInputCommand& cmd);
    // Does not return it to the pool.
    void RemoveCommand(const CInputCommand& cmd) { std::erase(Commands, &cmd); }
    CInputCommand* GetLastCommand() const { return Commands.empty() ? nullptr : Commands.back(); }
    // Returns all records to the pool.
    void Clear();
    // Becomes a copy, with records of its own.
    void CloneData(const CInputCommandList& other);

    void Serialize(ZNetworkLayer::ZMessageBuffer& message) const;
    // A message that is cut short, or has arguments that do not fit a record, changes nothing; the answer is
    // false then, and when the pool runs out.
    bool Deserialize(ZNetworkLayer::ZMessageBuffer& message);
    std::string ToString() const { return std::to_string(Version); }

private:
    // Leaves the version alone.
    bool AppendCopy(const CInputCommand& original);
};
