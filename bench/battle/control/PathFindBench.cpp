#include "battle/control/paths/PathFindSystem.h"

#include <benchmark/benchmark.h>

namespace {

// Across one piece of a campaign's field: over open ground, and around a wall with a gap at one end.
void FindWay(benchmark::State& state, bool hasWall) {
    PathFindSystem& paths = *PathFindSystem::GetInstance("NodeGraph_PlayScene01");
    for (ZNode& node : paths.Grid()->nodes) {
        if (hasWall && node.Position.x == 0 && node.Position.z < 200) node.RankStatic = 0;
    }
    const auto way = std::make_shared<WayPoints>();
    for (auto _ : state) paths.FindWay({-400, 0, 0}, {400, 0, 0}, way, 1, true);
    PathFindSystem::DestroyInstance();
}
BENCHMARK_CAPTURE(FindWay, Open, false);
BENCHMARK_CAPTURE(FindWay, Wall, true);

}  // namespace
