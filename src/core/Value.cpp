/*
 * Converts, prints, hashes and compares a value by its type tag, which tells the live member of
 * the union. Integers of every width and bools share one signed 64-bit field, so a ULong is cast
 * back to unsigned where it is read as a number or a text. To leads integers through ToInteger,
 * floats through Number, and bools through Number unless they come from text. A conversion that
 * fails gives a Value of type None.
 */
#include "core/Value.h"

#include "engine/Numbers.h"
#include "engine/Text.h"

#include <bit>
#include <cmath>
#include <limits>

namespace {

bool IsInteger(ValueType type) {
    // Relies on the enumerators from Byte to ULong standing in a row; Bool is numbered apart from
    // them.
    return (type >= ValueType::Byte && type <= ValueType::ULong) || type == ValueType::Bool;
}

// The cast comes before the wrapping because the constructor takes the Value's type from its
// argument.
template <class Wanted, class Read>
Value OrNone(const std::optional<Read>& read) {
    return read ? Value(static_cast<Wanted>(*read)) : Value();
}

uint32_t FloatHash(float value) { return std::bit_cast<uint32_t>(value); }
// Keeps the sign bit, as a shift of a signed number does.
uint32_t ShiftedDown(uint32_t hash, int bits) {
    return static_cast<uint32_t>(static_cast<int32_t>(hash) >> bits);
}

}  // namespace

std::optional<double> Value::Number() const {
    // Above the signed maximum the field holds a negative number: without the cast, 2^64 - 1 would
    // read as -1.
    if (mType == ValueType::ULong) return static_cast<double>(static_cast<uint64_t>(mInteger));
    if (IsInteger(mType)) return static_cast<double>(mInteger);
    if (mType == ValueType::Float || mType == ValueType::Double) return mNumber;
    if (mType == ValueType::Text) return engine::ParseNumber<double>(mText);
    return std::nullopt;
}

template <std::integral Int>
Value Value::ToInteger() const {
    if (mType == ValueType::Text) return OrNone<Int>(engine::ParseNumber<Int>(mText));
    if (mType == ValueType::ULong) {
        const auto held = static_cast<uint64_t>(mInteger);
        return std::in_range<Int>(held) ? Value(static_cast<Int>(held)) : Value();
    }
    // A number out of range is refused, not wrapped: 300 as a Byte gives none instead of 44.
    if (IsInteger(mType)) return std::in_range<Int>(mInteger) ? Value(static_cast<Int>(mInteger)) : Value();
    if (mType != ValueType::Float && mType != ValueType::Double) return {};
    // The limits are powers of two, so the first number beyond them is exact.
    const double rounded = std::nearbyint(mNumber);
    // For int8_t, digits is 7, so the range runs from -128 up to but not including 128: 127.4
    // rounds to 127 and fits, 127.5 rounds to 128 and does not. A NaN fails both comparisons and
    // gives none.
    const double end = std::ldexp(1.0, std::numeric_limits<Int>::digits);
    const double begin = std::is_signed_v<Int> ? -end : 0.0;
    return rounded >= begin && rounded < end ? Value(engine::Truncate<Int>(rounded)) : Value();
}

Value Value::To(ValueType type) const {
    if (type == mType) return *this;
    switch (type) {
        case ValueType::Byte: return ToInteger<uint8_t>();
        case ValueType::SByte: return ToInteger<int8_t>();
        case ValueType::Short: return ToInteger<int16_t>();
        case ValueType::UShort: return ToInteger<uint16_t>();
        case ValueType::Int: return ToInteger<int32_t>();
        case ValueType::UInt: return ToInteger<uint32_t>();
        case ValueType::Long: return ToInteger<int64_t>();
        case ValueType::ULong: return ToInteger<uint64_t>();
        // Text() is empty for None, so without this test nothing would turn into an empty text
        // that counts as a value.
        case ValueType::Text: return mType == ValueType::None ? Value() : Value(Text());
        case ValueType::Float: return OrNone<float>(Number());
        case ValueType::Double: return OrNone<double>(Number());
        case ValueType::Bool:
            // Number is not rounded on the way, so 0.4 becomes true; through an integer it would
            // be 0 and false.
            return mType == ValueType::Text ? OrNone<bool>(engine::ParseBool(mText)) : OrNone<bool>(Number());
        // Vectors, rotations and objects come only from a value of their own type, which was
        // returned at the top.
        default: return {};
    }
}

std::string Value::Text() const {
    switch (mType) {
        case ValueType::None: return {};
        case ValueType::Text: return mText;
        case ValueType::Bool: return engine::ToText(mInteger != 0);
        // Narrowed back to the float that was stored, so that the digits of its wider double do
        // not show.
        case ValueType::Float: return engine::ToText(static_cast<float>(mNumber));
        case ValueType::Double: return engine::ToText(mNumber);
        case ValueType::ULong: return engine::ToText(static_cast<uint64_t>(mInteger));
        case ValueType::Vector2: return engine::Format("({0}, {1})", mVector.x, mVector.y);
        case ValueType::Vector3: return engine::Format("({0}, {1}, {2})", mVector.x, mVector.y, mVector.z);
        case ValueType::Quaternion:
            return engine::Format("({0}, {1}, {2}, {3})", mVector.x, mVector.y, mVector.z, mVector.w);
        case ValueType::Object: return mLife.Alive() ? "object" : "none";
        default: return engine::ToText(mInteger);
    }
}

int32_t Value::Hash() const {
    uint32_t hash = 0;
    switch (mType) {
        case ValueType::Float: hash = FloatHash(static_cast<float>(mNumber)); break;
        // The shift binds tighter than ^, so the order of the components counts: (1, 0) gives
        // 0x3F800000 and (0, 1) gives 0xFE000000.
        case ValueType::Vector2: hash = FloatHash(mVector.x) ^ FloatHash(mVector.y) << 2; break;
        case ValueType::Vector3:
        case ValueType::Quaternion:
            hash = FloatHash(mVector.x) ^ FloatHash(mVector.y) << 2 ^ ShiftedDown(FloatHash(mVector.z), 2);
            if (mType == ValueType::Quaternion) hash ^= ShiftedDown(FloatHash(mVector.w), 1);
            break;
        case ValueType::Text: hash = static_cast<uint32_t>(std::hash<std::string>()(mText)); break;
        case ValueType::Object:
            // A reference whose object is gone hashes as null, since == holds such values equal.
            // The hash can thus change when the object dies, though nobody touched the Value.
            hash = static_cast<uint32_t>(std::hash<void*>()(mLife.Alive() ? mObject : nullptr));
            break;
        case ValueType::Long:
        // Folds the upper half into the lower. Small positive numbers keep their value, while -1
        // gives 0, as both its halves are all ones.
        case ValueType::ULong: hash = static_cast<uint32_t>(mInteger ^ mInteger >> 32); break;
        case ValueType::Double: {
            const auto bits = std::bit_cast<uint64_t>(mNumber);
            hash = static_cast<uint32_t>(bits ^ bits >> 32);
            break;
        }
        default: hash = static_cast<uint32_t>(mInteger);
    }
    return static_cast<int32_t>(hash);
}

bool Value::operator==(const Value& other) const {
    if (mType != other.mType) return false;
    switch (mType) {
        case ValueType::None: return true;
        case ValueType::Text: return mText == other.mText;
        case ValueType::Float:
        // A NaN is unequal even to itself.
        case ValueType::Double: return mNumber == other.mNumber;
        case ValueType::Vector2:
        case ValueType::Vector3:
        case ValueType::Quaternion: return mVector == other.mVector;
        case ValueType::Object:
            // References without a living object are equal to each other, whatever family they
            // were stored under.
            return mLife.Alive() ? mLife == other.mLife && mFamily == other.mFamily : !other.mLife.Alive();
        default: return mInteger == other.mInteger;
    }
}
