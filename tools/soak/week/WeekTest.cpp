// Seven days in the valley, from the first name to the last lantern.

#include "../Memory.h"
#include "../Soak.h"
#include "Diary.h"
#include "Purses.h"
#include "Villager.h"
#include "devserver/DevServer.h"
#include "devserver/Referee.h"
#include "devserver/game/world/World.h"
#include "engine/Random.h"
#include "model/profile/ZUserProfile.h"
#include "support/Beginner.h"
#include "tutorial/TutorialSteps.h"

namespace {

constexpr std::array FirstHeroes = {"Dorrowin", "Pellowin", "Jorvel"};
constexpr int Days = 7;
constexpr double Minute = 60, Hour = 60 * Minute;
// He looks in before work, and plays after supper.
constexpr double Morning = 7 * Hour, Evening = 18.5 * Hour;
constexpr double UntilFirstEvening = 20 * Hour;
// Who loses three times needs half an hour.
constexpr double LongestNode = 40 * Minute;

// Whatever the week has to bring, won or lost, beside the road itself, which a pupil may have behind him.
constexpr const char* Adventures[] = {"elite",   "raid",   "castle",  "siege",  "assault", "duel",
                                      "robbery", "war",    "crusade", "boss",   "mine",    "letters",
                                      "chore",   "candle", "line",    "bought", "drill",   "gem"};
// What only videos spend.
constexpr std::string_view NotHis[] = {"VideoAdsTicket"};

class Week : public testing::Test {
protected:
    Week() { engine::SeedRandom(Soak::Seed()); }

    static void CallReferee(const Player& player) {
        devserver::World& world = player.Server().GameWorld();
        world.referee = [&world](const devserver::Bout& bout) { return devserver::FightOut(world, bout); };
    }

    // On the first day he comes in the evening.
    void PlayDay(Villager& player, int day) {
        double seconds = 0;
        for (const double hour : {Morning, Evening}) {
            if (day == 1 && hour == Morning) continue;
            if (day > 1) player.ComeBackAt(hour);
            mMemories.emplace_back(player);
            const double begin = player.clock.seconds;
            player.SpendAnHour();
            seconds += player.clock.seconds - begin;
        }
        const Newcomer::Tally tally = player.TakeTally();
        mLongestNode = std::max(mLongestNode, tally.longestNodeSeconds);
        diary.EndDay(tally, seconds / Minute, *purses);
    }

    void ExpectAdventures() const {
        for (const char* adventure : Adventures)
            EXPECT_TRUE(diary.Tells(adventure)) << "He had no " << adventure << ".";
    }
    void ExpectEmptyPurses() const {
        for (const auto& [currency, purse] : purses->All()) {
            if (std::ranges::count(NotHis, currency) > 0) continue;
            EXPECT_LE(purse.holds, purse.earned / 2) << currency << " piles up.";
        }
    }

    // By then game and server have read all that they need. A visit may be out of the common, but not four.
    void ExpectSteadyMemory() const {
        constexpr int Settled = 4, Last = Days - 1, SpareKilobytes = 2000, SpareObjects = 100;
        const auto least = [this](int day, int Memory::*amount) {
            const int before = 2 * day - 3;  // on the first day he comes once
            const auto visits = std::span(mMemories).subspan(before, 4);
            return std::ranges::min(visits, {}, amount).*amount;
        };
        EXPECT_LE(least(Last, &Memory::kilobytes), least(Settled, &Memory::kilobytes) + SpareKilobytes);
        EXPECT_LE(least(Last, &Memory::objects), least(Settled, &Memory::objects) + SpareObjects);
    }

    void PlayWeek(Villager& player);

    Purses* purses = nullptr;
    Diary diary;

private:
    std::vector<Memory> mMemories;  // of each visit, in the lobby, before he opens any screen
    double mLongestNode = 0;        // in seconds of fighting
};

void Week::PlayWeek(Villager& player) {
    CallReferee(player);
    purses = &Purses::Watch();
    for (int day = 1; day <= Days && !HasFailure(); ++day) PlayDay(player, day);
    diary.Print();
    if (HasFailure()) return;
    EXPECT_LT(mLongestNode, LongestNode);
    ExpectAdventures();
    ExpectEmptyPurses();
    ExpectSteadyMemory();
}

// He fights the whole campaign himself, and needs no lessons.
TEST_F(Week, ANewcomerPlaysEverythingAndSpendsWhatHeEarns) {
    Villager player;
    player.clock.Pass(UntilFirstEvening);
    player.Arrive(FirstHeroes[Soak::Seed() % FirstHeroes.size()]);
    PlayWeek(player);
}

// The lessons lead him from his name to the guild war, and he stays.
TEST_F(Week, APupilOfTheLessonsFindsHisOwnWay) {
    double played = 0;
    {
        Beginner pupil;
        pupil.Arrive(FirstHeroes[Soak::Seed() % FirstHeroes.size()]).LearnUntil(TutorialSteps::Finished);
        played = pupil.clock.seconds;
    }
    ASSERT_FALSE(HasFailure());
    Villager player;
    player.clock.Pass(played - player.clock.seconds);
    player.LogIn();
    PlayWeek(player);
}

// Every place at once, for a look at them.
TEST_F(Week, AVeteranIsWelcomeEverywhere) {
    Profile profile = Profile().Level(20).Won(20016).Has("Gold", 50'000).Has("Diamond", 500);
    for (const char* id : {"h2", "h3", "h18", "h13", "h1", "p1", "p2"}) profile.Hero(id, 20);
    Villager player(profile);
    purses = &Purses::Watch();
    player.MakeRounds();
    diary.EndDay(player.TakeTally(), 0, *purses);
}

}  // namespace
