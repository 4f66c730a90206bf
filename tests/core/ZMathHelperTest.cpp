/*
 * Fixes the rounding, tolerance and field-of-view rules of ZMathHelper with cases that lie close
 * to their limits.
 */
#include "core/ZMathHelper.h"

namespace {

using namespace ZCore::ZMathHelper;
using engine::Vector3;

TEST(ZMathHelper, RoundsAndMeasuresInWholeUnits) {
    EXPECT_EQ(Round(-0.5f), -1);
    EXPECT_EQ(RoundUp(-0.5f), 0);
    EXPECT_EQ(RoundUp(2.0f), 2);
    EXPECT_EQ(RoundUp(2.01f), 3);
    EXPECT_EQ(RoundDown(-1.5f), -1);
    // Vectors are rounded down on each axis, so -0.1 becomes -1.
    EXPECT_EQ(Round(Vector3{1.9f, -0.1f, 2}), (Vector3{1, -1, 2}));
    // The length is about 5.75, and the fraction is dropped.
    EXPECT_EQ(Distance({0, 0, 0}, {3, 0, 4.9f}), 5);
    EXPECT_EQ(Distance({0, 0, 0}, {0.99f, 0, 0}), 0);
    EXPECT_TRUE(IsEqualFloat(1, 1.0009f));
    EXPECT_FALSE(IsEqualFloat(1, 1.002f));
    EXPECT_FALSE(IsEqualVector3V2({0, 0, 0}, {0, 0.5f, 0}, 1, 0.1f, 1));
    EXPECT_EQ(FixedMath(0.3f), 0.3f);
    // In steps of 1/2^32, -1e-9 is about -4.29, which is cut toward zero to -4.
    EXPECT_EQ(FixedMath(-1e-9f), -4 / 4294967296.0f);
}

TEST(ZMathHelper, SeesWhatStandsInTheArc) {
    const struct {
        Vector3 target;
        // An arc of 90 degrees reaches 45 to each side: 0.9 beside 1 is about 42 degrees, 2 beside
        // 1 about 63. The radius of 10 itself still counts.
        bool seen;
    } cases[] = {{{0.9f, 0, 1}, true}, {{2, 0, 1}, false},     {{0, 0, -5}, false}, {{-0.1f, 0, -5}, false},
                 {{0, 0, 10}, true},   {{0, 0, 10.5f}, false}, {{0, 0, 0}, false}};
    Vector3 relative;
    float distance = 0;
    for (const auto& [target, seen] : cases) {
        EXPECT_EQ(CheckInView({}, {}, target, 90, 10, relative, distance), seen)
            << target.x << " " << target.z;
        // The distance is filled in for targets that are not seen, too.
        EXPECT_EQ(distance, engine::Length(target));
    }
    // Turned to the right, what is at the right stands in front.
    const engine::Quaternion right = engine::Quaternion::FromEuler({0, 90, 0});
    EXPECT_TRUE(CheckInView({1, 0, 0}, right, {5, 0, 0}, 10, 10, relative, distance));
    EXPECT_TRUE(IsEqualVector3(relative, {0, 0, 4}));
}

}  // namespace
