/*
 * Checks the paths that projectiles fly, and how long they take. A path comes from a shared
 * factory, is moved on by the time handed to each Calculate call, and goes back to the factory
 * when done. The duration is checked apart from that, as a function of the distance.
 */
#include "battle/skills/ProjectileInfo.h"
#include "battle/skills/Trajectory.h"

#include <gtest/gtest.h>

namespace {

using namespace ZAnimationPath;
using enum ETrajectoryType;
using engine::Vector3;

TEST(Trajectory, EachShapeTakesItsOwnWay) {
    const struct {
        ETrajectoryType type;
        // Where the path is after each quarter of its one second, on the way from 0 to x = 10.
        // KnockBack arrives at half time and spends the other half coming down.
        Vector3 quarters[4];
    } cases[] = {
        {Zero, {{0}, {0}, {0}, {0}}},
        {Linear, {{2.5f}, {5}, {7.5f}, {10}}},
        {EaseInQuad, {{0.625f}, {2.5f}, {5.625f}, {10}}},
        {EaseOutQuad, {{4.375f}, {7.5f}, {9.375f}, {10}}},
        {EaseInOutQuad, {{1.25f}, {5}, {8.75f}, {10}}},
        {EraseInBack, {{-0.641f}, {-0.877f}, {1.826f}, {10}}},
        {EraseOutBack, {{8.174f}, {10.877f}, {10.641f}, {10}}},
        {EraseInOutBack, {{-0.997f}, {5}, {10.997f}, {10}}},
        {Throw, {{2.5f, 3.745f}, {5, 5}, {7.5f, 3.745f}, {10, -0.02f}}},
        {KnockBack, {{5, 3.75f}, {10, 5}, {10, 3.75f}, {10, 0}}},
    };
    ZTrajectoryPathFactory& factory = *ZTrajectoryPathFactory::Instance();
    // The second round takes them from the pools.
    for (int round = 0; round < 2; ++round) {
        for (const auto& [type, quarters] : cases) {
            Path path = factory.Create(type, {.end = {10, 0, 0}, .duration = 1, .height = 5});
            for (const Vector3 expected : quarters) {
                // Asked before each of the four steps, so a path must not be complete until the
                // last quarter has been flown.
                EXPECT_FALSE(path->IsComplete());
                EXPECT_LT(engine::Distance(path->Calculate(0.25f), expected), 0.002f)
                    << engine::EnumName(type);
            }
            EXPECT_TRUE(path->IsComplete());
            factory.Return(path);
            // Giving a path back also clears the caller's handle, so it can't be used while the
            // pool lends the path to somebody else.
            EXPECT_EQ(path, nullptr);
        }
    }
}

TEST(Trajectory, NoWidthAndNoTimeDivideNothing) {
    ZTrajectoryPathFactory& factory = *ZTrajectoryPathFactory::Instance();
    // Start and end share the same x here, and the path must still move along z: halfway at 10,
    // with three quarters of the height, 6.
    EXPECT_EQ(factory.Create(KnockBack, {{}, {0, 0, 20}, 1, 8})->Calculate(0.25f), (Vector3{0, 6, 10}));
    EXPECT_EQ(factory.Create(Throw, {{}, {0.02f, 0, 20}, 1, 8})->Calculate(0.25f).y, 8);
    // With a duration of 0 the path is at its end at once, even for a step of no time.
    EXPECT_EQ(factory.Create(Linear, {{}, {3, 0, 0}, 0})->Calculate(0), (Vector3{3, 0, 0}));
}

TEST(ProjectileInfo, TheDurationMayDependOnTheDistance) {
    // Up to distance 2 it takes 0.5 s, from 10 on 2 s, and in between it grows evenly: at 6,
    // halfway, 0.5 + 1.5 / 2 = 1.25.
    ProjectileInfo info{.trajectoryDuration = 7, .extra = {{"DurationFlex", "2_10_0.5_2"}}};
    EXPECT_EQ(info.GetDuration({}, {1}), 0.5f);
    EXPECT_EQ(info.GetDuration({}, {6}), 1.25f);
    EXPECT_EQ(info.GetDuration({}, {12}), 2);
    // With three parts instead of four the text is not used, and the fixed duration of 7 applies.
    info.extra["DurationFlex"] = "2_10_0.5";
    EXPECT_EQ(info.GetDuration({}, {6}), 7);
}

}  // namespace
