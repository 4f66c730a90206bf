/*
 * Makes two characters each other's target by writing both UDIDs anew in each update that finds
 * the target, so a choice made in between does not last; a missing target stops it.
 */
#include "battle/buffs/targeting/CBuffSetTarget.h"

#include "battle/entities/character/CCharacter.h"

void CBuffSetTarget::InitBuff(ParamReader& in) {
    in.May("buffparticle", mGlow).Need("targetudid", mTarget).Need("bufftime", mBuffTime);
}

void CBuffSetTarget::InstanceBuff() {
    if (!mTarget) return Stop();
    mEffects.Particles(Character(), mGlow);
    mEffects.Particles(*mTarget, mGlow);
    Last(mBuffTime);
}

void CBuffSetTarget::UpdateBuff(float deltaTime) {
    if (!mTarget) return Stop();
    if (CountDown(deltaTime) || mTarget->IsDead()) Stop();
    Character().SetTargetUDID(mTarget->UDID());
    mTarget->SetTargetUDID(Character().UDID());
}
