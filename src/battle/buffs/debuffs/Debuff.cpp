/*
 * Lays a status and its stat changes on the carrier, and ends once that status is gone, whoever
 * cleared it.
 */
#include "battle/buffs/debuffs/Debuff.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Attributes.h"

void Debuff::InitBuff(ParamReader& in) {
    CBuffEffect_Base::InitBuff(in);
    ReadOwnKeys(in.Need("BuffTime", mBuffTime));
}

void Debuff::InstanceBuff() {
    CCharacter& carrier = Character();
    mIsActivated = TakeHold() && mEffects.Status(carrier, mAffliction.status, mAffliction.locks);
    if (!mIsActivated) return;
    for (const auto& [stat, amount, unit] : mAffliction.changes)
        mEffects.Modify(carrier, CGameUtility::ConverDataField(stat, carrier.GetElement()), unit, amount);
    SpawnParticle(mSigns);
    mEffects.Icon(carrier, mAffliction.icon);
    Begin();
}

void Debuff::UpdateBuff(float deltaTime) {
    // Checked before Act, so a debuff whose status was cleared does nothing more. This also ends
    // one that was shrugged off, unless another debuff keeps the status up.
    if (!Character().HasStatus(mAffliction.status)) return Stop();
    if (mIsActivated) Act(deltaTime);
    CountDown(deltaTime);
}
