// The lessons of the menus, from the first name to the guild war.

#include "Soak.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/Random.h"
#include "model/profile/ZUserProfile.h"
#include "support/Beginner.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/Screens.h"

#include <fmt/format.h>

namespace {

// The distance between two checkpoints in the numbers of progress: 10000, 20000, 30000 and so on.
constexpr int Checkpoint = 10000;

class Lessons : public testing::Test {
protected:
    Lessons() {
        // The seed is set before the player is made, so that chance in his making depends on it
        // too. That is why he is an optional, filled here and not as a plain member.
        engine::SeedRandom(Soak::Seed());
        player.emplace();
    }

    void LearnToNextCheckpoint() {
        // Rounds up to the next multiple: 23000 leads to 30000, and 30000 itself to 40000. The
        // steps are emptied as they are printed, so the count is of this stretch alone.
        player->LearnUntil((Beginner::Progress() / Checkpoint + 1) * Checkpoint);
        fmt::print("{} after {} steps\n", Beginner::Progress(), std::exchange(player->steps, {}).size());
        std::fflush(stdout);
    }

    // Game and server end. The player comes back at once.
    void Restart() {
        // Read before the player goes, as his clock goes with him. The new clock is then moved on
        // by the difference, so that no time is lost by the restart.
        const double played = player->clock.seconds;
        player.reset();
        player.emplace();
        player->clock.Pass(played - player->clock.seconds);
        player->LogIn();
    }

    // A failure ends the loops as well, or a player who is stuck would keep them running.
    static bool IsLearning() {
        return Beginner::Progress() < TutorialSteps::Finished && !testing::Test::HasFailure();
    }

    std::optional<Beginner> player;
};

class LessonsOf : public Lessons, public testing::WithParamInterface<const char*> {};

TEST_P(LessonsOf, LeadToTheGuildWar) {
    player->Arrive(GetParam());
    while (IsLearning()) LearnToNextCheckpoint();
    EXPECT_EQ(Beginner::Progress(), TutorialSteps::Finished);
}

INSTANTIATE_TEST_SUITE_P(FirstHeroes, LessonsOf, testing::Values("Dorrowin", "Pellowin", "Jorvel"),
                         [](const auto& hero) { return std::string(hero.param); });

// Once at each. What the server has not heard of by then, he does again.
TEST_F(Lessons, GoOnAfterARestartAtEveryCheckpoint) {
    player->Arrive("Dorrowin");
    for (int last = 0; IsLearning();) {
        LearnToNextCheckpoint();
        // Only progress beyond the highest so far brings a restart. If he falls back from 20000
        // and reaches it again, last is already 20000 and he goes on, so the loop comes to an end.
        if (std::exchange(last, std::max(last, Beginner::Progress())) < Beginner::Progress()) Restart();
    }
    EXPECT_EQ(Beginner::Progress(), TutorialSteps::Finished);
}

TEST_F(Lessons, AlsoEndForWhoeverJoinsNoGuild) {
    player->isLoner = true;
    player->Arrive("Jorvel").LearnUntil(TutorialSteps::Finished);
}

// Each is lost once.
TEST_F(Lessons, GoOnWhenTheServerHasNotHeardOfACheckpoint) {
    player->Arrive("Pellowin");
    for (int known = TutorialSteps::NewAccount, last = 0; IsLearning();) {
        LearnToNextCheckpoint();
        if (Beginner::Progress() <= last) continue;
        last = Beginner::Progress();
        // The server gets the checkpoint before the one just reached: the start at the first,
        // 10000 at 20000. When he comes to the same one again, the check above skips this, and it
        // stands.
        const int lost = std::exchange(known, last);
        player->Server().GameWorld().Change(
            Me().ID(), [lost](devserver::Player& account) { account.profile["Tutorial"] = lost; });
        Restart();
    }
    EXPECT_EQ(Beginner::Progress(), TutorialSteps::Finished);
}

}  // namespace
