#pragma once

#include <cstdint>
#include <string>
#include <vector>

class CAction;
namespace ZNetworkLayer {
class ZMessageBuffer;
}

// The orders that an entity has not carried out yet. Its version tells that there are new ones.
class CActionList {
public:
    CActionList() = default;
    CActionList(const CActionList&) = delete;
    CActionList& operator=(const CActionList&) = delete;
    ~CActionList() { Clear(); }

    // Counts from 0 to 250 and starts again.
    uint8_t Version = 0;
    std::vector<CAction*> Commands;

    void AddCommand(CAction* cmd);
    // Does not return it to the pool.
    void RemoveCommand(CAction* cmd);
    CAction* GetLastCommand() const { return Commands.empty() ? nullptr : Commands.back(); }
    // Returns all records to the pool.
    void Clear();

    void Serialize(ZNetworkLayer::ZMessageBuffer& ms) const;
    // A message that makes no sense changes nothing, and the answer is false.
    bool Deserialize(ZNetworkLayer::ZMessageBuffer& ms);
    std::string ToString() const { return std::to_string(Version); }
};
