/*
 * Puts a buff on one character, on a list or on those whom a scan finds. Every path ends in the
 * ApplyBuffAOE that takes a list, which checks the caster, prepares one set of parameters and
 * hands it to each valid target. The scanning variants only gather the list first, so the shape of
 * the scan does not reach the buff.
 */
#include "battle/rules/CGameUtility.Buffs.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CasterAndTarget.h"

using engine::Vector3;
using VORN::EScanMode;

namespace CGameUtility {

// A list of one, so that the checks and the parameters are the same as for many.
void ApplyBuff(CCharacter* caster, CCharacter* target, int skillLevel, uint16_t nBuffID, const Params& data) {
    ApplyBuffAOE(caster, Targets{target}, skillLevel, nBuffID, data);
}

void ApplyBuffAOE(CCharacter* caster, const Targets& lsTarget, int skillLevel, uint16_t nBuffID,
                  const Params& data) {
    if (!HasCaster(caster) || lsTarget.empty()) return;
    // A copy, because the level is written into it and the caller's data must stay as it is. A
    // "SkillLevel" already in the data is replaced. All targets receive this same object, so a
    // change made through one would show for the others.
    const auto parameters = std::make_shared<Params>(data);
    (*parameters)["SkillLevel"] = std::to_string(skillLevel);
    for (CCharacter* target : lsTarget) {
        // A target that fails the check is skipped, and the rest still get the buff.
        if (HasTarget(target)) target->ActionAddBuff(static_cast<BuffType>(nBuffID), parameters);
    }
}

void ApplyBuffAOE(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition, EScanMode scanMode,
                  uint16_t range, int skillLevel, uint16_t nBuffID, const Params& data) {
    // When the scan finds nobody the list stays empty, and the call below returns without doing
    // anything.
    Targets targets;
    FindTargetAOE(caster, actionPosition, scanMode, targets, lsIgnoreUDID, range);
    ApplyBuffAOE(caster, targets, skillLevel, nBuffID, data);
}

void ApplyBuffAOERandom(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition,
                        EScanMode scanMode, uint16_t range, int skillLevel, uint16_t nBuffID,
                        const Params& data) {
    // The scan may give none. That still makes a list of one, and HasTarget has to turn it away.
    CCharacter* target = FindTargetRandom(caster, lsIgnoreUDID, actionPosition, scanMode, range);
    ApplyBuff(caster, target, skillLevel, nBuffID, data);
}

void ApplyBuffAOEWithArc(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition,
                         EScanMode scanMode, uint16_t range, uint16_t arcAngle, engine::Quaternion quat,
                         int skillLevel, uint16_t nBuffID, const Params& data) {
    Targets targets;
    FindTargetAOEWithArc(caster, targets, lsIgnoreUDID, actionPosition, scanMode, arcAngle, quat, range);
    ApplyBuffAOE(caster, targets, skillLevel, nBuffID, data);
}

void ApplyBuffAOEWithPlus(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition,
                          EScanMode scanMode, uint16_t range, uint16_t thick, int skillLevel,
                          uint16_t nBuffID, const Params& data) {
    Targets targets;
    FindTargetAOEWithPlus(caster, targets, lsIgnoreUDID, actionPosition, scanMode, thick, range);
    ApplyBuffAOE(caster, targets, skillLevel, nBuffID, data);
}

void ApplyBuffAOEWithStraight(CCharacter* caster, IgnoredUDIDs lsIgnoreUDID, Vector3 actionPosition,
                              EScanMode scanMode, uint16_t range, Vector3 direction, uint16_t thick,
                              int skillLevel, uint16_t nBuffID, const Params& data) {
    Targets targets;
    FindTargetAOEWithStraight(caster, targets, lsIgnoreUDID, actionPosition, scanMode, direction, thick,
                              range);
    ApplyBuffAOE(caster, targets, skillLevel, nBuffID, data);
}

}  // namespace CGameUtility
