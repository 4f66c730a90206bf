#pragma once

#include "engine/Enum.h"

#include <cstdint>

// The figures of a skill at one level, as texts, in the order of its file.
using SkillValues = std::vector<std::pair<std::string, std::string>>;

namespace VORN {

enum class ESkillSlotIndex : uint8_t {
    SKILL_1,
    SKILL_2,
    SKILL_ULTIMATE,
    SKILL_PASSIVE,
    SKILL_ITEM_1,
    SKILL_ITEM_2
};

enum class ESkillControllerState : uint8_t { Begin, Activate, Update, Exit, Destroy, End };

// What can happen to a cast. Each starts the event state of its name in the skill's graph.
enum class ESkillEntry {
    OnActivate,
    OnExit,
    OnTriggerEnter,
    OnTriggerAllyEnter,
    OnTriggerEnemyEnter,
    OnTriggerExit,
    OnTriggerAllyExit,
    OnTriggerEnemyExit,
    OnTriggerStay
};
BOOST_DESCRIBE_ENUM(ESkillEntry, OnActivate, OnExit, OnTriggerEnter, OnTriggerAllyEnter, OnTriggerEnemyEnter,
                    OnTriggerExit, OnTriggerAllyExit, OnTriggerEnemyExit, OnTriggerStay)

enum class EAutoCastType { None = 0, Skill = 2 };
BOOST_DESCRIBE_ENUM(EAutoCastType, None, Skill)

enum class EProjectileState { Idle, Start, Flying, End };

// A projectile chases its target, or flies along a trajectory.
enum class EProjectileFlyType { Follow, AnimationPath };
BOOST_DESCRIBE_ENUM(EProjectileFlyType, Follow, AnimationPath)

}  // namespace VORN

namespace ZAnimationPath {

enum class ETrajectoryType {
    Zero,
    Linear,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EraseInBack,
    EraseOutBack,
    EraseInOutBack,
    Throw,
    KnockBack
};
BOOST_DESCRIBE_ENUM(ETrajectoryType, Zero, Linear, EaseInQuad, EaseOutQuad, EaseInOutQuad, EraseInBack,
                    EraseOutBack, EraseInOutBack, Throw, KnockBack)

}  // namespace ZAnimationPath
