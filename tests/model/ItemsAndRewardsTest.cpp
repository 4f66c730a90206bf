/*
 * Loads items, rewards and shop rows from short JSON texts and checks what comes out, including
 * what a bad or unknown entry leaves behind. Loaded gives each case a new object; a later
 * LoadJSON, Add or UpdateJSON on that object then shows what is replaced, summed or kept. Messages
 * that a load is to log are announced with ExpectError before it runs.
 */
#include "engine/Clock.h"
#include "model/items/ZItem.h"
#include "model/items/ZItemInfo.h"
#include "model/rewards/ZReward.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/shop/ZShopPack.h"
#include "support/Tables.h"
#include "support/TestLog.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::Pair;

namespace {

TEST(Items, ARowForgivesItsKindAndRewardAndCountsItsStars) {
    ExpectError("[ItemInfo] Type invalid format x");
    ExpectError("[ItemInfo] RewardID invalid format x");
    const auto item =
        Loaded<ZItemInfo>(R"({"_ID": "x", "Type": "hat", "RewardID": "none", "DropLocation": "1||2",
        "Attributes": {"HP": 1}, "AttributesStar2": {"HP": "3"}, "GiftPackInfo": {"ShopItemID": "7||8"},
        "VIPInfo": {}})");
    EXPECT_EQ(item.Type, VORN::EItemType::unknow);
    EXPECT_EQ(item.RewardID, -1);
    EXPECT_THAT(item.ListDropLocation, ElementsAre(1, 2));
    // The empty part of 7||8 stays in this text list, whereas the number list above drops the one
    // in 1||2.
    EXPECT_THAT(item.GiftShopItemIDList, ElementsAre("7", "", "8"));
    EXPECT_EQ(item.GetExtraAttribute(1)->Get("HP"), 3);
    // The row has no set for 5, so Attributes with its HP of 1 answers; 1 reads AttributesStar2,
    // where the text "3" counts as a number.
    EXPECT_EQ(item.GetExtraAttribute(5)->Get("HP"), 1);
    EXPECT_FALSE(item.VIPInfo);
}

TEST(Items, AStackStopsAtItsCapAndAnUnknownOneNeverGrows) {
    ZItem stack("itm_11", 3);
    // 3 plus the largest int would overflow a plain sum, so the cap must hold without wrapping.
    stack.Add(std::numeric_limits<int>::max());
    EXPECT_EQ(stack.Quantity, 999);
    // Removing more than the stack holds is refused whole, not cut to zero: 999 stays, and only
    // the 9 comes off.
    stack.Remove(1000);
    stack.Remove(9);
    EXPECT_EQ(stack.Quantity, 990);
    ZItem unknown("nothing", 3);
    unknown.Add(1);
    EXPECT_EQ(unknown.Quantity, 3);
    EXPECT_LT(ZItem::CompareExpHero::Compare(ZItem("pot_001_01"), ZItem("pot_001_02")), 0);
}

TEST(Rewards, ABundleIsReadAddedToAndReplaced) {
    auto bundle =
        Loaded<ZReward>(R"({"AccountExp": "1_2_6", "ListCharacterExp": "h1_1_2_60|odd", "Gold": "70",
        "ArenaTicket": 2, "ListItemID": "itm_12@3|nothing|itm_11|itm_12", "ListItem": "itm_13",
        "GraduatedItem": "itm_11@2@1|itm_14@2", "LiteGem": [{"type": "gem_ice", "_id": "gem7"}, {}],
        "TrackingID": "t"})");
    EXPECT_THAT(bundle.AccountExp.value(), FieldsAre(1, 2, 6));
    EXPECT_THAT(bundle.ListCharacterExp, ElementsAre(FieldsAre("h1", 1, 2, 60)));
    EXPECT_EQ(bundle.AssaultTicket, 2);
    EXPECT_THAT(bundle.GetGraduatedItemStatistical(), ElementsAre(Pair("itm_14", 2)));
    EXPECT_THAT(bundle.ListGemData, ElementsAre("gem_ice~gem7"));

    bundle.Add(Loaded<ZReward>(R"({"Gold": 30, "ListItem": "itm_11", "AccountExp": "5_6_7"})"));
    EXPECT_EQ(bundle.Gold, 100);
    EXPECT_EQ(bundle.AccountExp->NewLevel, 2);
    // itm_12 is 3 + 1, and itm_11 is 1 + 1 with the added bundle. The first bundle's ListItem,
    // itm_13, does not show beside its ListItemID.
    EXPECT_THAT(bundle.GetItemStatistical(), ElementsAre(Pair("itm_12", 4), Pair("itm_11", 2)));

    // A load without errors returns nothing. It drops the old content even for an empty object,
    // but TrackingID survives.
    EXPECT_FALSE(bundle.LoadJSON(*JsonOf("{}")));
    EXPECT_TRUE(!bundle.AccountExp && bundle.ListItemInfo.empty() && bundle.Gold == 0);
    EXPECT_EQ(bundle.TrackingID, "t");
}

TEST(Rewards, NoCountCanFillTheMemory) {
    // The first two counts together exceed an int, and the negative one must not become a huge
    // unsigned size.
    const auto bundle = Loaded<ZReward>(R"({"ListItem": "itm_11@2000000000|itm_12@2000000000|itm_13@-4"})");
    EXPECT_LE(bundle.ListItemInfo.size(), 100'000u);
}

TEST(Rewards, ARowSumsItselfUpAndAnEventAddsToIt) {
    auto row = Loaded<ZRewardInfo>(R"({"Gold": 0, "HeroExp": 9, "AccountExp": "", "PkTicket": 1, "Tag": "t",
        "ListItem": "50%itm_11|100%b@2|c", "ListGraduatedItem": "12.9%b"})");
    EXPECT_THAT(row.ListItem, ElementsAre(FieldsAre(50, "itm_11"), FieldsAre(100, "b"), FieldsAre(12, "b")));
    EXPECT_EQ(row.GetFirstAvatarItemReward(), "ava_itm_11");
    EXPECT_EQ(row.GetFirstAvatarReward(), "ava_PKTicket");
    EXPECT_FALSE(row.LoadJSON(*JsonOf(R"({"Diamond": 5, "ListItem": "100%itm_11"})")));
    // Totals run on across loads: itm_11 is 1 + 1 and b is 2 + 1, while Tag is replaced.
    EXPECT_EQ(engine::WriteJson(*row.MetaDataAsJson()), R"({"PKTicket":1,"itm_11":2,"b":3,"Diamond":5})");
    EXPECT_EQ(row.Tag, "");
}

TEST(Shop, PricesFallWithTheVIPLevel) {
    // A level that the row does not name has no price.
    const auto offer = Loaded<ZShopItemInfo>(R"({"RequireVIP": 3, "VIP1": -1, "VIP3": 50, "VIP4": 40})");
    // Above the highest named level its price holds, so 99 pays the 40 of VIP4.
    for (const auto& [vip, price] : {std::pair{-1, -1}, {2, -1}, {3, 50}, {4, 40}, {99, 40}}) {
        EXPECT_EQ(offer.GetBestPriceVIP(vip), price) << vip;
    }
    EXPECT_EQ(offer.GetNextBestPriceVIP(3), 40);
    EXPECT_EQ(offer.GetNextBestPriceVIP(99), -1);
    EXPECT_EQ(offer.GetVIPByPrice(40), 4);
    EXPECT_EQ(offer.GetVIPByPrice(99), 1);
}

TEST(Shop, AnOfferKeepsItsOwnStateWhenAnotherIsUnknown) {
    auto shop =
        Loaded<ZShopPack>(R"([{"ListItem": [1001]}, {"_ID": "normal", "ListItem": [4711, 1001, "1002"],
        "ListBuy": [1, 0, "1"], "ResetTime": "2024-05-01T12:00:00Z"}])");
    const auto board = shop.GetShopPackByName("normal");
    ASSERT_EQ(board->ListItems.size(), 2u);
    // ListBuy follows the sent positions. 4711 is dropped, so index 0 is 1001 with flag 0 and
    // index 1 is 1002 with flag 1.
    for (const int index : {-1, 0, 1, 2}) EXPECT_EQ(board->CanBuyItemAtIndex(index), index == 1) << index;
    EXPECT_EQ(board->ServerIndexOf(1), 2);

    // The update changes the pack in place, so board sees it. Without a new ListBuy nothing can be
    // bought, and the old ResetTime stays.
    EXPECT_TRUE(shop.UpdateJSON(
        *JsonOf(R"([{"_ID": "vip", "ResetTime": "soon"}, {"_ID": "normal", "ListItem": [1003]}])")));
    EXPECT_EQ(board->ListItems.at(0)->_ID, 1003);
    EXPECT_FALSE(board->CanBuyItemAtIndex(0));
    EXPECT_EQ(engine::ToUtc(board->ResetTime), engine::ToTicks({2024, 5, 1, 12}));
}

}  // namespace
