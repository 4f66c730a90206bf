#pragma once

#include "battle/rules/CGameUtility.Targets.h"
#include "battle/rules/Hit.h"
#include "battle/rules/ParamReader.h"

// Whom a buff reaches around a point. Who is friend and who is foe is seen from the scanner.
struct Reach {
    // "Range" and "ScanMode".
    ParamReader& Read(ParamReader& in);

    CGameUtility::Targets Scan(const CCharacter& scanner, engine::Vector3 centre,
                               CGameUtility::IgnoredUDIDs ignored = {}) const;
    // In the order that ShuffleNTarget draws.
    CGameUtility::Targets Shuffled(const CCharacter& scanner, engine::Vector3 centre,
                                   CGameUtility::IgnoredUDIDs ignored = {}) const;
    // By one draw; none when nobody is there.
    CCharacter* PickOne(const CCharacter& scanner, engine::Vector3 centre) const;

    uint16_t range = 0;
    VORN::EScanMode scanMode = VORN::EScanMode::AllEnemy;
};

// A hit for all who stand in an area. Every strike shakes the camera.
struct Blast {
    // Fills the hit from the stats of the "Caster" and the keys that all hits of skills have.
    void Calculate(const Params& values);
    // The same for a hit that is not to be heard, whatever the keys say.
    void CalculateSilent(const Params& values);
    // All of FlatDamageKeys.
    ParamReader& ReadFlatDamage(ParamReader& in);
    // "isCritical", "isAccuracy", "isPierceShield" and "isPierceResistance", where they are given.
    ParamReader& ReadFlags(ParamReader& in);

    void StrikeCircle(CCharacter& attacker, engine::Vector3 centre) const;
    void StrikeFadingCircle(CCharacter& attacker, engine::Vector3 centre, uint16_t percentAtEdge) const;
    void StrikeArc(CCharacter& attacker, engine::Vector3 centre, engine::Vector3 direction,
                   uint16_t degrees) const;
    void StrikeBand(CCharacter& attacker, engine::Vector3 start, engine::Vector3 direction,
                    uint16_t halfWidth) const;

    Reach reach;
    VORN::Hit hit{.type = VORN::EHitType::AoeSkill};
};

// The keys of damage that is given in points.
constexpr std::pair<VORN::EElemental, const char*> FlatDamageKeys[] = {
    {VORN::EElemental::Physical, "PhysicDamage"}, {VORN::EElemental::Fire, "FireDamage"},
    {VORN::EElemental::Ice, "IceDamage"},         {VORN::EElemental::Lightning, "LightningDamage"},
    {VORN::EElemental::Poison, "PoisonDamage"},   {VORN::EElemental::Darkness, "DarknessDamage"},
    {VORN::EElemental::Arcane, "ArcaneDamage"},   {VORN::EElemental::Light, "LightDamage"},
};

// Element by element; a sum stops at the largest number there is.
void AddDamage(VORN::ElementDamages& sum, const VORN::ElementDamages& more);
