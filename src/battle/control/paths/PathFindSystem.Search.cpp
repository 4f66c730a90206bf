// A greedy search: it always goes on from the node that looks nearest to the target, whatever the way there
// has cost.
#include "battle/control/paths/PathFindSystem.h"

#include "engine/Log.h"

using engine::Vector3;

namespace {

// Counts the waiting requests; the one being served has already left the queue.
constexpr size_t MaxRequests = 999;
// Nodes taken from the queue in one call of Search; a longer search goes on in the next call.
constexpr int MaxExpansionsPerStep = 99999;

constexpr NodeGrid::Step WaysOn[] = {{0, 1}, {1, 1}, {-1, 1}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}, {-1, -1}};
// Straight steps first.
constexpr NodeGrid::Step WaysBack[] = {{0, 1}, {-1, 0}, {0, -1}, {1, 0}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};

}  // namespace

void PathFindSystem::FindWay(Vector3 startPosition, Vector3 targetPosition,
                             const std::shared_ptr<WayPoints>& listWayPoint, uint16_t id,
                             bool isIntermediately) {
    if (!mGrid) return engine::LogError("[PathFindSystem] FindWay. PathRequests is null.");
    // The pending request keeps its place in the queue and its old result list, and no search is
    // started here.
    for (PathRequest& pending : mPathRequests) {
        if (pending.ID != id) continue;
        pending.StartPosition = startPosition;
        pending.TargetPosition = targetPosition;
        return;
    }
    if (mPathRequests.size() >= MaxRequests) {
        return engine::LogError("[PathFindSystem] FindWay. PathRequestPool isn't enough object.");
    }
    // An urgent request goes to the front, so that it is the next one to be taken by the step
    // below.
    mPathRequests.insert(isIntermediately ? mPathRequests.begin() : mPathRequests.end(),
                         {id, startPosition, targetPosition, listWayPoint});
    if (isIntermediately) FindWay();
}

void PathFindSystem::FindWay() {
    // Nodes are left in the queue only when the last search stopped at its limit. That search is
    // finished before another request is taken.
    const bool isSearching = mNodesChecking.Count() > 0;
    if (isSearching || BeginSearch()) Search();
}

// Takes the next request. False when there is none, or when it needs no search.
bool PathFindSystem::BeginSearch() {
    if (mPathRequests.empty()) return false;
    mServed = std::move(mPathRequests.front());
    mPathRequests.pop_front();

    mStartNode = GetClosestNode(mServed.StartPosition);
    mTargetNode = GetClosestNode(mServed.TargetPosition);
    if (!mStartNode || !mTargetNode) {
        engine::LogError("[PathFindingSystem] FindWay. Can't get node to find path result.");
        return false;
    }
    const Vector3 start = mStartNode->Position, target = mTargetNode->Position;
    // No search is needed on the same node, or on level ground where the rank of each sampled
    // point is above MAX_RANK. The way is then the target alone.
    if (mStartNode == mTargetNode ||
        (start.y == target.y && CheckDirection(start, target, ZNode::MAX_RANK))) {
        if (const auto result = mServed.PathResult.lock()) result->assign(1, target);
        return false;
    }
    // Has to come before the start gets its cost, or it would wipe that again if the start was
    // visited last time.
    ResetGrid();
    mStartNode->Cost = 0;
    mVisited.push_back(mStartNode);
    mNodesChecking.Enqueue(mStartNode, 0);
    return true;
}

void PathFindSystem::Search() {
    for (int expansions = 0; mNodesChecking.Count() > 0; ++expansions) {
        // The queue stays filled, which tells the next FindWay to continue here.
        if (expansions == MaxExpansionsPerStep) return;
        if (!SetDistanceNeighbor(*mNodesChecking.Dequeue())) continue;
        // Leftover nodes would look like an unfinished search to FindWay.
        mNodesChecking.Clear();
        // The requester may have dropped its list in the meantime; the result is then discarded.
        if (const auto result = mServed.PathResult.lock()) GetResult(*result);
        return;
    }
    engine::LogError("[PathFindingSystem] FindWay. Can't get path result.");
}

// Opens the untouched neighbours of a node. True when the target is one of them.
bool PathFindSystem::SetDistanceNeighbor(const ZNode& node) {
    for (const NodeGrid::Step step : WaysOn) {
        ZNode* neighbour = mGrid->Beside(node, step);
        // A cost other than MAX_VALUE means that the node was opened before. Costs are set once
        // and not lowered later, so a node enters the queue at most once in a search.
        if (!neighbour || neighbour->Rank() <= 0 || neighbour->Cost != ZNode::MAX_VALUE) continue;
        // Counts steps, with a diagonal one counting the same as a straight one.
        neighbour->Cost = node.Cost + 1;
        mVisited.push_back(neighbour);
        if (neighbour == mTargetNode) return true;
        mNodesChecking.Enqueue(neighbour, node.CalculateHeuristicScore(*mTargetNode, *neighbour));
    }
    return false;
}

// A neighbour that is nearer to the start.
const ZNode* PathFindSystem::NextNode(const ZNode& node) {
    for (const NodeGrid::Step step : WaysBack) {
        const ZNode* neighbour = mGrid->Beside(node, step);
        // Takes the first cheaper neighbour, not the cheapest. The node that opened this one costs
        // one less and is among the eight, so the way back can't get stuck before the start.
        // Unopened nodes have MAX_VALUE and drop out.
        if (neighbour && neighbour->Cost < node.Cost) return neighbour;
    }
    return nullptr;
}

void PathFindSystem::GetResult(WayPoints& listWayPoint) {
    listWayPoint.clear();
    const ZNode* node = mTargetNode;
    // Collects from the target backwards and leaves out the start: for S, A, T the list is T, A
    // and after reversing A, T.
    for (; node && node != mStartNode; node = NextNode(*node)) listWayPoint.push_back(node->Position);
    std::ranges::reverse(listWayPoint);
    if (!node) engine::LogError("[PathFindingSystem] GetResult. Can't get path result.");
}

// Resets just the nodes that the last search touched, which is cheaper than going over the whole
// grid. The pointers lead into the grid's node list, so that list must not grow or move.
void PathFindSystem::ResetGrid() {
    for (ZNode* node : mVisited) node->Cost = ZNode::MAX_VALUE;
    mVisited.clear();
}
