#pragma once

#include "battle/buffs/CBuffBase.h"
#include "battle/entities/character/CCharacter.h"
#include "support/Skirmish.h"

// Five who do nothing by themselves, so that a test can show one buff at work. All have 1000 health, 10
// damage in their own element, and full damage power in Physical and Fire.
class StillFight : public Skirmish {
public:
    // A particle that stays until it is taken back.
    static constexpr const char* Glow = "130-0";

    StillFight();

    // To the hero, for 100 s unless the parameters say otherwise. It has had its first update when this
    // returns.
    engine::Ref<CBuffBase> Give(BuffType type, Params params);
    // Takes the hero's buffs away, and waits until they are gone.
    void RemoveBuffs();
    // What the victim has lost a step later.
    int Strike(CCharacter& attacker, CCharacter& victim, VORN::DamageByElement damage,
               VORN::EHitType type = VORN::EHitType::Normal);
    static std::string UDID(const CCharacter& character) { return engine::ToText(character.UDID()); }
    // Its skill power, which is stat 36.
    static float Power(const CCharacter& character);
    // How many of the particles with this ID are burning, wherever they are.
    static int Particles(uint16_t id = 130);

    CCharacter& hero = (*this)["hero"];      // Fire, 100 skill power, 1000 fury at most
    CCharacter& ally = (*this)["ally"];      // Fire, 100 skill power, 100 away
    CCharacter& brute = (*this)["brute"];    // Physical, 200 skill power, fights hand to hand
    CCharacter& archer = (*this)["archer"];  // Ice, 50 skill power
    CCharacter& tower = (*this)["tower"];    // Physical, 100 skill power
};
