/*
 * Checks the records of a player's account: what level and VIP status open, pictures that expire,
 * blocked and refilled currencies, counters, cards of other players and the letter to support.
 * LogInWith makes a document the current player, Receive applies a later document to that player,
 * and Loaded reads one record on its own. Many of the rules look up the current player, the tables
 * or the clock through shared singletons, so a test sets these up before it asks.
 */
#include "app/Registration.h"
#include "data/HubSlots.h"
#include "engine/device/Device.h"
#include "model/account/AvatarRows.h"
#include "model/account/Currencies.h"
#include "model/account/ZCustomerServices.h"
#include "model/account/ZStats.h"
#include "model/account/ZUserVCard.h"
#include "model/account/ZVIP.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZTimeManager.h"
#include "support/GameTime.h"
#include "support/Tables.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using testing::ElementsAre;

namespace {

TEST(AccountRecords, SpeedsAndTheVIPLotteryOpenWithTheLevels) {
    const ZGeneralInfo::AccountInfo& account = CDataManager::Instance()->GeneralInfo().Account;
    // Asks about whoever is logged in at the time of the call, so one lambda serves after each
    // LogInWith. The last answer is a number, not a yes or no.
    const auto unlocked = [&account] {
        return std::tuple(account.IsCanAutoSkill(), account.IsCanXSpeed(2), account.IsCanXSpeed(3),
                          account.IsCanBuyLotteryPackVIP(103));
    };
    // VIP level 3 alone opens nothing while the player's level is 3; at level 20 the same VIP
    // level opens all four.
    LogInWith(R"({"Level": 3, "VIP": {"_VIP": 3}})");
    EXPECT_EQ(unlocked(), std::tuple(false, false, false, 0));
    LogInWith(R"({"Level": 10, "VIP": {"_VIP": 1}})");
    EXPECT_EQ(unlocked(), std::tuple(true, true, false, 1));
    LogInWith(R"({"Level": 20, "VIP": {"_VIP": 3}})");
    EXPECT_EQ(unlocked(), std::tuple(true, true, true, 2));
}

TEST(AccountRecords, APictureNeedsItsItemsAndExpiresWithTheFirst) {
    const auto avatar =
        Loaded<ZAccountAvatarInfo>(R"({"RequiredVIP": null, "RequiredItem": "|itm_11|itm_12|itm_13"})");
    ZUserProfile& player = LogInWith(R"({"Level": 1, "ListItem": {"itm_11": 1, "itm_12": 1, "itm_13": 1},
                                     "ExpiredItem": {"itm_12": 5000, "itm_13": 3000}})");
    // A null does not lift the VIP condition: all three items are held, yet the picture is refused
    // until the VIP level is 1.
    EXPECT_FALSE(avatar.CheckAvailable()) << "it takes VIP level 1";
    player.VIP().SetVIPLevel(1);
    EXPECT_TRUE(avatar.CheckAvailable());
    // itm_12 ends at 5000 and itm_13 at 3000, so the earlier one decides. itm_11 has no end and
    // must not count as 0.
    EXPECT_EQ(avatar.GetExpiredTime(), 3000);
    EXPECT_FALSE(Loaded<ZAccountFrameInfo>(R"({"RequiredCharacter": "h2"})").CheckAvailable());
}

TEST(AccountRecords, APictureWhoseTimeHasRunOutIsTakenOff) {
    const HandClock clock;
    CDataManager::Instance()->ListAccountFrameInfo.Fill(
        *JsonOf(R"([{"_Index": 0}, {"_Index": 1, "RequiredItem": "itm_11"}])"));
    ZUserProfile& player =
        LogInWith(R"({"Avatar": 2, "Frame": 1, "ListItem": {"itm_11": 1}, "ExpiredItem": {"itm_11": 5000}})");
    ZTimeManager::SyncOnlineTime(5000);
    // The end itself still counts as held: an item that ends at 5000 is there at 5000 and gone at
    // 5001.
    EXPECT_FALSE(player.CheckAvatarExpire());
    ZTimeManager::SyncOnlineTime(5001);
    EXPECT_TRUE(player.CheckAvatarExpire());
    // Only the frame falls back to row 0, because it depends on itm_11; avatar 2 stays.
    EXPECT_EQ(std::pair(player.AvatarID(), player.FrameID()), std::pair(2, 0));
}

TEST(AccountRecords, ACurrencyIsShownWithoutItsBoardWhereThereIsSuchAPicture) {
    RegisterGame();
    const ZGeneralInfo::MappingInfo pictures{.Avatar = {{"Gold", "ava_GoldBoard"}}};
    const engine::Sprite* coin = CUxAssetManager::LoadAvatar("ava_Gold");
    ASSERT_TRUE(coin);
    EXPECT_EQ(pictures.GetCurrencyImageWithoutBoard("Gold"), coin);
    EXPECT_EQ(pictures.GetCurrencyImageWithBoard("ava_Gold"), coin) << "an unlisted name is its own picture";
}

TEST(AccountRecords, ABlockStaysUntilItsTimeWhateverLaterDocumentsLeaveOut) {
    HandClock clock;
    clock.utc = engine::FromUnixMilliseconds(1000);
    const ZCurrencyBlock& blocks = LogInWith(R"({"_CurrencyBlock": {"BossTicket": 1500}})").CurrencyBlock();
    // Leaves out BossTicket, which must keep its end of 1500. Text in place of a time blocks
    // nothing, and neither does an end equal to the present time, 1000.
    Receive(R"({"_CurrencyBlock": {"LGTicket": "soon", "PkTicket": 1000}})");
    EXPECT_EQ(blocks.GetRemainingTimeMs("BossTicket"), 500);
    EXPECT_FALSE(blocks.IsCurrencyAvailable("BossTicket"));
    EXPECT_TRUE(blocks.IsCurrencyAvailable("LGTicket") && blocks.IsCurrencyAvailable("PkTicket"));
    ZTimeManager::SyncOnlineTime(1200);
    // After the sync the server's 1200 counts instead of the device's 1000, so 1500 - 1200 leaves
    // 300.
    EXPECT_EQ(blocks.GetRemainingTimeMs("BossTicket"), 300) << "the device's clock may be wrong";
}

TEST(AccountRecords, AFreeTicketComesWhenItsTimeHasAndTheDayAllowsIt) {
    HandClock clock;
    clock.utc = engine::FromUnixMilliseconds(5000);
    ZUserProfile& player =
        LogInWith(R"({"Level": 1, "_CurrencyRefill": {"LGTicket": 7000, "LDTicket": 1, "x": "y"},
                                     "_Stat": {"_daily": {"rfill_LDTicket": 1}}})");
    const ZCurrencyRefill& refill = player.CurrencyRefill();
    EXPECT_EQ(refill.GetRemainingTimeMs("LGTicket"), 2000);
    EXPECT_EQ(player.LGTicket(), 0);
    clock.Pass(2);
    // Asking for the remaining time is what hands out the ticket. LGTicket is due at 7000, which
    // is now, and comes with the first question but not again with the second. LDTicket is long
    // due but the day's count of 1 stops it, and BossTicket has no refill time.
    for (const char* ticket : {"LGTicket", "LGTicket", "LDTicket", "BossTicket"}) {
        EXPECT_EQ(refill.GetRemainingTimeMs(ticket), 0);
    }
    EXPECT_EQ(std::tuple(player.LGTicket(), player.LDTicket(), player.BossTicket()), std::tuple(1, 0, 0));
}

TEST(AccountRecords, TheDaysCountersAreReplacedAndTheLifetimesMerged) {
    auto stats = Loaded<ZStats>(R"({"_sum": {"rename": 1, "shop_exchangeGold": 4},
                                    "_daily": {"shop_exchangeGold": 2, "refresh_vip": 3, "qb_x": 5}})");
    EXPECT_EQ(stats.Daily.GetDailyShopRefresh("vip"), 3);
    EXPECT_EQ(stats.Daily.GetValueOfKey("qb_x"), "5");
    EXPECT_FALSE(stats.LoadJSON(*JsonOf(R"({"_sum": {"loginDay": 12}, "_daily": {}})")));
    // The new _sum does not name rename, so its 1 survives, whereas the exchange counter below
    // reads 0 after the same document. The empty _daily clears the day's values.
    EXPECT_EQ(stats.Sum.CountRename, 1);
    EXPECT_EQ(stats.Sum.NumOfCoinExchangeFromDiamondTimes, 0);
    EXPECT_EQ(stats.Daily.NumOfCoinExchangeFromDiamondTimes, 0);
    EXPECT_EQ(stats.Daily.GetValueOfKey("qb_x"), "");
}

TEST(AccountRecords, ACardTellsOfAnotherPlayer) {
    ZUserVCard card("u1", *JsonOf(R"({"GameData": {"Name": "s1:Ann", "Level": "7", "AvatarID": 2, "Frame": 1,
                                               "Guild": {"Name": "Wicks", "Role": "admin"}}})"));
    EXPECT_EQ(std::tie(card.Name, card.Level, card.GuildName), std::tuple("Ann", 7, "Wicks"));
    EXPECT_EQ(card.AvatarInfo()->_Index, 2);
    // Guild fields that are missing go back to their defaults, and text under AvatarID is passed
    // over without an error. Text under Avatar is reported.
    EXPECT_FALSE(card.LoadJSON(*JsonOf(R"({"GameData": {"AvatarID": "ava_h1"}})")));
    EXPECT_EQ(std::tie(card.GuildName, card.GuildRole), std::tuple("", "junior"));
    EXPECT_EQ(card.AvatarInfo()->_Index + card.FrameInfo()->_Index, 0);
    EXPECT_TRUE(card.LoadJSON(*JsonOf(R"({"GameData": {"Avatar": "ava_h1"}})")));
}

TEST(AccountRecords, TheLetterToSupportKeepsItsFieldsApart) {
    HubSlots::Instance()->accountID = [] { return "u7"; };
    ZCustomerServices support;
    // No address has been loaded yet, so this opens nothing; the recorder holds a single letter at
    // the end.
    support.OpenEmailSupport();
    support.LoadData(*JsonOf(R"({"d": "{\"CustomerServices\": {\"email\": \"help@vorn.example\", )"
                             R"(\"title\": \"Help%21 &bcc=x\", \"body\": \"I am {0} + {1}\"}}"})"));
    // Lacks a title and a body, so it must not replace the complete entry loaded before it.
    support.LoadData(*JsonOf(R"({"d": "{\"CustomerServices\": {\"email\": \"half@vorn.example\"}}"})"));
    support.OpenEmailSupport();
    // {0} becomes the account ID, while {1} has no value and stays as text. Writing & as %26 keeps
    // the rest of the title inside the subject, and the %21 of the title is not escaped a second
    // time.
    EXPECT_THAT(engine::DeviceRecorder::Instance()->opened,
                ElementsAre("mailto:help@vorn.example?subject=Help%21%20%26bcc=x"
                            "&body=I%20am%20u7%20%2B%20%7B1%7D"));
}

}  // namespace
