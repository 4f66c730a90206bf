/*
 * Tests the lottery, the journal with its tabs, the daily gifts and the lobby's banner by tapping
 * through them as a player would. Most tests build a Profile, open one screen, and compare the
 * words shown with the client's own account, reached through Me. Time is moved by the player's
 * clock, so waits of minutes or days pass at once. Refusals are staged by changing the server's
 * account after the client has loaded its copy. Many amounts rest on a fresh profile having 10,000
 * gold, 100 diamonds and 60 energy, and DoubleTap is used where an impatient second tap must not
 * pay or claim twice.
 */
#include "data/CLanguageManager.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioClip.h"
#include "engine/world/AudioSource.h"
#include "model/account/ZVIP.h"
#include "model/profile/ProfileRecords.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "platform/publisher/CIAPManager.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/ZServerManager.h"
#include "support/Documents.h"
#include "support/Sight.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"

namespace {

using testing::HasSubstr;
using testing::Not;

constexpr char GoldPack[] = "TicketLottery (0)", DiamondPack[] = "TicketLottery (1)";

// The pack is taken by value and extended in place, so On(GoldPack, "BUY10") gives "TicketLottery
// (0)/BUY10", which picks the button of that one card.
std::string On(std::string pack, std::string_view button) { return pack.append("/").append(button); }

void OpenJournal(Player& player, std::string tab) { player.Tap("Journal").Tap("Tabs/" + tab); }

// A player whose first draws are over.
Profile Regular() {
    return Profile().With([](devserver::Player& account) { account.Notes()["draws"] = 2; });
}

// The order inside matters: the day is set and the tasks are brought up to date first, so that the
// action is counted on tasks that already exist. All arguments are copied, because the change runs
// later.
Profile::Change Did(std::string action, std::string target = "", int times = 1) {
    return [=](devserver::Player& account) {
        account.Notes()["day"] = account.world.Today();
        account.UpdateTasks();
        account.Count(action, {target}, times);
    };
}

void Subscribe(devserver::Player& account) { account.profile["Subs"] = {{"monthly", {{"dayLeft", 30}}}}; }

TEST(Growth, TheFirstTwoDrawsAreFreeAndBringHeroes) {
    Player player{Profile()};
    player.Tap("Lottery");
    EXPECT_FALSE(player.Sees("TicketLotteryVIP"));
    // The second tap must not start another draw; the points at the end would show it.
    DoubleTap(player, On(GoldPack, "OpenFree"));
    player.Wait(0.5f).Picture("Charging").Wait(0.3f).Picture("Bursting").WaitFor("ConfirmHero");
    EXPECT_EQ(player.Reads("Character's Name"), "Jorvel");
    player.PressBack();
    EXPECT_TRUE(player.Sees("NewHero"));
    WatchReveal(player);
    EXPECT_EQ(player.Reads("BG/Buy"), "Draw 1 3000");
    player.Tap("BG/Confirm");
    // The wait is ten minutes, and a few seconds of it have gone by during the reveal, so the text
    // is matched only up to 09:5.
    EXPECT_THAT(player.Reads(On(GoldPack, "TimeFree")), HasSubstr("Next free draw in 09:5"));

    player.Tap(On(DiamondPack, "OpenFree"));
    WatchReveal(player);
    player.Tap("BG/Confirm");
    EXPECT_TRUE(Me().GetHero("h18") && Me().GetHero("h3"));
    // Both draws were free, so gold and diamonds are untouched. The gold draw brought 1 point and
    // the diamond draw 5.
    EXPECT_EQ(player.Reads("Coin"), "10000");
    EXPECT_EQ(Me().Diamond(), 100);
    EXPECT_EQ(Me().LotteryPoint(), 1 + 5);

    // The gold ticket comes back by itself.
    player.clock.Pass(600);
    // The clock has moved by 600 seconds, the whole ten minutes, so the button is free again and
    // the gold stays at 10,000.
    player.Tap(On(GoldPack, "OpenFree"));
    WatchReveal(player);
    EXPECT_EQ(player.Tap("BG/Confirm").Reads("Coin"), "10000");
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "MainMenuPanel");
}

TEST(Growth, TheLightBehindAPrizeTurnsTooSlowlyToFlicker) {
    Player player{Profile()};
    const auto turnsInAFrame = [&](std::string_view rays) {
        const auto degrees = [&] { return ToEuler(player.Find(rays)->LocalRotation()).z; };
        const float before = degrees();
        player.Step();
        // remainder brings the difference into -180 to 180, so a step across the full circle
        // counts as small: from 359.9 to 0.1 degrees is 0.2 and not 359.8.
        return std::abs(std::remainder(degrees() - before, 360.0f));
    };
    player.Tap("Lottery");
    EXPECT_LT(turnsInAFrame("FXLottery_Gem/Body/Rays"), 1);
    player.Tap(On(GoldPack, "OpenFree")).WaitFor("ConfirmHero");
    EXPECT_LT(turnsInAFrame("Game_FxLottery/Rays"), 1);
}

TEST(Growth, AHeroIsDrawnToOneFanfare) {
    Player player{Profile()};
    std::ptrdiff_t most = 0;
    // The handler runs on each frame and keeps the highest number of sources that play the fanfare
    // at the same moment. The sources are collected anew each time, as some may be added while the
    // draw runs.
    player.Tap("Lottery").onFrame = [&most] {
        const auto sources = CAudioManager::Instance()->Owner()->GetAllBelow<engine::AudioSource>();
        most =
            std::max(most, std::ranges::count_if(sources, [](const auto* source) {
                         return source->IsPlaying() && source->clip && source->clip->Name() == "sfx_summon";
                     }));
    };
    player.Tap(On(GoldPack, "OpenFree")).WaitFor("ConfirmHero").Wait(0.5f);
    // Exactly 1 rules out both silence and two copies on top of each other.
    EXPECT_EQ(most, 1);
}

TEST(Growth, TenDrawsEndWithAHeroAndCanBeRepeatedWhileDiamondsLast) {
    Player player(Regular().Has("Diamond", 1100));
    player.Tap("Lottery");
    DoubleTap(player, On(DiamondPack, "BUY10"));
    WatchReveal(player);
    // Stops the test here if the list is absent, because the next line follows the pointer that
    // Find returns.
    ASSERT_TRUE(player.Sees("BG/List"));
    EXPECT_EQ(player.Find("BG/List")->ChildCount(), 10 + 1);
    EXPECT_GE(Me().ListHero().size(), 2u);
    // Ten draws cost 540, taken once in spite of the double tap: 1100 - 540 = 560. The repeat
    // leaves 20, which is too little for a third round.
    EXPECT_EQ(Me().Diamond(), 1100 - 540);
    EXPECT_TRUE(DoubleTap(player, "BG/Buy").Sees("FXLottery_Gem/Stone"));
    WatchReveal(player);
    EXPECT_EQ(Me().Diamond(), 20);
    EXPECT_TRUE(player.Tap("BG/Buy").Sees(CLanguageManager::LoadKey("_main_contentNotEnoughMoney")));
    EXPECT_EQ(player.Tap("Close").Screen(), "LotteryPanel");
    // After the refusal the screen must be usable again, with neither the way back nor the other
    // pack left blocked.
    EXPECT_TRUE(player.CanTap("HUDBack") && player.CanTap(On(GoldPack, "BUY10")));
}

TEST(Growth, AHeroWhoIsOwnedBecomesSoulStonesAndAPetStepsForward) {
    Player player(Regular());
    // Replaces the lottery's rules on the server with a single entry, so the outcome of the next
    // draw is certain. The word ID stands once in the template and is swapped for the wanted
    // prize.
    const auto onlyPrize = [&](std::string_view id) {
        player.Server().GameWorld().ReplaceSetting(
            "Lottery",
            engine::Replace(R"({"StonesForOwned": 10, "Packs": {"gold": {"Draws": {"101": 1, "121": 1},
                                           "Odds": [{"Weight": 1, "OneOf": "ID"}]}}})",
                            "ID", id));
    };
    onlyPrize("h2");
    player.Tap("Lottery").Tap(On(GoldPack, "OpenFree")).WaitFor("OwnedHero");
    EXPECT_EQ(player.Reads("OwnedHero"), "Dorrowin is with you already, so you get 10 soul stones.");
    // The profile already has h2, so the draw turns into the 10 stones that StonesForOwned sets.
    EXPECT_EQ(Me().GetQuantityItem("sou_h2"), 10);
    WatchReveal(player);
    // The rules are changed before the repeat is tapped, since the draw is decided on the server.
    // BG/Buy draws from the same pack, which is the one the new rules describe.
    onlyPrize("p2");
    player.Tap("BG/Buy").WaitFor("NewHero");
    ASSERT_EQ(player.Picture("Pet").Reads("Character's Name"), "Smoulet");
    // A single child means that the pet's figure stands there alone, with none left over from an
    // earlier prize.
    EXPECT_EQ(player.Find("ButtonCharacter")->FindDescendant("Model")->ChildCount(), 1);
    EXPECT_TRUE(Me().GetPet("p2"));
}

TEST(Growth, ARefusedDrawAndALockedPackLeadBackToTheCards) {
    Player player(Regular().Level(10).Has("Diamond", 600));
    player.Tap("Lottery").Tap("TicketLotteryVIP/BUY1");
    EXPECT_TRUE(player.Sees("This draw needs a higher VIP level."));
    // The server loses the 600 diamonds while the client still counts them, so the client lets the
    // 540 draw go and the refusal has to come from the server.
    OnServer(player, [](devserver::Player& account) { account.Pay("Diamond", 600); });
    ExpectError("You cannot pay for that.");
    bool isHeard = false;
    // The flag gathers over all frames, so even a short sound before the refusal would be caught.
    player.Tap("Close").onFrame = [&] { isHeard |= IsUiSoundPlaying("sfx_summon"); };
    player.Tap(On(DiamondPack, "BUY10")).Wait(0.2f).Picture("Refused").Tap("Close");
    EXPECT_FALSE(isHeard) << "nothing came out of the gem";
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "MainMenuPanel");
}

TEST(Growth, AVipDrawsFromThePackOfSix) {
    Player player(Regular().Level(10).Has("Diamond", 160).Set("VIP", R"({"_VIP": 3})"));
    WatchReveal(player.Tap("Lottery").Tap("TicketLotteryVIP/BUY1")).Tap("BG/Confirm");
    // One draw from this pack costs 150 of the 160 diamonds and brings 15 points.
    EXPECT_EQ(Me().Diamond(), 10);
    EXPECT_EQ(Me().LotteryPoint(), 15);
    ExpectAgreement(player);
}

TEST(Growth, AFullGemStoreAsksBeforeEachDraw) {
    Player player(Regular().Set("Gem", R"([{"_id": "gem_1", "type": "gem_ice", "data": {"level": 1}}])"));
    // The profile holds one gem, so a limit of 1 makes the store full. The limit is set once the
    // player is there, and before the first draw asks about it.
    ZVIP::InfoOfPlayer()->MaxGem = 1;
    player.Tap("Lottery").Tap(On(GoldPack, "OpenFree")).Tap("No");
    EXPECT_EQ(Me().LotteryPoint(), 0);
    // Points show whether a draw took place: 0 after the first No, 1 after Yes, and still 1 when
    // the repeat is declined. The repeat has to ask again and may not reuse the earlier Yes.
    WatchReveal(player.Tap(On(GoldPack, "OpenFree")).Tap("Yes")).Tap("BG/Buy").Tap("No");
    EXPECT_EQ(Me().LotteryPoint(), 1);
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "MainMenuPanel");
}

TEST(Growth, TheCollectionShowsAStrangerOnRequest) {
    Player player{Profile()};
    OpenCollection(player).Tap("CheckBox").Tap("Rimsa");
    // The first step back still leaves the stranger's name on the screen, so it closes what lay
    // over the hero; the second button leads to the collection.
    EXPECT_EQ(player.PressBack().Reads("Character's Name"), "Rimsa");
    EXPECT_EQ(player.Tap("Character/Back").Screen(), "CharacterSelectionPanel");
}

TEST(Growth, AQuestPaysOnceAndTheNextFollows) {
    Player player(Profile().With(Did("campaign_win", "20003")));
    player.Tap("Journal");
    EXPECT_TRUE(player.Sees("Tabs/Main/Noti"));
    EXPECT_EQ(player.Reads("AchievementMainQuestPanel/ScrollReward"), "10");
    // Claimed with two quick taps: one popup and 10 stones, not 20, show that the quest paid once.
    DoubleTap(player, "Claim");
    EXPECT_EQ(player.Screen(), "AchievementPanel+RewardPopup");
    EXPECT_EQ(Me().GetQuantityItem("sou_p1"), 10);
    EXPECT_EQ(player.Tap("Confirm").Reads("AchievementMainQuestPanel/Mission'sname"), "No Eels Today");
    EXPECT_EQ(player.Reads("propress"), "0/1");
    EXPECT_FALSE(player.Sees("Tabs/Main/Noti"));
    EXPECT_EQ(player.Tap("HUDBack").Screen(), "MainMenuPanel");
}

TEST(Growth, ARefusedClaimIsExplained) {
    Player player(Profile().With(Did("campaign_win", "20003")));
    // The journal is opened first, so the client has the finished quest on its list when the
    // server's list is emptied. The claim then looks possible and is refused by the server.
    OnServer(player.Tap("Journal"),
             [](devserver::Player& account) { account.profile["ListTask"].emplace_array(); });
    ExpectError("There is nothing to claim.");
    EXPECT_EQ(player.Tap("Claim").Reads("Content"), CLanguageManager::LoadKey("txt_claim_reward_error"));
    // The client must not add the reward ahead of the server's answer, or keep it after a refusal.
    EXPECT_EQ(Me().GetQuantityItem("sou_p1"), 0);
}

TEST(Growth, TheDailyTabServesMealsAndClaimsAllAtOnce) {
    Player player(Profile().With(Did("lottery")).With(Subscribe));
    OpenJournal(player, "Daily");
    ASSERT_TRUE(player.Sees("Quests/Grid"));
    // Part names repeat in each row of the grid, so the row is picked by its index and the part is
    // searched only within it.
    const auto readsInRow = [&](int row, std::string_view part) {
        return Sight::TextOf(*player.Find("Quests/Grid")->Child(row)->FindChild(part));
    };
    EXPECT_EQ(readsInRow(1, "Mission'sname"), "A Lucky Dip");
    EXPECT_EQ(readsInRow(1, "ScrollReward"), "10");
    EXPECT_EQ(readsInRow(2, "Mission'sname"), "The Evening Round");
    EXPECT_EQ(readsInRow(2, "ScrollReward"), "2000 3");
    player.Picture("Daily");
    DoubleTap(player, "ClaimAll");
    // 100 diamonds at the start, 10 from the lottery task and 30 from the subscription make 140.
    EXPECT_EQ(player.Tap("Close").Reads("Diamond"), "140");
    EXPECT_EQ(player.Reads("SubText"), "Days left: 30");
    EXPECT_FALSE(player.CanTap("ClaimAll"));

    // From late in the evening into the night, and on to breakfast.
    player.clock.Pass(3 * 3600);
    player.Tap("Tabs/Achievement").Picture("Feats").Tap("Tabs/Daily").Picture("Night");
    // Three hours later supper is over, so the next meal is announced with its serving time.
    EXPECT_TRUE(player.Sees("Bread and Dripping") && player.Sees("Served at"));
    EXPECT_FALSE(player.Sees("Eel Pie"));
    player.clock.Pass(5 * 3600);
    // Eight hours after the start breakfast is served, and the lobby shows its 30 energy before
    // the journal is opened.
    EXPECT_EQ(player.Tap("HUDBack").Settle().Reads("Campaign/Event"), "+30");
    OpenJournal(player, "Daily");
    player.Tap("Complete").Tap("Confirm");
    // The meal is added on top of a full 60 and is not cut off there.
    EXPECT_EQ(Me().Energy().Quantity(), 60 + 30);
    EXPECT_TRUE(player.Sees("Eel Pie"));
    EXPECT_FALSE(player.Tap("HUDBack").Settle().Sees("Campaign/Event")) << "the meal is eaten";
}

TEST(Growth, AnEmptyTabKeepsItsButtonAndNobodyAdvertisesWhatIsNotSold) {
    Player player{Profile()};
    OpenJournal(player, "Daily");
    EXPECT_TRUE(player.Sees("A Lucky Dip"));
    EXPECT_FALSE(player.Sees("Monthly Card"));
    // Empties the client's list alone, to see the tab with nothing to show; the button then stays
    // in view but cannot be tapped.
    Me().ListTask().clear();
    player.Tap("Tabs/Achievement").Settle().Picture("Nothing");
    EXPECT_TRUE(player.Sees("NoQuest") && player.Sees("ClaimAll"));
    EXPECT_FALSE(player.CanTap("ClaimAll"));
}

TEST(Growth, ABoughtSubscriptionLeadsToTheDailyTab) {
    Player player(Profile().With(Subscribe));
    // Calls directly what leads a buyer to the journal, so no purchase has to be played through.
    CIAPManager::Instance()->GoJournal();
    player.Tap("Subscription/Button").Tap("Confirm");
    EXPECT_EQ(Me().Diamond(), 130);
    // The jump to the daily tab holds for one visit: opened from the lobby again, the journal
    // starts at the main quest.
    EXPECT_TRUE(player.Tap("HUDBack").Tap("Journal").Sees("AchievementMainQuestPanel"));
}

TEST(Growth, AnOfferIsBoughtOnceAndPaysMissionByMission) {
    Player player(Profile().Level(30).Has("Diamond", 500));
    player.Tap("Invest1").Tap("Buy/Button");
    DoubleTap(player, "Yes");
    // The offer costs all 500 diamonds. Its three missions are claimed one after another below and
    // pay back 1000 together.
    EXPECT_EQ(Me().Diamond(), 0);
    EXPECT_FALSE(player.Sees("Buy/Button"));
    EXPECT_TRUE(player.Tap("Complete").Tap("Confirm").Picture("Bought").Sees("Received"));
    player.Tap("Complete").Tap("Confirm").Tap("Complete").Tap("Confirm");
    EXPECT_EQ(Me().Diamond(), 1000);
    EXPECT_TRUE(player.Sees("NoQuest"));
    EXPECT_FALSE(player.Tap("HUDBack").Sees("Invest1"));
}

TEST(Growth, AnOfferThatIsTooDearGoesWithItsSale) {
    // One diamond short of the price of 500, so the button is shown as unavailable. After seven
    // days the sale ends and the offer goes.
    Player player(Profile().Has("Diamond", 499));
    OpenJournal(player, "Investment");
    EXPECT_FALSE(player.CanTap("Buy/Button"));
    player.clock.Pass(7 * 24 * 3600);
    EXPECT_TRUE(player.Settle().Sees("NoQuest"));
}

TEST(Growth, AnOfferThatIsThroughDoesNotHideTheOthers) {
    Player player{Profile()};
    ZUserProfile::Offers& offers = Me().ListTaskInvestment();
    // Each offer is put at the front, so the order becomes: used up with 0 rewards, running with
    // 3, then the one on sale. Two tabs must remain, since the used-up one gets none.
    for (const int rewardsLeft : {3, 0}) {
        offers.insert(offers.begin(), std::make_shared<ZTaskInvestment>("fund"));
        offers.front()->CountExistedReward = rewardsLeft;
    }
    OpenJournal(player, "Investment");
    ASSERT_EQ(Sight::Find("InvestmentTab").size(), 2u);
    EXPECT_FALSE(player.Sees("Buy/Button"));
    // Both tabs have the same name and Tap goes by name, so the last one is renamed to be
    // reachable.
    Sight::Find("InvestmentTab").back()->SetName("OnSale");
    EXPECT_TRUE(player.Tap("OnSale").Picture("second").Sees("Buy/Button"));
}

TEST(Growth, AFriendsCodeLeadsToItsGift) {
    Player player{Profile()};
    player.Tap("HUDUser").Tap("InviteCode").Tap("ButtonRule").PressBack();
    ExpectError("Nobody else has this code.");
    // The player's own code is refused, so a second account is created below to supply a foreign
    // one.
    player.Type("TypeInviteCode/Code", Me().RefCode()).Tap("Send").Tap("Close");
    Guest other(player.Server().Address(), "friend");
    other.Load();
    player.Type("TypeInviteCode/Code", engine::Text(other.At("_refCode"))).Tap("Send").PressBack();
    EXPECT_EQ(player.Screen(), "AchievementPanel");
    // The gift is 30 diamonds on top of the 100.
    EXPECT_EQ(player.Tap("Claim").Tap("Confirm").Reads("Diamond"), "130");
}

TEST(MainRoad, EachDayBringsItsGiftOnce) {
    Player player{Profile()};
    // The second day is not due yet, so tapping it must leave the calendar open with no reward
    // popup.
    player.Tap("Daily").Tap("Day 2");
    EXPECT_EQ(player.Picture("Calendar").Screen(), "MainMenuPanel+DailyPopup");
    DoubleTap(player, "Day 1");
    EXPECT_EQ(player.Tap("Confirm").Reads("Dayleft"), "Days claimed: 1");
    // Day 1 brings 2,000 gold; a second claim by the double tap would show 14,000.
    EXPECT_EQ(player.Tap("Exit").Reads("Coin"), "12000");

    // The player goes back to the start before the day passes, so the new day is met through a
    // fresh login.
    ZServerManager::Instance()->ReturnToStart();
    player.clock.Pass(24 * 3600);
    player.LogIn().Tap("Daily").Tap("Day 2").Tap("Confirm");
    EXPECT_EQ(player.Reads("Dayleft"), "Days claimed: 2");
    EXPECT_EQ(Me().GetQuantityItem("pot_001_01"), 5);
    EXPECT_EQ(Me().RaidTicket(), 6);
}

TEST(MainRoad, TheBannerTurnsByItselfAndOpensOnlyAtATap) {
    Player player(Profile().Level(8));
    player.WaitFor("The Notice Board").WaitFor("The Lamp-Oil Fund").Picture("Offer");
    // Seven days are 168 hours, less the seconds already spent, hence 167:59.
    EXPECT_THAT(player.Reads("InvestmentCountDown"), HasSubstr("167:59:"));
    DoubleTap(player, "ButtonClaim");
    EXPECT_EQ(player.Tap("Confirm").Reads("Diamond"), "160");
    EXPECT_FALSE(player.Sees("LevelUp"));
    EXPECT_TRUE(player.WaitFor("The Notice Board").Tap("Events").Sees("Valley Chores"));
}

TEST(MainRoad, FiveGiftsOfTheWelcomeLieInTwoRows) {
    Player player{Profile()};
    // Finds the welcome task by its tag and dereferences it without a check, so a fresh profile
    // must contain it. Its gifts are replaced before the panel opens, because the panel is filled
    // from them.
    const auto welcome = std::ranges::find(Me().ListTask(), "eventRetention1",
                                           [](const auto& task) { return task->Info()->Tag; });
    welcome->get()->Info()->RewardInfo()->MetaData = {
        {"Gold", 1}, {"Diamond", 2}, {"Energy", 3}, {"LotteryPoint", 4}, {"RaidTicket", 5}};
    player.Tap("EventButtons/LevelUp").Picture("gifts");
    const std::string cells = "EventRetention1/GridReward/Cell_";
    // Five gifts are split into three and two: cells 0 to 2 form the first row, 4 and 5 the
    // second, while 3 and 6 stay empty.
    for (const char* cell : {"0", "1", "2", "4", "5"}) EXPECT_TRUE(player.Sees(cells + cell)) << cell;
    for (const char* cell : {"3", "6"}) EXPECT_FALSE(player.Sees(cells + cell)) << cell;
}

TEST(MainRoad, AWelcomeThatRunsOutLeavesTheBanner) {
    Player player{Profile()};
    EXPECT_THAT(player.WaitFor("CountdownTime").Reads("CountdownTime"), HasSubstr("71:59:"));
    player.clock.Pass(72 * 3600);
    // The second of waiting gives the banner time to drop the welcome; the clock alone does not
    // draw a frame.
    EXPECT_FALSE(player.Wait(1).Sees("LevelUp") || player.Sees("EventRetention1"));
    EXPECT_TRUE(player.Sees("The Notice Board") || player.Sees("The Lamp-Oil Fund"));
}

// With VORN_PICTURES this leaves these screens in each language, at 4:3.
class RewardsInEveryLanguage : public testing::TestWithParam<VORN::ELanguage> {};

TEST_P(RewardsInEveryLanguage, ShowNoKeyOnANarrowScreen) {
    // 540 diamonds pay for exactly one round of ten draws.
    Player player(Regular().Level(10).Has("Diamond", 540).With(Subscribe));
    engine::Input::FeedScreen({2048, 1536}, 0);
    CLanguageManager::LoadLanguage(GetParam());
    // The player's texts exist before the language is loaded, so they have to be refreshed by
    // hand.
    CLanguageManager::RefreshLocalize();
    const auto tap = [&](std::initializer_list<std::string_view> buttons) {
        for (const std::string_view button : buttons) {
            player.Tap(button).Wait(0.5f).Picture("After");
            // After each tap the whole scene is read, not just the top screen. An underscore in
            // visible text betrays a raw key such as _h2_name.
            for (const engine::SceneObject* root : engine::Scene::Roots())
                EXPECT_THAT(Sight::TextOf(*root), Not(HasSubstr("_"))) << player.Screen();
        }
    };
    tap({"Journal", "Tabs/Daily", "Tabs/Achievement", "Tabs/InviteFriend", "Tabs/Investment", "HUDBack",
         "Daily", "Exit", "Lottery", On(DiamondPack, "BUY10")});
    WatchReveal(player);
    tap({"BG/Confirm", "HUDBack", "HUDUser", "InviteCode", "ButtonRule"});
}

INSTANTIATE_TEST_SUITE_P(, RewardsInEveryLanguage,
                         testing::Values(VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN));

}  // namespace
