/*
 * Checks which hits the game reports, with which fields, and when they leave. A report puts a hit
 * into a queue, the handler sends from it as frames pass, and the tracker on the handler's object
 * keeps what was sent. Hits still waiting at a pause are stored in a file and taken up again at
 * the next start. Each test begins with fresh singletons and the same logged-in player, and a
 * second Start within a test plays the part of a restart.
 */
#include "core/Inflate.h"
#include "core/crypto/ZCrypto.h"
#include "data/CUserCache.Account.h"
#include "engine/Frame.h"
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "model/heroes/ZCharacter.h"
#include "model/shop/PurchaseRows.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZNotification.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "session/ZServerManager.h"
#include "support/Documents.h"
#include "support/TestLog.h"

namespace {

using namespace engine;
using namespace CAnalyticTrackingMethod;
using testing::ElementsAre;

class Analytics : public testing::Test {
protected:
    Analytics() { Start(); }

    static void Start() {
        Frame::Reset();
        DropAllSingletons();
        // The handler must exist before the log-in, and the old singletons must be gone before the
        // handler. Files are not touched here, which is why stored hits can survive a Start.
        CAnalyticReportHandler::Instance();
        LogInWith(
            R"({"Name": "s1:Lan", "Level": 7, "VIP": {"_VIP": 3}, "_Stat": {"_sum": {"loginDay": 6}, "_daily": {"shop_exchangeGold": 1}}})");
        Frame::Advance(0);
    }

    // The list belongs to the present handler's object. A reference to it must not be kept across
    // Start, which drops that handler.
    static std::vector<Hit>& Hits() {
        return CAnalyticReportHandler::Instance()->Owner()->Get<Tracker>()->hits;
    }

    // The events that leave in so many rounds of ten seconds.
    static std::vector<std::string> Sent(int rounds) {
        // Earlier hits are cleared first, so a test sees just what leaves in these rounds. Forty
        // frames of a quarter second make the ten seconds of one round.
        Hits().clear();
        for (int frame = 0; frame < rounds * 40; ++frame) Frame::Advance(0.25f);
        std::vector<std::string> lines;
        for (const Hit& hit : Hits()) {
            const auto* event = std::get_if<EventHit>(&hit);
            lines.push_back(
                event ? Format("{0}/{1}/{2}/{3}", event->category, event->action, event->label, event->value)
                      : "no event");
        }
        return lines;
    }

    static std::filesystem::path Store() { return GameFolders().persistent / "GAData.txt"; }
};

TEST_F(Analytics, HearOfAHerosNewLevelOnceAndNeverOfAnOpponents) {
    constexpr char Owned[] = R"({"ListHero": [{"_ID": "h2", "Level": 10}]})";
    constexpr char Risen[] = R"({"LiteListHero": [{"_ID": "h2", "Level": 12}]})";
    // The opponent rises from 10 to 12 as well, but no hit may come of it.
    OpponentWith(Owned)->UpdateProfile(*JsonOf(Risen));
    // The first document makes level 10 known without a report, the second brings the rise, and
    // the third repeats it and must add nothing.
    for (const char* document : {Owned, Risen, Risen}) Receive(document);
    EXPECT_THAT(Sent(3), ElementsAre(testing::ContainsRegex("/LevelUp/0*12/")));
}

TEST_F(Analytics, HearOfEachAccountLevelSinceTheLastReport) {
    CUserCache::SetCurUserLevel(3);
    ZNotification().ParseJSON(*JsonOf(R"({"_AccLevelUp": [4, 5]})"));
    // Level 3 was reported last, so 4, 5 and 6 follow, newest first. There are five rounds for
    // four hits, which shows that no other one waits.
    EXPECT_THAT(Sent(5),
                ElementsAre("Progression_Account/LevelUp_V2/006/1", "Progression_Account/LevelUp_V2/005/1",
                            "Progression_Account/LevelUp_V2/004/1", "Progression_Account/LevelUp/006/1"));
}

TEST_F(Analytics, TheNewestHitLeavesFirstAndOneInTenSeconds) {
    SendEnergyInRechargeNormallyAnalyticReport(5);
    SendCoinInSellItemAnalyticReport("itm_11", 3, 40);
    SendProgressionAccountAnalyticReport(42);
    // Three hits wait and one round passes, so just the last one made is sent. The others follow
    // in reverse order.
    EXPECT_THAT(Sent(1), ElementsAre("Progression_Account/LevelUp/042/1"));
    const EventHit levelUp = std::get<EventHit>(Hits()[0]);
    // The whole map is compared, so a dimension too many fails as well. Numbers are padded with
    // zeros: 42 becomes "042" and VIP 3 becomes "03".
    EXPECT_EQ(levelUp.dimensions,
              (std::map<int, std::string>{
                  {3, "042"}, {4, "Lan"}, {5, "03"}, {16, "_" + ZServerManager::GAMENAME}}));
    EXPECT_EQ(levelUp.metrics.at(8), "6");
    // The value is the price of all pieces, 3 times 40.
    EXPECT_THAT(Sent(3), ElementsAre("Currency_Coin_In/SellItem/itm_11|3/120",
                                     "Currency_Energy_In/RechargeNormally//5"));
}

TEST_F(Analytics, UnsentHitsSurviveARestartWithOnePlayTime) {
    CAnalyticReportHandler::Instance()->DoLogin = CAnalyticReportHandler::Instance()->DoStartPlayTime = true;
    SendGameModeCastleAttackAnalyticReport("22008");
    // Three quarters of a second pass, and the middle one falls into the pause. The play time is
    // therefore 500 milliseconds, and the two pauses must not make two hits of it.
    for (const bool pauses : {true, false, true}) {
        Frame::Advance(0.25f);
        Frame::Pause(pauses);
    }
    Start();
    // The file is removed once it is read, or the same hits would be sent again after the next
    // start.
    EXPECT_FALSE(std::filesystem::exists(Store()));
    EXPECT_THAT(Sent(3), ElementsAre(testing::MatchesRegex("Account/PlayTime/.*/500"),
                                     "GameMode_Castle/Attack/22008/1"));
    EXPECT_EQ(std::get<EventHit>(Hits()[1]).dimensions.at(3), "007");
}

TEST_F(Analytics, ADamagedStoreCostsOnlyWhatIsDamaged) {
    WriteFile(Store(), "not even Base64");
    Start();
    EXPECT_FALSE(std::filesystem::exists(Store()));

    ExpectError("Parsing error");
    // Three entries are damaged: a value that is no number, an entry that is no object and one of
    // an unknown kind. The event and the item between and after them must still be sent.
    const std::string entries =
        R"([{"LogEvent": 0, "EventValue": "many"}, 7, {"LogNothing": 0}, {"LogEvent": 0, "EventAction": "Sound"}, {"LogItem": 0, "Price": 1.5}])";
    // The store is written the way the game expects it, compressed and then turned into Base64.
    WriteFile(Store(), ZCore::ZCrypto::Base64(ZCore::ZCrypto::Bytes(ZCore::Deflate(entries))));
    Start();
    // An event without a value gets -1, and its missing texts stay empty.
    EXPECT_THAT(Sent(1), ElementsAre("/Sound//-1", "no event"));
    EXPECT_EQ(std::get<ItemHit>(Hits()[1]), (ItemHit{.price = 1.5}));
}

TEST_F(Analytics, ExchangesAreReportedOnceTheirDayIsOver) {
    // The player's loginDay is 6 too, so the day of these exchanges is not over and nothing is
    // sent.
    CUserCache::SetCoinExchangeFromDiamondDay(6);
    CUserCache::SetCoinExchangeFromDiamondCummulativeTime(2);
    CUserCache::SetCoinExchangeFromDiamondCoin(3000);
    CUserCache::SetDiamondExchangeToCoinDiamond(60);
    EXPECT_THAT(Sent(1), ElementsAre());
    // With day 5 the exchanges belong to a day that has passed. They are reported, and the stored
    // day falls back to -1 so that they are not reported again.
    CUserCache::SetCoinExchangeFromDiamondDay(5);
    EXPECT_THAT(Sent(3), ElementsAre("Currency_Diamond_Out/ExchangeToCoin/3/60",
                                     "Currency_Coin_In/ExchangeFromDiamond/3/3000"));
    EXPECT_EQ(CUserCache::GetCoinExchangeFromDiamondDay(), -1);
}

TEST_F(Analytics, PurchasesAreFiledByCurrencyAndNote) {
    ExpectError("Invalid tracking note");
    // A note of two parts is filed by its second and a note of three by its first. Gold and
    // assault gold have a category of their own, while energy goes out with an empty one. The last
    // two rows, a note that does not fit and the currency "null", send nothing.
    const std::tuple<const char*, const char*, std::vector<std::string>> cases[] = {
        {"Gold", "Hero|soul_h01", {"Currency_Coin_Out/PurchaseItem/soul_h01/9"}},
        {"AGold", "A|B|C", {"Currency_Assault_Out/PurchaseItem/A/9", "/PurchaseItem/A/9"}},
        {"Energy", "Pack", {"/PurchaseItem/Pack/9"}},
        {"Diamond", "Pack|x", {}},
        {"null", "Pack", {}},
    };
    for (const auto& [currency, note, hits] : cases) {
        ZShopItemInfo offer;
        offer.Currency = currency;
        offer.TrackingNote = note;
        // Both reports are made for each offer, and each decides by the currency whether it
        // applies. For assault gold both do, hence two hits in that row.
        SendCurrencyOutPurchaseItemAnalyticReport(offer, 9);
        SendACGOutPurchaseItemAnalyticReport(offer, 9);
        EXPECT_EQ(Sent(3), hits) << currency;
    }
}

TEST_F(Analytics, EventsCarryTheirFields) {
    // The lambdas capture nothing, so they fit a plain function pointer. The subject is what the
    // hit carries in dimension 4.
    const struct {
        void (*report)();
        const char* hit;  // a pattern
        const char* subject;
    } cases[] = {
        {[] { SendCoinOutUpgradeAnalyticReport("Wall", 2, 500); },
         "Currency_Coin_Out/Upgrade/Assault Wall_2/500", ""},
        {[] { SendProgressionAccountVIPAnalyticReport(3); }, "Progression_Account/VIPUp/03/1", "Lan"},
        {[] { SendProgressionCharGradeUpAnalyticReport(ZCharacter("h1", 12, 2, 3, 4)); },
         "Hero_h1_.+/GradeUp/4/1", "h1"},
        {[] { SendEventBankChestAnalyticReport("bank", "1"); }, "Event_BankChest/bank/1/1", "bank"},
        {[] { SendCurrencyInGetEventAnalyticReport("Sorry", {}, "Diamond", 20); },
         "Currency_Diamond_In/GetEventBonus/AdminGift/20", "Sorry"},
        {[] {
             SendDiamondInPurchaseIAPAnalyticReport({"pouch", "pouch", "40001"});
         },
         "Currency_Diamond_In/PurchaseIAP/vorn.pouch/100", "vorn.pouch"},
    };
    for (const auto& [report, hit, subject] : cases) {
        report();
        ASSERT_THAT(Sent(1), ElementsAre(testing::MatchesRegex(hit)));
        // The brackets give an empty text where the dimension is missing, so an empty subject also
        // stands for none.
        EXPECT_EQ(std::get<EventHit>(Hits()[0]).dimensions[4], subject) << hit;
    }
}

}  // namespace
