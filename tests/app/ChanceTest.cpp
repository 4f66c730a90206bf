// A few seconds of what scripts/soak does for as long as you like.
#include "support/chance/Monkey.h"
#include "support/chance/RandomTeams.h"

namespace {

TEST(Chance, RandomTeamsFightWithoutAFault) {
    RandomTeams teams;
    teams.Fight(1);
    EXPECT_GT(teams.SkillsCast().size(), 10u);
}

TEST(Chance, AMonkeyAlwaysFindsAWayOn) {
    Sightings seen;
    Monkey(2, seen).Play(250);
    EXPECT_GT(seen.screens.size(), 10u);
}

}  // namespace
