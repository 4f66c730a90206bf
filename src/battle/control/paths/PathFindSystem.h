#pragma once

#include "battle/control/paths/NodeGrid.h"
#include "engine/scene/Component.h"

#include <deque>
#include <memory>
#include <optional>
#include <string_view>

// A way across the field: the centres of its nodes, from the first behind the start to the target.
using WayPoints = std::vector<engine::Vector3>;

// Somebody's question for a way.
struct PathRequest {
    uint16_t ID = 0;
    engine::Vector3 StartPosition;
    engine::Vector3 TargetPosition;
    std::weak_ptr<WayPoints> PathResult;  // the requester's own list, which may be gone by then
};

// The grid of the running battle: tells where one can stand, and finds ways, one in each of its fixed steps.
class PathFindSystem final : public engine::Component {
public:
    static constexpr int AnyRank = -1;

    // Creates it with the grid "Configs/PathFind/" + `pathOfNodeGraph`, unless there is one already.
    static PathFindSystem* GetInstance(std::string_view pathOfNodeGraph);
    // None, and an error in the log, when no battle has created it.
    static PathFindSystem* Instance();
    static PathFindSystem* Existing();
    static void DestroyInstance();

    // None when it could not be loaded.
    NodeGrid* Grid() { return mGrid ? &*mGrid : nullptr; }
    int NumberOfNodes() const { return mGrid ? mGrid->rows * mGrid->columns : 0; }

    // The node under a point or, with `isEnableNode`, one near it whose rank is `priority` or more; by
    // default one that somebody can stand on. None, and an error in the log, when there is no such node.
    ZNode* GetClosestNode(engine::Vector3 position, bool isEnableNode = true, int priority = AnyRank);
    // The middle of that node in the running battle; without one, the point itself.
    static engine::Vector3 ClosestPlace(engine::Vector3 position, int priority = AnyRank);
    // Whether every node on the straight line has a rank above `distanceToWall`.
    bool CheckDirection(engine::Vector3 start, engine::Vector3 target, int distanceToWall);
    // The usable node nearest to the first wall on the straight line, or to its end.
    ZNode* PredictedTargetPoint(engine::Vector3 start, engine::Vector3 target);

    // Asks for a way, which a later step writes into the list, or with `isIntermediately` this call. Asking
    // again under the same ID before that only moves the ends. Where there is no way the list stays as it is.
    void FindWay(engine::Vector3 startPosition, engine::Vector3 targetPosition,
                 const std::shared_ptr<WayPoints>& listWayPoint, uint16_t id, bool isIntermediately = false);
    // One step of the searcher.
    void FindWay();

    // Wipes all obstacles off the grid.
    void BeginUpdateDynamicObstacle();
    // Lowers the rank of the square that reaches `size` from a point to `priority`. An owner of 0 is nobody.
    void UpdateDynamicObstacle(engine::Vector3 position, float size, int priority, uint16_t owner);

private:
    void FixedStep(float /*seconds*/) override { FindWay(); }
    void LoadData(const std::string& path);
    std::optional<engine::Vector3> FirstPointUpToRank(engine::Vector3 start, engine::Vector3 target,
                                                      int rank);

    bool BeginSearch();
    void Search();
    bool SetDistanceNeighbor(const ZNode& node);
    const ZNode* NextNode(const ZNode& node);
    void GetResult(WayPoints& listWayPoint);
    void ResetGrid();

    std::optional<NodeGrid> mGrid;
    std::deque<PathRequest> mPathRequests;

    // Of the search that is under way, or was the last.
    PathRequest mServed;
    ZNode* mStartNode = nullptr;
    ZNode* mTargetNode = nullptr;
    ZCore::Priority_Queue::HeapPriorityQueue<ZNode> mNodesChecking{0};
    std::vector<ZNode*> mVisited;
};
