// Days at the market and in the Counting House, as they are played.
#include "app/Desktop.h"
#include "app/PlayVideos.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/Text.h"
#include "engine/device/Device.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/AudioSource.h"
#include "features/ZPopupManager.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZPopupInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "session/connection/ZServerConnector.h"
#include "support/LogIn.h"
#include "support/StorySteps.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"

using Currency = ZUserProfile::EProperties;

namespace {

// In seconds, as the clock of the player counts them.
constexpr double Hour = 3600, Day = 24 * Hour;

// A customer who can pay at each stall: 2000 in each of the four special purses, diamonds and gold
// besides, and ten of each thing that the barter stalls may ask for. VIP level 4 opens the stall
// that is locked to lower levels.
Profile Shopper() {
    Profile shopper = Profile().Level(20).Has("Diamond", 3000).Has("Gold", 90000);
    shopper.Set("VIP", R"({"_VIP": 4, "Exp": 700})");
    for (const char* purse : {"GuildCoin", "LotteryPoint", "AGold", "MGold"}) shopper.Has(purse, 2000);
    for (const char* thing : {"itm_21", "itm_22", "itm_23", "itm_24", "itm_25", "itm_26", "itm_31", "itm_32",
                              "itm_33", "pot_001_01", "sou_almighty"})
        shopper.Item(thing, 10);
    return shopper;
}

// Shop is tapped only from outside. Screen() adds open popups to the name, as in
// ShopPanel+Dialog1ButtonPopup, so a story must close its popups before it changes stalls, or the
// shop would not be recognised.
void OpenStall(Player& player, std::string_view stall) {
    if (player.Screen() != "ShopPanel") player.Tap("Shop").Settle();
    player.Tap(engine::Format("LeftBar/{0}", stall)).Settle();
}

// The pointer to the member mute serves as the condition, so the sources below the audio manager's
// owner are counted whose mute is set. Zero means that the game can be heard.
ptrdiff_t MutedSounds() {
    return std::ranges::count_if(CAudioManager::Instance()->Owner()->GetAllBelow<engine::AudioSource>(),
                                 &engine::AudioSource::mute);
}

// Text that is not a number gives -1, so a missing price fails the check for a price above zero
// instead of passing for a free ware.
int Figure(Player& player, std::string_view what) {
    return engine::ParseNumber<int>(player.Reads(what)).value_or(-1);
}

// Each stall is paired with the purse it draws on. The price is read from the shelf before the
// purchase, and exactly that sum must leave that purse.
TEST(ShopStories, EachStallChargesWhatItShowsAndSellsOnce) {
    Player player{Shopper()};
    const std::pair<const char*, Currency> stalls[] = {{"Guild", Currency::GuildCoin},
                                                       {"Lottery", Currency::LotteryPoint},
                                                       {"Assault", Currency::AGold},
                                                       {"Challenge", Currency::MGold},
                                                       {"VIP", Currency::Diamond}};
    for (const auto& [stall, purse] : stalls) {
        // Names the stall in a failure, since the same checks run five times.
        SCOPED_TRACE(stall);
        OpenStall(player, stall);
        player.Picture(stall);
        const int before = Me().GetField(purse), price = Figure(player, "Price1/txtPrice");
        EXPECT_GT(price, 0);
        player.Tap("S1/BtnBuy").Settle().Picture(std::string(stall) + "Ware");
        // The second tap must not buy again: the purse may lose the price once only, and the
        // server must have counted the same.
        DoubleTap(player, "Board/Confirm");
        EXPECT_EQ(Me().GetField(purse), before - price);
        EXPECT_TRUE(player.Sees("S1/SoldOut"));
        ExpectAgreement(player);
    }
    EXPECT_TRUE(CAudioManager::Instance()->FindSfxObjectByName("sfx_coins"));
    ExpectAgreementAfterRestart(player);
    // The sold ware has to be remembered by the account, not just by the panel, so it is looked
    // for again after the restart.
    OpenStall(player, "VIP");
    EXPECT_TRUE(player.Sees("S1/SoldOut"));
}

TEST(ShopStories, GoodsAreTradedForGoods) {
    Player player{Shopper()};
    OpenStall(player, "BlackMarket");
    player.Picture("NightMarket").Tap("S1/BtnBuy").Settle().Picture("Trade");
    // The thing asked for leads to a hint where it is found; going back must leave the trade open
    // to be confirmed.
    player.Tap("Item_1/Button").Settle().Picture("WhereToFind").PressBack();
    player.Tap("Board/Confirm").Settle();
    EXPECT_TRUE(player.Sees("S1/SoldOut"));
    // Two of them want the same eight stones.
    player.Tap("10/8").Settle().Tap("Board/Confirm").Settle();
    // The shopper began with ten stones and the first trade took eight, so the second ware now
    // reads 2/8. Confirming it must end in a message and not in a trade.
    player.Tap("2/8").Settle().Tap("Board/Confirm").Settle().Picture("Lacking");
    EXPECT_EQ(player.Screen(), "ShopPanel+Dialog1ButtonPopup");
    // Once for the message and once for the trade board beneath it.
    player.PressBack().Settle().PressBack().Settle();

    OpenStall(player, "GreenMarket");
    player.Picture("GreenMarket").Tap("S1/BtnBuy").Settle();
    // Each tab of the board must have something to hand in, since Shopper owns things of several
    // kinds.
    for (const char* board : {"Use", "Stone"})
        EXPECT_TRUE(player.Tap(board).Settle().Picture(board).CanTap("Scroll/ItemSmall"));
    player.Tap("Equip").Settle();
    player.Tap("Scroll/ItemSmall").Settle();
    // Units are put in one at a time, and six of them cover what the ware asks for.
    for (int unit = 0; unit < 6; ++unit) player.Tap("SellInfo/In");
    player.Picture("HandIn").Tap("btnBuy").Settle();
    EXPECT_EQ(player.Screen(), "ShopPanel");
    EXPECT_TRUE(player.Sees("S1/SoldOut"));
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

TEST(ShopStories, CartsOfNewWaresComeAFewTimesADay) {
    Player player{Shopper()};
    OpenStall(player, "Normal");
    player.Picture("Goods");
    // The price doubles with each cart: 10, 20 and 40 make 70 diamonds in all. The balance is read
    // anew in each round, so each step is checked by itself.
    for (const int price : {10, 20, 40}) {
        // The text of the whole shelf is compared, so one changed ware is enough to count as a new
        // cart.
        const std::string before = player.Reads("PanelShop/Scroll");
        const int diamonds = Me().Diamond();
        player.Tap("BtnNewTrade").Settle().Picture("NewWares").Tap("Panel/Confirm").Settle();
        EXPECT_EQ(Me().Diamond(), diamonds - price);
        EXPECT_NE(player.Reads("PanelShop/Scroll"), before);
    }
    // The fourth cart of the day is refused with a message, though there are diamonds enough left.
    player.Tap("BtnNewTrade").Settle().Tap("Panel/Confirm").Settle();
    EXPECT_EQ(player.Screen(), "ShopPanel+Dialog1ButtonPopup");
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

TEST(ShopStories, AnOpenStallIsFilledAnewAtMidnight) {
    Player player{Shopper()};
    OpenStall(player, "Guild");
    // Eighteen characters reach as far as the minutes; the seconds are cut off because they run on
    // during the test.
    EXPECT_EQ(player.Reads("PanelShop/Text").substr(0, 18), "New wares in 01:46");
    // From 01:46 these 46 minutes leave 01:00, and the text must follow without the stall being
    // opened again.
    player.clock.Pass(46 * 60);
    EXPECT_EQ(player.Settle().Reads("PanelShop/Text").substr(0, 19), "New wares in 01:00:");
    // Something must be sold out before midnight, or the refilling could not be seen.
    player.Tap("S1/BtnBuy").Settle().Tap("Board/Confirm").Settle();
    EXPECT_TRUE(player.Sees("S1/SoldOut"));
    // With one hour left, two hours carry the clock an hour past midnight. That leaves 23 hours
    // until the next filling, which the last check of the text reads.
    player.clock.Pass(2 * Hour);
    player.WaitFor("The stalls have been filled anew.").Picture("Midnight").PressBack().Settle();
    EXPECT_FALSE(player.Sees("S1/SoldOut"));
    EXPECT_EQ(player.Reads("PanelShop/Text").substr(0, 15), "New wares in 23");
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

TEST(ShopStories, OnSaturdayTheStruckOutPriceIsNotTheOneCharged) {
    Player player{Shopper()};
    // Four days on from the start of the test it is Saturday.
    StayAway(player, 4 * Day);
    OpenStall(player, "Normal");
    EXPECT_TRUE(player.Picture("Saturday").Sees("Normal/ImgEventSale"));
    // On a sale day the shelf shows two prices: Price1 is the one struck out and Price2 the one
    // charged.
    const int usual = Figure(player, "Price1/txtPrice"), price = Figure(player, "Price2/txtPrice");
    // A fifth is taken off in whole numbers, multiplied first and then cut: 999 gives 3996 / 5 =
    // 799.
    EXPECT_EQ(price, usual * 4 / 5);
    const int before = Me().Gold();
    player.Tap("S1/BtnBuy").Settle().Tap("Board/Confirm").Settle();
    EXPECT_EQ(Me().Gold(), before - price);
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

// A diamond spent is a point. 100 make VIP 2, and the gift on the way comes by mail.
TEST(ShopStories, WhoSpendsRisesThroughTheVIPLevels) {
    Player player(Profile().Level(20).Has("Diamond", 3000));
    // A second client sends a made-up receipt past the screens. Play money is not switched on in
    // this world, so the server must turn it down with this code.
    Guest forger(player.Server().Address(), "Forger");
    EXPECT_EQ(forger.Act("VipAddPoint", {{"storeinfoid", "pouch"},
                                         {"receipt", R"({"Payload": {"orderID": "1", "productId": "x"}})"}}),
              4093);
    player.Tap("Diamond").Settle().Picture("CountingHouse");
    // Without play money the Counting House says so and offers no button to buy with.
    EXPECT_TRUE(player.Sees("TakesNoMoney"));
    EXPECT_FALSE(player.Sees("Buy_0"));
    player.Tap("Reward/RewardIndicator").Settle().Picture("GiftAhead").PressBack().Settle();
    player.Tap("HUDBack").Settle();
    // Ninety points are made on the server at once. The first cart of wares then costs 10, which
    // makes the 100 for VIP 2 and lets the device see the rise happen.
    OnServer(player, [](devserver::Player& own) { own.Pay("Diamond", 90); });
    OpenStall(player, "VIP");
    player.Picture("Locked").Tap("BtnNewTrade").Settle().Tap("Panel/Confirm").Settle();
    EXPECT_EQ(Me().VIP()._VIP, 2);
    const int diamonds = Me().Diamond();
    // The ware is found by its price. It can be tapped on the stall that was locked a moment ago,
    // without a new visit.
    player.Picture("Unlocked").Tap("140").Settle().Tap("Board/Confirm").Settle();
    EXPECT_EQ(Me().Diamond(), diamonds - 140);
    player.Tap("HUDBack").Settle();

    player.Tap("Diamond").Settle().Tap("BackGround/VIPInfo").Settle().Picture("VIP").PressBack().Settle();
    player.Tap("HUDBack").Settle().Tap("Mail").Settle();
    // Read just before the gift is opened, so that the 5000 are the gift alone.
    const int gold = Me().Gold();
    player.Tap("With our compliments").Settle().Picture("Gift").Tap("Gift/Button").Settle();
    EXPECT_EQ(Me().Gold(), gold + 5000);
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

// The new level allows two more, and they grow from the moment at which it was reached.
TEST(ShopStories, AHigherVIPLevelHasRoomForMoreSkillPoints) {
    Player player(Profile().Level(20).Has("Diamond", 3000));
    OnServer(player, [](devserver::Player& own) { own.Pay("Diamond", 90); });
    OpenStall(player, "Normal");
    // This hour lies before the new level. If growth were counted from then, the two extra points
    // would be there at once and the number would not read 50/52.
    player.clock.Pass(Hour);
    player.Tap("BtnNewTrade").Settle().Tap("Panel/Confirm").Settle();
    EXPECT_EQ(Me().VIP()._VIP, 2);
    player.Tap("HUDBack").Settle();
    EXPECT_EQ(OpenHero(player).Tap("Skills").Reads("Number").substr(0, 5), "50/52");
    ExpectAgreement(player);
    player.clock.Pass(60);
    EXPECT_EQ(player.Wait(2).Reads("Number"), "52/52");
    ExpectAgreement(player);
}

// Everybody pretends: the server believes receipts, and the device makes them up.
class PlayMoney {
public:
    // The callback uses the player that is just being built and hands out mDesktop. It switches on
    // both halves of the pretence: the device that makes up receipts and the world that accepts
    // them.
    explicit PlayMoney(const Profile& profile)
        : player(profile, [this] {
              PlayVideos();
              engine::SetGameDevice(&mDesktop);
              player.Server().GameWorld().isPlayMoney = true;
          }) {}
    // The device is known to the engine by pointer, so it is taken away before mDesktop is
    // destroyed.
    ~PlayMoney() { engine::SetGameDevice(nullptr); }

    // In the Counting House.
    void Buy(std::string_view button) {
        // The purchase goes by way of the server, so the step waits until the diamonds have risen.
        // It therefore suits only packs that bring diamonds.
        const int before = Me().Diamond();
        player.Tap(button).Settle().WaitUntil([&] { return Me().Diamond() > before; }).Picture("Bought");
    }

private:
    // Stands before player on purpose: members are built in the order of their declaration, and
    // the player's callback needs a finished desktop. For the same reason the desktop outlives the
    // player.
    Desktop mDesktop{true};

public:
    Player player;
};

TEST(ShopStories, PlayMoneyBuysPacksAndVideosPay) {
    PlayMoney game(Profile().Level(20));
    Player& player = game.player;
    player.Tap("Diamond").Settle().Tap("HUDMenu").Tap("IconVLM").Settle().Picture("Offer");
    player.Tap("BtnBuyNow").Settle().Wait(1).Picture("Packs");
    const int before = Me().Diamond();
    game.Buy("IAPPack_One/Buy_0");
    EXPECT_EQ(Me().Diamond(), before + 100);
    EXPECT_EQ(Me().VIP()._VIP, 2);
    // A purchase may bring several popups, one after another. They are closed until the bare panel
    // is back, and the limit of four keeps a popup that will not go from holding the test for
    // ever.
    for (int popups = 0; popups < 4 && player.Screen() != "IAPPanel"; ++popups) player.PressBack().Settle();
    game.Buy("IAPPack_BigThree/Buy_1");
    EXPECT_EQ(Me().Diamond(), before + 100 + 550);
    for (int popups = 0; popups < 4 && player.Screen() != "IAPPanel"; ++popups) player.PressBack().Settle();
    // The gift for the first purchase waits until the player is back in the main menu.
    player.Tap("HUDBack").Settle().Picture("FirstPurchase");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+IAPFirstPopup_01");
    player.Tap("BtnClaim").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+RewardPopup");
    player.PressBack().Settle();
    EXPECT_FALSE(player.CanTap("IconVLM")) << "Only a lantern hangs there now.";

    player.Tap("Ads").Settle().Picture("Video");
    const int diamonds = Me().Diamond();
    player.Tap("ShowAds").Picture("TitleCard");
    // While the video plays the game's own sounds are muted, and they must all be back once it has
    // ended.
    EXPECT_GT(MutedSounds(), 0);
    player.Wait(4).Settle();
    EXPECT_EQ(MutedSounds(), 0) << "The game stays silent after the video.";
    EXPECT_EQ(Me().Diamond(), diamonds + 5);
    player.PressBack().Settle().Tap("Ads").Settle().Picture("Rest");
    // After a video has paid, the next one has to be waited for.
    EXPECT_TRUE(player.Sees("CountdownText"));
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

TEST(ShopStories, TwoPromotionsInARowShowEachItsOwn) {
    PlayMoney game(Profile().Level(12));
    Player& player = game.player;
    for (const char* goal : {"ShopPanel", "LotteryPanel"}) {
        // Both carry the same ID and popup name and differ only in their goal. A new object for
        // each keeps the first from being changed by the second.
        const auto promotion = std::make_shared<ZPopupInfo>();
        promotion->PopupInfoID = "firstPurchase";
        promotion->PopupName = "IAPFirstPopup_01";
        promotion->ForwardPanel = goal;
        ZPopupManager::ShowPopup(promotion);
    }
    // Closing the first brings up the second, whose button must lead to the lottery and not to the
    // shop of the first.
    player.Settle().PressBack().Tap("BtnBuyNow").Settle();
    EXPECT_EQ(player.Screen(), "LotteryPanel");
    player.Tap("HUDBack").Settle();
    // A missing promotion must leave the screen as it is.
    ZPopupManager::ShowPopup(nullptr);
    EXPECT_EQ(player.Screen(), "MainMenuPanel");
}

TEST(ShopStories, WhoHasPaidGetsItAlsoWhenTheConnectionBreaksAndTheGameEnds) {
    ExpectError("No answer from");
    PlayMoney game(Profile().Level(20));
    Player& player = game.player;
    player.Tap("Diamond").Settle().Wait(1);
    const int before = Me().Diamond();
    // Nothing answers at this port, so the purchase is paid for on the device while its receipt
    // cannot be delivered.
    ZClientV2::ZServerConnector::GetInstance()->SetServer("http", "127.0.0.1:1");
    player.Tap("IAPPack_One/Buy_0").WaitFor("CONNECTION LOST").Restart();
    // The receipt must have outlived the restart: the reward comes up after it without another
    // purchase.
    player.WaitUntil([&] { return player.Screen() == "MainMenuPanel+RewardPopup"; }).Settle();
    EXPECT_EQ(Me().Diamond(), before + 100);
    ExpectAgreement(player);
}

TEST(ShopStories, TheMonthlyCardPaysEachDay) {
    PlayMoney game(Profile().Level(20));
    Player& player = game.player;
    player.Tap("Journal").Settle().Tap("Tabs/Daily").Settle().Picture("Offered");
    player.Tap("Subscription/Button").Settle().Wait(1).Picture("Marked");
    const int before = Me().Diamond();
    game.Buy("IAPPack_BigOne/Buy_0");
    EXPECT_EQ(Me().Diamond(), before + 150);
    // The thanks lead to the journal.
    player.Tap("Confirm").Settle();
    // The thanks may be followed by further popups, so they are closed one by one until the
    // journal is bare.
    for (int popups = 0; popups < 4 && player.Screen() != "AchievementPanel"; ++popups)
        player.PressBack().Settle();
    player.Picture("Journal").Tap("Subscription/Button").Tap("Confirm").Settle();
    // The pack gives 150 at once, and the card pays its first 30 on the same day.
    EXPECT_EQ(Me().Diamond(), before + 150 + 30);
    player.Tap("HUDBack").Settle().PressBack().Settle().Tap("Diamond").Settle().Wait(1);
    // The card cannot be bought twice, so its button shows this text in place of a price.
    EXPECT_EQ(player.Picture("HasCard").Reads("IAPPack_BigOne/Buy_0"), "Yours already");

    StayAway(player, Day);
    player.PressBack().Settle().Tap("Journal").Settle().Tap("Tabs/Daily").Settle();
    player.Tap("Subscription/Button").Tap("Confirm").Settle();
    // Two days have been paid by now: 150 + 60 = 210 above the start.
    EXPECT_EQ(Me().Diamond(), before + 150 + 2 * 30);
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

// He lacks something, and the pedlar has it twice a day. A chest gives one gift of six.
TEST(ShopStories, MissingThingsAreBoughtAtOnceAndChestsOpened) {
    Player player(Profile().Level(20).Has("Diamond", 500).Item("itm_21").Item("box_toolchest"));
    player.Tap("Inventory").Settle().Tap("btnFind").Settle().Picture("Guide");
    player.Tap("Buy").Settle().Picture("Pedlar");
    // The price doubles with the second unit: 16 and 32 make 48, so 452 of the 500 diamonds are
    // left.
    for (int unit = 0; unit < 2; ++unit) player.Tap("PopupQuickBuy/Confirm").Settle();
    EXPECT_EQ(Me().GetQuantityItem("itm_21"), 3);
    EXPECT_EQ(Me().Diamond(), 500 - 16 - 32);
    player.Tap("PopupQuickBuy/Confirm").Settle();
    EXPECT_EQ(player.Reads("Content"), "No more of these today.");
    player.PressBack().Settle().Tap("PopupQuickBuy/Exit").Settle().Tap("BackPanel/BackBtn").Settle();

    player.Tap("LeftBar/Gift").Settle().Tap("OpenGift/btnUse").Settle().Picture("Chest");
    // Looking at a gift does not choose it. The choice is made by the tap on its background in the
    // next line, and then confirmed.
    player.Tap("GiftItem_4/BtnLearn").Settle().Picture("Boots").Tap("ItemInfo/Confirm");
    player.Tap("GiftItem_4/BG1").Tap("Board/Confirm").Settle();
    EXPECT_EQ(player.Screen(), "InventoryPanel+RewardPopup");
    // The profile holds none of these, so the one that is there has come out of the chest.
    EXPECT_EQ(Me().GetQuantityItem("itm_25"), 1);
    ExpectAgreement(player);
    ExpectAgreementAfterRestart(player);
}

}  // namespace
