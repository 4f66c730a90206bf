// Chance must find nothing: no crash, no error in the log, no screen without a way on.
#include "Soak.h"
#include "support/chance/Monkey.h"
#include "support/chance/RandomTeams.h"

#include <fmt/ranges.h>

TEST(Chance, RandomTeams) {
    // Some sixty are enough for all skills, unless one cannot be cast.
    constexpr int HopelessSeeds = 1000;
    RandomTeams teams;
    int seeds = 0;
    Soak::ForEachSeed(
        [&](uint32_t seed) {
            teams.Fight(seed);
            ++seeds;
        },
        [&] { return teams.SkillsNeverCast().empty() || seeds >= HopelessSeeds; });
    fmt::print("Skills, and in how many battles they were cast: {}\n", teams.SkillsCast());
    fmt::print("Never cast: {}\n", teams.SkillsNeverCast());
    EXPECT_THAT(teams.SkillsNeverCast(), testing::IsEmpty());
}

TEST(Chance, Monkey) {
    constexpr int DeedsOfSeed = 400;
    Sightings seen;
    Soak::ForEachSeed([&](uint32_t seed) { Monkey(seed, seen).Play(DeedsOfSeed); }, [] { return true; });
    for (const auto& [screen, count] : seen.screens) fmt::print("{:>7} {}\n", count, screen);
    fmt::print("Never seen: {}\n", seen.ScreensNeverSeen());
    fmt::print("The line failed {} times. The server refused:\n", seen.mishaps);
    for (const auto& [reason, count] : seen.refusals) fmt::print("{:>7} {}\n", count, reason);
}
