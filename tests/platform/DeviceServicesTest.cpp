/*
 * Plays the game against a recorded device and a simulated server, and checks payments, reminders,
 * web pages, videos and screen recording. A payment goes from the shop to the device, the device's
 * answer comes back as a scene message, and the order is then sent to the server until it is
 * settled. The device recorder is shared and keeps its calls until they are taken, so the tests
 * empty it before they count.
 */
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "engine/device/RewardedVideo.h"
#include "engine/scene/Scene.h"
#include "model/profile/ProfileRecords.h"
#include "model/shop/PurchaseRows.h"
#include "platform/CAdsManager.h"
#include "platform/CClipshareManager.h"
#include "platform/ZWebViewHelper.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportHandler.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "platform/publisher/CIAPManager.h"
#include "session/OnlineActionTypes.h"
#include "session/OnlineFixture.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "tables/CDataManager.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using Arguments = std::vector<DeviceArgument>;

// The arguments of each call of this method since the last question.
std::vector<Arguments> TakeCalls(std::string_view method) {
    std::vector<Arguments> found;
    // The exchange empties the record of every method, not just the one asked for. Whoever needs
    // the calls of two methods from the same moment cannot ask twice.
    for (const auto& call : std::exchange(DeviceRecorder::Instance()->calls, {})) {
        if (call.method == method) found.push_back(call.arguments);
    }
    return found;
}

class Platform : public OnlineFixture {
protected:
    Platform() {
        CAnalyticReportHandler::Instance();
        ZServerManager::Instance()->InitSDK();
        world.isPlayMoney = true;
    }

    // The player pays at the publisher's, whose answer is this.
    void Pay(const std::string& order) {
        // The offer must be set before the payment starts. The answer is delivered by the name of
        // the manager's scene object, as the device would do it, and the order text is passed on
        // unread.
        CIAPManager::SetStoreInfo(std::make_shared<ZStoreInfo>(ZStoreInfo{"pouch", "pouch", "40001"}));
        ZServerManager::Instance()->Payment("pouch");
        EXPECT_EQ(TakeCalls("Pay").size(), 1u);
        Scene::Send(ZServerManager::Instance()->Owner()->Name(), "onPaySuccessful", order);
    }

    // Time passes first, then a new log-in, and only then is the open payment resumed. Settle lets
    // the answers arrive before a test looks at the result.
    void ComeBack(double seconds) {
        player.clock.Pass(seconds);
        LogIn(player, "Lan");
        CIAPManager::Instance()->ResumePayment();
        Act(EOnlineAction::GameResume);
        player.Settle();
    }
};

TEST_F(Platform, AnOrderIsSentUntilItIsSettledAndPaysOnce) {
    ExpectError("has not arrived yet");
    ExpectError("delivered already");
    const int before = Profile().Diamond();
    // The purchase lies five seconds ahead of the server's clock. The first tries are therefore
    // answered with "has not arrived yet", and a later one succeeds.
    const std::string order = R"({"orderId": "A-17", "productId": "vorn.pouch", "purchaseTime": )" +
                              ToText(world.Now() + 5000) + "}";
    Pay(order);
    player.WaitUntil([&] { return Profile().Diamond() > before; }).Settle();
    EXPECT_THAT(player.Screen(), testing::EndsWith("RewardPopup"));
    const int after = Profile().Diamond();
    const auto& hits = CAnalyticReportManager::Instance()->Hits();
    ASSERT_FALSE(hits.empty());
    // The sale must be the last hit so far. The cast gives null for a hit of another kind, which
    // the assertion below catches.
    const auto* sold = dynamic_cast<const CItemHitReportData*>(hits.back().data.get());
    ASSERT_TRUE(sold);
    EXPECT_EQ(std::tuple(sold->TransID, sold->Name, sold->SKU, sold->Price),
              std::tuple("A-17", "vorn.pouch", "40001", 0.99));

    // As when the first answer was lost.
    const std::string screen = player.PressBack().Screen();
    // The same order is paid out once: the server calls it delivered already, the diamonds stay as
    // they were and no second popup opens.
    Pay(order);
    Act(EOnlineAction::GameResume);
    EXPECT_EQ(player.Settle().Screen(), screen);
    EXPECT_EQ(Profile().Diamond(), after);
    // The number of an order must not appear in the log.
    EXPECT_THAT(TestLog::Text(), testing::Not(testing::HasSubstr("A-17")));
}

TEST_F(Platform, AnOrderThatIsNeverSettledGoesToTheSupportAfterThirtyMoreTries) {
    ExpectError("has not arrived yet");
    // Twice the present time is far beyond what the test waits for, so the order never comes due.
    Pay(R"({"orderId": "A-18", "productId": "vorn.pouch", "purchaseTime": )" + ToText(world.Now() * 2) + "}");
    player.WaitFor("That did not work. Please write to our support.", 300).Settle();
    // One error for the first try and one for each of the thirty that follow.
    EXPECT_EQ(TestLog::Errors().size(), 31u);
}

// Another purchase in between does not cost him the first.
TEST_F(Platform, AnOrderThatIsSettledLateIsDeliveredAtALaterLogIn) {
    ExpectError("has not arrived yet");
    const int before = Profile().Diamond();
    const auto pay = [&](const char* id, int64_t seconds) {
        Pay(Format(R"({{"orderId": "{0}", "productId": "vorn.pouch", "purchaseTime": {1}}})", id,
                   world.Now() + seconds * 1000));
    };
    // Ten minutes ahead is longer than the 300 seconds waited below, so this order is given up for
    // now. The next one is due at once and shows what one pouch is worth.
    pay("A-19", 600);
    player.WaitFor("That did not work. Please write to our support.", 300).PressBack();
    pay("A-20", 0);
    player.WaitUntil([&] { return Profile().Diamond() > before; }).Settle().PressBack();
    const int each = Profile().Diamond() - before;

    const std::string screen = player.Screen();
    // A minute later the first order is still not due. It is asked for again, but the player is
    // not told a second time.
    ComeBack(60);
    EXPECT_EQ(player.Screen(), screen) << "he knows it already";
    // Now its time has passed, and the order is paid without a new purchase. The last return
    // proves that it is not paid again.
    ComeBack(600);
    EXPECT_EQ(Profile().Diamond(), before + 2 * each);
    ComeBack(60);
    EXPECT_EQ(Profile().Diamond(), before + 2 * each);
}

// He has paid, and the store may still find what it is for.
TEST_F(Platform, AnOrderThatIsRefusedIsAskedForAgainAtALaterLogIn) {
    ExpectError("names no product");
    Pay(R"({"orderId": "A-21"})");
    const std::string screen = player.WaitFor("The store has not named the product.").PressBack().Screen();
    // The first refusal has logged one error, and each return adds one more. That shows the order
    // is still kept and asked for.
    for (size_t times = 2; times <= 3; ++times) {
        ComeBack(60);
        EXPECT_EQ(TestLog::Errors().size(), times);
        EXPECT_EQ(player.Screen(), screen) << "he knows it already";
    }
}

TEST_F(Platform, WhatIsNoOrderNeverReachesTheServer) {
    // The text is no JSON object, so it is refused on the device and the player reads why.
    Pay(R"(1, "Store": "free")");
    player.WaitFor("Nothing can be bought on this device.");
}

TEST_F(Platform, RemindersAreLeftWithTheDevice) {
    // Ten hours into a day, an hour before the second meal.
    constexpr int64_t Hour = 3'600'000;
    // The division drops the time of day, and ten hours are added to midnight UTC. The reminders
    // then do not depend on when the test runs.
    player.clock.utc =
        FromUnixMilliseconds((ToUnixMilliseconds(player.clock.utc) / (24 * Hour) * 24 + 10) * Hour);
    const int64_t now = ToUnixMilliseconds(player.clock.utc);
    ZTimeManager::SyncOnlineTime(now);
    Receive(Format(R"({{"Energy": {{"Quantity": 55}}, "_CurrencyRefill": {{"LGTicket": {0}, "LDTicket": {1}}},
                       "Mine": {{"GoldLevel": 0, "ExpLevel": 0, "GemLevel": 0}}}})",
                   now + 90'500, now + Hour));
    // The name matches no method. The call is made to empty the record.
    TakeCalls("");
    Frame::Pause(true);
    // A second pause without a return in between must not leave the reminders twice, so there are
    // three and not six.
    Frame::Pause(true);
    const std::vector<Arguments> reminders = TakeCalls("ScheduleLocalNotification");
    ASSERT_EQ(reminders.size(), 3u);
    const std::string body = "A free draw is waiting for you.";
    // The delay is in whole seconds: 90500 milliseconds become 90.
    EXPECT_EQ(reminders[0], (Arguments{1, int64_t{90}, "Vorn", body, body, 1, 0, 1, "notify_icon_big",
                                       "notify_icon_small", 0, 0}));
    EXPECT_EQ(reminders[1][1], DeviceArgument(int64_t{3600}));
    EXPECT_EQ(reminders[2][1], DeviceArgument(int64_t{5 * 300}));

    Frame::Pause(false);
    // On return each of the five ids is cancelled, whether a reminder was left under it or not.
    EXPECT_THAT(TakeCalls("CancelAllLocalNotifications"),
                ElementsAre(Arguments{0}, Arguments{1}, Arguments{2}, Arguments{3}, Arguments{4}));
    CUserCache::SetGetNotification(0);
    Frame::Pause(true);
    EXPECT_THAT(TakeCalls("ScheduleLocalNotification"), ElementsAre());
}

TEST(WebView, OpensPagesOnlyOnceItIsReady) {
    ExpectError("ZWebViewHelper.Init must be call first");
    ZWebViewHelper::ShowWebViewPopup("https://example.org/early");
    ZWebViewHelper::Init();
    // An empty address is passed over, so the device sees one page in the end.
    ZWebViewHelper::ShowWebViewPopup("");
    ZWebViewHelper::ShowWebViewPopup("https://example.org/news");
    EXPECT_THAT(TakeCalls("ShowWebViewPopup"), ElementsAre(Arguments{"https://example.org/news"}));
}

TEST(Videos, AreLoadedAfterTheirWaitAndTellTheirReward) {
    CAdsManager& ads = *CAdsManager::Instance();
    RewardedVideo& advertiser = *RewardedVideo::Instance();
    double earned = 0;
    ads.SetAdRewardedAction({&ads, [&](const std::string&, double amount) { earned += amount; }});
    ads.RequestRewardBasedVideo("later", 0.5f);
    ads.RequestRewardBasedVideo("now", 0);
    // Nothing is loaded yet, so this call shows nothing. The count below stays at 1.
    ads.ShowRewardBasedVideo();
    // Four frames make one second, which is enough for the wait of half a second. The requests
    // follow their waits and not the order of the calls.
    for (int frame = 0; frame < 4; ++frame) Frame::Advance(0.25f);
    EXPECT_THAT(advertiser.requested, ElementsAre("now", "later"));
    advertiser.loaded = true;
    ads.ShowRewardBasedVideo();
    EXPECT_EQ(advertiser.shown, 1);
    // The action stays in place after the first reward, so two videos earn 3 + 3.
    for (int video = 0; video < 2; ++video) advertiser.OnRewarded.Raise("coins", 3);
    EXPECT_EQ(earned, 6);
}

TEST(Recording, StartsOnlyWhereItCanAndEndsTheLastOne) {
    ScreenRecorder& recorder = *ScreenRecorder::Instance();
    CClipshareManager::Instance()->StartRecording();
    // On a device that cannot record, neither call reaches the recorder.
    CClipshareManager::Instance()->StopRecording();
    recorder.isSupported = recorder.canRecord = true;
    CClipshareManager::Instance()->StartRecording();
    // A recording that still runs is stopped before the new one starts.
    CClipshareManager::Instance()->StartRecording();
    EXPECT_THAT(recorder.calls, ElementsAre("Start", "Stop", "Start"));
}

}  // namespace
