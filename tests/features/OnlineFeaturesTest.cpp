/*
 * Plays through features that depend on the server's clock, settings and notices, with a logged-in
 * player on the fixture's server. Tests change the server's side through `world`, then let the
 * client refresh or send an action, and read the result from the profile, the tables or the
 * managers. A change on the server reaches the client only with an answer, which is why many steps
 * send an action whose own result is ignored.
 */
#include "features/ZEventManager.Events.h"
#include "features/ZIAPManager.h"
#include "features/ZPopupManager.h"
#include "features/ZTournamentManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/leaderboards/ZLeaderboard.h"
#include "model/profile/ProfileRecords.h"
#include "model/shop/PurchaseRows.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "session/OnlineActionTypes.h"
#include "session/OnlineFixture.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "tables/CDataManager.h"

namespace {

using devserver::Hour;
using OnlineFeatures = OnlineFixture;

TEST_F(OnlineFeatures, AnEventOpensAndClosesWithTheServersClock) {
    const int64_t opening = world.Now() + Hour;
    world.ReplaceSetting(
        "EVENT_CONFIG",
        R"({"EventAnnouncement": [{"mode": "normal", "logic": {}, "display": {"id": "fair"}, "time": [")" +
            engine::Format("{0}-{1}", opening, opening + Hour) + "\"]}]}");
    ZEventManager& events = The<ZEventManager>();
    bool isLoaded = false;
    events.EventComplete.Add(this, [&](bool) { isLoaded = true; });
    // The notice tells the client that the configuration has changed; loading it sets the notice
    // back to 0.
    Profile().Notice().ConfigEvent = 1;
    events.Refresh(false, true);
    player.WaitUntil([&] { return isLoaded; });
    EXPECT_EQ(Profile().Notice().ConfigEvent, 0);
    const auto fair = events.ListEvent().at(0);
    ASSERT_EQ(fair->DisplayID, "fair");
    EXPECT_FALSE(fair->IsAvailable());

    // The window runs from one to two hours after the start. The first move leads to an hour and a
    // half, inside it, and the second to two and a half, past its end.
    world.MoveClock(Hour + Hour / 2);
    // Any answer would do here, as it carries the server's time to the client. The event object is
    // the one loaded before; only the clock has changed.
    Act(EOnlineAction::GuildGet);
    EXPECT_TRUE(fair->IsAvailable());
    world.MoveClock(Hour);
    Act(EOnlineAction::GuildGet);
    EXPECT_TRUE(!fair->IsAvailable() && fair->IsExpired());
}

TEST_F(OnlineFeatures, TheShippedEventsComeWithTheLogInAndTellTheTruth) {
    const ZEventManager& events = The<ZEventManager>();
    const auto& meals = events.ListEventAnnouncement().at(0)->TimeRange.ListTimeRange();
    size_t served = 0;
    for (const auto& task : CDataManager::Instance()->ListTaskInfo()) {
        if (task->Tag != "freeenergy") continue;
        // The windows are matched to the meal tasks by order. A task too many makes at() throw,
        // and a window too many fails the count below.
        const ZTimeConfig::TimeRange& window = meals.at(served++);
        // The remainder after whole days is the time of day in UTC: 1'700'000'000'000 leaves
        // 80'000'000 milliseconds, which is 22:13:20.
        EXPECT_EQ(engine::ToUnixMilliseconds(window.UTCFrom) % devserver::Day, task->TimeConditionBegin);
        EXPECT_EQ(engine::ToUnixMilliseconds(window.UTCTo) % devserver::Day, task->TimeConditionEnd);
    }
    EXPECT_EQ(served, meals.size());
    EXPECT_TRUE(events.MainEventURL());
    EXPECT_TRUE(events.GetInvestByID("fund") && CDataManager::Instance()->GetTaskInvestmentByID("fund"));
}

TEST_F(OnlineFeatures, TheCatalogueIsFetchedOnlyWhenItHasChanged) {
    const auto catalogue = [] { return CDataManager::Instance()->IAPInfo(); };
    // Holding the old catalogue keeps its address taken, so a different pointer later proves that
    // a new one was loaded.
    const std::shared_ptr<ZIAPInfo> first = catalogue();
    The<ZIAPManager>().Refresh(false, true);
    // Gives an unwanted fetch the time to finish before the pointers are compared.
    Act(EOnlineAction::GuildGet);
    EXPECT_EQ(catalogue(), first);
    Profile().Notice().ConfigIAP = 2;
    The<ZIAPManager>().Refresh(false, true);
    player.WaitUntil([&] { return catalogue() != first; });
    EXPECT_EQ(Profile().Notice().ConfigIAP, 0);
    EXPECT_FALSE(CDataManager::Instance()->GetListStoreInfoAvailable().empty());
}

TEST_F(OnlineFeatures, TheTournamentsOverviewIsAnswered) {
    const engine::SharedJson data =
        AnswerTo([](auto completion) { The<ZTournamentManager>().OnTournamentLoadGeneralInfo(completion); });
    ASSERT_TRUE(data);
    // A missing step on this path throws, so the test fails as well if the answer has another
    // shape.
    EXPECT_TRUE(data->at_pointer("/profile/m_Data/TourList").is_array());
}

TEST_F(OnlineFeatures, TheStrongestTeamsComeWithTheLogInAndAHeroEarnsARank) {
    ZLeaderboard& boards = Profile().Leaderboard();
    ASSERT_EQ(boards.ListTeamPower().size(), 10u);
    EXPECT_GT(boards.ListTeamPower().front()->Score, boards.ListTeamPower().back()->Score);
    // The log-in brings the ten best teams but no record of the player's own.
    EXPECT_FALSE(boards.TeamPower());

    // The hero is added straight to the server's account, without the client taking part.
    world.Change(ID(), [](devserver::Player& account) { account.AddCharacter("h2"); });
    ASSERT_TRUE(Act(EOnlineAction::GetLeaderboard,
                    {{"name", "hpow"}, {"pageNo", 1}, {"pageSize", 20}, {"meID", ID()}}));
    // Has to follow its request directly, since the account keeps only the last response. Pages
    // count from 0, so page 1 of 20 holds ranks 21 to 40.
    boards.LoadTeamPower(*ZAccount::Instance()->LastFlushActionResponse->ProfilePart("Leaderboard_hpow"));
    EXPECT_EQ(std::pair(boards.ListTeamPower().front()->Rank, boards.ListTeamPower().back()->Rank),
              std::pair(21, 40));
    // Behind all sixty rivals.
    const ZLeaderboard::Record& own = *boards.TeamPower();
    EXPECT_EQ(std::tuple(own._ID, own.Name, own.Rank, own.Score),
              std::tuple(ID(), Profile().Name(), 61, 391));

    EXPECT_TRUE(Act(EOnlineAction::GetLeaderboard, {{"name", "other"}, {"pageNo", 0}, {"pageSize", 20}}));
    // A board without entries replaces the earlier list with an empty one.
    boards.LoadTeamPower(*ZAccount::Instance()->LastFlushActionResponse->ProfilePart("Leaderboard_other"));
    EXPECT_TRUE(boards.ListTeamPower().empty());
}

TEST_F(OnlineFeatures, AGuildsBotsKeepTheirOnlineCardsAndItsFeedShowsNames) {
    // Loads a guild with two bots, of which only "gb_1" has a time of last activity.
    const auto loadBots = [](int64_t time) {
        const engine::Json dated{{"jid", "gb_1"}, {"data", engine::JsonObject{{"_lastActiveTime", time}}}};
        Profile().Guild().LoadJSON({{"m_MemberList", {dated, engine::JsonObject{{"jid", "gb_2"}}}}}, true);
    };
    ZVCardManager& cards = The<ZVCardManager>();
    loadBots(500);
    loadBots(900);
    // The card from the first load stays, so the later time of 900 is ignored.
    EXPECT_EQ(cards.GetExistedBotOnlineVCard("gb_1")->LastActiveTime, 500);
    // Without a given time one is made up: either online now or active within the last hour.
    const int64_t invented = cards.GetExistedBotOnlineVCard("gb_2")->LastActiveTime;
    EXPECT_TRUE(invented == ZUserOnlineVCard::OnlineNow ||
                invented > ZTimeManager::GetServerTimeNow() - Hour);

    // Only "u2" has a card, so its ID turns into "Bo" while "u3" stays an ID. The member's ID must
    // still be "u2" after the texts are replaced.
    cards.CacheUserVCards({std::make_shared<ZUserVCard>("u2", "Bo", 1, 0, 0)});
    ZGuildActivity::ActivityInfo entry;
    entry.LoadJSON2(*JsonOf(R"({"k": "WISH", "d": {"from": "u2", "to": "u3"}})"));
    entry.ReplaceTexts();
    EXPECT_EQ(std::tuple(entry.GetMemberID(), entry.Meta["from"], entry.Meta["to"]),
              std::tuple("u2", "Bo", "u3"));
}

TEST_F(OnlineFeatures, APromotionShowsUntilItsTimeIsOver) {
    CDataManager& data = *CDataManager::Instance();
    data.ListPopupInfo.Fill(
        *JsonOf(R"([{"PopupInfoID": "p", "PopupName": "Dialog1ButtonPopup", "Time": "2001-01-01 10:00"}])"));
    data.GetTaskByID("m1001")->PopupInfoID = "p";
    Receive(R"({"ListTask": [{"_ID": "m1001", "Status": "doing"}]})");
    ZPopupManager::Instance()->ShowAvailablePopup();
    EXPECT_FALSE(Ux().GetPopup("Dialog1ButtonPopup"));
    // Changes the row in the table itself; the time is checked at each attempt to show the popup,
    // so no reload is needed.
    data.GetPopupInfo("p")->Time = "2999-01-01 10:00";
    ZPopupManager::Instance()->ShowAvailablePopup();
    EXPECT_TRUE(Ux().GetPopup("Dialog1ButtonPopup"));
}

}  // namespace
