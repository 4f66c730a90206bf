// Days at the market and in the Counting House, as they are played.
#include "app/Desktop.h"
#include "app/PlayVideos.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/Text.h"
#include "engine/device/Device.h"
#include "engine/scene/SceneObject.h"
#include "model/account/ZVIP.h"
#include "model/profile/ZUserProfile.h"
#include "support/Player.h"
#include "support/servers/PlainClient.h"
#include "ui/framework/Screens.h"
#include "ui/screens/shop/CShopPanel.h"

using Currency = ZUserProfile::EProperties;

namespace {

Profile Shopper() {
    Profile shopper = Profile().Level(20).Has("Diamond", 3000).Has("Gold", 90000);
    shopper.Set("VIP", R"({"_VIP": 4, "Exp": 700})");
    for (const char* purse : {"GuildCoin", "LotteryPoint", "AGold", "MGold"}) shopper.Has(purse, 2000);
    for (const char* thing : {"itm_21", "itm_22", "itm_23", "itm_24", "itm_25", "itm_26", "itm_31", "itm_32",
                              "itm_33", "pot_001_01", "sou_almighty"})
        shopper.Item(thing, 10);
    return shopper;
}

class ShopStories : public testing::Test {
protected:
    void OpenStall(std::string_view stall) {
        if (player.Screen() != "ShopPanel") player.Tap("Shop").Settle();
        player.Tap(engine::Format("LeftBar/{0}", stall)).Settle();
    }
    int Reads(std::string_view what) { return engine::ParseNumber<int>(player.Reads(what)).value_or(-1); }

    Player player{Shopper()};
};

TEST_F(ShopStories, EachStallChargesWhatItShows) {
    const std::pair<const char*, Currency> stalls[] = {
        {"Guild", Currency::GuildCoin}, {"Lottery", Currency::LotteryPoint}, {"Assault", Currency::AGold},
        {"Challenge", Currency::MGold}, {"VIP", Currency::Diamond}};
    for (const auto& [stall, purse] : stalls) {
        SCOPED_TRACE(stall);
        OpenStall(stall);
        player.Picture(stall);
        const int before = Me().GetField(purse), price = Reads("Price1/txtPrice");
        EXPECT_GT(price, 0);
        player.Tap("S1/BtnBuy").Settle().Picture(std::string(stall) + "Ware").Tap("Board/Confirm").Settle();
        EXPECT_EQ(Me().GetField(purse), before - price);
        EXPECT_TRUE(player.Sees("S1/SoldOut"));
    }
}

TEST_F(ShopStories, GoodsAreTradedForGoods) {
    OpenStall("BlackMarket");
    player.Picture("NightMarket").Tap("S1/BtnBuy").Settle().Picture("Trade");
    player.Tap("Item_1/Button").Settle().Picture("WhereToFind").PressBack();
    player.Tap("Board/Confirm").Settle();
    EXPECT_TRUE(player.Sees("S1/SoldOut"));

    OpenStall("GreenMarket");
    player.Picture("GreenMarket").Tap("S1/BtnBuy").Settle();
    player.Tap("Scroll/ItemSmall").Settle();
    for (int unit = 0; unit < 6; ++unit) player.Tap("SellInfo/In");
    player.Picture("HandIn").Tap("btnBuy").Settle();
    EXPECT_EQ(player.Screen(), "ShopPanel");
    EXPECT_TRUE(player.Sees("S1/SoldOut"));
}

TEST_F(ShopStories, CartsOfNewWaresComeAFewTimesADay) {
    OpenStall("Normal");
    EXPECT_EQ(player.Picture("Goods").Reads("PanelShop/Text").substr(0, 15), "New wares in 01");
    for (const int price : {10, 20, 40}) {
        const std::string before = player.Reads("PanelShop/Scroll");
        const int diamonds = Me().Diamond();
        player.Tap("BtnNewTrade").Settle().Picture("NewWares").Tap("Panel/Confirm").Settle();
        EXPECT_EQ(Me().Diamond(), diamonds - price);
        EXPECT_NE(player.Reads("PanelShop/Scroll"), before);
    }
    player.Tap("BtnNewTrade").Settle().Tap("Panel/Confirm").Settle();
    EXPECT_EQ(player.Screen(), "ShopPanel+Dialog1ButtonPopup");
}

// A diamond spent is a point. 100 make VIP 2, and the gift on the way comes by mail.
TEST(CountingHouseStories, WhoSpendsRisesThroughTheVIPLevels) {
    Player player(Profile().Level(20).Has("Diamond", 3000));
    Guest forger(player.Server().Address(), "Forger");
    EXPECT_EQ(forger.Act("VipAddPoint", {{"storeinfoid", "pouch"},
                                         {"receipt", R"({"Payload": {"orderID": "1", "productId": "x"}})"}}),
              4093);
    player.Tap("Diamond").Settle().Picture("CountingHouse");
    EXPECT_TRUE(player.Sees("TakesNoMoney"));
    EXPECT_FALSE(player.Sees("Buy_0"));
    player.Tap("BackGround/VIPInfo").Settle().Picture("VIP").PressBack().Settle();
    player.Tap("HUDBack").Settle();
    player.Server().GameWorld().Change(Me().ID(), [](devserver::Player& own) { own.Pay("Diamond", 90); });
    player.Tap("Shop").Settle().Tap("BtnNewTrade").Settle().Tap("Panel/Confirm").Settle();
    EXPECT_EQ(Me().VIP()._VIP, 2);
}

// Everybody pretends: the server believes receipts, and the device makes them up.
TEST(CountingHouseStories, PlayMoneyBuysPacksAndVideosPay) {
    Desktop desktop(true);
    Player player(Profile().Level(20), [&desktop] {
        PlayVideos();
        engine::SetGameDevice(&desktop);
    });
    player.Server().GameWorld().isPlayMoney = true;
    player.Tap("Diamond").Settle().Wait(1).Picture("Packs");
    const int before = Me().Diamond();
    player.Tap("Scroll/Buy_0").Settle().WaitUntil([&] { return Me().Diamond() > before; }).Picture("Bought");
    EXPECT_EQ(Me().Diamond(), before + 100);
    EXPECT_EQ(Me().VIP()._VIP, 2);
    for (int popups = 0; popups < 4 && player.Screen() != "IAPPanel"; ++popups) player.PressBack().Settle();
    player.Tap("HUDBack").Settle().Picture("FirstPurchase");
    EXPECT_EQ(player.Screen(), "MainMenuPanel+IAPFirstPopup_01");
    player.Tap("BtnClaim").Settle();
    EXPECT_EQ(player.Screen(), "MainMenuPanel+RewardPopup");
    player.PressBack().Settle();

    player.Tap("Ads").Settle().Picture("Video");
    const int diamonds = Me().Diamond();
    player.Tap("ShowAds").Picture("TitleCard").Wait(4).Settle();
    EXPECT_EQ(Me().Diamond(), diamonds + 5);
    player.PressBack().Settle().Tap("Ads").Settle().Picture("Rest");
    EXPECT_TRUE(player.Sees("CountdownText"));
    engine::SetGameDevice(nullptr);
}

// He lacks something, and the pedlar has it twice a day. A chest gives one gift of six.
TEST(PedlarStories, MissingThingsAreBoughtAtOnceAndChestsOpened) {
    Player player(Profile().Level(20).Has("Diamond", 500).Item("itm_21").Item("box_toolchest"));
    player.Tap("Inventory").Settle().Tap("btnFind").Settle().Picture("Guide");
    player.Tap("Buy").Settle().Picture("Pedlar");
    for (int unit = 0; unit < 2; ++unit) player.Tap("PopupQuickBuy/Confirm").Settle();
    EXPECT_EQ(Me().GetQuantityItem("itm_21"), 3);
    EXPECT_EQ(Me().Diamond(), 500 - 16 - 32);
    player.Tap("PopupQuickBuy/Confirm").Settle();
    EXPECT_EQ(player.Reads("Content"), "No more of these today.");
    player.PressBack().Settle().Tap("PopupQuickBuy/Exit").Settle().Tap("BackPanel/BackBtn").Settle();

    player.Tap("LeftBar/Gift").Settle().Tap("OpenGift/btnUse").Settle().Picture("Chest");
    player.Tap("GiftItem_4/BG1").Tap("Board/Confirm").Settle();
    EXPECT_EQ(player.Screen(), "InventoryPanel+RewardPopup");
    EXPECT_EQ(Me().GetQuantityItem("itm_25"), 1);
}

}  // namespace
