// A guild's days, as they are played.
#include "devserver/DevServer.h"
#include "devserver/game/guilds/Boss.h"
#include "devserver/game/guilds/GuildWar.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/ZServerManager.h"
#include "support/Player.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/TimeZone.h"
#include "support/servers/PlainClient.h"
#include "support/servers/RefusingLine.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/guild/GuildRows.h"

namespace {

using testing::HasSubstr;

// The 30 pieces of itm_11 are the stock that the story of the common work counts down from: two of
// them are taken there and 28 must remain. Change the number here and that expectation has to move
// with it.
Profile Neighbour(int level) { return Profile().Level(level).Has("Diamond", 2000).Item("itm_11", 30); }

// GoogleTest builds the fixture anew for each test, so a story begins with a Player of its own who
// still has to join or found a guild. The helpers go by the names of buttons and wait for the
// screen to settle, so that the next step finds what it taps.
class GuildStories : public testing::Test {
protected:
    // A derived fixture hands over another profile here. Level 20 is the default and is enough for
    // the guild's Shop, which turns a player of level 5 away.
    explicit GuildStories(const Profile& profile = Neighbour(20)) : player(profile) {}

    // Into the hall of the guild that takes everybody.
    void JoinLamplighters() {
        player.Tap("Guild").Settle().Tap("Scroll/Apply").Settle();
        // A fatal assertion ends only this helper, not the test that called it. If joining fails,
        // the story runs on, and its later failures are mere consequences of this one.
        ASSERT_EQ(player.Screen(), "GuildPanel");
    }
    void Open(std::string_view tab) { player.Tap(engine::Format("BG_Left/{0}", tab)).Settle(); }
    // Goes by way of the Member tab, so it can be called from another tab of the hall as well. The
    // name must be the one shown on the member's row.
    void OpenMember(std::string_view name) {
        Open("Member");
        player.Tap(name).Settle();
    }
    // Usable means not gray. The object must exist and carry a CUxButton, since both results are
    // dereferenced unchecked; a button that may be absent is asked for with Sees instead.
    static bool IsUsable(const engine::SceneObject& button) { return !button.Get<CUxButton>()->IsGray(); }
    bool IsUsable(std::string_view button) const { return IsUsable(*player.Find(button)); }
    // Changes the guild in the server's world, under the player's own account, and leaves the
    // client untouched. What the client knows is therefore old until it asks again, so the stories
    // wait or tap Info/Refresh before they look, or use the gap on purpose, as when a leader loses
    // his role unawares.
    void ChangeGuild(const std::function<void(devserver::Guild&)>& change) const {
        player.Server().GameWorld().Change(Me().ID(), [&change](devserver::Player& own) {
            devserver::Guild guild = devserver::GuildOf(own);
            change(guild);
        });
    }

    Player player;
};

TEST_F(GuildStories, AtMidnightWhoeverLooksOnMayAttendAgain) {
    JoinLamplighters();
    Open("Member");
    player.Tap("ButtonRight").Settle();
    EXPECT_FALSE(player.Sees("ButtonRight"));
    // Two hours are enough to cross midnight. With seven hours added, the clock in
    // TimesAreThoseOfHisOwnClock shows 5:10, so by UTC a story begins at about 22:10 and is now at
    // about 0:10 of the next day.
    player.clock.Pass(2 * 3600);
    // No tab is opened again in between. The Member tab that stayed on the screen must notice the
    // new day by itself and bring the button back.
    player.Wait(3).Picture("Midnight").Tap("ButtonRight").Settle();
    EXPECT_FALSE(player.Sees("ButtonRight"));
}

TEST_F(GuildStories, TheDaysPointsGrowBeforeHisEyes) {
    JoinLamplighters();
    // Checks the label against the daily goal of 2000, so 70 points read as 70/2000.
    const auto expectPoints = [this](int points) {
        EXPECT_EQ(player.Reads("GuildPoint/Point"), engine::Format("{0}/2000", points));
    };
    // Read from the client's model, so that the story does not depend on how many points the guild
    // has on the day he joins.
    const int before = Me().Guild().GuildPointToday;
    ChangeGuild([](devserver::Guild& guild) {
        guild.AddPoints(70);
        guild.Tell("DONATE", {{"mid", guild.LeaderId()}, {"count", 7}});
    });
    // There is no Refresh here: the label has to follow the server while he merely looks on.
    player.Wait(8);
    expectPoints(before + 70);
    player.clock.Pass(2 * 3600);
    player.Wait(5).Picture("Midnight");
    // The new day's number is left open. It must differ from yesterday's, and the label must show
    // whatever the model now holds.
    EXPECT_NE(Me().Guild().GuildPointToday, before + 70);
    expectPoints(Me().Guild().GuildPointToday);
}

// By UTC it is still the evening before, and the day of both.
TEST_F(GuildStories, TimesAreThoseOfHisOwnClock) {
    // In this notation the sign is turned round: EAST-7 lies seven hours ahead of UTC, so 22:10
    // becomes 5:10 of the next day. It is set before he joins, and the named object keeps it until
    // the story ends.
    const TimeZone zone("EAST-7");
    JoinLamplighters();
    Open("History");
    const engine::Date now = engine::ToDate(engine::LocalNow());
    EXPECT_THAT(player.Reads("TabHistory"),
                AllOf(HasSubstr("15-11-2023"),
                      HasSubstr(engine::Format("{0:D2}:{1:D2} Player 1 ", now.hour, now.minute))));
    // Six hours before 5:10 is 23:10 of the day before by his clock, but 16:10 of the same day by
    // UTC. Reckoned by UTC the visit would still count as today's, so this hour tells the two ways
    // apart.
    ChangeGuild(
        [](devserver::Guild& guild) { guild.NoteVisit(guild.LeaderId(), guild.now - 6 * 3'600'000); });
    OpenMember("Player 1");
    EXPECT_EQ(player.Reads("LastTime/Value"), "Today at 5:10");
    player.PressBack().Settle().Tap("Elva Wick").Settle();
    EXPECT_EQ(player.Reads("LastTime/Value"), "Yesterday");
}

// Level 5 is low enough for the Shop to refuse him, which asks for level 10.
class YoungGuildStories : public GuildStories {
protected:
    YoungGuildStories() : GuildStories(Neighbour(5)) {}
};

TEST_F(YoungGuildStories, ANewMemberAttendsAndIsRewarded) {
    player.Tap("Guild").Settle().Picture("Guilds");
    std::vector<bool> open;
    // Reads the Apply button of the rows from top to bottom. The order counts as well: the first
    // and third guild can be applied to, the second and fourth are gray, and the tap on
    // Scroll/Apply that follows leads straight into a hall.
    for (const engine::SceneObject* row : Sight::Find("Scroll/GuildItem"))
        open.push_back(IsUsable(*row->FindChild("Apply")));
    EXPECT_EQ(open, (std::vector{true, false, true, false}));
    player.Tap("Scroll/Apply").Settle().Picture("Hall");
    Open("Member");
    EXPECT_TRUE(player.Sees("Tabs/Member/Noti"));
    player.Tap("ButtonRight").Settle().Picture("Attended");
    player.Tap("Info/Reward").Settle().Picture("Rewards");
    for (const CUxSampleItem* gift : Sight::AllShown<CUxSampleItem>()) {
        // A material on the picture is what makes a gift gray. Comparing the two sides checks both
        // directions: a gift that names VIP 5 must be gray, and one that does not must keep its
        // colours.
        const bool isGray = engine::Need<engine::Image>(gift->Owner(), "Avatar")->material != nullptr;
        EXPECT_EQ(isGray, Sight::TextOf(*gift->Owner()).find("VIP 5") != std::string::npos);
    }
    player.Tap("Receive").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    player.PressBack().Settle().PressBack().Settle();

    Open("Shop");
    EXPECT_THAT(player.Reads("Dialog1Button"), HasSubstr("level 10"));
    player.PressBack().Settle();
    // The refused Shop was not opened behind the dialog; he is still on the tab from which he
    // tapped.
    EXPECT_TRUE(player.Sees("TabMember"));
}

TEST_F(YoungGuildStories, ARefusalIsHeardAndNewsIsNot) {
    bool isHeard = false;
    // The sound may be over before the test can ask for it, so it is looked for with each frame
    // and the flag stays set once it was heard. The callback goes on listening after this line,
    // which the second half of the story needs.
    player.Tap("Guild").Settle().onFrame = [&] { isHeard |= IsUiSoundPlaying("sfx_button_unavailable"); };
    EXPECT_THAT(player.Tap("Search").Reads("Content"), HasSubstr("Write"));
    EXPECT_TRUE(isHeard);
    // The second of waiting lets the sound fade before the flag is cleared. Otherwise its tail
    // would set the flag again and spoil the check at the end.
    player.Tap("Close").Wait(1);
    isHeard = false;
    player.Type("SearchBox", "Eel").Tap("Search").Settle().Tap("Scroll/Apply").Settle();
    // This guild takes nobody at once, but his application has arrived. That is news and not a
    // refusal, so a popup comes without the sound.
    EXPECT_THAT(player.Reads("Content"), HasSubstr("read it first"));
    EXPECT_FALSE(isHeard);
}

TEST_F(GuildStories, HeTalksWishesAndReadsTheChronicle) {
    JoinLamplighters();
    player.Type("ChatBox", "Is <b>this</b> the soup place?").Tap("Send");
    player.WaitFor("Is <b>this</b> the soup place?").Picture("Talk");
    // Without the cursor, too, but not from below a popup or from another tab.
    player.clock.Pass(60);
    // The tap on the guild's points takes the cursor out of the box and opens a popup. Return is
    // pressed with that popup on top, and only then is it closed.
    PressReturn(player.Type("ChatBox", "I have brought a spoon").Tap("Info/imgGuildPoint")).PressBack();
    Open("Member");
    PressReturn(player);
    Open("Lobby");
    // The words still stand in the box, which shows that neither Return, from below the popup or
    // from the Member tab, has sent them.
    EXPECT_EQ(player.Reads("ChatBox"), "I have brought a spoon");
    // Looks within Activities, because the same words stand in ChatBox too and would be found
    // there before they were sent.
    PressReturn(player).WaitFor("Activities/I have brought a spoon");
    OpenMember("Elva Wick");
    player.Picture("Detail").Tap("Wish").Settle().Picture("Wishes").Tap("Scroll/BG").Settle();
    player.Picture("Wish").Tap("Confirm").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    player.PressBack().Settle();

    // Who has wished him well today is not fixed in the story. The id comes from his own history
    // for the day, and the card turns it into the name that OpenMember needs.
    const std::string friendly = Me().Guild().MyInfo->GetTodayHistory()->WasWishedByUserID;
    OpenMember(ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(friendly)->Name);
    player.Tap("Reply").Settle().Picture("Answers").Tap("Scroll/BG").Settle().Picture("Answer");
    player.Tap("Confirm").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    player.PressBack().Settle();

    Open("History");
    player.Picture("Chronicle");
    EXPECT_THAT(player.Reads("TabHistory"), AllOf(HasSubstr("Player 1 wished Elva Wick (Leader) well"),
                                                  HasSubstr("Player 1 answered a wish")));
    // Finds the list and counts its rows anew with each call, so the numbers before and after the
    // drag can be compared.
    const auto rows = [this] { return player.Find("TabHistory/Scroll")->Get<CUxScrollView>()->Count(); };
    const int firstPage = rows();
    // The wheel brings the list to its end, and the drag pulls beyond it, which fetches older
    // entries. At least 20 more rows must come.
    player.Wait(5).Wheel("TabHistory/Scroll", -100).Drag("TabHistory/Scroll", {0, 500});
    EXPECT_GE(rows(), firstPage + 20);
    player.Wheel("TabHistory/Scroll", -100).Picture("Second page");

    // Written while the chronicle has already been read. Once he has left the hall and come back,
    // the new entry must be there, and not just the pages he had before.
    ChangeGuild([](devserver::Guild& guild) { guild.Write("NOTICE", {{"mid", guild.LeaderId()}}); });
    player.Tap("HUDBack").Settle().Tap("Guild").Settle();
    Open("History");
    EXPECT_THAT(player.Reads("TabHistory"), HasSubstr("notice"));
}

TEST_F(GuildStories, HeReadsWhatWasSaidWhileHeWasAway) {
    JoinLamplighters();
    // The message is told while the game stands still and must arrive once it runs again, without
    // his opening the hall anew.
    engine::Frame::Pause(true);
    ChangeGuild([](devserver::Guild& guild) {
        guild.Tell("CHAT", {{"mid", guild.LeaderId()}, {"msg", "The soup is ready"}});
    });
    engine::Frame::Pause(false);
    player.WaitFor("The soup is ready");

    // Only the neighbours speak in keys.
    ChangeGuild([](devserver::Guild& guild) {
        // The words have the shape of a text key but must appear as written. Compare _hall_wick in
        // the next story, which comes out as a sentence.
        guild.Tell("CHAT", {{"mid", guild.LeaderId()}, {"msg", "_txtWin"}});
    });
    player.WaitUntil([this] { return player.Sees("Activities/_txtWin"); });
}

TEST_F(GuildStories, WhoeverHasNoCardAtHandIsHeardToo) {
    JoinLamplighters();
    std::string newcomer, name;
    ChangeGuild([&](devserver::Guild& guild) {
        // Goes through the neighbours -1, -2 and so on until one without a guild turns up. Those
        // who have a guild are skipped, which leaves newcomer empty and keeps the loop going.
        for (int rival = 1; newcomer.empty(); ++rival) {
            devserver::Player& neighbour = guild.world.Meet(-rival);
            if (!devserver::OwnGuild(neighbour).empty()) continue;
            guild.Admit(neighbour);
            newcomer = devserver::MemberId(neighbour);
            // The stored name carries a prefix before a colon, as in s1:Ada. The last part, Ada,
            // is what the hall shows.
            name = engine::Split(neighbour["Name"].Text(), ':').back();
        }
        guild.Tell("CHAT", {{"mid", newcomer}, {"msg", "Is there soup?"}});
    });
    player.WaitFor("Is there soup?");
    EXPECT_THAT(player.Reads("Activities"), HasSubstr(name + " has joined us."));

    // All cards are old by then.
    player.clock.Pass(20 * 60);
    Open("Member");
    Open("Lobby");
    player.clock.Pass(20 * 60);
    ChangeGuild([&](devserver::Guild& guild) {
        guild.Tell("CHAT", {{"mid", newcomer}, {"msg", "_hall_wick"}});
    });
    player.WaitFor("New wick, new luck!");
}

TEST_F(GuildStories, WhatWasRefusedOnceIsReadAllTheSame) {
    {
        // While this object lives, requests for cards are refused. The block around it ends the
        // refusal, and what follows must then succeed without a further step from him.
        const RefusingLine line("vcard");
        JoinLamplighters();
        ChangeGuild([](devserver::Guild& guild) {
            guild.Tell("CHAT", {{"mid", guild.LeaderId()}, {"msg", "The soup is ready"}});
        });
        player.Wait(5);
        // The message is held back as long as the speaker's card is missing, rather than shown
        // without a name.
        EXPECT_FALSE(player.Sees("Activities/The soup is ready"));
    }
    player.WaitFor("Activities/The soup is ready");
    EXPECT_THAT(player.Reads("Activities"), HasSubstr("Player 1 has joined us."));
}

TEST_F(GuildStories, ANeighbourWhoHasSpokenLeavesAgain) {
    JoinLamplighters();
    std::string speaker;
    ChangeGuild([&](devserver::Guild& guild) {
        for (const devserver::Data member : guild.Members()) {
            // Takes a member whose id begins with gb_; where several do, the last one wins.
            if (member["jid"].Text().starts_with("gb_")) speaker = member["jid"].Text();
        }
        guild.Tell("CHAT", {{"mid", speaker}, {"msg", "Back in a minute"}});
    });
    player.WaitFor("Back in a minute");
    // Asks for the card anew each time, since the answer has to change with the clock alone.
    // OnlineNow is a mark in the place of a time, so it is compared for equality.
    const auto isOnline = [&] {
        const auto card = ZServerManager::Find<ZVCardManager>()->GetExistedUserOnlineVCard(speaker);
        return card->LastActiveTime == ZUserOnlineVCard::OnlineNow;
    };
    EXPECT_TRUE(isOnline());
    player.clock.Pass(3 * 60);
    EXPECT_FALSE(isOnline());
    // The row gets a second to write its text again. The three minutes are those that have just
    // passed on the clock.
    EXPECT_THAT(player.Wait(1).Reads("Activities"), HasSubstr("3 minutes ago Back in a minute"));
}

TEST_F(GuildStories, HisGuildKnowsHimByHisNewName) {
    JoinLamplighters();
    // Shows the list once under his old name, so that the check at the end proves it has been
    // renewed.
    Open("Member");
    player.Tap("HUDBack").Settle().Tap("HUDUser").Tap("ChangeName").Type("Input", "Lan the Wise");
    player.Tap("Check").Tap("Save").Settle().PressBack().Settle().Tap("Guild").Settle();
    // He joined under the old name, yet the line about it must now carry the new one.
    EXPECT_THAT(player.Reads("Activities"), HasSubstr("Lan the Wise has joined us."));
    Open("Member");
    EXPECT_TRUE(player.Sees("TabMember/Lan the Wise"));
}

TEST_F(GuildStories, TheBoardsShowANewSignAtOnce) {
    JoinLamplighters();
    const auto openBoard = [this] {
        player.Tap("HUDBack").Settle().Tap("Leaderboard/Rank_0").Settle().Tap("Tabs/Guild").Settle();
    };
    // The first visit makes sure that the board has been loaded with the old name. Without it the
    // second visit would prove nothing about a board kept from before.
    openBoard();
    ASSERT_TRUE(player.Sees("Scroll/The Lamplighters"));
    ChangeGuild([](devserver::Guild& guild) { guild.Settings()["Name"] = "Soup Society"; });
    player.Tap("Panel/Exit").Settle().Tap("Guild").Settle().Tap("Info/Refresh").Settle();
    openBoard();
    EXPECT_TRUE(player.Sees("Scroll/Soup Society"));
}

TEST_F(GuildStories, NothingOfAFormerGuildFollowsHim) {
    JoinLamplighters();
    // Fills whatever could cling to him: points, the guild war, a war with a boss, a role and a
    // chat message. The guild is registered before the wars are entered.
    ChangeGuild([](devserver::Guild& guild) {
        guild.AddPoints(1000);
        devserver::Register(guild);
        devserver::EnterWars(guild);
        devserver::GuildWar::Begin(guild, guild.LeaderId());
        guild.SetRole(Me().ID(), devserver::Role::Elder);
        guild.Tell("CHAT", {{"mid", guild.LeaderId()}, {"msg", "The soup is ready"}});
    });
    // He must have received all this before he leaves, or there would be nothing to forget. The
    // message and the war report below confirm it.
    player.Tap("Info/Refresh").WaitFor("The soup is ready").Settle();
    player.Tap("HUDBack").Settle().Tap("GuildWar").Settle();
    ASSERT_TRUE(player.Sees("WarReport/ScrollEnemy"));
    player.Tap("HUDBack").Settle().Tap("Guild").Settle();
    OpenMember("Player 1");
    player.Tap("Leave").Tap("Yes").Settle().Tap("Create").Settle();
    // A tap would wait until the new board has come.
    player.Find("Panel/Create")->Get<CUxButton>()->onClick.Raise(nullptr);
    // Stops as soon as the new hall appears, without settling, so that an old message would be
    // caught even if it were cleared a moment later.
    player.WaitUntil([this] { return player.Sees("TabLobby/Activities"); });
    EXPECT_FALSE(player.Sees("The soup is ready"));
    EXPECT_EQ(player.Settle().Reads("NoticeBox"), "Nothing is pinned up yet.");
    const ZGuild& guild = Me().Guild();
    EXPECT_EQ(guild.GuildPoint + guild.GuildPointToday, 0);
    EXPECT_FALSE(guild.Boss.IsEnable);
    EXPECT_EQ(guild.War._ID, "");
    player.Tap("HUDBack").Settle().Tap("GuildWar").Settle();
    EXPECT_TRUE(player.Sees("Registration/Register"));
}

TEST_F(GuildStories, TheCommonWorkIsDoneWithWhatHeBrings) {
    JoinLamplighters();
    ChangeGuild([](devserver::Guild& guild) {
        // Overwrites the last task in the list. The work ends at 60: with 57 done, three places
        // are left, which is what the popup shows as 3/3.
        devserver::ListAt(guild.Settings(), "ListTask").back() = {
            {"_ID", "q1"}, {"Count", 57}, {"Status", "doing"}};
    });
    player.Tap("Info/Refresh").Settle();
    Open("Mission");
    player.Picture("Work").Tap("Add").Settle();
    // Taps once more than there are places; the fourth tap must not count.
    for (int items = 0; items < 4; ++items) player.Tap("InventoryItem");
    EXPECT_EQ(player.Reads("Quantity"), "3/3");
    // Before he confirms, a neighbour brings one of the three.
    ChangeGuild([](devserver::Guild& guild) { guild.Donate(guild.LeaderId(), 1); });
    player.Picture("Donate").Tap("Confirm").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+RewardPopup");
    EXPECT_EQ(Me().GuildCoin(), 10);
    // The neighbour's piece brings the work to 58, so only two of his three are needed: 30 - 2 =
    // 28. The third stays with him.
    EXPECT_EQ(Me().GetItem("itm_11")->Quantity, 28);
    player.PressBack().Settle();
    EXPECT_EQ(player.Reads("Current/Point"), "0/40");
    player.Tap("HUDBack").Settle().Tap("Mail").Settle().Tap("LeftBar/Guild").Settle().Picture("Thanks");
    EXPECT_THAT(player.Reads("PanelMail"), HasSubstr("The work is done"));
}

TEST_F(GuildStories, WhoeverHasJoinedIsNotLedBackToTheChoice) {
    player.Tap("Shop").Tap("HUDMenu").Tap("Dock/Guild").Tap("Scroll/Apply").Settle();
    Open("Shop");
    // He came to the hall by way of the list of guilds. Now that he has a guild, going back must
    // pass over that list.
    EXPECT_NE(player.Tap("HUDBack").Screen(), "GuildsPanel");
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
    // The signs in the grid are picked by position, so the fourth one is given a name of its own
    // that a tap can find.
    player.Tap("Info/Avatar").Settle().Find("Scroll/Grid")->Child(3)->SetName("Lantern");
    player.Tap("Lantern").Tap("Save").Settle().Picture("Sign");

    Open("Setting");
    player.Tap("Name/Change").Settle().Type("BG/Input", "Soup Society").Tap("BG/Confirm").Settle();
    player.Picture("Free").Tap("BG/Confirm").Settle().Picture("Renamed");
    EXPECT_EQ(player.Reads("Name/Text"), "Soup Society");

    Open("Lobby");
    // Meanwhile another leads it.
    ChangeGuild([](devserver::Guild& guild) { guild.SetRole(Me().ID(), devserver::Role::Elder); });
    // Announced before the tap that brings it about. The client has not heard of his new role and
    // still lets him choose a sign; it is the server that refuses.
    ExpectError("Your role in the guild does not allow that.");
    player.Tap("Info/Avatar").Settle().Find("Scroll/Grid")->Child(1)->SetName("Kettle");
    player.Tap("Kettle").Tap("Save").Settle();
    EXPECT_EQ(player.Reads("Content"), "Your role in the guild does not allow that.");
    player.PressBack().PressBack().Settle().Tap("Info/Refresh").Wait(4);
    EXPECT_TRUE(player.Sees("BG_Left/Approval") && !player.Sees("BG_Left/Setting"));
}

TEST_F(GuildStories, AFounderChoosesHisPeople) {
    player.Tap("Guild").Settle().Tap("Create").Settle().Tap("Panel/Create").Settle();
    Open("Approval");
    EXPECT_TRUE(player.Sees("TabApproval/Nobody"));
    player.clock.Pass(120);
    player.WaitFor("Candidates/GuildMember");
    Open("Lobby");
    player.clock.Pass(120);
    player.Tap("Info/Refresh").Settle();
    player.clock.Pass(120);
    Open("Approval");
    const auto rows = Sight::Find("Candidates/GuildMember");
    // Fatal, because rows.back() is used below and must not be asked of an empty list.
    ASSERT_EQ(rows.size(), 3u);
    player.Picture("Applicants").Tap("ButtonRight").Settle().Picture("One is in");
    // The second tap falls on the same spot after the answer has come, when another applicant may
    // have moved up. Of three applicants one was admitted and one is now turned away, so exactly
    // the last row must be left.
    DoubleTap(player, "ButtonLeft", PauseForAnswer);
    EXPECT_THAT(Sight::Find("Candidates/GuildMember"), testing::ElementsAre(rows.back()));
    EXPECT_EQ(Me().Guild().CountMember(), 2);
    EXPECT_EQ(Me().Guild().ListCandidate.size(), 1u);

    ChangeGuild([](devserver::Guild& guild) {
        // Admits neighbours who have no guild as elders until there are three, which is the limit
        // that the popup below reports.
        for (int rival = 1; guild.Count(devserver::Role::Elder) < 3; ++rival) {
            devserver::Player& neighbour = guild.world.Meet(-rival);
            if (devserver::OwnGuild(neighbour).empty()) guild.Admit(neighbour, devserver::Role::Elder);
        }
    });
    Open("Lobby");
    player.Tap("Info/Refresh").Settle();
    // The id is kept because his row and name are gone once he is removed, and the model is asked
    // for him afterwards.
    const std::string member = Me().Guild().ListMember.back()->_ID;
    OpenMember(ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(member)->Name);
    player.Tap("Elder").Settle();
    EXPECT_EQ(player.Reads("Title"), "ENOUGH ELDERS");
    player.PressBack().Settle().Tap("Remove").Tap("Yes").Settle();
    EXPECT_EQ(Me().Guild().GetMember(member), nullptr);
    player.Tap("Player 1").Settle().Tap("Leave").Settle();
    EXPECT_EQ(player.Reads("Title"), "A HALL NEEDS A LEADER");
}

TEST_F(GuildStories, WhoLeavesWaitsAndIsThenAdmittedByANeighbour) {
    JoinLamplighters();
    Open("Member");
    // Attends and sends a wish in the first guild, so that both are used up for the day when he
    // arrives in the next one.
    player.Tap("ButtonRight").Settle().Tap("Elva Wick").Settle().Tap("Wish").Settle();
    player.Tap("Scroll/BG").Settle().Tap("Confirm").Settle().PressBack().Settle();
    player.Tap("Player 1").Settle().Tap("Leave").Tap("Yes").Settle();
    EXPECT_EQ(player.Screen(), "GuildsPanel");
    player.Picture("Guilds").Tap("Scroll/Apply").Settle();
    EXPECT_EQ(player.Reads("Title"), "NOT SO FAST");
    player.PressBack();

    player.clock.Pass(600);
    // Written in small letters on purpose: the search must still find The Eel Club.
    player.Type("SearchBox", "eel").Tap("Search").Settle().Tap("Scroll/Apply").Settle();
    EXPECT_EQ(player.Reads("Title"), "YOUR LETTER IS ON THE TABLE");
    player.PressBack().Settle();
    EXPECT_FALSE(IsUsable("Scroll/Apply"));
    player.clock.Pass(120);
    player.WaitUntil([this] { return player.Screen() == "GuildPanel"; }).Settle();
    EXPECT_EQ(player.Reads("Info/Name"), "The Eel Club");
    Open("Member");
    // He has attended today already, and changing guilds does not give him a second time.
    EXPECT_FALSE(IsUsable("ButtonRight"));
    player.Picture("Elsewhere").Tap("Player 1").Settle().Picture("Wished elsewhere");
    EXPECT_EQ(player.Reads("WishTo/Value"), "In another guild");
}

TEST_F(GuildStories, WhoIsRemovedFindsTheGuildsAgain) {
    // A second client on the same server, played by bare actions without a screen; an answer of 0
    // means that the action was done.
    Guest leader(player.Server().Address(), "Mai");
    player.Server().GameWorld().Change(leader.id, [](devserver::Player& own) {
        own.profile["Level"] = 9;
        own.Receive("Diamond", 1000);
    });
    ASSERT_EQ(leader.Act("GuildCreate"), 0);
    const auto join = [&] {
        player.Type("SearchBox", "Guild 5").Tap("Search").Settle().Tap("Scroll/Apply").Settle().PressBack();
        EXPECT_EQ(leader.Act("GuildApprove", {{"memberjid", Me().ID()}}), 0);
        player.WaitUntil([this] { return player.Screen() == "GuildPanel"; }).Settle();
    };
    const auto remove = [&] { EXPECT_EQ(leader.Act("GuildKick", {{"memberjid", Me().ID()}}), 0); };

    player.Tap("Guild").Settle();
    join();
    // He is removed while logged out, so the news must reach him with the next login. The second
    // removal meets him in the hall and sends him to the main menu.
    ZServerManager::ReturnToStart();
    player.Settle();
    remove();
    player.LogIn().Tap("Guild").Settle();
    EXPECT_EQ(player.Screen(), "GuildsPanel");

    join();
    EXPECT_THAT(player.Reads("Activities"), HasSubstr("Player 2"));
    ExpectError("You have no guild");  // he asks before the server knows that he has heard of it
    remove();
    player.WaitFor("MainMenuPanel").Settle();
    JoinLamplighters();
    EXPECT_THAT(player.Reads("Activities"), Not(HasSubstr("Player 2")));
}

TEST_F(GuildStories, AnOlderRowLeadsToAMembersProfile) {
    JoinLamplighters();
    Open("Member");
    engine::SceneObject* row = player.Find("Elva Wick")->Parent();
    // The new name lets the paths below lead to this very row. The older component is put on the
    // same object and borrows the card that the present one holds.
    row->SetName("Older");
    auto* older = row->Add<CUxGuildMember_old>();
    older->SetData(row->Get<CUxGuildMember>()->VCardData());
    older->Refresh();
    EXPECT_EQ(player.Reads("Older/Role"), "Leader");
    player.Tap("Older/SampleUser").Settle();
    EXPECT_EQ(player.Screen(), "GuildPanel+UserProfilePopup");
}

class GuildLesson : public GuildStories {
protected:
    GuildLesson() : GuildStories(Neighbour(5).Learning(90000)) {}
};

TEST_F(GuildLesson, WaitsForWhoeverReadsSlowly) {
    JoinLamplighters();
    Open("Member");
    player.Wait(20);
    // The lesson moves on by what he does and not by the time that passes: 100,000 once he is at
    // the members, 110,000 when he has attended, 120,000 when he has the reward. The long waits
    // must change nothing.
    EXPECT_EQ(Me().Tutorial(), 100'000);
    player.Tap("ButtonRight").Settle();
    EXPECT_EQ(Me().Tutorial(), 110'000);
    player.Wait(20).Tap("Info/Reward").Settle().Tap("Receive").Settle();
    EXPECT_EQ(Me().Tutorial(), 120'000);
}

}  // namespace
