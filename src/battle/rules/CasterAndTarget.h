#pragma once

#include "engine/Log.h"

class CCharacter;

// What is dealt needs somebody who deals it, and somebody who gets it. These tell the log who is missing.
namespace CGameUtility {

inline bool HasCaster(const CCharacter* caster) {
    if (!caster) engine::LogError("Why is caster null?");
    return caster != nullptr;
}

inline bool HasTarget(const CCharacter* target) {
    if (!target) engine::LogError("Why is target null?");
    return target != nullptr;
}

}  // namespace CGameUtility
