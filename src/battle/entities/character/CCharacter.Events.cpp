/*
 * Raises a character's battle events and then brings the command gauge up to date. Most triggers
 * return at once when nobody listens, and then the gauge is not refreshed either. The refresh
 * comes after the listeners so that it passes on FuryCharge as they left it.
 */
#include "battle/entities/character/CCharacter.h"

#include "match/replay/CReplayManager.h"
#include "tutorial/CTutorialManager.h"

using VORN::EHitType;

void CCharacter::OnPosAttackTrigger(CCharacter& victim, EHitType hitType) {
    if (!OnPosAttack.Any()) return;
    OnPosAttack.Raise(victim, hitType);
    RefreshCommandGauge();
}

void CCharacter::OnReceiveDamageTrigger(CCharacter& attacker, int damage, EHitType hitType) {
    if (!OnReceiveDamage.Any()) return;
    // The attacker's own trigger runs before the listeners of this character.
    attacker.OnDamagedTrigger(damage);
    OnReceiveDamage.Raise(attacker, damage, hitType);
    RefreshCommandGauge();
}

// The killer may be null, so listeners have to check it. There is no early return here because a
// running replay must learn of the death even without listeners.
void CCharacter::OnKilledTrigger(CCharacter* killer) {
    OnKilled.Raise(killer);
    if (CReplayManager* replay = CReplayManager::Existing()) replay->OnCharacterDie(UDID());
}

void CCharacter::OnKillTrigger(CCharacter& victim) {
    if (!OnKill.Any()) return;
    OnKill.Raise(victim);
    RefreshCommandGauge();
}

void CCharacter::OnFuryChargeOnNewPiece() {
    if (!OnFuryChargeNewPiece.Any()) return;
    OnFuryChargeNewPiece.Raise(UDID());
    RefreshCommandGauge();
}

void CCharacter::OnPressCombinationTrigger(bool hideTutorial) {
    if (!OnPressCombination.Any()) return;
    // The tutorial is hidden first, so listeners that show something new do not lose it again.
    if (hideTutorial) CTutorialManager::Instance()->HideAll();
    OnPressCombination.Raise();
}

void CCharacter::OnChangeLockActiveSkill(bool isMoreThanZero) {
    if (OnLockActiveSkill.Any()) (isMoreThanZero ? OnLockActiveSkill : OnUnlockActiveSkill).Raise();
}

void CCharacter::RefreshCommandGauge() {
    // A character without an input controller has no gauge to update.
    if (!mInputController) return;
    OnUpdateCommandSkillValue.Raise(FuryCharge);
    OnUpdateCommandSkillUI.Raise();
}
