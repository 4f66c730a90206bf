#pragma once

#include "battle/entities/BattleTypes.h"
#include "core/ZTimer.h"
#include "engine/Object.h"

class CCharacter;
class CCharacterData;

// Charges the fury of its character: once a second and with each new piece, and that of a hero for its
// attacks, wounds and kills as well.
class CFuryCompoment : public engine::Object {
public:
    explicit CFuryCompoment(CCharacter& character);

    void Heal(float value) { TotalFurryHeal += value; }
    // Hands over what was collected and, once a second, the regeneration.
    float Calculate(float dt);
    // While it is stopped nothing is charged, and what was collected waits.
    void SetStopRegenFury(bool stop) { mIsStopped = stop; }

    float FurryRegen = 0;  // the last regeneration
    float TotalFurryHeal = 0;

private:
    // What a point of fury counts on the command gauge, by where it comes from.
    struct GaugeFactors {
        float regen = 0, attack = 0, attacked = 0, lastHit = 0, newPiece = 0;
    };

    void OnAttack_Charge(CCharacter& victim, VORN::EHitType hitType);
    void OnReceiveDamage_Charge(CCharacter& attacker, int damage, VORN::EHitType hitType);
    void OnKill_Charge(CCharacter& victim);
    void OnNewPiece_Charge(uint16_t udid);
    // Forgets the last gain; false while it is stopped.
    bool BeginCharge();
    const CCharacterData& Stats() const;
    void Grant(float fury, float gaugeFactor);
    void Show(float fury, float gaugeFactor);

    CCharacter& mCharacter;
    ZCore::ZTimer mRegenTimer;
    bool mIsStopped = false;
    GaugeFactors mGauge;
};
