/*
 * Listens to its character's events and turns them into fury. Gains from events go to the
 * character at once through Grant; heals and regeneration wait for Calculate, which returns them
 * to its caller. Each entry starts with BeginCharge, and FuryCharge then holds the latest gain as
 * counted on the command gauge.
 */
#include "battle/entities/character/CFuryCompoment.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "match/CGameplayConfig.h"
#include "tables/CDataManager.h"

using VORN::EHitType;

namespace {

constexpr float RegenSeconds = 1;

}  // namespace

CFuryCompoment::CFuryCompoment(CCharacter& character) : mCharacter(character) {
    mRegenTimer.SetCountDown(RegenSeconds);
    character.OnPosAttack.Add(this, &CFuryCompoment::OnAttack_Charge);
    character.OnReceiveDamage.Add(this, &CFuryCompoment::OnReceiveDamage_Charge);
    character.OnKill.Add(this, &CFuryCompoment::OnKill_Charge);
    character.OnFuryChargeNewPiece.Add(this, &CFuryCompoment::OnNewPiece_Charge);
    // Without a config the factors stay 0: fury is still charged, but the gauge gains nothing.
    if (const auto config = CDataManager::Instance()->GameplayConfig()) {
        mGauge = {.regen = config->FURY_REGEN_COEFFICIENT,
                  .attack = config->ATTACK_COEFFICIENT,
                  .attacked = config->ATTACKED_COEFFICIENT,
                  .lastHit = config->LASTHIT_COEFFICIENT,
                  .newPiece = config->COMPLETE_WAVE_COEFFICIENT};
    }
}

float CFuryCompoment::Calculate(float dt) {
    // Comes before the exchange and the timer, so a stop keeps the collected fury and also halts
    // the countdown.
    if (!BeginCharge()) return 0;
    const float collected = std::exchange(TotalFurryHeal, 0.0f);
    mRegenTimer.Update(dt);
    if (!mRegenTimer.IsJustDone()) return collected;
    // Started anew by hand; a long step still gives one regeneration only.
    mRegenTimer.SetCountDown(RegenSeconds);
    FurryRegen = Stats().GetFuryRegen();
    Show(FurryRegen, mGauge.regen);
    return collected + FurryRegen;
}

void CFuryCompoment::OnAttack_Charge(CCharacter& /*victim*/, EHitType hitType) {
    if (!BeginCharge() || !mCharacter.IsHero() || !VORN::IsWeaponHit(hitType)) return;
    Grant(Stats().GetFuryChargeForEveryAttack(), mGauge.attack);
}

void CFuryCompoment::OnReceiveDamage_Charge(CCharacter& /*attacker*/, int damage, EHitType) {
    if (!BeginCharge() || !mCharacter.IsHero() || damage <= 0) return;
    // With 200 damage on a full health of 800 and a charge of 40, this grants 10.
    const float shareLost = static_cast<float>(damage) / Stats().GetHP();
    Grant(shareLost * Stats().GetFuryChargeForEveryPercentHPLost(), mGauge.attacked);
}

void CFuryCompoment::OnKill_Charge(CCharacter& /*victim*/) {
    if (!BeginCharge() || !mCharacter.IsHero() || !mCharacter.CharController()) return;
    Grant(Stats().GetFuryChargeForEveryLastHit(), mGauge.lastHit);
}

void CFuryCompoment::OnNewPiece_Charge(uint16_t /*udid*/) {
    if (!BeginCharge() || !mCharacter.CharController()) return;
    Grant(Stats().GetFuryRegenOnNewPiece(), mGauge.newPiece);
}

bool CFuryCompoment::BeginCharge() {
    // Cleared even when stopped, so an old gain is not counted again.
    mCharacter.FuryCharge = 0;
    return !mIsStopped && mCharacter.GetCharacterData();
}

// Needs a BeginCharge that returned true, which makes sure that the data exists.
const CCharacterData& CFuryCompoment::Stats() const { return *mCharacter.GetCharacterData(); }

void CFuryCompoment::Grant(float fury, float gaugeFactor) {
    mCharacter.ApplyFury(fury);
    Show(fury, gaugeFactor);
}

void CFuryCompoment::Show(float fury, float gaugeFactor) {
    // Without an input controller the gain stays at the 0 that BeginCharge set.
    if (mCharacter.InputController()) mCharacter.FuryCharge = fury * gaugeFactor;
}
