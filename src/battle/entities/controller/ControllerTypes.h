#pragma once

#include "engine/Enum.h"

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

// Whom a scan of the battlefield finds. "MC" is the character that scans. Files give these by number.
enum class EScanMode : uint8_t {
    AllEnemy,
    AllEnemyAlive,
    AllAlliance,
    AllAllianceAlive,
    All,
    AllAlive,
    AllAllianceAliveWithOutMC,
    AllAllianceElementAlive = 8,
    AllAllianceAliveElementWithOutMC,
    AllEnemyElementAlive,
    AllAlive_Hero,
    AllAlliance_Hero,
    AllAllianceAlive_Hero,
    AllAllianceElementAlive_Hero,
    AllAllianceAliveWithOutMC_Hero,
    AllAllianceAliveElementWithOutMC_Hero,
    AllEnemy_Hero,
    AllEnemyAlive_Hero,
    AllEnemyElementAlive_Hero,
    None,
    AllAlive_Pet,
    AllAlliance_Pet,
    AllAllianceAlive_Pet,
    AllAllianceElementAlive_Pet,
    AllAllianceAliveWithOutMC_Pet,
    AllAllianceAliveElementWithOutMC_Pet,
    AllEnemy_Pet,
    AllEnemyAlive_Pet,
    AllEnemyElementAlive_Pet,
};
BOOST_DESCRIBE_ENUM(EScanMode, AllEnemy, AllEnemyAlive, AllAlliance, AllAllianceAlive, All, AllAlive,
                    AllAllianceAliveWithOutMC, AllAllianceElementAlive, AllAllianceAliveElementWithOutMC,
                    AllEnemyElementAlive, AllAlive_Hero, AllAlliance_Hero, AllAllianceAlive_Hero,
                    AllAllianceElementAlive_Hero, AllAllianceAliveWithOutMC_Hero,
                    AllAllianceAliveElementWithOutMC_Hero, AllEnemy_Hero, AllEnemyAlive_Hero,
                    AllEnemyElementAlive_Hero, None, AllAlive_Pet, AllAlliance_Pet, AllAllianceAlive_Pet,
                    AllAllianceElementAlive_Pet, AllAllianceAliveWithOutMC_Pet,
                    AllAllianceAliveElementWithOutMC_Pet, AllEnemy_Pet, AllEnemyAlive_Pet,
                    AllEnemyElementAlive_Pet)

// How a stun moves its victim.
enum class EStunPhysical { Stand, KnockUp, Force };

}  // namespace VORN
