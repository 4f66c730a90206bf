/*
 * Holds the one grid of the battle and answers where somebody can stand and whether a straight
 * line is free. GetInstance creates the system and loads its grid, and has to be called before
 * Instance gives anything. Most questions go through GetClosestNode, which moves a point onto a
 * node of sufficient rank. Obstacles are redrawn by one BeginUpdateDynamicObstacle followed by an
 * UpdateDynamicObstacle for each of them, and change the answers from then on.
 */
#include "battle/control/paths/PathFindSystem.h"

#include "data/CDlcUtility.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;

namespace {

engine::Ref<PathFindSystem> instance;

// Looks along the eight directions, a ring further each time.
ZNode* FindOutwards(NodeGrid& grid, const ZNode& center, int lowestRank) {
    constexpr NodeGrid::Step Directions[] = {{0, 1}, {0, -1}, {1, 0},  {-1, 0},
                                             {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
    // From node (5, 5), ring 2 looks at (5, 7), (5, 3), (7, 5), (3, 5) and then at the four
    // corners. Nodes between these rays, such as (6, 7), are passed over, so the result need not
    // be the nearest one. Steps beyond the border are clamped to it.
    for (int ring = 1; ring < std::max(grid.rows, grid.columns); ++ring) {
        for (const NodeGrid::Step direction : Directions) {
            ZNode& node = grid.Clamped(center.X + direction.rows * ring, center.Z + direction.columns * ring);
            if (node.Rank() >= lowestRank) return &node;
        }
    }
    return nullptr;
}

}  // namespace

PathFindSystem* PathFindSystem::GetInstance(std::string_view pathOfNodeGraph) {
    // An existing system is returned with the grid it has, and the path is ignored. Another grid
    // needs DestroyInstance first.
    if (instance) return instance.Get();
    instance = engine::SceneObject::Create("ZPathFindSystem")->Add<PathFindSystem>();
    instance->LoadData("Configs/PathFind/" + std::string(pathOfNodeGraph));
    return instance.Get();
}

PathFindSystem* PathFindSystem::Instance() {
    if (!instance) {
        engine::LogError(
            "[PathFindSystem] Instance is null. You must call GetInstance() with parameter before.");
    }
    return instance.Get();
}

PathFindSystem* PathFindSystem::Existing() { return instance.Get(); }

void PathFindSystem::DestroyInstance() {
    if (instance) instance->Owner()->Destroy();
    instance = nullptr;
}

void PathFindSystem::LoadData(const std::string& path) {
    const std::optional<std::string> text = CDlcUtility::GetConfig(path);
    if (!text) return engine::LogError("[ImportFromJson] Exception when open data file: " + path);
    try {
        mGrid = NodeGrid::Parse(*text);
    } catch (const engine::ParseError& error) {
        engine::LogError("[ImportFromJson] Exception when parsing data: " + error.text);
    }
    // One place for each node is enough, because a search queues a node at most once. After a
    // failed load there are no nodes and the size is 0.
    mNodesChecking.Resize(NumberOfNodes());
}

ZNode* PathFindSystem::GetClosestNode(Vector3 position, bool isEnableNode, int priority) {
    if (!mGrid) engine::LogError("[PathFindingSystem] GetNearestNode. Grid for pathfind is null.");
    // Also catches the missing grid, which must not be dereferenced below.
    if (NumberOfNodes() == 0) return nullptr;

    ZNode& under = mGrid->Under(position);
    // By default 1, which leaves out walls. An explicit priority of 0 accepts them.
    const int lowestRank = priority == AnyRank ? 1 : priority;
    if (!isEnableNode || under.Rank() >= lowestRank) return &under;
    ZNode* found = FindOutwards(*mGrid, under, lowestRank);
    if (!found)
        engine::LogError("[PathFindSystem] GetNearestNodeEnable. Why is there not enable node near me?");
    return found;
}

// Samples the line between the usable nodes at its ends, once for each node of its length.
std::optional<Vector3> PathFindSystem::FirstPointUpToRank(Vector3 start, Vector3 target, int rank) {
    const ZNode* first = GetClosestNode(start);
    const ZNode* last = first ? GetClosestNode(target) : nullptr;
    // Without usable ends the line counts as blocked right at its start.
    if (!last) return start;

    const Vector3 line = last->Position - first->Position;
    // A line of 10 with nodes of 2 gives 5 samples, at 2, 4, 6, 8 and 10. The start itself is not
    // tested, and a line within one node has no samples and is free.
    const int samples = engine::Round(engine::Length(line) / static_cast<float>(mGrid->nodeSize));
    for (int sample = 1; sample <= samples; ++sample) {
        const Vector3 point =
            first->Position + line / static_cast<float>(samples) * static_cast<float>(sample);
        if (mGrid->Under(point).Rank() <= rank) return point;
    }
    return std::nullopt;
}

Vector3 PathFindSystem::ClosestPlace(Vector3 position, int priority) {
    // Existing, unlike Instance, logs no error when no battle is running.
    const ZNode* node = Existing() ? Existing()->GetClosestNode(position, true, priority) : nullptr;
    return node ? node->Position : position;
}

bool PathFindSystem::CheckDirection(Vector3 start, Vector3 target, int distanceToWall) {
    return !FirstPointUpToRank(start, target, distanceToWall);
}

ZNode* PathFindSystem::PredictedTargetPoint(Vector3 start, Vector3 target) {
    // Rank 0 stops at walls only. The point found may lie on the wall, so GetClosestNode moves it
    // to a usable node.
    return GetClosestNode(FirstPointUpToRank(start, target, 0).value_or(target));
}

void PathFindSystem::BeginUpdateDynamicObstacle() {
    if (!mGrid) return;
    for (ZNode& node : mGrid->nodes) {
        // MAX_VALUE stands for no obstacle, so that the first stamp is lower and wins.
        node.RankDynamic = ZNode::MAX_VALUE;
        node.Mask.clear();
    }
}

void PathFindSystem::UpdateDynamicObstacle(Vector3 position, float size, int priority, uint16_t owner) {
    // The square is centred on the nearest usable node, which can differ from the one right under
    // the position.
    const ZNode* center = GetClosestNode(position);
    if (!center) return;
    // A size of 5 on nodes of 2 reaches 2 nodes to each side, so 5 by 5 are covered. The cap keeps
    // a huge size from overflowing the sums below.
    const int reach = std::min(engine::Truncate(size / static_cast<float>(mGrid->nodeSize)), NumberOfNodes());
    const ZNode& first = mGrid->Clamped(center->X - reach, center->Z - reach);
    const ZNode& last = mGrid->Clamped(center->X + reach, center->Z + reach);
    for (int row = first.X; row <= last.X; ++row) {
        for (int column = first.Z; column <= last.Z; ++column) {
            ZNode& covered = *mGrid->Find(row, column);
            // Where obstacles overlap, the lowest rank holds, whatever their order.
            covered.RankDynamic = std::min(covered.RankDynamic, priority);
            if (owner != 0) covered.Mask.push_back(owner);
        }
    }
}
