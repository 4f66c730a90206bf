#pragma once

#include "core/Value.h"
#include "engine/Numbers.h"

#include <cstdint>
#include <type_traits>

// The arithmetic of modifiers. Only numbers have it; integers wrap around at the end of their range.
namespace ZNetworkLayer::ZGenericTypeCaculator {

constexpr bool IsSupported(ValueType type) {
    return (type >= ValueType::Byte && type <= ValueType::UInt) || type == ValueType::Float ||
           type == ValueType::Double;
}

// What a product is held in until it is added: wider than a small integer, so that it may be negative.
template <class T>
using Product = std::conditional_t<std::is_integral_v<T> && sizeof(T) < 4, int32_t, T>;

template <class T>
T Add(T a, Product<T> b) {
    if constexpr (std::is_floating_point_v<T>)
        return a + b;
    else
        return static_cast<T>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
}

template <class T>
Product<T> Mul(T a, float fraction) {
    if constexpr (std::is_floating_point_v<T>)
        return a * fraction;
    else
        return engine::Truncate<Product<T>>(static_cast<float>(a) * fraction);
}

}  // namespace ZNetworkLayer::ZGenericTypeCaculator
