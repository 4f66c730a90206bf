#pragma once

#include "core/Value.h"

#include <cstdint>

namespace ZNetworkLayer {

class ZMessageBuffer;

// Knows how to send the types that object states don't know themselves.
class ZExternalFunction {
public:
    virtual bool IsExternalTypeSupport(ValueType type) const = 0;
    virtual void WriteExternalType(ZMessageBuffer& message, const Value& value) const = 0;
    // None for a code that it does not know. An object is filled in place, so it is read twice: first without
    // a current value, only to see whether the message is sound, then with the object to fill.
    virtual Value ReadExternalType(ZMessageBuffer& message, uint8_t code, const Value& current) const = 0;
    // 255 for a type that is not supported.
    virtual uint8_t MappingExternalType(ValueType type) const = 0;

protected:
    ~ZExternalFunction() = default;
};

}  // namespace ZNetworkLayer
