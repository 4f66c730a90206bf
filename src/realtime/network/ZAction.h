#pragma once

#include "core/Value.h"
#include "netstate/ZObjectPool.h"

#include <vector>

namespace ZNetworkLayer {

class ZMessageBuffer;

// Something that a player does in a lock-step match, with arguments that know their types. In a message: the
// type, the count of the arguments, and of each a code for its type and the value.
class ZAction final : public ZPoolableObject {
public:
    explicit ZAction(int16_t type = 0) : Type(type) {}

    // False for what cannot be sent: only whole numbers and texts can, at most 255 of them.
    bool AddArgument(const Value& value);
    uint8_t ArgsCount() const { return static_cast<uint8_t>(Args.size()); }

    void Serialize(ZMessageBuffer& message) const;
    // False when the message makes no sense. What was read before stays.
    bool DeSerialize(ZMessageBuffer& message);

    // For the pool: free again.
    void Reset();

    int16_t Type;
    std::vector<Value> Args;
};

// The only source of actions in a match, so that receiving them allocates nothing.
namespace ZActionPool {

// None when all of them are in use.
ZAction* Create();
void Destroy(const ZAction* action);

}  // namespace ZActionPool

}  // namespace ZNetworkLayer
