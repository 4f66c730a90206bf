// Chance must find nothing: no crash, no error in the log, no screen without a way on.
#include "Soak.h"
#include "support/chance/Monkey.h"
#include "support/chance/RandomTeams.h"

#include <fmt/ranges.h>

TEST(Chance, RandomTeams) {
    RandomTeams teams;
    Soak::ForEachSeed([&](uint32_t seed) { teams.Fight(seed); },
                      [&] { return teams.SkillsNeverCast().empty(); });
    fmt::print("Skills, and in how many battles they were cast: {}\n", teams.SkillsCast());
    fmt::print("Never cast: {}\n", teams.SkillsNeverCast());
}

TEST(Chance, Monkey) {
    constexpr int DeedsOfSeed = 1500;
    ScreenCounts seen;
    Soak::ForEachSeed([&](uint32_t seed) { Monkey(seed, seen).Play(DeedsOfSeed); }, [] { return true; });
    for (const auto& [screen, count] : seen) fmt::print("{:<30}{:>7}\n", screen, count);
    fmt::print("Never seen: {}\n", Monkey::ScreensNotIn(seen));
}
