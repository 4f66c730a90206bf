/*
 * Offers one call for each way of choosing who gets a buff: a given character, a given list, or a
 * scan by range, chance, arc, plus or straight line. The arguments stand in one order throughout,
 * with the caster first, then the targets or the scan, then the skill level, the buff and its
 * parameters.
 */
#pragma once

#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/Params.h"

// Putting buffs on characters. Each gets `data` and, under "SkillLevel", the level of the skill.
namespace CGameUtility {

void ApplyBuff(CCharacter* caster, CCharacter* target, int skillLevel, uint16_t nBuffID, const Params& data);
// Does nothing without a valid caster or with an empty list.
void ApplyBuffAOE(CCharacter* caster, const Targets& lsTarget, int skillLevel, uint16_t nBuffID,
                  const Params& data);

// The same for those whom a scan finds.
void ApplyBuffAOE(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, engine::Vector3 actionPosition,
                  VORN::EScanMode scanMode, uint16_t range, int skillLevel, uint16_t nBuffID,
                  const Params& data);
// At most one character of those in range gets the buff.
void ApplyBuffAOERandom(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, engine::Vector3 actionPosition,
                        VORN::EScanMode scanMode, uint16_t range, int skillLevel, uint16_t nBuffID,
                        const Params& data);
// The scan is the one that ApplyDamageAOEWithArc uses, but each call scans anew and may find
// others than the damage did.
void ApplyBuffAOEWithArc(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, engine::Vector3 actionPosition,
                         VORN::EScanMode scanMode, uint16_t range, uint16_t arcAngle, engine::Quaternion quat,
                         int skillLevel, uint16_t nBuffID, const Params& data);
void ApplyBuffAOEWithPlus(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, engine::Vector3 actionPosition,
                          VORN::EScanMode scanMode, uint16_t range, uint16_t thick, int skillLevel,
                          uint16_t nBuffID, const Params& data);
void ApplyBuffAOEWithStraight(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, uint16_t range, engine::Vector3 direction,
                              uint16_t thick, int skillLevel, uint16_t nBuffID, const Params& data);

}  // namespace CGameUtility
