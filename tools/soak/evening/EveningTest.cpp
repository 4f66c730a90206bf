// The first evening: from a new account until the energy is used up. The seed also picks the first hero.

#include "../Memory.h"
#include "../Soak.h"
#include "Newcomer.h"
#include "engine/Random.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "support/LogIn.h"

#include <fmt/format.h>

namespace {

constexpr std::array FirstHeroes = {"Dorrowin", "Pellowin", "Jorvel"};
// By then he has seen most of the lessons, and the next days have something left to open.
constexpr int LeastLevel = 8, MostLevel = 12;
// Until eight in the evening: no meal is served any more, and the next day is far.
constexpr double SecondsUntilEvening = 22 * 3600;

// Afterwards he fights one node over and over: nothing is new any more, so nothing may grow.
constexpr int EncoreNode = 8, FirstEncores = 2, Encores = 30;
constexpr float LongestRest = 3 * 3600;
constexpr double Night = 8 * 3600;
constexpr int SpareObjects = 50;
// For a table that is read late, and the sounds that the voices happened to play last.
constexpr int SpareKilobytes = 500;

class Evening : public testing::Test {
protected:
    Evening() {
        engine::SeedRandom(Soak::Seed());
        player.emplace();
        player->clock.Pass(SecondsUntilEvening);
        mBegin = player->clock.seconds;
    }

    double Minutes() const { return (player->clock.seconds - mBegin) / 60; }

    static void PrintHead() {
        PrintLine("node", "minute", "tries", "repeats", "level", "power", "energy", "gold", "heap kB",
                  "objects", "before it");
    }

    // As he stands in the village after the win.
    void PrintNode(int node, const Newcomer::Tally& tally, const Memory& memory) const {
        const ZUserProfile& me = *ZUserProfile::Instance();
        std::vector<std::string> deeds;
        for (const auto& [deed, times] : tally.deeds) deeds.push_back(fmt::format("{} {}", deed, times));
        PrintLine(node, std::round(Minutes()), tally.attempts, tally.repeats, me.Level(),
                  Newcomer::PartyPower(), me.Energy().Quantity(), me.Gold(), memory.kilobytes, memory.objects,
                  engine::Join(deeds, ", "));
    }

    // Analytics leave more slowly than such a player makes them, so he rests before the count.
    Memory PlayOn(int battles) {
        for (int battle = 0; battle < battles && !HasFailure();) {
            if (player->Conquer(EncoreNode)) {
                ++battle;
            } else {
                StayAway(*player, Night);
            }
        }
        player->WaitUntil([] { return CAnalyticReportManager::Instance()->Hits().empty(); }, LongestRest);
        const Memory memory(*player);
        fmt::print("After {} more battles and a rest: {} kB, {} objects.\n", battles, memory.kilobytes,
                   memory.objects);
        return memory;
    }

    std::optional<Newcomer> player;

private:
    static void PrintLine(const auto&... cells) {
        fmt::print("{:>4} {:>6} {:>5} {:>7} {:>5} {:>6} {:>6} {:>6} {:>7} {:>7}  {}\n", cells...);
        std::fflush(stdout);
    }

    double mBegin = 0;
};

TEST_F(Evening, ANewcomerFindsHisWayUntilHeIsTired) {
    player->Arrive(FirstHeroes[Soak::Seed() % FirstHeroes.size()]);
    PrintHead();
    int homecomings = 0, fruitful = 0;
    for (int node = 1; player->Conquer(node); ++node) {
        const Newcomer::Tally tally = player->TakeTally();
        PrintNode(node, tally, Memory(*player));
        homecomings += tally.homecomings;
        fruitful += tally.fruitfulHomecomings;
    }
    fmt::print("His party grew after {} of {} homecomings with spoils.\n", fruitful, homecomings);
    EXPECT_GT(fruitful, homecomings / 2);
    const int level = ZUserProfile::Instance()->Level();
    EXPECT_TRUE(level >= LeastLevel && level <= MostLevel) << level;

    const Memory before = PlayOn(FirstEncores);
    const Memory after = PlayOn(Encores);
    EXPECT_LE(after.objects, before.objects + SpareObjects);
    EXPECT_LE(after.kilobytes, before.kilobytes + SpareKilobytes);
}

}  // namespace
