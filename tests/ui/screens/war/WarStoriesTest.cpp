// The Fort, as members of a guild see it.
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/GuildWar.h"
#include "devserver/game/Player.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ZUserProfile.h"
#include "support/Player.h"
#include "ui/framework/Screens.h"

namespace {

Profile Veteran() {
    return Profile().Level(30).Hero("h2", 30).Hero("h3", 29).Hero("h18", 28).Has("Diamond", 500);
}

class WarStories : public testing::Test {
protected:
    void JoinLamplighters() {
        player.Tap("Assault").WaitFor("LeagueBox").Settle().Tap("HUDBack").Settle();
        player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle().Tap("HUDBack").Settle();
    }

    // Two bases, before each of which there is time for a potion.
    void ClearAllBases() {
        for (const int piece : {2, 3}) {
            player.WaitFor("PopupAssaultV2UsingItem", 60).Settle().Tap("Exit");
            const auto isThere = [=] {
                return CMatchManager::IsPlaying() && CMatchManager::Mode()->CurrentPieceIndex == piece;
            };
            player.WaitUntil(isThere, 120);
            for (CCharacter* defender : CAssaultV2Mode::Instance()->Defenders()) defender->SetHealth(0);
        }
    }

    Player player{Veteran()};
};

TEST_F(WarStories, AMembersLeaderGoesToWarAndHeWinsStars) {
    JoinLamplighters();
    player.Tap("GuildWar").Settle().Picture("Peace");
    player.WaitFor("ScrollEnemy/Fight").Settle().Picture("Roll");
    ASSERT_TRUE(Me().GuildWar().MyInfo);
    player.Tap("ScrollEnemy/Fight").Settle().Picture("Defender").Tap("Panel/Fight").Settle();
    for (const char* level : {"30", "29", "28"}) player.Tap(std::string("Characters/") + level);
    player.Tap("Selection/Go");
    ClearAllBases();
    player.WaitFor("PopupGuildWarResult", 60).Settle().Picture("Result");
    player.Tap("Quit").WaitFor("ScrollTeam").Settle().Picture("After");
    EXPECT_GT(Me().GuildWar().MyInfo->CurrentStar, 0);
    EXPECT_EQ(player.Reads("ScrollEnemy/Status"), "Defeated");
    for (const char* tab : {"History", "Leaderboard", "Rule"})
        player.Tap(std::string("BG_Left/") + tab).Settle().Wait(1).Picture(tab);
    player.Tap("BG_Left/WarReport").Settle();
    player.clock.Pass(2 * 60 * 60);
    player.Wait(2).Settle().Tap("GuildWar").Settle().Tap("BG_Left/History").Settle().Wait(1).Picture("Past");
    EXPECT_TRUE(player.Sees("Scroll/Name"));
}

// With what the guild remembers of a lost night.
TEST_F(WarStories, ALeaderRegistersFindsAnOpponentRetreatsAndTakesRevenge) {
    JoinLamplighters();
    player.Server().GameWorld().Change(Me().ID(), [](devserver::Player& own) {
        devserver::Guild guild(own.world, "g1");
        guild.SetRole(MemberId(own), devserver::Role::Leader);
        const int64_t lastNight = own.world.Now() - devserver::Day;
        devserver::ListAt(guild.Notes(), "pastWars")
            .push_back({{"idA", "g2"},
                        {"idB", "g1"},
                        {"nameA", "Weir Wardens"},
                        {"time", lastNight},
                        {"revenge", false},
                        {"TotalStar", 26},
                        {"LostStar", 12},
                        {"atkBattleScore", 10}});
    });
    player.Tap("Option").Tap("About").Tap("Back").Tap("Guild").Settle().Tap("HUDBack").Settle();
    player.Tap("GuildWar").Settle().Picture("Register").Tap("Registration/Register").Settle();
    player.Tap("Matching/Find").WaitFor("ScrollEnemy/Fight").Settle().Picture("Roll");
    player.Tap("Retreat").Settle().Tap("Yes").WaitFor("GuildWar").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");

    player.Tap("GuildWar").Settle().Tap("BG_Left/History").Settle().Wait(1).Picture("Lost");
    player.Tap("Scroll/Revenge").Settle().Tap("Yes").WaitFor("ScrollEnemy/Fight").Settle();
    EXPECT_EQ(Me().Diamond(), 450);
    EXPECT_EQ(player.Reads("WarReport/Enemy"), "Weir Wardens");
}

}  // namespace
