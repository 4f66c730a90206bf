/*
 * Walks the character to its target point by way of mWalk, which holds this state as its
 * IPathFindController. Entering sets the first target, and an update sets a new one when the
 * target point has moved. Each update then steps the walk and turns the model towards the next way
 * point.
 */
#include "battle/entities/controller/states/CCharacter_Move1.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "core/ZMathHelper.h"
#include "engine/Numbers.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;

namespace {

// Heroes may stand nearer to walls, and others give their place a wider berth.
constexpr int HeroLowestRank = 2;
constexpr int HeroPriority = 1;
constexpr float TurnRate = 16;

}  // namespace

void CCharacter_Move1::EnterState() {
    mAskedPoint = mCharacter.GetTargetPoint();
    if (mCharacter.IsHero()) {
        mWalk.SetTarget(mAskedPoint, HeroLowestRank, HeroPriority);
    } else {
        mWalk.SetTarget(mAskedPoint);
    }
    Play(VORN::EAnimState::Run);
}

void CCharacter_Move1::UpdateState(float dt) {
    CastUninterruptibleSkill();
    if (!ZCore::ZMathHelper::IsEqualVector3(mCharacter.GetTargetPoint(), mAskedPoint)) {
        mAskedPoint = mCharacter.GetTargetPoint();
        mWalk.SetTarget(mAskedPoint);
    }
    mWalk.ManualFixedUpdate(dt);
    const Vector3 direction = engine::Normalized(mWalk.GetNextWayPoint() - GetPosition());
    // On the way point itself there is no direction to look along, so the model keeps its
    // rotation.
    if (direction == Vector3()) return;
    mModel.SetRotation(
        engine::Slerp(mModel.Rotation(), engine::Quaternion::LookAlong(direction), TurnRate * dt));
}

void CCharacter_Move1::ExitState() {
    mCharacter.SetTargetPoint(mModel.Position());
    WalkingState::ExitState();
}

void CCharacter_Move1::SetPosition(Vector3 position) { mCharacter.SetPosition(position); }
Vector3 CCharacter_Move1::GetPosition() const { return mCharacter.GetPosition(); }
// Fractions are cut off: a body radius of 7.9 counts as 7.
int CCharacter_Move1::GetObjectSize() const {
    return engine::Truncate(mCharacter.GetCharacterData()->GetBodyRadius());
}
// The bare movement speed: the boost in WalkingState::Speed() does not count here.
float CCharacter_Move1::GetSpeed() const { return mCharacter.GetCharacterData()->GetMovementSpeed(); }
