#pragma once

#include "battle/skills/Trajectory.h"

#include <memory>
#include <vector>

struct ZNode;
namespace PathFindBoard {
struct BoardItem;
}

// Something that a CMoveToTargetBehavior moves.
class IPathFindController {
public:
    virtual void SetPosition(engine::Vector3 position) = 0;
    virtual engine::Vector3 GetPosition() const = 0;
    virtual int GetObjectSize() const = 0;
    // Units a second.
    virtual float GetSpeed() const = 0;
    // Before each search.
    virtual void RefreshObstacles() {}
    // Whether it stays on the node that it has reached, for now.
    virtual bool ShouldWait(const ZNode* /*checkPointNode*/) { return false; }

protected:
    ~IPathFindController() = default;
};

// Walks something to a target, one straight leg of the path after the other. The walker and its target are
// obstacles on the board.
class CMoveToTargetBehavior {
public:
    explicit CMoveToTargetBehavior(IPathFindController& controller) : mController(controller) {}
    CMoveToTargetBehavior(const CMoveToTargetBehavior&) = delete;
    ~CMoveToTargetBehavior();

    // To a place far from all walls.
    void SetTarget(engine::Vector3 target);
    // To the nearest node of at least `lowestRank`, which is the answer. The obstacles get `priority`.
    engine::Vector3 SetTarget(engine::Vector3 target, int lowestRank, int priority);
    void ManualFixedUpdate(float dt);
    void SetFixedPosition(engine::Vector3 position) { mController.SetPosition(position); }

    const std::vector<engine::Vector3>& GetCurrentPath() const { return *mPath; }
    size_t GetWaypointIndex() const { return mWayPointIndex; }
    engine::Vector3 GetNextWayPoint() const { return mNextWayPoint; }

private:
    enum class ESubState {
        IDLE,
        PATH_FIND,
        MOVE_TO_WAYPOINT_BEGIN,
        MOVE_TO_WAYPOINT_UPDATE,
        MOVE_TO_WAYPOINT_END
    };

    void FindPath();
    void BeginLeg(float dt);
    void WalkLeg(float dt);
    void EndLeg(float dt);

    IPathFindController& mController;
    ESubState mSubState = ESubState::IDLE;
    std::shared_ptr<PathFindBoard::BoardItem> mOwnItem, mTargetItem;
    engine::Vector3 mTarget;
    std::shared_ptr<std::vector<engine::Vector3>> mPath = std::make_shared<std::vector<engine::Vector3>>();

    // The leg that it is on.
    size_t mWayPointIndex = 0;
    engine::Vector3 mLastWayPoint, mNextWayPoint;
    ZAnimationPath::Path mLeg;
};
