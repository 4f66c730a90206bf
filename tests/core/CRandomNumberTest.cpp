/*
 * Pins the number sequence of the seeded generator behind CRandomNumber and the CGameUtility
 * draws. Each test sets a seed and compares what follows with fixed figures, so a change in the
 * arithmetic, or in how many draws a call takes, shows up as a different value. The generator's
 * position is shared and carries over from call to call, which makes the order of calls part of
 * what is tested.
 */
#include "core/CGameUtility.Random.h"
#include "core/CRandomNumber.h"

namespace {

constexpr int WholeRange = 999998;

std::vector<int> Draws(int count) {
    std::vector<int> values;
    for (int i = 0; i < count; ++i) values.push_back(CRandomNumber::Range(0, WholeRange));
    return values;
}

// All figures were worked out by hand from the rules of the generator.
TEST(CRandomNumber, RepeatsTheSequenceOfASeed) {
    // The sign makes no difference between 12345 and -12345, and 0 starts the same run as 999. In
    // that run each value is twice the one before plus a step that grows by one: 2 * 13 + 6 = 32,
    // then 2 * 32 + 7 = 71.
    const struct {
        int seed;
        std::vector<int> values;
    } cases[] = {
        {12345, {387003, 208542, 196429, 679629, 641490, 122689}},
        {-12345, {387003, 208542, 196429, 679629, 641490, 122689}},
        {0, {13, 32, 71, 150, 309, 628}},
        {999, {13, 32, 71, 150, 309, 628}},
        {998, {4, 7998, 991016, 536473, 175836, 580433}},
        {2147483647, {238573, 678472, 316037, 368315, 429654, 314739}},
        {std::numeric_limits<int>::min(), {240551, 994293, 581222, 438944, 113013, 918131}},
    };
    for (const auto& [seed, values] : cases) {
        CGameUtility::SetRandomSeed(seed);
        EXPECT_EQ(Draws(6), values) << seed;
    }
}

TEST(CRandomNumber, IsNudgedWhenItComesBackToItsFirstValue) {
    CGameUtility::SetRandomSeed(2);
    for (int i = 0; i < 5114; ++i) CRandomNumber::NextRandom();
    EXPECT_EQ(Draws(3), (std::vector{5124, 25628, 128149}));
}

TEST(CRandomNumber, ReplaysAMixedRunOfAllDraws) {
    using namespace CGameUtility;
    SetRandomSeed(20260);
    std::vector<float> run;
    const auto add = [&](auto value) { run.push_back(static_cast<float>(value)); };
    for (int round = 0; round < 2; ++round) {
        add(LogicalRandomChance(0.0f));  // draws nothing
        add(LogicalRandomChance(0.5f));
        add(LogicalRandomChance(0));
        add(LogicalRandomChance(60));
        add(LogicalRandomInRange(5, 5));
        add(LogicalRandomInRange(-3, 3));
        add(LogicalRandomInRange(0.0f, 1.0f));
        add(LogicalRandomInRange(2.0f, 2.5f));
        add(LogicalRandomInRange(1.5f, 1.5f));
        add(LogicalRandomInRange(-3.5f, 3.5f));  // draws twice
        add(LogicalRandomInRange(0.5f, 20.0f));
        add(LogicalRandom());
    }
    EXPECT_EQ(
        run,
        (std::vector<float>{
            0, 0, 0, 1, 5, -2, 0.739000022f, 2.05999994f, 1.5f, -0.73300004f,  9.61900043f,  0.127000004f,
            0, 0, 0, 1, 5, -3, 0.192000002f, 2.33800006f, 1.5f, -0.832000017f, 0.360000014f, 0.716000021f}));
    // One more raw draw shows that the two rounds together moved the generator by exactly the
    // expected number of draws.
    EXPECT_EQ(Draws(1), std::vector{607136});
}

TEST(CRandomNumber, LeavesMenusToAnotherSource) {
    CGameUtility::SetRandomSeed(12345);
    std::vector<int> shuffled = CGameUtility::GetShuffledList({1, 2, 3, 4, 5});
    // The shuffled order is not predictable here, so only the members are compared.
    std::sort(shuffled.begin(), shuffled.end());
    EXPECT_EQ(shuffled, (std::vector{1, 2, 3, 4, 5}));
    EXPECT_EQ(CGameUtility::GetShuffledList({}), std::vector<int>());
    EXPECT_EQ(CGameUtility::RandomInArray(std::vector{7}), 7);
    // Still the first value of seed 12345: neither the shuffling nor the picking moved the seeded
    // generator.
    EXPECT_EQ(Draws(1), std::vector{387003});
}

}  // namespace
