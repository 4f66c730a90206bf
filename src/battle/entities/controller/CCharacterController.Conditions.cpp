/*
 * Answers the questions the state machine asks before it changes state, out of the character's
 * flags, its skill order, its target and its place. Asking is not free of effects: several answers
 * clear a skill order, forget a target or move the model. The cheap checks therefore stand before
 * those that change something, and their order must be kept. What one answer changes, the next one
 * reads: a forgotten target pulls the target point to the character's feet, which the questions
 * about walking then see. The character is used without a check, so it must be set by then.
 */
#include "battle/entities/controller/CCharacterController.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "core/ZMathHelper.h"
#include "engine/scene/SceneObject.h"

using VORN::ESkillSlotType;
using VORN::ETargetType;
using ZCore::ZMathHelper::GroundDistance;

// Life and control

bool CCharacterController::MayEnter(std::string_view state) const {
    // The second half keeps a state from being entered out of itself. In "Stun", IsStun is false
    // though the character is still stunned, and IsCancelStun decides when it ends.
    return !IsState("Die") && !IsState(state);
}

bool CCharacterController::IsOnDie() const { return !mCharacter->IsAlive() && !IsState("Die"); }
bool CCharacterController::IsConfine() const { return mCharacter->IsConfine() && MayEnter("Confine"); }
bool CCharacterController::IsStun() const { return mCharacter->IsStun() && MayEnter("Stun"); }
bool CCharacterController::IsSleep() const { return mCharacter->IsSleep() && MayEnter("Sleep"); }
bool CCharacterController::IsFreeze() const { return mCharacter->IsFreeze() && MayEnter("Freeze"); }
bool CCharacterController::IsCancelConfine() const { return !mCharacter->IsConfine(); }
bool CCharacterController::IsCancelStun() const { return !mCharacter->IsStun(); }
bool CCharacterController::IsCancelSleep() const { return !mCharacter->IsSleep(); }
bool CCharacterController::IsCancelFreeze() const { return !mCharacter->IsFreeze(); }

// Skills

// Who is stunned or silenced loses the order to cast.
bool CCharacterController::DropOrderIfMuted() {
    if (!mCharacter->IsStun() && !mCharacter->IsSilent()) return false;
    // The order is lost, not put off: when the stun is over, the skill type is still None until
    // somebody orders anew.
    mCharacter->SetSkillType(ESkillSlotType::None);
    return true;
}

bool CCharacterController::MayCast() {
    // DropOrderIfMuted stands last because it changes the character; asked from within a skill
    // state, this leaves the running order alone.
    return mCharacter->GetSkillType() != ESkillSlotType::None && MayEnter("UltimateSkill") &&
           !IsState("CombinationSkill") && !DropOrderIfMuted();
}

bool CCharacterController::IsOnIsPlayUltimateSkill() {
    if (!MayCast()) return false;
    switch (mCharacter->GetSkillType()) {
        case ESkillSlotType::INSTANT:
        case ESkillSlotType::INSTANT_NOT_INTERRUPT:
        case ESkillSlotType::POINT: return true;
        // Without a target the answer is no, but the order stays, so a later question can still
        // say yes.
        case ESkillSlotType::UNIT: return mCharacter->GetTargetEntity() != nullptr;
        default: return false;
    }
}

bool CCharacterController::IsOnCancelUltimateSkill() const {
    return mCharacter->GetSkillType() == ESkillSlotType::None;
}

bool CCharacterController::IsOnIsPlayCombinationSkill() {
    return MayCast() && mCharacter->GetSkillType() == ESkillSlotType::COMBINATION;
}

bool CCharacterController::IsOnCancelCombinationSkill() {
    return IsOnCancelUltimateSkill() || DropOrderIfMuted();
}

// Targets

bool CCharacterController::IsTargetEnemy() const { return mCharacter->GetTargetType() == ETargetType::ENEMY; }
bool CCharacterController::IsTargetAlly() const { return mCharacter->GetTargetType() == ETargetType::ALLY; }
bool CCharacterController::IsTargetNull() const { return mCharacter->GetTargetType() == ETargetType::None; }

void CCharacterController::ForgetTarget() {
    mCharacter->SetTargetEntity(nullptr);
    mCharacter->SetTargetType(ETargetType::None);
    // With the type None and the point under its own feet, IsReachTargetPoint finds a distance of
    // 0 and does not resume an old walk.
    mCharacter->SetTargetPoint(mCharacter->GetPosition());
}

bool CCharacterController::IsLostTarget() {
    const CEntity* target = mCharacter->GetTargetEntity();
    if (IsTargetNull() || !target) return true;
    if (target->IsAlive() && !target->IsIgnore()) return false;
    ForgetTarget();
    return true;
}

// Reach counts to the edge of the target's body.
bool CCharacterController::IsTargetBeyond(float reach) {
    // A lost target counts as beyond any reach. One without character data, below, counts as
    // within it.
    if (IsLostTarget()) return true;
    const CCharacter* target = TargetOf(*mCharacter);
    if (!target || !target->GetCharacterData()) return false;
    const float distance = GroundDistance(mCharacter->GetPosition(), target->GetPosition());
    // With a reach of 100 and a body radius of 15, a target at 115 is in reach and one at 116 is
    // not.
    return distance > reach + target->GetCharacterData()->GetBodyRadius();
}

bool CCharacterController::IsTargetOutOfRange() { return IsTargetBeyond(Data()->GetAttackRange()); }
bool CCharacterController::IsTargetOutOfSight() { return IsTargetBeyond(Data()->GetSight()); }

bool CCharacterController::IsCanAttack() {
    if (mCharacter->GetSkillType() == ESkillSlotType::INSTANT_NOT_INTERRUPT) return false;
    if (!mCharacter->IsLockAttack()) return true;
    // An ally stays the target, since the lock is on attacks.
    if (IsTargetEnemy()) ForgetTarget();
    return false;
}

// Places

bool CCharacterController::IsCanMove() {
    if (!mCharacter->IsTie()) return true;
    mCharacter->SetTargetPoint(mCharacter->GetPosition());
    return false;
}

// Whoever is that near is put on the very point.
bool CCharacterController::SettleOn(engine::Vector3 point) {
    if (GroundDistance(mCharacter->GetPosition(), point) > ArrivalDistance) return false;
    Owner()->SetPosition(point);
    return true;
}

bool CCharacterController::IsReachTargetPoint() {
    // The target type is asked first, so that nobody is put on a point while following a target.
    if (!IsTargetNull() || !SettleOn(mCharacter->GetTargetPoint())) return false;
    if (mCharacter->GetDoReceiveMoveInput()) DoReachTargetWP = true;
    return true;
}

bool CCharacterController::IsPosValid() { return SettleOn(AdjustPosition); }

bool CCharacterController::IsBreakAdjustPosition() const {
    // True as soon as the target point is moved elsewhere, be it by a new order or by
    // ForgetTarget.
    return !engine::Close(AdjustPosition, mCharacter->GetTargetPoint());
}

bool CCharacterController::IsInFightingZone() const { return mRadar->IsCharInFightingZone(); }
