/*
 * Score boards are looked at from three sides: what a guest finds on them before he has played,
 * whether a rank agrees with the sorted list in the database, and whether the power on a board
 * agrees with what the screens work out. The first check goes through a guest's request and reads
 * the answer kept in the guest. The others work inside the world through Change, on the player and
 * the tables directly.
 */
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/player/Views.h"
#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Rivals.h"
#include "model/modes/TeamPower.h"
#include "support/Documents.h"

using namespace devserver;

namespace {

using Boards = ServerFixture;

TEST_F(Boards, HaveRivalsOnThemBeforeANewcomerHasPlayed) {
    const std::string today = "castle:" + std::to_string(world.Now() / Day);
    for (const std::string& board : {std::string("hpow"), std::string("assault_top_lb"), std::string("gw1"),
                                     std::string("castle:total"), today}) {
        EXPECT_EQ(guest.Act("GetLeaderboard", {{"name", board}, {"pageNo", 0}, {"pageSize", 10}}), 0);
        EXPECT_FALSE(guest.At("Leaderboard_" + board + "/data").as_array().empty()) << board;
    }
}

TEST_F(Boards, ARankIsThePlaceInTheListHoweverOftenScoresChange) {
    constexpr int Members = 700, Changes = 2000;
    Change([&](Player& player) {
        std::mt19937 dice(1);
        // Six values for up to 700 members make ties common, and a zero takes a member off the
        // ranking again.
        const int scores[] = {0, 1, 2, 300, 1'000'000, std::numeric_limits<int>::max()};
        for (int change = 0; change < Changes; ++change) {
            const int member = static_cast<int>(dice() % Members) - Rivals;
            SetScore(player.world, "test", member, scores[dice() % std::size(scores)]);
        }
        // Goes past SetScore straight to the table, so the ranks have to follow deleted rows too.
        devserver::Run(player.world.database, "delete from score where board = 'test' and member % 7 = 0");
        Query best(player.world.database,
                   "select member from score where board = 'test' and score > 0 order by score desc, member");
        int place = 0;
        while (best.Next()) EXPECT_EQ(RankOf(player.world, "test", best.Integer(0)), ++place);
        // Keeps the loop from passing on a nearly empty list. About 660 of 700 members are drawn
        // at least once, five in six of them end above zero and six in seven of those survive the
        // deletion: roughly 470.
        EXPECT_GT(place, 400);
        EXPECT_EQ(RankOf(player.world, "test", 7), 0);
        EXPECT_FALSE(Query(player.world.database, "select 1 from crowd where members < 1").Next());
    });
}

// What the game's screens say of these five.
int PowerOnScreens(const Player& player) {
    // The profile goes out as JSON text and is read back, so a value that is lost on the way shows
    // up as a different power.
    const auto shown = OpponentWith(engine::WriteJson(PublicProfile(player)));
    return TeamPower(shown.get(), BestFive(player));
}

TEST_F(Boards, ShowThePowerThatEveryScreenShows) {
    Change([](Player& player) {
        for (const int rival : {1, 20, 41, 60}) {
            const Player& neighbour = player.world.Meet(-rival);
            EXPECT_EQ(ScoreOf(player.world, "hpow", -rival), PowerOnScreens(neighbour)) << rival;
        }
        for (const char* id : {"h3", "h5", "p1"}) player.AddCharacter(id);
        engine::JsonObject& hero = player.Character("h3");
        const engine::JsonObject grown =
            engine::ParseJson(R"({"Level": 23, "Star": 4, "Quality": 3, "Grade": 3,
            "Skills": [21, 20, 9, 3, 1], "Train": {"HP": 33, "ResistancePower": 4, "Damage_Ice": 7},
            "BonusAttribute": {"HP": 240, "Damage_Ice": 16, "SkillPower_Physical": 18},
            "CheerBonus": [{"HP": 55}, null, {"HP": 5, "HPRegen": 2}],
            "GemTablet": {"_v": 1, "Ability": {"100001": 5, "100002": 4, "100003": 3, "100004": 2, "100005": 1,
                "200001": 3, "200002": 2, "200003": 6}}})")
                ->as_object();
        for (const auto& [key, value] : grown) hero[key] = value;
        EXPECT_EQ(TeamPower(player.world, player.profile), PowerOnScreens(player));
    });
}

}  // namespace
