/*
 * Turns one element of a hit into the damage received and adds it to a total for that element.
 * ApplyDamage runs once for each element; Calculate later adds up the totals and empties them. The
 * shield is lowered at once, while health is not touched here.
 */
#include "battle/entities/character/CDamageComponent.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "engine/Numbers.h"

using namespace VORN;

namespace {

int Times(int damage, float factor) { return engine::Truncate(static_cast<float>(damage) * factor); }

// A resistance of 100 halves a hit, one of -100 adds half of it.
float ShareThatPasses(float resistance) {
    // Never quite reaches 0 or 2: 300 lets a quarter pass, -300 gives 1.75. One formula for both
    // signs would divide by zero at -100.
    return resistance >= 0 ? 100 / (100 + resistance) : 2 - 100 / (100 - resistance);
}

}  // namespace

CDamageComponent::Outcome CDamageComponent::ApplyDamage(EHitType attackType, CCharacter& attacker,
                                                        EElemental damageType, int value,
                                                        EApllyDamageCondition applyDmgCondition) {
    // Set ahead of the early returns, so a hit without effect also counts as the last.
    KillerEntity = &attacker;
    const CCharacterData* offence = attacker.GetCharacterData();
    const CCharacterData* defence = mCharacter.GetCharacterData();
    if (!offence || !defence) return {};
    const float power = offence->GetDamagePower(damageType);
    if (power <= 0) return {};

    EHitStatus status = EHitStatus::None;
    int damage = value;
    PreDamageCalculate.Raise({attacker, mCharacter, attackType, damageType, damage}, damage);
    damage = Times(damage, power);
    if (HasFlag(applyDmgCondition, EApllyDamageCondition::isCritical)) {
        damage = Times(damage, offence->GetCriticalPower(damageType));
        status |= EHitStatus::Critical;
    }
    // The shield comes before resistance: 100 damage on a shield of 40 leaves 60, and a resistance
    // of 100 makes that 30.
    damage = PassShield(damageType, damage, status);
    if (HasFlag(applyDmgCondition, EApllyDamageCondition::isPierceResistance)) {
        status |= EHitStatus::PierceResistance;
    } else {
        damage = Times(damage, ShareThatPasses(defence->GetRealResistance(damageType)));
    }
    const float counterResistance = defence->GetCounterResistance(damageType);
    if (counterResistance > 0) status |= EHitStatus::Greater;
    if (counterResistance < 0) status |= EHitStatus::Less;
    PosDamageCalculate.Raise({attacker, mCharacter, attackType, damageType, damage}, damage);

    // Even a hit that the shield takes whole costs 1.
    const int received = engine::Saturate<uint16_t>(std::max(damage, 1));
    TotalDamage(damageType) += received;
    return {received, status};
}

int CDamageComponent::PassShield(EElemental element, int damage, EHitStatus& status) {
    // A shield of 30 against 100 damage gives -70: the shield ends at 0 and 70 pass.
    const int64_t shieldLeft = int64_t{mCharacter.GetShield(element)} - damage;
    mCharacter.SetShield(element, engine::Saturate<uint16_t>(shieldLeft));
    if (shieldLeft <= 0) return static_cast<int>(-shieldLeft);
    status |= EHitStatus::Absorb;
    return 0;
}

int CDamageComponent::Calculate() {
    int sum = 0;
    for (const int total : mTotalDamage) sum += std::max(total, 0);
    Reset();
    return sum;
}
