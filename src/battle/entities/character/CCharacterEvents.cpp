/*
 * Finds the shield event of an element and drops the listeners of all events at once.
 */
#include "battle/entities/character/CCharacterEvents.h"

namespace {

template <class... Events>
void Clear(Events&... events) {
    (events.Clear(), ...);
}

}  // namespace

engine::Event<uint16_t>& CCharacterEvents::OnShieldChange(VORN::EElemental element) {
    // The order must match the numbers of EElemental, physical first. The index is not checked, so
    // only the eight elements may be passed.
    const std::array byElement{&OnPhysicalShieldChange,  &OnFireShieldChange,   &OnIceShieldChange,
                               &OnLightningShieldChange, &OnPoisonShieldChange, &OnDarknessShieldChange,
                               &OnArcaneShieldChange,    &OnLightShieldChange};
    return *byElement[static_cast<size_t>(element)];
}

void CCharacterEvents::ClearEvents() {
    // Events are listed by hand: a new one must be added here, or its listeners stay.
    Clear(OnPreAttack, OnPosAttack, OnDamaged, OnReceiveDamage, OnAttacked);
    Clear(OnHPChange, OnPercentHPChange, OnKilled, OnKill, OnReborn);
    for (const VORN::EElemental element : VORN::Elements) OnShieldChange(element).Clear();
    Clear(OnFuryChange, OnFuryFull, OnFuryNotFull, OnFuryChargeNewPiece);
    Clear(OnUpdateCommandSkillValue, OnUpdateCommandSkillUI, OnLockActiveSkill, OnUnlockActiveSkill);
    Clear(OnPressCombination, OnSwitchTarget, OnIntoPiece, OnEndPiece);
}
