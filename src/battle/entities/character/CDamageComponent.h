#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/character/CalculationHooks.h"

class CCharacter;

// One element of a hit, as hooks see it.
struct DamageCalculation {
    CCharacter& attacker;
    CCharacter& target;
    VORN::EHitType attacktype;
    VORN::EElemental damagetype;
    int damage;  // for the pre hooks as it came in; for the others behind power, shield and resistance
};

// Works out what a hit does to its character, and collects it until the character's next step.
class CDamageComponent : public engine::Object, public CalculationHooks<DamageCalculation> {
public:
    struct Outcome {
        int received = 0;
        VORN::EHitStatus status = VORN::EHitStatus::None;
    };

    explicit CDamageComponent(CCharacter& character) : mCharacter(character) {}

    // Pre hooks, damage power, critical power, shield, resistance, post hooks. Whatever gets that far deals
    // from 1 to 65535.
    Outcome ApplyDamage(VORN::EHitType attackType, CCharacter& attacker, VORN::EElemental damageType,
                        int value, VORN::EApllyDamageCondition applyDmgCondition);
    // Hands over all that was collected.
    int Calculate();
    void Reset() { mTotalDamage = {}; }
    // What is collected of one of the eight elements.
    int& TotalDamage(VORN::EElemental element) { return mTotalDamage[static_cast<size_t>(element)]; }

    // Who hit it last.
    engine::Ref<CCharacter> KillerEntity;

private:
    int PassShield(VORN::EElemental element, int damage, VORN::EHitStatus& status);

    CCharacter& mCharacter;
    std::array<int, VORN::ElementCount> mTotalDamage{};
};
