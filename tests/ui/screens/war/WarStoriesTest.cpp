// The Fort, as the members of a guild see it.
#include "battle/entities/character/CCharacter.h"
#include "devserver/DevServer.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Rivals.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "match/CMatchManager.h"
#include "match/modes/assault/CAssaultV2Mode.h"
#include "model/guild/ZGuildWar.h"
#include "model/profile/ZUserProfile.h"
#include "support/LogIn.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "support/servers/RefusingLine.h"
#include "ui/framework/Screens.h"

namespace {

using testing::HasSubstr;
using Account = devserver::Player;
using devserver::Guild, devserver::GuildWar;

// In seconds, as the clock is told them.
constexpr double Hour = 60 * 60;

// The levels must differ, because StormBasesOf picks the attackers by level. The 500 diamonds are
// what the later sums start from: 480 after a paid attack, 450 after a revenge.
Profile Veteran() {
    return Profile().Level(30).Hero("h2", 30).Hero("h3", 29).Hero("h18", 28).Has("Diamond", 500);
}

// The guild is looked up from the account, so the account must have joined one before.
void GiveRole(Account& own, std::string_view role) {
    Guild(own.world, OwnGuild(own)).SetRole(MemberId(own), role);
}

// Some of the rivals who have no guild.
void Recruit(Guild guild, int veterans) {
    // Rivals are met under negative numbers, from the first veteran on. Those who already have a
    // guild are passed over without being counted, so a second call finds new ones after those
    // whom the first admitted.
    for (int rival = devserver::FirstVeteran; veterans > 0; ++rival) {
        Account& veteran = guild.world.Meet(-rival);
        if (!OwnGuild(veteran).empty()) continue;
        guild.Admit(veteran);
        --veterans;
    }
}

// Plays one member by taps, while OnServer changes the guild behind his back as other members or
// the passing of time would. The order of the helpers matters: whoever joins before the war begins
// takes part in it, and whoever joins later only watches. OpenFort does not wait for a war to
// appear, so the stories do that themselves.
class WarStories : public testing::Test {
protected:
    void BuildBases() { player.Tap("Assault").WaitFor("LeagueBox").Settle().Tap("HUDBack").Settle(); }
    // The stories that change the guild on the server afterwards address it as "g1", so this tap
    // has to lead into that one.
    void JoinLamplighters() {
        player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle().Tap("HUDBack").Settle();
    }
    Player& OpenFort() { return player.Tap("GuildWar").Settle(); }
    // Waits for the button of the main menu, since a retreat leaves the fort altogether.
    Player& Retreat() { return player.Tap("Retreat").Settle().Tap("Yes").WaitFor("GuildWar").Settle(); }

    // Looks at a base first and closes only that popup, so that the panel below still offers the
    // fight. It returns right after "Go", and the caller has to wait for the match itself.
    void StormBasesOf(std::string_view defender) {
        player.Tap(defender).Settle().Picture("Defender").Tap("Base/Base_1").Settle().Picture("Base");
        EXPECT_EQ(player.Screen(), "GuildWarPanel+AssaultV2EnemyBasePopup");
        player.PressBack().Settle().Tap("Panel/Fight").Settle();
        // These are the levels of h2, h3 and h18 in Veteran.
        for (const char* level : {"30", "29", "28"}) player.Tap(std::string("Characters/") + level);
        player.Tap("Selection/Go");
    }
    // Two bases, before each of which there is time for a potion.
    void ClearAllBases() {
        // The popup before a base has to be closed before the walk to the next piece is awaited.
        for (const int piece : {2, 3}) {
            player.WaitFor("PopupAssaultV2UsingItem", 60).Settle().Tap("Exit");
            const auto isThere = [=] {
                // IsPlaying is asked first, so that the mode is touched only while a match is
                // running.
                return CMatchManager::IsPlaying() && CMatchManager::Mode()->CurrentPieceIndex == piece;
            };
            player.WaitUntil(isThere, 120);
            // The defenders are felled directly, so the victory does not depend on how strong
            // either side is.
            for (CCharacter* defender : CAssaultV2Mode::Instance()->Defenders()) defender->SetHealth(0);
        }
    }

    // Starts the war in the leader's name and without the player, who need not even be a member
    // yet.
    void BeginWar() {
        OnServer(player, [](Account& own) {
            Guild guild(own.world, "g1");
            devserver::EnterWars(guild);
            GuildWar::Begin(guild, guild.LeaderId());
        });
    }

    Player player{Veteran()};
};

TEST_F(WarStories, AFounderNeedsFiveVeteransToGoToWar) {
    player.Tap("Guild").Settle().Tap("Create").Settle().Tap("Panel/Create").Settle().Tap("HUDBack").Settle();
    OnServer(player, [](Account& own) {
        Guild guild(own.world, OwnGuild(own));
        guild.AddPoints(1000);
        // With the founder these are four, one too few.
        Recruit(guild, 3);
    });
    OpenFort().Picture("Register").Tap("Registration/Register").Settle().Picture("Too few");
    EXPECT_THAT(player.Reads("Content"), HasSubstr("needs 5 members of level 18"));
    player.Tap("Close").Settle().Tap("HUDBack").Settle();

    // The three from before now have a guild and are passed over, so this adds a fourth, and with
    // the founder there are five.
    OnServer(player, [](Account& own) { Recruit(Guild(own.world, OwnGuild(own)), 1); });
    OpenFort().Tap("Registration/Register").Settle().Picture("Peace").Tap("Matching/Find").Settle();
    player.Picture("Found").WaitFor("ScrollEnemy/Fight").Settle().Picture("Roll");
    EXPECT_EQ(Me().GuildWar().ListMyMember.size(), 5u);
    Retreat();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");

    // He hears of the next one, too, though the hall's feed has told him of this again.
    OnServer(player, [](Account& own) { Guild(own.world, OwnGuild(own)).AddPoints(1000); });
    player.Tap("Guild").Settle().Tap("HUDBack").Settle();
    OpenFort().Tap("Matching/Find").WaitFor("ScrollEnemy/Fight").Settle();
}

TEST_F(WarStories, AMembersLeaderGoesToWarAndHeWinsStars) {
    BuildBases();
    JoinLamplighters();
    // A plain member cannot look for an enemy. Nothing is tapped between this and the next wait,
    // so the war that appears is the leader's doing.
    EXPECT_FALSE(OpenFort().Picture("Peace").CanTap("Matching/Find"));
    player.WaitFor("ScrollEnemy/Fight").Settle().Picture("Roll");
    // Stops here if it is missing, because MyInfo is dereferenced further down.
    ASSERT_TRUE(Me().GuildWar().MyInfo);
    StormBasesOf("ScrollEnemy/Fight");
    ClearAllBases();
    player.WaitFor("PopupGuildWarResult", 60).Settle().Picture("Result");
    player.Tap("Quit").WaitFor("ScrollTeam").Settle().Picture("After");
    // Taken from the model, to be found again as "+n" in the personal report.
    const int stars = Me().GuildWar().MyInfo->CurrentStar;
    EXPECT_GT(stars, 0);
    EXPECT_EQ(player.Reads("ScrollEnemy/Status"), "Defeated");
    player.Tap("ScrollTeam/Player 1").Settle().Picture("Report");
    EXPECT_THAT(player.Reads("PopupGuildWarPersonalReport"), HasSubstr("+" + engine::ToText(stars)));
    player.PressBack().Settle();
    EXPECT_EQ(player.Screen(), "GuildWarPanel");

    // Two hours take the clock past the end of the war while the panel is still open, and the
    // player must be led out without a tap.
    player.clock.Pass(2 * Hour);
    player.Wait(2).Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel") << "the war is over";
    // The wait leaves time for late news to arrive, which must not throw him out a second time.
    OpenFort().Wait(3);
    EXPECT_EQ(player.Screen(), "GuildWarPanel") << "the news of its end comes only now";
    for (const char* tab : {"Rule", "Leaderboard", "History"})
        player.Tap(std::string("BG_Left/") + tab).Settle().Wait(1).Picture(tab);
    EXPECT_TRUE(player.Sees("TabHistory/Scroll/Name"));
    player.Tap("HUDBack").Settle();
    OpenFort().Tap("BG_Left/History").Settle().Wait(1);
    EXPECT_TRUE(player.Sees("TabHistory/Scroll/Name")) << "also on the next visit";
    player.Tap("HUDBack").Settle().Tap("Mail").Settle().Tap("LeftBar/Guild").Settle();
    EXPECT_THAT(player.Reads("PanelMail"), HasSubstr("The war is over"));
}

TEST_F(WarStories, WhoeverIsFoughtCannotBeAttackedAndAThirdAttackCostsDiamonds) {
    BuildBases();
    JoinLamplighters();
    Guest mate(player.Server().Address(), "Mai");
    // The mate's account is raised above level 18, which the fort demands of its fighters, and
    // gets h2 only if it is not there already.
    player.Server().GameWorld().Change(mate.id, [](Account& own) {
        own.profile["Level"] = 20;
        if (!own.Owns("h2")) own.AddCharacter("h2");
    });
    // Comes before joining, in the same order as BuildBases and JoinLamplighters for the player.
    mate.Act("AssaultInit");
    mate.Act("GuildJoin", {{"guildName", "g1"}});
    OpenFort().WaitFor("ScrollEnemy/Fight").Settle();

    const std::string defender = player.Reads("ScrollEnemy/Name");
    // The mate fights without a screen: one request opens the match and another ends it, and
    // between the two the player must see the enemy marked.
    mate.Act("GuildWarMatchStart", {{"targetIndex", 0}, {"attackChars", "h2"}});
    player.WaitFor("Being fought").Picture("Fought");
    // The end has to name the match that the start has opened, so the id is taken from what the
    // mate was given.
    mate.Act("GuildWarMatchEnd", {{"matchID", mate.At("GWMatchData/mid")}, {"status", "win"}});
    player.WaitUntil([&] { return !player.Sees("Being fought"); });
    EXPECT_GT(Me().GuildWar().CurrentStar, 0) << defender << " was beaten";

    OnServer(player, [](Account& own) {
        Guild guild(own.world, "g1");
        // Without a ticket the next attack has a price. The client cannot know of this change, so
        // the notice to the guild makes it look again, and only then does the cost of 20 appear.
        GuildWar(guild).Attacker(MemberId(own))["AtkTicket"] = 0;
        own.world.NotifyGuild("g1", engine::JsonObject{{"t", "gwmatchend"}});
    });
    player.WaitUntil([&] { return player.Reads("ScrollEnemy/Cost") == "20"; });
    StormBasesOf("ScrollEnemy/Fight");
    // The diamonds are counted once the match is running, when the price has been paid: 500 - 20 =
    // 480.
    player.WaitUntil([] { return CMatchManager::IsPlaying(); }, 60);
    EXPECT_EQ(Me().Diamond(), 480);
}

TEST_F(WarStories, WhoeverWasAwaySeesWhatHasHappenedMeanwhile) {
    BuildBases();
    JoinLamplighters();
    // With today noted as a war day the leader starts none himself, so the war begins exactly when
    // BeginWar says so.
    OnServer(player, [](Account& own) { Guild(own.world, "g1").Notes()["warDay"] = own.world.Today(); });
    EXPECT_TRUE(OpenFort().Sees("Matching/Find")) << "the leader rests today";
    // The war begins while the client is paused, so it must catch up after it resumes.
    engine::Frame::Pause(true);
    BeginWar();
    engine::Frame::Pause(false);
    player.WaitFor("ScrollEnemy/Fight").Settle();

    engine::Frame::Pause(true);
    OnServer(player, [](Account& own) {
        Guild guild(own.world, "g1");
        // Credits the player with a victory over target 0 while he is paused again. His guild had
        // no stars before, so any star shows that the client has caught up.
        GuildWar(guild).Count(MemberId(own), 0, /*isWon=*/true);
    });
    engine::Frame::Pause(false);
    player.WaitUntil([] { return Me().GuildWar().CurrentStar > 0; });

    // Another evening the chat greets him before he has been to the fort.
    StayAway(player, 60);
    AwaitNetwork(player, [&] { return player.Reads("Chat_1") == "You have joined the chat."; });
}

TEST_F(WarStories, AnElderTakesRevengeAndCallsTheGuildBack) {
    JoinLamplighters();
    OnServer(player, [](Account& own) {
        // Has to follow the joining, since the role is given within the account's own guild.
        GiveRole(own, devserver::Role::Elder);
        Guild guild(own.world, "g1");
        guild.AddPoints(1000);
        guild.Notes()["warDay"] = own.world.Today();
        // The lost war goes straight into the guild's notes, a day old, with the own guild as
        // "idB" and the revenge not yet taken, so that the history offers one.
        devserver::ListAt(guild.Notes(), "pastWars")
            .push_back({{"idA", "g2"},
                        {"idB", "g1"},
                        {"nameA", "Weir Wardens"},
                        {"time", own.world.Now() - devserver::Day},
                        {"revenge", false},
                        {"TotalStar", 26},
                        {"LostStar", 12},
                        {"atkBattleScore", 10}});
    });
    OpenFort().Tap("BG_Left/History").Settle().Wait(1).Picture("Lost");
    player.Tap("Scroll/Revenge").Settle().Tap("Yes").WaitFor("ScrollEnemy/Fight").Settle().Picture("Revenge");
    // The revenge costs 50 of the 500 diamonds.
    EXPECT_EQ(Me().Diamond(), 450);
    EXPECT_EQ(player.Reads("WarReport/Enemy"), "Weir Wardens");
    Retreat();
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
    EXPECT_TRUE(OpenFort().Wait(3).Sees("Matching/Find")) << "there is no war left to look at";
}

TEST_F(WarStories, AWarThatDidNotArriveGoesOn) {
    JoinLamplighters();
    BeginWar();
    // The client must know of the war before its line fails, or the failure would hit something
    // else.
    player.WaitFor("GuildWar/EndTime");
    // Announced beforehand, as the error comes while the refusing line is in place.
    ExpectError("These are no actions.");
    {
        // Refuses only until the end of this block. The same war must then open as usual.
        const RefusingLine line;
        OpenFort().Tap("Close").Settle().Tap("HUDBack").Settle();
    }
    OpenFort().WaitFor("ScrollEnemy/Fight");
}

TEST_F(WarStories, WhoeverJoinsLaterTakesNoPart) {
    // The war begins before he joins, the reverse of the other stories, and that alone makes him a
    // spectator.
    BeginWar();
    JoinLamplighters();
    OpenFort().WaitFor("Close").Settle().Picture("Watching");
    EXPECT_EQ(player.Reads("Title"), "YOU ONLY WATCH");
    player.Tap("Close").Settle();
    EXPECT_FALSE(player.CanTap("ScrollEnemy/Fight"));

    // Time passes outside the fort, so the end of the war can only be noticed on the next visit.
    player.Tap("HUDBack").Settle().clock.Pass(2 * Hour);
    EXPECT_TRUE(OpenFort().Wait(3).Picture("Over").Sees("Matching/Find")) << "the war ended meanwhile";
}

}  // namespace
