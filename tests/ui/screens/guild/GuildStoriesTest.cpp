// A guild's days, as they are played.
#include "devserver/DevServer.h"
#include "devserver/game/Guilds.h"
#include "devserver/game/Player.h"
#include "engine/scene/SceneObject.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

Profile Neighbour(int level = 20) { return Profile().Level(level).Has("Diamond", 2000).Item("itm_11", 30); }

class GuildStories : public testing::Test {
protected:
    // Into the hall of the guild that takes everybody.
    void JoinLamplighters() {
        player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle();
        ASSERT_EQ(player.Screen(), "GuildPanel");
    }
    void Open(std::string_view tab) { player.Tap(engine::Format("BG_Left/{0}", tab)).Settle(); }
    bool IsUsable(std::string_view button) const { return !player.Find(button)->Get<CUxButton>()->IsGray(); }

    Player player{Neighbour()};
};

TEST_F(GuildStories, ANewMemberAttendsAndIsRewarded) {
    JoinLamplighters();
    player.Picture("Hall");
    Open("Member");
    EXPECT_TRUE(player.Sees("Tabs/Member/Noti"));
    player.Tap("ButtonRight").Settle().Picture("Attended");
    player.Tap("Info/Reward").Settle().Picture("Rewards").Tap("Receive").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
}

TEST_F(GuildStories, HeTalksWishesAndReadsTheChronicle) {
    JoinLamplighters();
    player.Type("ChatBox", "Is <b>this</b> the soup place?").Tap("Send");
    player.WaitFor("Is <b>this</b> the soup place?").Picture("Talk");
    Open("Member");
    player.Tap("Elva Wick")
        .Settle()
        .Picture("Detail")
        .Tap("Wish")
        .Settle()
        .Picture("Wishes")
        .Tap("Scroll/BG")
        .Settle();
    player.Picture("Wish").Tap("Confirm").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    player.PressBack().Settle();
    Open("History");
    player.Picture("Chronicle");
    EXPECT_TRUE(player.Sees("Scroll/Event"));
}

TEST_F(GuildStories, TheCommonWorkIsDoneWithWhatHeBrings) {
    player.Server().GameWorld().Change(Me().ID(), [](devserver::Player& own) {
        devserver::Guild guild(own.world, "g1");
        devserver::ListAt(guild.Settings(), "ListTask").back() = {
            {"_ID", "q1"}, {"Count", 57}, {"Status", "doing"}};
    });
    JoinLamplighters();
    Open("Mission");
    player.Picture("Work").Tap("Add").Settle();
    for (int items = 0; items < 4; ++items) player.Tap("InventoryItem");
    EXPECT_EQ(player.Reads("Quantity"), "3/3");
    player.Picture("Donate").Tap("Confirm").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    player.PressBack().Settle();
    EXPECT_EQ(player.Reads("Current/Point"), "0/40");
}

TEST_F(GuildStories, AFounderLeadsHisGuild) {
    player.Tap("Guild").Settle().Tap("Create").Settle().Picture("Found").Tap("Panel/Create").Settle();
    ASSERT_EQ(player.Screen(), "GuildPanel");
    Open("Setting");
    player.Picture("Settings").Tap("MinimumLevel/Right").Tap("MinimumLevel/Save").Settle();
    EXPECT_EQ(Me().Guild().RequiredLevel, 2);
    Open("Lobby");
    player.Tap("Info/Notice").Settle().Type("BG/Input", "Wipe your boots").Tap("BG/Confirm").Settle();
    EXPECT_EQ(player.Reads("NoticeBox"), "Wipe your boots");

    Guest applicant(player.Server().Address(), "Mai");
    player.Server().GameWorld().Change(applicant.id,
                                       [](devserver::Player& own) { own.profile["Level"] = 9; });
    EXPECT_EQ(applicant.Act("GuildJoin", {{"guildName", Me().Guild()._ID}}), 0);
    player.Tap("Refresh").Settle();
    Open("Approval");
    player.Picture("Applicants").Tap("ButtonRight").Settle();
    EXPECT_EQ(Me().Guild().CountMember(), 2);
    Open("Member");
    player.Tap("Player 2").Settle().Tap("Remove").Tap("Yes").Settle();
    EXPECT_EQ(Me().Guild().CountMember(), 1);
}

TEST_F(GuildStories, WhoLeavesHasToWait) {
    JoinLamplighters();
    Open("Member");
    player.Tap("Player 1").Settle().Tap("Leave").Tap("Yes").Settle();
    EXPECT_EQ(player.Screen(), "GuildsPanel");
    player.Picture("Guilds").Tap("Scroll/Apply").Settle();
    EXPECT_EQ(player.Reads("Title"), "NOT SO FAST");
}

}  // namespace
