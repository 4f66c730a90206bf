#pragma once

#include <functional>
#include <optional>
#include <span>

class CCharacter;

enum class Extreme { Least, Most };

// The candidate who measures least or most, and of equals the last; none when nobody is left. A measure that
// answers none passes its candidate over.
template <class Measure>
CCharacter* PickExtreme(std::span<CCharacter* const> candidates, Extreme extreme, Measure measure) {
    CCharacter* picked = nullptr;
    float best = 0;
    for (CCharacter* candidate : candidates) {
        const std::optional<float> value = std::invoke(measure, *candidate);
        if (!value || (picked && (extreme == Extreme::Least ? *value > best : *value < best))) continue;
        picked = candidate;
        best = *value;
    }
    return picked;
}
