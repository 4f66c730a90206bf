/*
 * Asks the PathFindSystem in each fixed step how far one gets from its object in eight directions,
 * and keeps the answers in vSatellite.
 */
#include "battle/control/paths/TestPrediction.h"

#include "battle/control/paths/PathFindSystem.h"
#include "engine/scene/ComponentClass.h"

void TestPrediction::Describe(engine::ClassTable<TestPrediction>& table) {
    table.Field("Distance", &TestPrediction::distance).Field("LoopPerFrame", &TestPrediction::loopPerFrame);
}

void TestPrediction::FixedStep(float /*seconds*/) {
    // One for each place in vSatellite. The diagonals are not normalised: with a distance of 50
    // they reach about 70.7.
    constexpr engine::Vector3 Directions[] = {{1, 0, 0},   {1, 0, 1},  {0, 0, 1},  {-1, 0, 0},
                                              {-1, 0, -1}, {0, 0, -1}, {1, 0, -1}, {-1, 0, 1}};
    PathFindSystem* paths = PathFindSystem::Instance();
    const engine::Vector3 here = Owner()->Position();
    for (int loop = 0; paths && loop < loopPerFrame; ++loop) {
        for (size_t i = 0; i < vSatellite.size(); ++i) {
            const ZNode* reached = paths->PredictedTargetPoint(here, here + Directions[i] * distance);
            // Without a node the place keeps its last value.
            if (reached) vSatellite[i] = reached->Position;
        }
    }
}
