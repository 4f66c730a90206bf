/*
 * Builds battles between a strong and a weak opponent and lets FightOut decide them in four modes,
 * expecting the strong attacker to win each time. The profiles are made inside one Change, and the
 * fights run afterwards on the finished Bout values. Each result names a replay, which is then
 * looked up in the database.
 */
#include "devserver/Referee.h"
#include "devserver/ServerFixture.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/modes/Castles.h"

namespace devserver {
namespace {

using Referee = ServerFixture;

// The stronger team wins, and anybody who has the key can watch how.
TEST_F(Referee, FightsRivalsBattlesAndKeepsThem) {
    // siege and storm copy bout while its sides are still empty, so each needs an attacker and a
    // defender of its own before it is fought.
    Bout bout{.mode = "pk", .seed = 7, .attacker = {}, .defender = {}}, siege = bout, storm = bout;
    Change([&](Player& player) {
        Player &strong = player.world.Meet("r40"), &weak = player.world.Meet("r1");
        bout.attacker = ProfileOfTeam(strong, BestFive(strong));
        bout.defender = ProfileOfTeam(weak, BestFive(weak));
        storm.attacker = bout.attacker;
        storm.defender = DefenderProfile(player, weak);
        siege.attacker = ProfileAt(strong, "22008", DealTeams(strong, TeamsOfSiege));
        siege.defender = ProfileAt(weak, "22008", DealTeams(weak, TeamsOfSiege));
    });
    const std::pair<const char*, Bout*> bouts[] = {
        {"pk", &bout}, {"rob", &bout}, {"as2h", &storm}, {"castle_notice", &siege}};
    for (const auto& [mode, fought] : bouts) {
        fought->mode = mode;
        const std::optional<BoutResult> result = FightOut(world, *fought, std::chrono::hours(1));
        ASSERT_TRUE(result) << mode;
        EXPECT_TRUE(result->attackerWins) << mode;
        Query replay(world.database, "select length(content) from replay where key = ?", {result->replay});
        ASSERT_TRUE(replay.Next());
        EXPECT_GT(replay.Integer(0), 10'000) << mode;
    }
}

}  // namespace
}  // namespace devserver
