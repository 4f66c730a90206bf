/*
 * Takes one training through a fixed list of requests and checks the answer to each.
 */
#include "devserver/ServerFixture.h"
#include "support/Profile.h"

namespace {

using TrainingActions = ServerFixture;

TEST_F(TrainingActions, AResultIsPaidForAndCanBeKeptOnce) {
    Change([](devserver::Player& player) { Profile().Level(14).Has("TrainingPoint", 9).ApplyTo(player); });
    const engine::JsonObject drill{{"packID", "1"}, {"heroID", "h2"}};
    // The order matters: accepting fails before there is a result and again once it has been
    // accepted, and a second drill fails while the first result waits.
    const std::tuple<const char*, engine::JsonObject, int> wishes[] = {
        {"HeroTrainingAccept", {}, 4103},  {"HeroTraining", drill, 0},    {"HeroTraining", drill, 4101},
        {"HeroTrainingLevelUp", {}, 4104}, {"HeroTrainingAccept", {}, 0}, {"HeroTrainingAccept", {}, 4103}};
    for (const auto& [action, arguments, answer] : wishes) EXPECT_EQ(guest.Act(action, arguments), answer);
}

}  // namespace
