#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Math.h"

#include <span>
#include <vector>

class CCharacter;
class CEntity;
namespace VORN {
enum class EEntityDataFields : uint8_t;
}

// Who stands where. Results keep the order in which the characters were created, and distances count in whole
// units. Without a `character`, scans answer false and picks none.
namespace CGameUtility {

using Targets = std::vector<CCharacter*>;
using IgnoredUDIDs = std::span<const uint16_t>;

// Scans replace what `lsTarget` holds. This one finds whoever reaches into the ring with a part of its body.
bool FindTargetAOE(const CEntity* character, engine::Vector3 actionPosition, VORN::EScanMode scanMode,
                   Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID, uint16_t rangeMax, uint16_t rangeMin = 0);
// Without a caster: the near edge of the body has to lie in the ring, and modes that ask for the caster's
// element or leave the caster out only tell heroes from pets.
bool FindTargetAOE(VORN::ETeam team, engine::Vector3 actionPosition, VORN::EScanMode scanMode,
                   Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID, uint16_t rangeMax, uint16_t rangeMin = 0);
// The living have to stand in the sector with their middle.
bool FindTargetAOEWithArc(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                          engine::Vector3 actionPosition, VORN::EScanMode scanMode, float arcAngle,
                          engine::Quaternion quat, uint16_t rangeMax, uint16_t rangeMin = 0);
// A cross along the axes of the world; its arms are twice as wide as a straight band.
bool FindTargetAOEWithPlus(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                           engine::Vector3 actionPosition, VORN::EScanMode scanMode, uint16_t thick,
                           uint16_t rangeMax, uint16_t rangeMin = 0);
// A band that starts at the point and reaches `thick` to either side.
bool FindTargetAOEWithStraight(const CEntity* character, Targets& lsTarget, IgnoredUDIDs lsIgnoreUDID,
                               engine::Vector3 actionPosition, VORN::EScanMode scanMode,
                               engine::Vector3 direction, uint16_t thick, uint16_t rangeMax,
                               uint16_t rangeMin = 0);

// One draw, unless nobody is there.
CCharacter* FindTargetRandom(const CEntity* character, IgnoredUDIDs lsIgnoreUDID,
                             engine::Vector3 actionPosition, VORN::EScanMode scanMode, uint16_t rangeMax,
                             uint16_t rangeMin = 0);

// Among equals, the one that was created last is picked.
CCharacter* FindTargetClosest(const CEntity* character, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetFarthest(const CEntity* character, engine::Vector3 actionPosition,
                               VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetMinHealthPercentage(const CEntity* character, engine::Vector3 actionPosition,
                                          VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetMaxHealthPercentage(const CEntity* character, engine::Vector3 actionPosition,
                                          VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetMinHealth(const CEntity* character, engine::Vector3 actionPosition,
                                VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetMaxHealth(const CEntity* character, engine::Vector3 actionPosition,
                                VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
// By fury, heroes go before all others.
CCharacter* FindTargetMinFury(const CEntity* character, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
CCharacter* FindTargetMaxFury(const CEntity* character, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, uint16_t rangeMax, uint16_t rangeMin = 0);
// A stat that is not there counts as 0.
CCharacter* FindTargetMinStat(const CEntity* character, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, VORN::EEntityDataFields field, uint16_t rangeMax,
                              uint16_t rangeMin = 0);
CCharacter* FindTargetMaxStat(const CEntity* character, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, VORN::EEntityDataFields field, uint16_t rangeMax,
                              uint16_t rangeMin = 0);
// Of those around the caster, the one nearest to the middle of them all.
CCharacter* FindTargetAtCrowded(const CEntity* character, VORN::EScanMode scanMode, uint16_t rangeMax,
                                uint16_t rangeMin = 0);

}  // namespace CGameUtility
