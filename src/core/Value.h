#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

#include <boost/describe/enum.hpp>

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// What a Value holds. Those from Byte to Bool are numbered as in messages.
enum class ValueType : uint8_t {
    None,
    Byte,
    SByte,
    Short,
    UShort,
    Int,
    UInt,
    Long,
    ULong,
    Text,
    Float,
    Vector2,
    Vector3,
    Quaternion,
    Bool,
    Double,
    Object,
};
BOOST_DESCRIBE_ENUM(ValueType, None, Byte, SByte, Short, UShort, Int, UInt, Long, ULong, Text, Float, Vector2,
                    Vector3, Quaternion, Bool, Double, Object)

template <class T>
constexpr ValueType ValueTypeOf() {
    if constexpr (std::is_same_v<T, bool>)
        return ValueType::Bool;
    else if constexpr (std::is_same_v<T, float>)
        return ValueType::Float;
    else if constexpr (std::is_same_v<T, double>)
        return ValueType::Double;
    else if constexpr (std::is_same_v<T, std::string>)
        return ValueType::Text;
    else if constexpr (std::is_same_v<T, engine::Vector2>)
        return ValueType::Vector2;
    else if constexpr (std::is_same_v<T, engine::Vector3>)
        return ValueType::Vector3;
    else if constexpr (std::is_same_v<T, engine::Quaternion>)
        return ValueType::Quaternion;
    else if constexpr (!std::is_integral_v<T>)
        return ValueType::Object;
    else if constexpr (sizeof(T) == 1)
        return std::is_signed_v<T> ? ValueType::SByte : ValueType::Byte;
    else if constexpr (sizeof(T) == 2)
        return std::is_signed_v<T> ? ValueType::Short : ValueType::UShort;
    else if constexpr (sizeof(T) == 4)
        return std::is_signed_v<T> ? ValueType::Int : ValueType::UInt;
    else
        return std::is_signed_v<T> ? ValueType::Long : ValueType::ULong;
}

// A bool, a number, a text, a vector, a rotation or a weak reference to an object, which knows what it is.
//
// It converts as the properties of the battle do: to integers by rounding to the nearest, halves to the even
// one; to bool as "not zero"; from text by parsing. What does not fit the wanted type does not convert.
//
// An object is read as the class it was stored as. Classes of one family name their common base
// (`using Family = CEntity;`), and any of them may then be stored and any asked for.
class Value {
public:
    Value() : mInteger(0) {}
    template <std::integral Int>
    Value(Int value) : mType(ValueTypeOf<Int>()), mInteger(static_cast<int64_t>(value)) {}
    Value(float value) : mType(ValueType::Float), mNumber(value) {}
    Value(double value) : mType(ValueType::Double), mNumber(value) {}
    Value(std::string value) : mType(ValueType::Text), mText(std::move(value)) {}
    Value(std::string_view value) : mType(ValueType::Text), mText(value) {}
    Value(const char* value) : mType(ValueType::Text), mText(value) {}
    Value(engine::Vector2 v) : mType(ValueType::Vector2), mVector{v.x, v.y, 0, 0} {}
    Value(engine::Vector3 v) : mType(ValueType::Vector3), mVector{v.x, v.y, v.z, 0} {}
    Value(engine::Quaternion q) : mType(ValueType::Quaternion), mVector(q) {}
    template <std::derived_from<engine::Object> T>
    Value(T* object);
    template <class T>
    Value(const engine::Ref<T>& object) : Value(object.Get()) {}

    ValueType Type() const { return mType; }
    explicit operator bool() const { return mType != ValueType::None; }

    // Converted; none when it cannot be.
    template <class T>
    std::optional<T> To() const;
    Value To(ValueType type) const;
    // The object, when it is one of this class and still exists.
    template <class T>
    engine::Ref<T> ToObject() const;

    // As labels and logs show it.
    std::string Text() const;
    // Equal values share it, except for 0 and -0: every bit of a float counts.
    int32_t Hash() const;
    // The same type and the same value.
    bool operator==(const Value& other) const;

private:
    template <class T>
    struct FamilyOf {
        using Type = T;
    };
    template <class T>
    requires requires { typename T::Family; }
    struct FamilyOf<T> {
        using Type = typename T::Family;
    };
    template <class Family>
    static constexpr char FamilyTag = 0;

    template <class T>
    T Held() const;
    std::optional<double> Number() const;
    template <std::integral Int>
    Value ToInteger() const;

    ValueType mType = ValueType::None;
    union {
        int64_t mInteger;
        double mNumber;
        engine::Quaternion mVector;
        void* mObject;
    };
    const void* mFamily = nullptr;
    engine::LifeRef mLife;
    std::string mText;
};

template <std::derived_from<engine::Object> T>
Value::Value(T* object) : mType(ValueType::Object) {
    using Family = typename FamilyOf<std::remove_const_t<T>>::Type;
    mObject = const_cast<std::remove_const_t<Family>*>(static_cast<const Family*>(object));
    mFamily = &FamilyTag<Family>;
    if (object) mLife = object->Watch();
}

template <class T>
engine::Ref<T> Value::ToObject() const {
    using Family = typename FamilyOf<T>::Type;
    if (mType != ValueType::Object || mFamily != &FamilyTag<Family> || !mLife.Alive()) return nullptr;
    if constexpr (std::is_same_v<T, Family>)
        return static_cast<T*>(mObject);
    else
        return dynamic_cast<T*>(static_cast<Family*>(mObject));
}

template <class T>
T Value::Held() const {
    if constexpr (std::is_integral_v<T>)
        return static_cast<T>(mInteger);
    else if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(mNumber);
    else if constexpr (std::is_same_v<T, engine::Vector2>)
        return {mVector.x, mVector.y};
    else if constexpr (std::is_same_v<T, engine::Vector3>)
        return {mVector.x, mVector.y, mVector.z};
    else if constexpr (std::is_same_v<T, engine::Quaternion>)
        return mVector;
    else
        return mText;
}

template <class T>
std::optional<T> Value::To() const {
    static_assert(ValueTypeOf<T>() != ValueType::Object, "objects are read with ToObject");
    if (mType == ValueTypeOf<T>()) return Held<T>();
    const Value converted = To(ValueTypeOf<T>());
    return converted ? std::optional<T>(converted.Held<T>()) : std::nullopt;
}
