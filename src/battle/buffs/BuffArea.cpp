/*
 * Finds the characters around a point and deals area hits to them. Reach holds the range and scan
 * mode read from the parameters, and Blast joins its own Reach with a hit. Both must be filled
 * before the first strike. The strikes are const, so one prepared hit can serve many of them.
 */
#include "battle/buffs/BuffArea.h"

#include "battle/buffs/BuffRules.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "engine/Numbers.h"
#include "match/CMatchManager.h"

using CGameUtility::IgnoredUDIDs;
using CGameUtility::Targets;
using engine::Vector3;

ParamReader& Reach::Read(ParamReader& in) {
    return in.Need("Range", range).Need<uint16_t>("ScanMode", scanMode);
}

Targets Reach::Scan(const CCharacter& scanner, Vector3 centre, IgnoredUDIDs ignored) const {
    Targets found;
    CGameUtility::FindTargetAOE(&scanner, centre, scanMode, found, ignored, range);
    return found;
}

Targets Reach::Shuffled(const CCharacter& scanner, Vector3 centre, IgnoredUDIDs ignored) const {
    Targets found = Scan(scanner, centre, ignored);
    ShuffleNTarget(found);
    return found;
}

CCharacter* Reach::PickOne(const CCharacter& scanner, Vector3 centre) const {
    return CGameUtility::FindTargetRandom(&scanner, {}, centre, scanMode, range);
}

void Blast::Calculate(const Params& values) { CGameUtility::CalculateDamageByCaster(values, hit, 0); }

void Blast::CalculateSilent(const Params& values) {
    // Must come before the clearing, for it may fill in a sound.
    Calculate(values);
    hit.sound.clear();
}

ParamReader& Blast::ReadFlatDamage(ParamReader& in) {
    for (const auto& [element, key] : FlatDamageKeys) in.Need(key, hit.damage[element]);
    return in;
}

ParamReader& Blast::ReadFlags(ParamReader& in) { return CGameUtility::ReadHitFlags(in, hit.flags); }

void Blast::StrikeCircle(CCharacter& attacker, Vector3 centre) const {
    // The shake does not wait for a result, so it also comes when nobody stands in the circle.
    CMatchManager::ShakeIntensity(hit.shakeIntensity);
    CGameUtility::ApplyDamageAOE(&attacker, {}, centre, reach.scanMode, reach.range, hit);
}

void Blast::StrikeFadingCircle(CCharacter& attacker, Vector3 centre, uint16_t percentAtEdge) const {
    CMatchManager::ShakeIntensity(hit.shakeIntensity);
    CGameUtility::ApplyDamageAOEWithRadius(&attacker, {}, centre, reach.scanMode, reach.range, percentAtEdge,
                                           hit);
}

// The direction becomes a rotation here, whereas StrikeBand passes it on as it is.
void Blast::StrikeArc(CCharacter& attacker, Vector3 centre, Vector3 direction, uint16_t degrees) const {
    CMatchManager::ShakeIntensity(hit.shakeIntensity);
    CGameUtility::ApplyDamageAOEWithArc(&attacker, {}, centre, reach.scanMode, reach.range, degrees,
                                        engine::Quaternion::LookAlong(direction), hit);
}

void Blast::StrikeBand(CCharacter& attacker, Vector3 start, Vector3 direction, uint16_t halfWidth) const {
    CMatchManager::ShakeIntensity(hit.shakeIntensity);
    CGameUtility::ApplyDamageAOEWithStraight(&attacker, {}, start, reach.scanMode, reach.range, direction,
                                             halfWidth, hit);
}

// The sum is made in 64 bits, so that it cannot overflow before Saturate cuts it to the range of
// int. 2,000,000,000 + 2,000,000,000 ends at 2,147,483,647.
void AddDamage(VORN::ElementDamages& sum, const VORN::ElementDamages& more) {
    for (const VORN::EElemental element : VORN::Elements)
        sum[element] = engine::Saturate<int>(int64_t{sum[element]} + more[element]);
}
