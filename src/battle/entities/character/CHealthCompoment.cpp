/*
 * Gathers heals and losses in one signed total, which Calculate hands over and sets back to 0,
 * with regeneration added once a second. Stolen life takes another way: it is worked out on the
 * victim's side when damage arrives and goes to the attacker.
 */
#include "battle/entities/character/CHealthCompoment.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/CGameUtility.Random.h"
#include "engine/Numbers.h"

namespace {

constexpr float RegenSeconds = 1;
constexpr uint16_t LifeStealParticle = 380;

}  // namespace

CHealthCompoment::CHealthCompoment(CCharacter& character) : mCharacter(character) {
    mRegenTimer.SetCountDown(RegenSeconds);
    character.OnReceiveDamage.Add(this, &CHealthCompoment::OnReceiveDamage);
}

int CHealthCompoment::Heal(CEntity* healer, int value) {
    const CCharacterData* stats = mCharacter.GetCharacterData();
    if (value < 0 || !stats) return 0;
    Healer = healer;
    const auto plain = static_cast<float>(value);
    // With a healing power of 0.25, a heal of 100 becomes 125 before the hooks see it.
    int amount = engine::Truncate(plain + plain * stats->GetHealingPower());
    const HealCalculation heal{healer, mCharacter, value};
    PreDamageCalculate.Raise(heal, amount);
    PosDamageCalculate.Raise(heal, amount);
    TotalHPHeal += amount;
    return amount;
}

int CHealthCompoment::Reduce(CEntity* healer, int value) {
    if (value < 0) return 0;
    Healer = healer;
    // Losses share the total with heals, so Calculate can return a negative number.
    TotalHPHeal -= value;
    return -value;
}

int CHealthCompoment::Calculate(float dt) {
    // Taken and emptied in one step, so nothing is handed over twice.
    const int collected = std::exchange(TotalHPHeal, 0);
    mRegenTimer.Update(dt);
    if (!mRegenTimer.IsJustDone()) return collected;
    mRegenTimer.SetCountDown(RegenSeconds);
    HealthRegen = engine::Truncate(mCharacter.GetCharacterData()->GetHPRegen());
    return collected + HealthRegen;
}

void CHealthCompoment::OnReceiveDamage(CCharacter& attacker, int damage, VORN::EHitType hitType) {
    const CCharacterData* thief = attacker.GetCharacterData();
    if (!VORN::IsNormalHit(hitType) || !thief) return;
    // Life is stolen as often as a hit is critical, by a draw of its own.
    if (!CGameUtility::LogicalRandomChance(thief->GetChanceCritical())) return;
    const int gain = engine::Truncate(static_cast<float>(damage) * thief->GetLifeStealPower());
    // Small hits give nothing: 9 damage at a power of 0.1 is cut to 0, and neither heal nor
    // particle follows.
    if (gain < 1) return;
    attacker.ApplyHeal(&attacker, gain, true);
    attacker.ActionSpawnParticle(LifeStealParticle, 0, &attacker);
}
