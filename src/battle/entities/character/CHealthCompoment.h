#pragma once

#include "battle/entities/BattleTypes.h"
#include "battle/entities/character/CalculationHooks.h"
#include "core/ZTimer.h"

class CCharacter;
class CEntity;

// A heal, as hooks see it.
struct HealCalculation {
    CEntity* healer;  // may be none
    CCharacter& target;
    int heal;  // as it came in, for all hooks
};

// Collects the heals of its character until its next step, regenerates once a second, and lets those who hit
// it steal life.
class CHealthCompoment : public engine::Object, public CalculationHooks<HealCalculation> {
public:
    explicit CHealthCompoment(CCharacter& character);

    // Both answer what they have added, a loss as less than 0. A negative value does nothing.
    int Heal(CEntity* healer, int value);
    // Without healing power and without hooks.
    int Reduce(CEntity* healer, int value);
    // Hands over what was collected and, once a second, the regeneration.
    int Calculate(float dt);

    engine::Ref<CEntity> Healer;  // the last one
    int HealthRegen = 0;          // the last regeneration
    int TotalHPHeal = 0;

private:
    void OnReceiveDamage(CCharacter& attacker, int damage, VORN::EHitType hitType);

    CCharacter& mCharacter;
    ZCore::ZTimer mRegenTimer;
};
