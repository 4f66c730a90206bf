/*
 * Plays the main menu, the bar over it, the options and the account page by tapping labels and
 * reading back what is shown. A Player is built from a Profile, and its steps return the player,
 * so they chain in the order in which they happen. Some tests change the client's own model
 * through Me(), others the server's world. Wait lets the game run while clock.Pass only moves the
 * time, so a Wait follows it before the screen is read.
 */
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/World.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/RewardedVideo.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "engine/widgets/ScrollRect.h"
#include "features/cards/ZVCardManager.h"
#include "features/chat/ZChatManager.h"
#include "model/guild/ZGuild.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ProfileRecords.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/LogIn.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/CChatEvent.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/lobby/LobbyModes.h"

namespace {

using testing::HasSubstr;

TEST(MainMenu, OpensEachModeAtItsLevel) {
    Player player(Profile().Level(12));
    const auto look = [&](const char* mode) { return player.Find(mode)->Get<engine::Animator>()->State(); };
    // Robbery is already open at level 12, and its unlocking is played on the first look at the
    // menu. After a trip to another screen the last line finds the resting state, so the animation
    // is not repeated.
    EXPECT_EQ(look("Robbery"), "MainMenuPanel_UnlockMode_Unlock");
    EXPECT_EQ(player.Reads("GuildWar/Level"), "18");
    EXPECT_EQ(player.Reads("Crusade/Level"), "15");
    EXPECT_EQ(look("Crusade"), "MainMenuPanel_UnlockMode_Lock");
    EXPECT_EQ(player.Tap("Crusade").Reads("Content"), "The crusade opens at level 15.");
    player.Tap("Close").Tap("Option").Tap("About").Tap("Back");
    EXPECT_EQ(look("Robbery"), "MainMenuPanel_UnlockMode_Default");
}

TEST(MainMenu, SendsAPlayerWithoutAGuildToFindOne) {
    Player player(Profile().Level(20));
    // Level 20 is enough for GuildWar, which opens at 18, so the refusal there can come only from
    // the missing guild.
    for (const char* mode : {"GuildWar", "Boss"}) {
        EXPECT_EQ(player.Tap(mode).Reads("Content"), "Join a guild first: tap Guild in the menu.");
        player.Tap("Close");
    }
}

TEST(MainMenu, ANewLevelTellsWhatItOpensAndWhatComesNext) {
    // Level reached, words for what it opens, words for what comes next: at level 4, double speed
    // is new and Guilds is the next goal.
    const std::tuple<int, const char*, const char*> cases[] = {
        {4, "double speed", "Guilds"},         {6, "", "skills"},
        {10, "arena and the market", "Elite"}, {13, "Cheer and fate", "Training"},
        {18, "Guild war", "Triple speed"},     {20, "Triple speed", ""}};
    Player player{Profile()};
    for (const auto& [level, opened, next] : cases) {
        SCOPED_TRACE(level);
        Me().UpdateProfile(*engine::ParseShared(R"({"Level": )" + engine::ToText(level) + "}"));
        ShowPopup("UpAccPopup");
        player.Settle();
        for (const auto& [label, words] :
             {std::pair("PopupUpAcc/Unlock", opened), {"PopupUpAcc/Node", next}}) {
            // Where no words are expected, the whole label must be hidden rather than left blank.
            if (*words) {
                EXPECT_THAT(player.Reads(label), HasSubstr(words));
            } else {
                EXPECT_FALSE(player.Sees(label));
            }
        }
        player.Picture("Level").Tap("Onward");
    }
}

TEST(MainMenu, ModesHaveNewsWhileTheirTicketsCanBeUsedOrSomethingHasHappened) {
    using enum ZUserProfile::EProperties;
    Player player(Profile().Level(30));
    for (const auto ticket : {CrusadeTicket, RobberyTicket}) Me().SetField(ticket, 0);
    const auto hasNews = [](std::string_view name) {
        return std::ranges::find(Lobby::Modes(), name, &Lobby::Mode::name)->hasNews();
    };
    const int64_t inAnHour = ZTimeManager::GetServerTimeNow() + 3'600'000;
    // Each mode with the one event that gives it news. A tournament notice of 1 counts as news,
    // while the 2 set below does not.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"Crusade", [] { Me().SetField(CrusadeTicket, 1); }},
        {"Robbery", [] { Me().Notice().RobberyHistory = 1; }},
        {"PK", [] { Me().Notice().Tournament = 1; }},
        {"GuildWar", [&] { Me().Guild().War.ManualUpdate("w1", inAnHour); }},
    };
    Me().Guild()._ID = "g1";
    Me().Notice().Tournament = 2;
    for (const auto& [mode, happen] : cases) {
        EXPECT_FALSE(hasNews(mode)) << mode;
        happen();
        EXPECT_TRUE(hasNews(mode)) << mode;
    }
    // The war ends an hour after the time taken above, and a few seconds have gone by since, so
    // the countdown stands between 59:50 and 59:59.
    EXPECT_THAT(player.WaitFor("EndTime").Picture("War").Reads("EndTime"), HasSubstr("59:5"));
    // The war of a guild that he has left is none of his.
    const std::string guild = std::exchange(Me().Guild()._ID, "");
    EXPECT_FALSE(player.Wait(1).Sees("EndTime") || hasNews("GuildWar"));
    Me().Guild()._ID = guild;
    player.clock.Pass(3600);
    EXPECT_FALSE(player.Wait(1).Sees("EndTime") || hasNews("GuildWar"));
}

TEST(MainMenu, ShowsTheLaterOfTwoEventsOnItsBuilding) {
    Player player(Profile().Hero("h3").Hero("h18"));
    // GAIN stands for the name and the text of the event and is replaced below by +10 and +20.
    // Both events claim the Campaign building, and the one later in the list wins.
    const std::string event = R"({"mode": "daily", "time": ["0-86400000"], "logic": {}, "display":
        {"id": "GAIN", "mainmenu": {"icon": {"Campaign": "ava_Energy"}, "text": {"Campaign": "GAIN"}}}})";
    const std::string both =
        engine::Replace(event, "GAIN", "+10") + "," + engine::Replace(event, "GAIN", "+20");
    player.Server().GameWorld().ReplaceSetting("EVENT_CONFIG", R"({"EventAnnouncement": [)" + both + "]}");
    ZServerManager::ReturnToStart();
    EXPECT_EQ(player.LogIn().Reads("Campaign/Event"), "+20");
}

TEST(MainMenu, AVideoGlowsWhenItIsThereAndPaysWhenItWasWatched) {
    Player player(Profile().Has("VideoAdsTicket", 1));
    player.Server().GameWorld().isPlayMoney = true;
    engine::RewardedVideo& advertiser = *engine::RewardedVideo::Instance();
    advertiser.OnFailedToLoad.Raise("no fill");
    EXPECT_FALSE(player.Wait(3).Sees("Ads/Glow"));
    // The failed load has led to another request, two in all, without the player doing anything.
    EXPECT_EQ(advertiser.requested.size(), 2u);
    advertiser.OnLoaded.Raise();
    player.WaitFor("Ads/Glow");
    advertiser.OnRewarded.Raise("coins", 1);
    EXPECT_EQ(player.Tap("Confirm").Reads("Diamond"), "105");
    EXPECT_FALSE(player.Sees("Ads/Glow"));
}

TEST(MainMenu, ShowsTheStrongestPlayers) {
    Player player{Profile()};
    EXPECT_THAT(player.WaitFor("Rank_2").Reads("Rank_0"), testing::MatchesRegex(".+ VIP 1"));
    // Old cards are thrown away.
    for (const std::string& id : Me().Leaderboard().GetTeamPowerIDs(3))
        ZServerManager::Find<ZVCardManager>()->RemoveUserVCard(id);
    // Without their cards the rows must be filled anew. The wait comes first, or a Rank_2 left
    // from before might satisfy the check.
    player.Wait(2).WaitFor("Rank_2");
}

TEST(MainMenu, WarnsOfASecondLoginAndLeaves) {
    Player player{Profile()};
    ZServerManager::Find<ZChatManager>()->IsSameAccountLogin = true;
    player.WaitFor("LOGGED IN ELSEWHERE").Tap("Close").WaitFor("LoginPanel");
}

TEST(LobbyBar, FollowsTheBalancesAndTellsWhenEnergyReturns) {
    Player player(Profile().Has("Energy", 57));
    Me().AddGold(1234);
    EXPECT_EQ(player.Wait(0.1f).Reads("Coin"), "11234");
    // Presses and holds; the release comes with false near the end. The popup is read in between.
    engine::Input::FeedPointer(player.Find("Energy")->Rect()->OnCanvas().Center(), true);
    player.Wait(0.5f).Picture("Energy");
    // Three are missing up to 60 and each takes five minutes, so a moment after the start the next
    // is due in 4:5x and the last in 14:5x.
    EXPECT_THAT(player.Reads("PopupEnergy"), testing::MatchesRegex("One more in 0?4:5. Full in 14:5."));
    // Now 59 of 60: the next one is also the last, so both times are the same.
    Me().AddEnergy(2);
    EXPECT_THAT(player.Wait(1).Reads("PopupEnergy"),
                testing::MatchesRegex("One more in 0?4:5. Full in 0?4:5."));
    Me().AddEnergy(1);
    EXPECT_EQ(player.Wait(1).Reads("Energy"), "60/60 Your energy is full.");
    Me().AddEnergy(7);
    EXPECT_EQ(player.Wait(1).Reads("Energy"), "67/60 Your energy is full.");
    // Letting go after a long press must not count as a tap; the short tap that follows opens the
    // shop.
    engine::Input::FeedPointer(player.Find("Energy")->Rect()->OnCanvas().Center(), false);
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel") << "He has only read.";
    EXPECT_EQ(player.Tap("Energy").Settle().Screen(), "MainMenuPanel+ShopChangeCurrencyPopup");
}

// Otherwise he would be offered tickets for diamonds.
TEST(LobbyBar, BringsTheNewDaysTicketsToWhoeverIsStillUp) {
    Player player(Profile().Level(20).Won(20024));
    OnServer(player, [](devserver::Player& own) { own.profile["RobberyTicket"] = 0; });
    ExpectAgreementAfterContact(player);
    player.Tap("Robbery").Settle();
    EXPECT_EQ(Me().RobberyTicket(), 0);
    // Two hours take the clock into the next day. The player stays logged in, so the running game
    // has to fetch the five new tickets while he waits.
    player.clock.Pass(2 * 3600);
    player.Wait(3);
    EXPECT_EQ(Me().RobberyTicket(), 5);
    ExpectAgreement(player);
}

// Else the camp opens only when that midnight comes again.
TEST(LobbyBar, GoesBackWithAClockThatIsPutRight) {
    Player player(Profile().Level(15));
    player.clock.Pass(-24 * 3600);
    EXPECT_TRUE(player.Wait(3).Tap("Crusade").Settle().Wait(1).CanTap("Level 15"));
}

TEST(LobbyBar, HasAMenuOnOtherScreensThatAnyPopupCloses) {
    using enum CHUDPanel::Part;
    Player player{Profile()};
    // Coin is not among the parts asked for, and the menu's entries stay hidden until HUDMenu is
    // tapped.
    CHUDPanel::Arrange({Back, Menu, LotteryPoint});
    EXPECT_FALSE(player.Sees("Heroes") || player.Sees("Coin") || player.Sees("Option"));
    // The first draws are free.
    player.WaitFor("HUDMenu/Notification").Tap("HUDMenu").Picture("Menu");
    EXPECT_EQ(player.Tap("Mine").Reads("Content"), "The mine opens at level 8.");
    EXPECT_FALSE(player.Tap("Close").Sees("Heroes"));

    CHUDPanel::Find()->ChangeLotteryPoint(5);
    EXPECT_EQ(player.Reads("Bonus"), "+5");
    EXPECT_FALSE(player.Wait(2).Sees("Bonus"));
}

TEST(LobbyBar, StaysBelowTheLineOfNewsHoweverMuchItCounts) {
    Player player(Profile().Level(20).Has("Energy", 200).Has("Gold", 5000000).Has("Diamond", 50000));
    player.Tap("Campaign");
    CUxManager::Instance()->ShowNotification("The tournament begins at noon");
    player.Wait(2).Picture("News");
    const engine::Rect news = player.Find("Notification/BG")->Rect()->OnCanvas();
    const engine::Rect energy = player.Find("Consumables/Energy")->Rect()->OnCanvas();
    // Canvas heights grow upwards, so y is the lower edge of the news, which must not reach below
    // the top of the energy.
    EXPECT_GE(news.y, energy.Top());
}

TEST(LobbyBar, ShowsTheLastTwoLinesOfTheChat) {
    Player player{Profile()};
    AwaitNetwork(player, [&] { return player.Sees("You have joined the chat."); });
    ZServerManager::Find<ZChatManager>()->SendChat("<color=red>hi");
    // The colour tag appears as typed: what players write is not taken as markup.
    AwaitNetwork(player, [&] { return player.Sees("Player 1: <color=red>hi"); });
    EXPECT_EQ(player.Picture("Chat").Reads("Chat_0"), "You have joined the chat.");
}

TEST(LobbyBar, TellsOfSummonsAndWars) {
    using enum ZChatInfo::EType;
    Player player{Profile()};
    // Kind of notice, its content and the line it becomes. GWMatchEnd is told as a defeat with 0
    // stars and as a victory with 2.
    const std::tuple<ZChatInfo::EType, const char*, const char*> cases[] = {
        {SummonRareChar, R"({"c": {"n": "Lan", "c": "h2"}})", "Lan has summoned Dorrowin 1★"},
        {GWMatchBegin, R"({"c": {"mname": "Lan", "tname": "Hob"}})", "Lan attacks Hob"},
        {GWMatchEnd, R"({"c": {"mname": "Lan", "tname": "Hob", "star": 0}})", "Lan has lost to Hob"},
        {GWMatchEnd, R"({"c": {"mname": "Lan", "tname": "Hob", "star": 2}})", "Lan has beaten Hob: 2★"},
    };
    for (const auto& [kind, notice, line] : cases) {
        CChatEvent::OnChatReceived(engine::ParseShared(notice), kind, ZChatInfo::ERoom::Global);
        EXPECT_EQ(player.Reads("Chat_1"), line);
    }
}

TEST(ChatLines, GoRoundAndKeepOnlyTheGlobalRoom) {
    using enum ZChatInfo::ERoom;
    const auto say = [](const char* json, ZChatInfo::ERoom room) {
        CChatEvent::OnChatReceived(engine::ParseShared(json), ZChatInfo::EType::Chat, room);
    };
    // A line from an unidentified room is judged by the name in r: a guild's is not kept, and
    // neither is a private one.
    say(R"({"r": "game.guild_7"})", Unidentify);
    say("{}", Private);
    EXPECT_FALSE(CChatEvent::GetInfo(0));
    // Length is 25, and the loop runs once more than that. The 26th line overwrites slot 0, so the
    // newest is at 0, the one before it at 24 and the oldest at 1.
    for (int line = 0; line <= CChatEvent::Length; ++line) say("{}", Unidentify);
    EXPECT_EQ(CChatEvent::FirstIndex(), 1);
    EXPECT_EQ(CChatEvent::LastIndex(), 0);
    EXPECT_EQ(CChatEvent::PreLastIndex(), 24);
    CChatEvent::Clear();
    EXPECT_FALSE(CChatEvent::GetInfo(CChatEvent::LastIndex()));
}

TEST(Options, CountAtOnce) {
    Player player{Profile()};
    player.Tap("Option").Tap("Music_Button");
    EXPECT_EQ(CUserCache::GetMuteMusic(), 1);
    EXPECT_TRUE(player.Sees("Music_Button/Disable"));
    EXPECT_TRUE(player.Tap("Music_Button").Sees("Music_Button/Enable"));
    player.Drag("QualityControl", {-400, 0});
    EXPECT_EQ(ZAutoQualitySetting::GetInstance()->getQuality(), 0);
    EXPECT_EQ(player.Reads("QualityText"), "Lowest");
    EXPECT_EQ(player.PressBack().Screen(), "MainMenuPanel");
}

TEST(About, RollsUnlessItIsHeld) {
    Player player{Profile()};
    const auto* page = player.Tap("Option").Tap("About").Find("Scroll")->Get<engine::ScrollRect>();
    const float before = page->Vertical();
    // Five seconds free and five held. The page moves 0.05 a second, so it falls by 0.25; rolling
    // on under the finger would make it 0.5, far beyond the tolerance of 0.03.
    player.Wait(5).Hold("Scroll", 5);
    EXPECT_NEAR(page->Vertical(), before - 0.25f, 0.03f);
    EXPECT_EQ(player.PressBack().Screen(), "MainMenuPanel");
}

TEST(Account, OffersWhatThePlayerHasEarned) {
    Player player(Profile().Level(10).Hero("h1"));
    // The cells share one name, so the wanted one is renamed for the tap and gets its name back
    // afterwards.
    const auto tapCell = [&](int index) {
        engine::SceneObject* grid = player.Find("Scroll/Grid");
        grid->Child(index)->SetName("Wanted");
        player.Tap("Wanted");
        grid->Child(index)->SetName("AvatarItem");
    };
    player.Tap("HUDUser").Tap("ChangeAvatar");
    EXPECT_EQ(player.Find("Scroll/Grid")->ChildCount(), 4);
    EXPECT_FALSE(player.CanTap("Save"));
    tapCell(3);
    player.Tap("Save").Tap("ChangeFrame");
    EXPECT_EQ(Me().AvatarID(), 3);
    // Frame 2 asks for level 20 and he has 10, so it is refused with a notice, and frame 1 is
    // taken instead.
    tapCell(2);
    EXPECT_EQ(player.Reads("Content"), "Reach level 20.");
    player.Tap("Close");
    tapCell(1);
    player.Tap("Save");
    EXPECT_EQ(Me().FrameID(), 1);
}

TEST(Account, AGiftCodePaysOnce) {
    // Announced beforehand, since the second use of the code is answered with this error.
    ExpectError("no such code");
    Player player{Profile()};
    player.Tap("HUDUser").Tap("GiftCode").Type("Code", " lantern ").Tap("Confirm");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+RewardPopup");
    player.Tap("PopupReward/Confirm").Type("Code", "lantern").Tap("Confirm");
    EXPECT_THAT(player.Reads("Content"), HasSubstr("no such code"));
    EXPECT_EQ(player.Picture("Wrong").Reads("Title"), "Notice");
    EXPECT_EQ(Me().Diamond(), 160);
}

TEST(Account, TheLetterToTheSupportNamesIt) {
    Player player{Profile()};
    player.Tap("HUDUser").Tap("Support").Tap("Write to us");
    // Exactly one address was opened, and it contains the player's ID.
    EXPECT_THAT(engine::DeviceRecorder::Instance()->opened, testing::ElementsAre(HasSubstr(Me().ID())));
}

}  // namespace
