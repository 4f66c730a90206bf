/*
 * Decides which value types a state can carry and moves single values into and out of a message.
 * Whole numbers, text, float and bool are coded here; other types go to the external module, which
 * has to be set before a property of such a type is registered. No type code is written with the
 * values coded here: the reader goes by the type of its own property.
 */
#include "netstate/ZObjectState.h"

#include "netstate/ZExternalFunction.h"
#include "netstate/ZMessageBuffer.h"

namespace ZNetworkLayer {

namespace {

using Code = ZObjectStateDataType;
// A ValueType is cast straight to a code, so both enums have to agree on the numbers: 8 for ULong,
// 10 for Float and 14 for Bool.
static_assert(static_cast<int>(Code::ZULong) == static_cast<int>(ValueType::ULong));
static_assert(static_cast<int>(Code::ZFloat) == static_cast<int>(ValueType::Float));
static_assert(static_cast<int>(Code::ZBool) == static_cast<int>(ValueType::Bool));

bool IsOwnType(ValueType type) {
    // Codes 11 to 13 lie between Float and Bool and are left to the external module, hence the
    // separate test.
    return (type >= ValueType::Byte && type <= ValueType::Float) || type == ValueType::Bool;
}

}  // namespace

bool ZObjectState::_IsSupportedType(ValueType type) {
    return IsOwnType(type) || (sExternalModule && sExternalModule->IsExternalTypeSupport(type));
}

uint8_t ZObjectState::_MappingTypeCode(ValueType type) {
    if (IsOwnType(type)) return static_cast<uint8_t>(type);
    return sExternalModule ? sExternalModule->MappingExternalType(type) : 255;
}

void ZObjectState::_Write(ZMessageBuffer& message, const Value& value) {
    switch (value.Type()) {
        case ValueType::Byte: return message.Write(*value.To<uint8_t>());
        case ValueType::SByte: return message.Write(*value.To<int8_t>());
        case ValueType::Short: return message.Write(*value.To<int16_t>());
        case ValueType::UShort: return message.Write(*value.To<uint16_t>());
        case ValueType::Int: return message.Write(*value.To<int32_t>());
        case ValueType::UInt: return message.Write(*value.To<uint32_t>());
        case ValueType::Long: return message.Write(*value.To<int64_t>());
        case ValueType::ULong: return message.Write(*value.To<uint64_t>());
        case ValueType::Text: return message.Write(std::string_view(value.Text()));
        case ValueType::Float: return message.Write(*value.To<float>());
        case ValueType::Bool: return message.Write(*value.To<bool>());
        default:
            if (sExternalModule) sExternalModule->WriteExternalType(message, value);
    }
}

// A message that is too short still gives a value of the type asked for, so the caller has to ask
// Ok() as well.
Value ZObjectState::_Read(ZMessageBuffer& message, uint8_t code) {
    switch (static_cast<Code>(code)) {
        case Code::ZByte: return message.Read<uint8_t>();
        case Code::ZSByte: return message.Read<int8_t>();
        case Code::ZShort: return message.Read<int16_t>();
        case Code::ZUShort: return message.Read<uint16_t>();
        case Code::ZInt: return message.Read<int32_t>();
        case Code::ZUInt: return message.Read<uint32_t>();
        case Code::ZLong: return message.Read<int64_t>();
        case Code::ZULong: return message.Read<uint64_t>();
        case Code::ZString: return message.Read<std::string>();
        case Code::ZFloat: return message.Read<float>();
        case Code::ZBool: return message.Read<bool>();
        default: return {};
    }
}

// Only the external module gets `current`. Without a module the answer is none, which Read()
// refuses as a value of the wrong type.
Value ZObjectState::_Read(ZMessageBuffer& message, ValueType type, const Value& current) {
    if (IsOwnType(type)) return _Read(message, static_cast<uint8_t>(type));
    if (!sExternalModule) return {};
    return sExternalModule->ReadExternalType(message, sExternalModule->MappingExternalType(type), current);
}

}  // namespace ZNetworkLayer
