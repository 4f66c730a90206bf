/*
 * Ties a bar to one character and times its delayed fill. Init subscribes to the character's
 * events, and Release has to unsubscribe while it still holds the character.
 */
#include "presentation/pools/HealthBar.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "presentation/models/CGameUtility.Models.h"

namespace {

constexpr float ChaseDelay = 0.5f;

}  // namespace

void HealthBar::Init() {
    CPoolerObjectUx::Init();
    MoveToCanvas("Canvas");
    isTrigger = false;
    isAnim = false;
    Character = CCharacter::From(Entity.Get());
    if (!Character) return;
    Target = CGameUtility::FindDummy(Character.Get(), EDummyType::HealthBar);
    Character->OnHPChange.Add(this, &HealthBar::OnCharacterHPChange);
    Character->OnKilled.Add(this, &HealthBar::OnCharacterKilled);
}

void HealthBar::Release() {
    CPoolerObjectUx::Release();
    if (Character) {
        Character->OnHPChange.Remove(this);
        Character->OnKilled.Remove(this);
    }
    Character = nullptr;
    Target = nullptr;
}

bool HealthBar::HasTarget() const { return Target && Target->IsActiveInHierarchy(); }

float HealthBar::Chase(float delayed, float current, float seconds) {
    // Healing, or having caught up, ends the chase and makes the next loss wait anew.
    if (delayed <= current) {
        isTrigger = false;
        isAnim = false;
        return current;
    }
    // Only the first step after a loss starts the wait; further blows do not prolong it. From 1 to
    // 0.6, the fill stays at 1 for half a second, then in steps of 0.1 seconds goes to 0.9, 0.8,
    // 0.7 and 0.6.
    if (!std::exchange(isTrigger, true)) {
        timer.SetCountDown(ChaseDelay);
        return delayed;
    }
    timer.Update(seconds);
    if (timer.IsJustDone()) isAnim = true;
    // A whole bar a second.
    return isAnim ? std::max(delayed - seconds, current) : delayed;
}

VORN::ETeam HealthBar::TeamOfOwnHeroes() {
    const CEntityManager* entities = CEntityManager::Existing();
    if (!entities || entities->OwnerHeroes.empty()) return VORN::ETeam::Neutral;
    return entities->OwnerHeroes.front()->GetTeam();
}
