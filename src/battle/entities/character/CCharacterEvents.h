#pragma once

#include "battle/entities/BattleTypes.h"
#include "engine/Event.h"

class CCharacter;
class CEntity;

// What a character announces to its components, its buffs and the widgets that show it. Only the character
// raises these.
struct CCharacterEvents {
    // One hit, in this order: the attacker's OnPosAttack, also when it misses; for each element that lands
    // the attacker's OnDamaged and the victim's OnReceiveDamage; last the victim's OnAttacked.
    engine::Event<CCharacter& /*target*/, VORN::EHitType> OnPreAttack;  // a normal attack is let go
    engine::Event<CCharacter& /*victim*/, VORN::EHitType> OnPosAttack;
    engine::Event<int /*dealt*/> OnDamaged;
    engine::Event<CCharacter& /*attacker*/, int /*received*/, VORN::EHitType> OnReceiveDamage;
    engine::Event<CCharacter& /*attacker*/, VORN::EHitType, const VORN::DamageByElement&> OnAttacked;

    engine::Event<> OnHPChange;
    engine::Event<float /*fraction*/> OnPercentHPChange;
    engine::Event<CCharacter* /*killer, or none*/> OnKilled;
    engine::Event<CCharacter& /*victim*/> OnKill;
    engine::Event<> OnReborn;

    // With the new shield, whenever it is set.
    engine::Event<uint16_t> OnPhysicalShieldChange, OnFireShieldChange, OnIceShieldChange,
        OnLightningShieldChange, OnPoisonShieldChange, OnDarknessShieldChange, OnArcaneShieldChange,
        OnLightShieldChange;
    // The same by one of the eight elements.
    engine::Event<uint16_t>& OnShieldChange(VORN::EElemental element);

    // Every change is followed by OnFuryFull or OnFuryNotFull. They carry the character's UDID.
    engine::Event<> OnFuryChange;
    engine::Event<uint16_t> OnFuryFull, OnFuryNotFull, OnFuryChargeNewPiece;
    // Only for the player's heroes: what the command gauge has gained.
    engine::Event<float> OnUpdateCommandSkillValue;
    engine::Event<> OnUpdateCommandSkillUI;
    // Neither is raised while nobody listens to the first.
    engine::Event<> OnLockActiveSkill, OnUnlockActiveSkill;
    engine::Event<> OnPressCombination;

    engine::Event<CEntity& /*target*/> OnSwitchTarget;
    engine::Event<> OnIntoPiece, OnEndPiece;

protected:
    void ClearEvents();
};
