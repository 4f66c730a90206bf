#pragma once

#include "battle/entities/BattleTypes.h"

#include <cstdint>

namespace VORN {

// What a character's model shows. The numbers are those of the animator's parameter "State"; the names are
// those of its states, and of the entries of the animation-event files.
enum class EAnimState : int8_t {
    Die = -1,
    Idle,
    Run,
    NormalAttack_1,
    ComboAttack,
    Stun,
    Swirl,
    Sleep,
    Freeze,
    Tie,
    NormalAttack_2,
    Ultimate_Skill,
    PassiveSkill_1,
    PassiveSkill_2,
    PassiveSkill_3,
    PassiveSkill_4,
    PassiveSkill_5,
    PassiveSkill_6,
    PassiveSkill_7,
    PassiveSkill_8,
    PassiveSkill_9,
    Win = 21,
    Lose = 23,
    Relax = 25,
    Combination_Skill = 99,
};
BOOST_DESCRIBE_ENUM(EAnimState, Die, Idle, Run, NormalAttack_1, ComboAttack, Stun, Swirl, Sleep, Freeze, Tie,
                    NormalAttack_2, Ultimate_Skill, PassiveSkill_1, PassiveSkill_2, PassiveSkill_3,
                    PassiveSkill_4, PassiveSkill_5, PassiveSkill_6, PassiveSkill_7, PassiveSkill_8,
                    PassiveSkill_9, Win, Lose, Relax, Combination_Skill)

// Of a character's skills.
constexpr int UltimateSlot = 0;
constexpr int CombinationSlot = 4;

// How a stun moves its victim.
enum class EStunPhysical { Stand, KnockUp, Force };

}  // namespace VORN
