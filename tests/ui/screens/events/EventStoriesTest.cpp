// A week at the notice board, as it is played.
#include "devserver/DevServer.h"
#include "devserver/game/guilds/Boss.h"
#include "devserver/game/modes/Mine.h"
#include "devserver/game/player/Player.h"
#include "engine/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "features/ZEventManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"

namespace {

// Open works through the screens as a player would, while Do changes the account on the server
// behind the client's back. The sums expected in the stories start from the balances given to the
// player here.
class EventStories : public testing::Test {
protected:
    void Open(std::string_view tab) {
        // With the board already open the screen's name has a popup added to it, so the button is
        // skipped and the tab is tapped directly.
        if (player.Screen() == "MainMenuPanel") player.Tap("EventButtons/Event").Settle();
        player.Tap(engine::Format("Tabs/{0}", tab)).Settle();
    }
    // Somewhere else in the valley.
    void Do(const Profile::Change& deed) { World().Change(Me().ID(), deed); }
    devserver::World& World() { return player.Server().GameWorld(); }
    // Day 4 of the clock is a Monday. The result runs from 7 on a Monday to 1 on a Sunday, never
    // 0: day 4 gives 7 - 0, day 10 gives 7 - 6.
    int DaysToMonday() { return 7 - (World().Today() - 4) % 7; }

    Player player{Profile().Level(20).Has("Diamond", 500).Has("Energy", 300).Has("Gold", 5000)};
};

TEST_F(EventStories, EachEventIsNewUntilItsPageIsSeenAndGoFollowsItsLink) {
    player.Tap("EventButtons/Event").Settle().Wait(1.5f).Picture("Newcomer");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+MainEventPopup");
    // The tab is found by its label, and the mark hangs beside the label under the same parent. A
    // tab that is not there counts as not new.
    const auto isNew = [&](std::string_view tab) {
        const engine::SceneObject* label = player.Find(engine::Format("Tabs/{0}", tab));
        return label && label->Parent()->FindDescendant("Noti")->IsActive();
    };
    EXPECT_TRUE(isNew("Pedlar's Cart"));
    EXPECT_TRUE(isNew("Word from the Weirs"));
    Open("Word from the Weirs");
    player.WaitFor("ImgEvent").Wait(0.5f).Picture("Weirs");
    EXPECT_FALSE(isNew("Word from the Weirs"));
    EXPECT_TRUE(isNew("Pedlar's Cart"));
    player.Tap("Page/Go").Settle();
    EXPECT_EQ(player.Screen(), "ShopPanel");
    EXPECT_TRUE(player.Sees("S1"));
}

TEST_F(EventStories, TheVillageIsBackHoweverTheBoardIsClosed) {
    player.Tap("EventButtons/Event").Settle();
    // The popups are hidden through the manager instead of the back key, so the board gets no tap
    // of its own on which to bring the village back.
    CUxManager::Instance()->HideAllPopup();
    player.Settle();
    EXPECT_TRUE(player.CanTap("EventButtons/Event"));
}

TEST_F(EventStories, ANewcomersTaskIsClaimedOnItsTab) {
    player.Tap("EventButtons/Event").Settle();
    const int before = Me().Diamond();
    player.Tap("EventRetention/Claim").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+RewardPopup");
    EXPECT_EQ(Me().Diamond(), before + 60);
    player.PressBack().Settle().Picture("Claimed");
    // The claimed task stays readable as long as the board is open. Its tab is gone when the board
    // is opened the next time.
    EXPECT_FALSE(player.CanTap("EventRetention/Claim"));
    EXPECT_EQ(player.Reads("EventRetention/CountDown"), "Claimed");
    player.PressBack().Settle().Tap("EventButtons/Event").Settle();
    EXPECT_FALSE(player.Sees("For newcomers"));
}

TEST_F(EventStories, TheMineAndTheBossAreChoresToo) {
    World().MoveClock(devserver::Hour);
    // Both deeds are done on the server without visiting their screens: one collection must show
    // as 1/5 and the score of 300 as 300/30000.
    Do([](devserver::Player& own) {
        devserver::CollectMine(own, 0);
        devserver::ScoreBoss(own, {"h2"}, 300);
    });
    Open("Valley Chores");
    EXPECT_TRUE(player.Sees("1/5"));
    EXPECT_TRUE(player.Sees("300/30000"));
}

TEST_F(EventStories, AChoreIsClaimedAsOftenAsItIsDone) {
    // The chore wants 60 energy, so 130 is enough for two claims and leaves 10 towards the third,
    // which is the 10/60 and the 1/3 checked below.
    Do([](devserver::Player& own) { own.Pay("Energy", 130); });
    Open("Valley Chores");
    player.Wait(1).Picture("Chores");
    const int before = Me().Diamond();
    for (int claim = 1; claim <= 2; ++claim) {
        // A second tap on the same button must not pay again, so the diamonds may grow by just 20
        // a round.
        DoubleTap(player, "EventAchivement/Claim");
        EXPECT_EQ(player.Screen(), "MainMenuPanel+RewardPopup");
        player.PressBack().Settle();
        EXPECT_EQ(Me().Diamond(), before + 20 * claim);
    }
    EXPECT_TRUE(player.Sees("10/60"));
    EXPECT_TRUE(player.Sees("Claims left: 1/3"));
    player.Picture("Claimed").PressBack().Settle().Tap("Daily").Settle().Picture("Calendar");
    EXPECT_FALSE(player.Sees("Board/Scroll/10/60"));
}

TEST_F(EventStories, ThePedlarSellsTwoToEachAndTwentyToAll) {
    Open("Pedlar's Cart");
    player.Picture("Cart");
    EXPECT_TRUE(player.Sees("Sold out"));
    const int gold = Me().Gold();
    // Two packs at 700 gold bring ten potions together and leave 18 of the 20 on the cart.
    for (int pack = 0; pack < 2; ++pack) player.Tap("EventPromotionPack/Buy").Settle().PressBack().Settle();
    EXPECT_EQ(Me().Gold(), gold - 2 * 700);
    EXPECT_EQ(Me().GetQuantityItem("pot_001_01"), 10);
    EXPECT_TRUE(player.Sees("18 on the cart"));
    EXPECT_TRUE(player.Sees("You have yours"));
    player.Picture("Bought");

    // A second account asks the server directly, to show that the count of sold packs is shared
    // and not kept for each player.
    Guest other(player.Server().Address(), "other");
    // Weeks are counted from day 4, a Monday, so the number in the pack's name changes at Monday's
    // midnight.
    const std::string week = engine::ToText((World().Today() - 4) / 7);
    other.Act("EventPromoPackCheckLimit");
    EXPECT_EQ(other.Number("EvPromoLimit/potions_" + week), 2);
    EXPECT_EQ(other.Act("EventPromoPackBuy", {{"packID", "hamper_" + week}}), 4092);
    // The diamonds are emptied on the server, so that the next purchase is refused.
    Do([](devserver::Player& own) { own.Pay("Diamond", own.Balance("Diamond")); });
    ExpectError("You cannot pay for that");
    player.Tap("EventPromotionPack/Buy").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+Dialog1ButtonPopup");
}

TEST_F(EventStories, CandlesGiveSomethingEveryDay) {
    Open("Candle Box");
    player.Picture("Candles").Tap("BankChest/ClaimReward").Settle().PressBack().Settle();
    // The first candle gives 1000 gold on top of the 5000. Claiming again on the same day must
    // leave it at 6000.
    EXPECT_EQ(Me().Gold(), 6000);
    player.Tap("BankChest/ClaimReward").Settle().Picture("Again").PressBack().Settle();
    EXPECT_EQ(Me().Gold(), 6000);
    player.Tap("BankChest/BuyNow").Settle();
    EXPECT_EQ(player.Screen(), "IAPPanel");
    // Spending 100 diamonds opens the second level of the box, which pays 10 diamonds: 500 - 100 +
    // 10 = 410.
    Do([](devserver::Player& own) { own.Pay("Diamond", 100); });
    // That counter leads to where he is.
    player.Tap("Diamond").Settle().Tap("HUDBack").Settle().Wait(1);
    EXPECT_EQ(player.Screen(), "MainMenuPanel+MainEventPopup");
    EXPECT_TRUE(player.Sees("BankChest"));
    player.Picture("Back").Tap("Tabs/Valley Chores").Settle().Tap("Tabs/Candle Box").Settle();
    player.Picture("SecondLevel").Tap("BankChest/ClaimReward").Settle().PressBack().Settle();
    EXPECT_EQ(Me().Diamond(), 500 - 100 + 10);

    player.clock.Pass(24 * 3600);
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    Open("Candle Box");
    // On the next day both levels are due again, one after the other, the gold of the first before
    // the diamonds of the second.
    for (const char* due : {"1000", "10"}) {
        EXPECT_EQ(player.Reads("BankChest/Rewards"), due);
        player.Tap("BankChest/ClaimReward").Settle().PressBack().Settle();
    }
    EXPECT_EQ(Me().Gold(), 7000);
    EXPECT_EQ(Me().Diamond(), 500 - 100 + 10 + 10);
}

TEST_F(EventStories, TheWayBackLeadsToTheCandlesWhenTheNewcomersTabIsGone) {
    // Claiming takes the newcomers' tab away the next time the board opens, so the tabs he comes
    // back to are not the ones he left.
    player.Tap("EventButtons/Event").Settle().Tap("EventRetention/Claim").Settle().PressBack().Settle();
    Open("Candle Box");
    player.Tap("BankChest/BuyNow").Settle().Tap("HUDBack").Settle().Wait(1).Picture("Back");
    EXPECT_FALSE(player.Sees("For newcomers"));
    EXPECT_TRUE(player.Sees("BankChest"));
}

TEST_F(EventStories, TheWayBackToTheCandlesEndsWithTheVisit) {
    Open("Candle Box");
    player.Tap("BankChest/ClaimReward").Settle().PressBack().Settle().Tap("BankChest/BuyNow").Settle();
    EXPECT_EQ(player.Screen(), "IAPPanel");
    // The restart comes while a way back to the candles is still pending. Going to the same
    // counter and back must now end at the plain main menu, without the board.
    player.Restart().Tap("Diamond").Settle().Tap("HUDBack").Settle().Wait(1);
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST_F(EventStories, TheRaceIsPaidByMailOnMondayAndAllBeginsAnew) {
    Open("Lantern Race");
    // Before any energy is spent he has no standing in the race, and the value is empty instead of
    // 0.
    EXPECT_EQ(player.Wait(1).Picture("NotBegun").Reads("MyProgress/Value"), "");
    player.PressBack().Settle();
    // Energy spent is what the race counts, one point for each.
    Do([](devserver::Player& own) { own.Pay("Energy", 60); });
    Open("Lantern Race");
    player.Wait(1).Picture("Race");
    for (const char* place : {"Place_1", "Place_2", "Place_3"}) EXPECT_TRUE(player.Sees(place));
    EXPECT_EQ(player.Reads("MyProgress/Value"), "60");
    EXPECT_TRUE(player.Sees("EventLeaderboard_Reward/CurrentRank"));

    // Whole days are added, so he arrives on Monday at the hour at which he left.
    player.clock.Pass(static_cast<double>(DaysToMonday()) * 24 * 3600);
    ZServerManager::ReturnToStart();
    player.Settle().LogIn().Tap("Mail").Settle().Tap("The Lantern Race").Settle().Picture("Prize");
    const int before = Me().Diamond();
    player.Tap("Gift/Button").Settle();
    EXPECT_EQ(Me().Diamond(), before + 20);
    player.PressBack().Settle().Tap("HUDBack").Settle();
    Open("Valley Chores");
    // The 60 energy of last week would have filled this chore, but the new week starts it from
    // nothing.
    EXPECT_TRUE(player.Sees("0/60"));
}

TEST_F(EventStories, AtMondaysMidnightTheNextWeekIsThereAtOnce) {
    const int hour = 3600;
    // One day less than to Monday leads to Sunday at the same hour. The two hours added below have
    // to cross midnight, so the story needs a clock that starts late in the evening, at about
    // 22:00 or after.
    player.clock.Pass((DaysToMonday() - 1) * 24 * hour);
    ZServerManager::ReturnToStart();
    player.Settle().LogIn();
    Open("Valley Chores");
    // The board is open while midnight passes and there is no new login, so the page has to change
    // weeks by itself.
    player.clock.Pass(2 * hour);
    player.Wait(3).Picture("Monday");
    EXPECT_TRUE(player.Sees("Tabs/Valley Chores"));
    EXPECT_TRUE(player.Sees("0/60"));
    player.PressBack().Settle();
    Open("Candle Box");

    // And the last one, when the clock is put back.
    player.PressBack().Settle();
    // The clock's utc is kept in ticks and is set directly here, which takes him back to Sunday
    // evening.
    player.clock.utc -= 2 * hour * engine::TicksPerSecond;
    // This is spent in the old week again, so Sunday's page must show it as 10/60.
    Do([](devserver::Player& own) { own.Pay("Energy", 10); });
    player.Wait(10).Settle();
    Open("Valley Chores");
    player.Picture("Sunday");
    EXPECT_TRUE(player.Sees("10/60"));
}

TEST_F(EventStories, TheFirstTenOfTheRaceWearLaurelsForAWeek) {
    Do([](devserver::Player& own) {
        // The energy is received first, because the 300 he starts with would not cover the payment
        // that lifts him into the first ten.
        own.Receive("Energy", 30'000);
        own.Pay("Energy", 30'000);
    });
    Open("Lantern Race");
    player.Wait(1).Picture("Laurels").PressBack().Settle();
    // The days pass while he is logged out, so the login afterwards brings the account as it is at
    // the new time.
    const auto wait = [&](int days) {
        player.clock.Pass(static_cast<double>(days) * 24 * 3600);
        ZServerManager::ReturnToStart();
        player.Settle().LogIn();
    };
    const auto chooseFrame = [&] {
        player.Tap("HUDUser").Tap("ChangeFrame").Settle();
        // The fifth frame of the grid gets a name so that it can be tapped. The same index 4 is
        // expected as FrameID once it is worn.
        player.Find("Scroll/Grid")->Child(4)->SetName("Laurels");
        player.Tap("Laurels").Settle();
    };
    chooseFrame();
    // Not yet won, the frame tells where it is to be had.
    EXPECT_THAT(player.Reads("Content"), testing::HasSubstr("Lantern Race"));
    wait(DaysToMonday());
    player.Tap("Mail").Settle().Tap("The Lantern Race").Settle().Picture("Prize").Tap("Gift/Button").Settle();
    player.Picture("Won").PressBack().Settle().Tap("HUDBack").Settle();
    chooseFrame();
    player.Picture("Chosen").Tap("Save").Settle().Picture("Worn");
    EXPECT_EQ(Me().FrameID(), 4);
    player.Tap("ChangeFrame").Settle();
    // The week runs from the claim, and a little of it is already gone, so six whole days are
    // left.
    EXPECT_THAT(player.Reads("ExpiredTime"), testing::HasSubstr("Ends in 6 days"));
    wait(6);
    EXPECT_EQ(Me().FrameID(), 4);
    // Six days and two more make eight, past the frame's week, and he is back to frame 0 without
    // doing anything.
    wait(2);
    EXPECT_EQ(Me().FrameID(), 0);
}

TEST_F(EventStories, ABannerHangsOverTheStallsOnMarketDays) {
    player.Tap("Dock/Shop").Settle();
    EXPECT_FALSE(player.Sees("EventManager"));
    // This leads to Sunday, the last of the market days.
    player.clock.Pass(static_cast<double>(DaysToMonday() - 1) * 24 * 3600);
    ZServerManager::ReturnToStart();
    player.Settle().LogIn().Tap("Dock/Shop").Settle().Picture("Sunday");
    EXPECT_EQ(player.Reads("EventManager"), "Market days: a fifth off Until Sunday, 24:00 (UTC)");
    EXPECT_TRUE(player.Sees("Normal/ImgEventSale"));

    // Two hours later it is Monday. The shop is open all the while, so the banner and the sale
    // marks have to go without a new login.
    player.clock.Pass(2 * 3600);
    player.WaitFor("The stalls have been filled anew.").PressBack().Settle().Picture("Monday");
    EXPECT_FALSE(player.Sees("EventManager"));
    EXPECT_FALSE(player.Sees("Normal/ImgEventSale"));
}

TEST_F(EventStories, TheGazetteLiesBehindTheSocialButton) {
    player.Tap("BotBar/FB").Settle();
    // The page opens outside the game, so it is looked for in the device's record of opened
    // addresses and not on a screen.
    EXPECT_THAT(engine::DeviceRecorder::Instance()->opened,
                testing::ElementsAre(player.Server().Address() + "/pages/gazette.html"));
}

TEST(EventLinks, LeadToAScreenOrTellWhyNot) {
    Player player{Profile().Level(12)};
    // The calendar is read once and kept unchanged. Every round puts its link into this copy,
    // since after one replacement the old link would no longer be there to find.
    const std::string calendar =
        engine::ReadFile(engine::GameFolders().content / "Server/EVENT_CONFIG.json").value();
    // Each link stands beside the screen it must end on. What follows the dot in a link does not
    // show in the screen's name.
    constexpr std::pair<const char*, const char*> Links[] = {
        {"LotteryPanel", "LotteryPanel"},
        {"ShopPanel.VIP", "ShopPanel"},
        {"CrusadePanel", "MainMenuPanel+Dialog1ButtonPopup"},
        {"EnergyPopup", "MainMenuPanel+ShopChangeCurrencyPopup"},
    };
    for (const auto& [link, screen] : Links) {
        player.Server().GameWorld().ReplaceSetting("EVENT_CONFIG",
                                                   engine::Replace(calendar, "ShopPanel.blackmarket", link));
        // The refresh is forced, so that the client takes up the changed calendar before the board
        // is opened.
        ZServerManager::Find<ZEventManager>()->Refresh(/*isForce=*/true, /*isFlushNow=*/true);
        player.Wait(1).Tap("EventButtons/Event").Settle().Tap("Tabs/Word from the Weirs").Settle();
        player.Tap("Page/Go").Settle();
        EXPECT_EQ(player.Screen(), screen) << link;
        // One step back must be enough from a panel, a dialog or a popup alike, and it leaves the
        // main menu ready for the next link.
        player.PressBack().Settle();
        EXPECT_EQ(player.Screen(), "MainMenuPanel");
        EXPECT_TRUE(player.CanTap("EventButtons/Event"));
    }
}

}  // namespace
