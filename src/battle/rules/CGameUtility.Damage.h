#pragma once

#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/Hit.h"
#include "battle/rules/Params.h"

class CCharacterData;
class ParamReader;

// Hits and heals: how much they are, and how they reach their targets.
namespace CGameUtility {

// From the parameters of a skill or a buff. They draw nothing; what no key sets stays as it was. A bad value
// is logged with `skillID` and ends the reading.
void CalculateDamage(const CCharacter* character, const Params& data, VORN::Hit& hit, uint32_t skillID);
// "isCritical", "isAccuracy", "isPierceShield" and "isPierceResistance", where they are given.
ParamReader& ReadHitFlags(ParamReader& in, VORN::HitFlags& flags);
// With the stats of the character whose UDID stands under "Caster", or under "Target".
void CalculateDamageByCaster(const Params& data, VORN::Hit& hit, uint32_t skillID);
void CalculateDamageByTarget(const Params& data, VORN::Hit& hit, uint32_t skillID);
// The keys that begin with "Bonus", with the stats of the "Caster".
void CalculateBonusDamage(const Params& data, VORN::ElementDamages& damage);
void CalculateHeal(const Params& data, VORN::Heal& heal, uint32_t skillID);
// The damage stat of an element, 0 without a stat block. Despite its name it draws nothing.
int LogicalRandomDamage(const CEntity* entity, VORN::EElemental damageType);

// What a swing or a shot draws as it lands: critical, then the piercing of shield and of resistance. What fails
// stays open, so the hit itself draws for it once more.
VORN::HitFlags DrawFlags(const CCharacterData& attackerData);
// Draws what is still open about a weapon's hit: critical, then the piercing of shield and of resistance.
VORN::EApllyDamageCondition CalculateApllyDamageCondition(const CCharacterData& attackerData,
                                                          VORN::EHitType hitType, VORN::HitFlags flags);
// Particle, sound and beam, then the hit itself. Those who are not alive get nothing.
void ApplyDamage(CCharacter* caster, CCharacter* target, const VORN::Hit& hit);
// The same with a condition that was drawn before, in place of the hit's flags.
void ApplyDamage(CCharacter* caster, CCharacter* target, const VORN::Hit& hit,
                 VORN::EApllyDamageCondition eApplyDmgCondition);
void ApplyHeal(CCharacter* caster, CCharacter* target, const VORN::Heal& heal);

// One condition is drawn for all targets.
void ApplyDamageAOE(CCharacter* caster, const Targets& lsTarget, const VORN::Hit& hit);
// The damage falls evenly from all of it at the point to `minPercentOfDamage` at `range`, and on beyond.
void ApplyDamageAOEWithRadius(CCharacter* caster, const Targets& lsTarget, engine::Vector3 actionPosition,
                              uint16_t range, uint16_t minPercentOfDamage, const VORN::Hit& hit);

// The same for those whom a scan finds.
void ApplyDamageAOE(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                    VORN::EScanMode scanMode, uint16_t range, const VORN::Hit& hit);
void ApplyDamageAOEWithRadius(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                              VORN::EScanMode scanMode, uint16_t range, uint16_t minPercentOfDamage,
                              const VORN::Hit& hit);
void ApplyDamageAOERandom(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                          VORN::EScanMode scanMode, uint16_t range, const VORN::Hit& hit);
void ApplyDamageAOEWithArc(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                           VORN::EScanMode scanMode, uint16_t range, uint16_t arcAngle,
                           engine::Quaternion quat, const VORN::Hit& hit);
void ApplyDamageAOEWithPlus(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                            VORN::EScanMode scanMode, uint16_t range, uint16_t thick, const VORN::Hit& hit);
void ApplyDamageAOEWithStraight(CCharacter* caster, IgnoredUDIDs lsIgnore, engine::Vector3 actionPosition,
                                VORN::EScanMode scanMode, uint16_t range, engine::Vector3 direction,
                                uint16_t thick, const VORN::Hit& hit);

}  // namespace CGameUtility
