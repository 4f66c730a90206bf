// Seven days in the valley, from the first name to the last lantern.

#include "../Memory.h"
#include "../Soak.h"
#include "Purses.h"
#include "Villager.h"
#include "devserver/DevServer.h"
#include "devserver/Referee.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "model/profile/ZUserProfile.h"
#include "support/Beginner.h"
#include "tutorial/TutorialSteps.h"

#include <fmt/format.h>

namespace {

constexpr std::array FirstHeroes = {"Dorrowin", "Pellowin", "Jorvel"};
// The last node of the campaign that he wins on each day.
constexpr std::array LastNodes = {8, 11, 14, 17, 20, 22, 24};
constexpr double Minute = 60, Day = 24 * 60 * Minute;
constexpr double LongestNode = 20 * Minute;

// Whatever the week has to bring, won or lost, beside the road itself, which a pupil may have behind him.
constexpr const char* Adventures[] = {"elite",   "raid",   "castle",  "siege",  "assault", "duel",
                                      "robbery", "war",    "crusade", "boss",   "mine",    "letters",
                                      "chore",   "candle", "line",    "bought", "drill",   "gem"};
// The guild's own, and what only money and videos fill.
constexpr std::string_view NotHis[] = {"GuildPoint", "VideoAdsTicket"};

class Week : public testing::Test {
protected:
    Week() { engine::SeedRandom(Soak::Seed()); }

    static void CallReferee(const Player& player) {
        devserver::World& world = player.Server().GameWorld();
        world.referee = [&world](const devserver::Bout& bout) { return devserver::FightOut(world, bout); };
    }

    void BeginDay(const Player& player) {
        mDawn = player.clock.seconds;
        mMemories.emplace_back();
    }
    double SecondsOfDay(const Player& player) const { return player.clock.seconds - mDawn; }

    // What he did, what he owns, and what came and went on the way.
    void PrintDay(int day, const Player& player, const Newcomer::Deeds& deeds) {
        std::vector<std::string> done, purses;
        for (const auto& [deed, times] : deeds) {
            done.push_back(fmt::format("{} {}", deed, times));
            mDeeds[deed] += times;
        }
        for (const auto& [currency, purse] : mPurses->All()) {
            const Purses::Purse& before = mPursesBefore[currency];
            const int earned = purse.earned - before.earned, spent = purse.spent - before.spent;
            if (purse.holds + earned + spent > 0)
                purses.push_back(fmt::format("{} {} (+{} -{})", currency, purse.holds, earned, spent));
        }
        const Memory& memory = mMemories.back();
        fmt::print("\nDay {}: {:.0f} minutes, level {}; {} kB, {} objects\n  {}\n  {}\n", day,
                   SecondsOfDay(player) / Minute, ZUserProfile::Instance()->Level(), memory.kilobytes,
                   memory.objects, engine::Join(done, ", "), engine::Join(purses, ", "));
        std::fflush(stdout);
        mPursesBefore = mPurses->All();
    }

    void ExpectAdventures() const {
        for (const std::string adventure : Adventures) {
            const auto isIt = [&](const auto& deed) { return deed.first.starts_with(adventure); };
            EXPECT_TRUE(std::ranges::any_of(mDeeds, isIt)) << "He had no " << adventure << ".";
        }
    }
    void ExpectEmptyPurses() const {
        for (const auto& [currency, purse] : mPurses->All()) {
            if (std::ranges::count(NotHis, currency) > 0) continue;
            EXPECT_LE(purse.holds, purse.earned / 2) << currency << " piles up.";
        }
    }

    // By then game and server have read all that they need. One morning may be out of the common.
    void ExpectSteadyMemory() const {
        constexpr int Settled = 3, SpareKilobytes = 2000, SpareObjects = 100;
        const auto least = [this](int day, int Memory::*amount) {
            return std::min(mMemories.at(day).*amount, mMemories.at(day + 1).*amount);
        };
        constexpr int Last = std::ssize(LastNodes) - 2;
        EXPECT_LE(least(Last, &Memory::kilobytes), least(Settled, &Memory::kilobytes) + SpareKilobytes);
        EXPECT_LE(least(Last, &Memory::objects), least(Settled, &Memory::objects) + SpareObjects);
    }

    Purses* mPurses = nullptr;

    void PlayDays(Villager& player);

private:
    double mDawn = 0;
    std::vector<Memory> mMemories;                       // of each morning
    std::map<std::string, Purses::Purse> mPursesBefore;  // last evening
    Newcomer::Deeds mDeeds;                              // of the whole week
};

void Week::PlayDays(Villager& player) {
    CallReferee(player);
    mPurses = &Purses::Watch();
    int node = Villager::LastNodeWon();
    for (size_t day = 0; day < LastNodes.size(); ++day) {
        BeginDay(player);
        player.MakeRounds();
        while (node < LastNodes[day]) {
            const double begin = player.clock.seconds;
            ASSERT_TRUE(player.Conquer(++node)) << "He gives up at node " << node;
            EXPECT_LT(player.clock.seconds - begin, LongestNode) << "at node " << node;
        }
        player.MakeRounds();
        player.RaidUntilTired(node);
        PrintDay(static_cast<int>(day) + 1, player, player.TakeTally().deeds);
        ASSERT_FALSE(HasFailure());
        player.StayAway(Day - SecondsOfDay(player));
    }
    ExpectAdventures();
    ExpectEmptyPurses();
    ExpectSteadyMemory();
}

// He fights the whole campaign himself, and needs no lessons.
TEST_F(Week, ANewcomerPlaysEverythingAndSpendsWhatHeEarns) {
    Villager player;
    player.Arrive(FirstHeroes[Soak::Seed() % FirstHeroes.size()]);
    // The server would begin them again on the second day.
    player.Server().GameWorld().Change(ZUserProfile::Instance()->ID(), [](devserver::Player& own) {
        own.profile["Tutorial"] = TutorialSteps::Finished;
    });
    PlayDays(player);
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
    PlayDays(player);
}

// Every place at once, for a look at them.
TEST_F(Week, AVeteranIsWelcomeEverywhere) {
    Profile profile = Profile().Level(20).Won(20016).Has("Gold", 50'000).Has("Diamond", 500);
    for (const char* id : {"h2", "h3", "h18", "h13", "h1", "p1", "p2"}) profile.Hero(id, 20);
    Villager player(profile);
    mPurses = &Purses::Watch();
    BeginDay(player);
    player.MakeRounds();
    PrintDay(1, player, player.TakeTally().deeds);
}

}  // namespace
