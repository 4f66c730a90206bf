#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

// The only ways from a floating-point number to an integer: they saturate, and answer 0 for no number.
namespace engine {

// Cuts the fraction off.
template <std::integral Int = int>
constexpr Int Truncate(double value) {
    using Limits = std::numeric_limits<Int>;
    if (value != value) return 0;  // not a number
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    // 2^63 and 2^64 are the first doubles beyond the 64-bit integers.
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Int>(value);
}

// To the nearest integer, halves to the even one.
template <std::integral Int = int>
Int Round(double value) {
    return Truncate<Int>(std::nearbyint(value));
}

// The largest integer that is not above the value.
template <std::integral Int = int>
Int Floor(double value) {
    return Truncate<Int>(std::floor(value));
}

// The smallest integer that is not below the value.
template <std::integral Int = int>
Int Ceil(double value) {
    return Truncate<Int>(std::ceil(value));
}

// An integer in the range of a smaller type.
template <std::integral To, std::integral From>
constexpr To Saturate(From value) {
    if (std::cmp_less(value, std::numeric_limits<To>::min())) return std::numeric_limits<To>::min();
    if (std::cmp_greater(value, std::numeric_limits<To>::max())) return std::numeric_limits<To>::max();
    return static_cast<To>(value);
}

}  // namespace engine
