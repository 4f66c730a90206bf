#include "battle/entities/controller/states/CCharacter_Move.h"

#include "battle/control/paths/PathFindSystem.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/rules/Ground.h"
#include "core/ZMathHelper.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "tables/CDataManager.h"

using engine::Quaternion;
using engine::Vector3;
using VORN::EAnimState;
using ZCore::ZMathHelper::GroundDistance;

namespace {

constexpr float StrideFactor = 1.2f;  // units a second for each point of movement speed
constexpr float TurnRate = 5;

constexpr float SeparationDistance = 100;
constexpr float NoSeparationWithin = 50;      // of the end of the way
constexpr float StraightAhead = 0.17632698f;  // tangent of 10 degrees, to either side
constexpr float StrongestBrake = 0.8f;
constexpr float SlowestPace = 0.2f;

constexpr float PathInterval = 0.75f;
constexpr float WayPointReach = 3;
constexpr int SpotAngleStep = 10;

}  // namespace

void WalkingState::MoveOnServer(Vector3 destination, float distanceLeft, float dt) {
    MoveForward(destination);
    if (distanceLeft > NoSeparationWithin) Seperation();
    mSteering = mHeading * mSteering;
    if (mSteering == Vector3()) return;
    PerformMove(dt);
    mModel.SetRotation(engine::Slerp(mModel.Rotation(), Quaternion::LookAlong(mSteering), TurnRate * dt));
}

void WalkingState::MoveForward(Vector3 destination) {
    const Vector3 direction = OnGround(engine::Normalized(destination - mCharacter.GetPosition()));
    if (engine::Close(direction, {})) return;
    mHeading = Quaternion::LookAlong(direction);
    mSteering = Vector3::Forward();
}

// Allies in front push it to the side; those straight ahead also slow it down.
void WalkingState::Seperation() {
    constexpr float BrakingDistance = SeparationDistance / 2;
    float brakes = 0, blockers = 0;
    for (const CCharacter* ally : mController.ObstacleEntity()) {
        if (ally->GetTeam() != mCharacter.GetTeam()) continue;
        const Vector3 offset = ally->GetPosition() - mCharacter.GetPosition();
        const Vector3 seen = engine::Inverse(mHeading) * offset;
        const float gap = std::abs(engine::Length(offset) - ally->GetCharacterData()->GetBodyRadius());
        if (gap > SeparationDistance || seen.z < 0) continue;

        if (seen.x != 0) mSteering.x -= std::copysign(1 - gap / SeparationDistance, seen.x);
        if (gap <= BrakingDistance && std::abs(seen.x) < seen.z * StraightAhead) {
            ++blockers;
            brakes += 1 - gap / BrakingDistance;
        }
    }
    mReduceSpeed = blockers > 0 ? 1 - StrongestBrake * brakes / blockers : 1;
}

float WalkingState::Speed() const {
    const CCharacterData& stats = *mController.Data();
    const bool isBoosted = mCharacter.GetBoostingMovement() && !CMatchManager::IsMPMode();
    return stats.GetMovementSpeed() * (isBoosted ? stats.GetMovementPower() : 1);
}

void WalkingState::PerformMove(float dt) {
    mReduceSpeed = std::max(mReduceSpeed, SlowestPace);
    mModel.SetPosition(mModel.Position() +
                       engine::Normalized(mSteering) * StrideFactor * Speed() * dt * mReduceSpeed);
}

void WalkingState::ExitState() {
    if (mCharacter.GetBoostingMovement()) mCharacter.SetBoostingMovement(false);
    Stop(EAnimState::Run);
}

void CCharacter_Move::EnterState() {
    mWayPoints->clear();
    mRemainTimePathFind.SetCountDown(0);
    const CEntity* pursued = Pursued();
    RefreshPath(pursued ? pursued->GetPosition() : mCharacter.GetTargetPoint(), 0);
    Play(EAnimState::Run);
}

const CEntity* CCharacter_Move::Pursued() const {
    return mController.IsTargetEnemy() || mController.IsTargetAlly() ? mCharacter.GetTargetEntity() : nullptr;
}

void CCharacter_Move::RefreshPath(Vector3 goal, float dt) {
    mRemainTimePathFind.Update(dt);
    if (!mRemainTimePathFind.IsJustDone()) return;
    mAskedPoint = mCharacter.GetTargetPoint();
    if (PathFindSystem* paths = PathFindSystem::Instance()) {
        paths->FindWay(mModel.Position(), goal, mWayPoints, mCharacter.UDID());
    }
    mRemainTimePathFind.SetCountDown(PathInterval);
}

void CCharacter_Move::UpdateState(float dt) {
    CastUninterruptibleSkill();
    const Vector3 targetPoint = mCharacter.GetTargetPoint();
    if (const CEntity* pursued = Pursued()) {
        RefreshPath(pursued->GetPosition(), dt);
    } else if (!ZCore::ZMathHelper::IsEqualVector3(targetPoint, mAskedPoint)) {
        RefreshPath(targetPoint, dt);
    }

    const float distanceLeft = GroundDistance(mModel.Position(), targetPoint);
    PassReachedWayPoints(dt);
    WayPoints& way = *mWayPoints;
    if (way.empty()) return;
    MoveOnServer(way.front(), distanceLeft, dt);
    // Corners are cut; only the end has to be met exactly.
    const bool isTouched =
        GroundDistance(way.front(), mModel.Position()) < mController.Data()->GetBodyRadius();
    if (way.size() > 1 && isTouched) way.erase(way.begin());
}

void CCharacter_Move::PassReachedWayPoints(float dt) {
    // With a shorter reach, a fast runner would leap back and forth over the end of its way.
    const float reach = std::max(WayPointReach, StrideFactor * Speed() * dt / 2);
    WayPoints& way = *mWayPoints;
    while (!way.empty() && ZCore::ZMathHelper::Distance(way.front(), mCharacter.GetPosition()) <= reach) {
        mCharacter.SetPosition(way.front());
        way.erase(way.begin());
        if (way.empty()) SettleForNearestNode();
    }
}

// Ways end in the middle of a node. With its target point off that middle, or in a wall, the character would
// run on the spot for ever.
void CCharacter_Move::SettleForNearestNode() {
    const Vector3 here = mCharacter.GetPosition(), targetPoint = mCharacter.GetTargetPoint();
    if (Pursued() || GroundDistance(here, targetPoint) <= CCharacterController::ArrivalDistance) return;
    PathFindSystem* paths = PathFindSystem::Existing();
    const ZNode* nearest = paths ? paths->GetClosestNode(targetPoint) : nullptr;
    if (nearest && nearest->Position == here) mCharacter.SetTargetPoint(here);
}

void CCharacter_Move::ExitState() {
    mCharacter.SetTargetPoint(mModel.Position());
    WalkingState::ExitState();
}

void CCharacter_AdjustPosition::EnterState() {
    mController.AdjustPosition = CalculateSafePos();
    mCharacter.SetTargetPoint(mController.AdjustPosition);
    Play(EAnimState::Run);
}

void CCharacter_AdjustPosition::UpdateState(float dt) {
    CastUninterruptibleSkill();
    const float distanceLeft = GroundDistance(mCharacter.GetPosition(), mCharacter.GetTargetPoint());
    // Whoever is that near has arrived, and need not turn away from its victim.
    if (distanceLeft > CCharacterController::ArrivalDistance)
        MoveOnServer(mController.AdjustPosition, distanceLeft, dt);
}

void CCharacter_AdjustPosition::ExitState() {
    mController.AdjustPosition = {};
    WalkingState::ExitState();
}

// Looks further and further around the target, to both sides at once.
Vector3 CCharacter_AdjustPosition::CalculateSafePos() const {
    const Vector3 here = mCharacter.GetPosition();
    const CCharacter* target = TargetOf(mCharacter);
    if (!target) return here;
    const Vector3 center = target->GetPosition();
    const auto turnedBy = [&](int degrees) {
        return center + Turned(here - center, static_cast<float>(degrees));
    };
    for (int angle = 0; angle <= 180; angle += SpotAngleStep) {
        if (const std::optional<Vector3> spot = FreeOf({turnedBy(angle), turnedBy(-angle)})) return *spot;
    }
    return here;
}

// The first of the spots inside the fighting zone, unless somebody is in the way of any of them. It is the
// last of the characters around who clears a spot, so that one never finds any for itself.
std::optional<Vector3> CCharacter_AdjustPosition::FreeOf(std::initializer_list<Vector3> spots) const {
    const std::vector<CCharacter*>& around = mController.ObstacleEntity();
    for (const CCharacter* other : around) {
        if (other == &mCharacter) continue;
        for (const Vector3 spot : spots) {
            if (!mController.RadaComponent()->IsInFightingZone(spot)) continue;
            if (ZCore::ZMathHelper::Distance(spot, other->GetPosition()) < CDataManager::OVERPLAP_DISTANCE)
                return std::nullopt;
            if (other == around.back()) return spot;
        }
    }
    return std::nullopt;
}
