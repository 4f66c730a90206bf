/*
 * Walks the controller to a target as a small state machine that ManualFixedUpdate drives.
 * SetTarget puts the walker and its goal on the board and asks for a search; the search fills the
 * path, and its points are then walked one by one until the machine is idle again. SetTarget has
 * to come first, because it creates the board items that the walk writes to.
 */
#include "battle/control/paths/CMoveToTargetBehavior.h"

#include "battle/control/paths/PathFindBoard.h"
#include "battle/control/paths/PathFindSystem.h"
#include "core/ZMathHelper.h"

using engine::Vector3;

namespace {

constexpr uint16_t RequestID = 1;

}  // namespace

CMoveToTargetBehavior::~CMoveToTargetBehavior() {
    // Both items are null if no target was ever set. The board holds no null entries, so nothing
    // is erased then.
    PathFindBoard::RemoveBoardItem(mOwnItem);
    PathFindBoard::RemoveBoardItem(mTargetItem);
}

void CMoveToTargetBehavior::SetTarget(Vector3 target) {
    SetTarget(target, ZNode::MAX_RANK, PathFindBoard::BoardItem().Priority);
}

Vector3 CMoveToTargetBehavior::SetTarget(Vector3 target, int lowestRank, int priority) {
    const bool isFirstTarget = !mTargetItem;
    for (auto* item : {&mOwnItem, &mTargetItem}) {
        if (!*item) *item = PathFindBoard::CreadBoardItem();
        (*item)->Size = mController.GetObjectSize();
        (*item)->Priority = priority;
    }
    mTargetItem->SnapToGrid(target, lowestRank, true);
    // A target that snaps to the same place as before lets the walk go on undisturbed; another
    // place starts a new search from wherever the walker is.
    if (isFirstTarget || !engine::Close(mTargetItem->Pos, mTarget)) {
        mTarget = mTargetItem->Pos;
        mSubState = ESubState::PATH_FIND;
    }
    return mTarget;
}

void CMoveToTargetBehavior::ManualFixedUpdate(float dt) {
    switch (mSubState) {
        case ESubState::IDLE: return;
        case ESubState::PATH_FIND: return FindPath();
        case ESubState::MOVE_TO_WAYPOINT_BEGIN: return BeginLeg(dt);
        case ESubState::MOVE_TO_WAYPOINT_UPDATE: return WalkLeg(dt);
        case ESubState::MOVE_TO_WAYPOINT_END: return EndLeg(dt);
    }
}

void CMoveToTargetBehavior::FindPath() {
    const Vector3 begin = mController.GetPosition();
    mPath->clear();
    mController.RefreshObstacles();
    if (PathFindSystem* paths = PathFindSystem::Instance())
        paths->FindWay(begin, mTarget, mPath, RequestID, true);
    // The state stays PATH_FIND without a way, so the next update searches again.
    if (mPath->empty()) return;

    mPath->push_back(mTarget);
    mWayPointIndex = 0;
    mLastWayPoint = begin;
    mNextWayPoint = mTarget;
    mSubState = ESubState::MOVE_TO_WAYPOINT_BEGIN;
}

void CMoveToTargetBehavior::BeginLeg(float dt) {
    mNextWayPoint = (*mPath)[mWayPointIndex];
    // 10 units at a speed of 5 make a leg of 2 seconds. The speed must not be 0.
    const float seconds = ZCore::ZMathHelper::Distance(mLastWayPoint, mNextWayPoint) / mController.GetSpeed();
    mLeg = ZAnimationPath::ZTrajectoryPathFactory::Instance()->Create(
        ZAnimationPath::ETrajectoryType::Linear, {mLastWayPoint, mNextWayPoint, seconds});
    mSubState = ESubState::MOVE_TO_WAYPOINT_UPDATE;
    WalkLeg(dt);
}

void CMoveToTargetBehavior::WalkLeg(float dt) {
    const Vector3 position = mLeg->Calculate(dt);
    mController.SetPosition(position);
    mOwnItem->Pos = position;
    if (!mLeg->IsComplete()) return;
    PathFindSystem* paths = PathFindSystem::Instance();
    // While the controller wants to wait, the state stays as it is and each update asks again.
    if (!mController.ShouldWait(paths ? paths->GetClosestNode(position) : nullptr)) {
        mSubState = ESubState::MOVE_TO_WAYPOINT_END;
    }
}

void CMoveToTargetBehavior::EndLeg(float dt) {
    mLastWayPoint = mNextWayPoint;
    // With 3 points the index runs from 0 to 2; at 3 the walk is over, and the index stays one
    // past the end.
    if (++mWayPointIndex < mPath->size()) return BeginLeg(dt);
    mSubState = ESubState::IDLE;
}
