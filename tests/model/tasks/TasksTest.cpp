/*
 * Checks quests and their table rows, offers on sale, and the news that announces quests and
 * levels. The plain cases load one document and read the fields, and those tied to the time of day
 * set a clock by hand first. The last two run a whole Player and look at what appears on its
 * screen. The level cases also go through CUserCache, which keeps the user level outside the
 * notification.
 */
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "model/tasks/ZNotification.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "model/tasks/ZTaskInvestment.h"
#include "support/GameTime.h"
#include "support/Player.h"
#include "support/Tables.h"
#include "support/TestLog.h"

using testing::ElementsAre;

namespace {

TEST(Tasks, AWindowNeedsTwoNumbers) {
    // The first two numbers count and a third is ignored. One unreadable part spoils both ends, so
    // "5|x" gives -1 twice and not 5. A missing key leaves 0 and 0, unlike an empty text.
    const std::pair<const char*, std::pair<int64_t, int64_t>> cases[] = {
        {R"({"TimeConditon": "1|2|3"})", {1, 2}},
        {R"({"TimeConditon": "5|x"})", {-1, -1}},
        {R"({"TimeConditon": 5})", {-1, -1}},
        {R"({"TimeConditon": ""})", {-1, -1}},
        {"{}", {0, 0}},
    };
    for (const auto& [document, window] : cases) {
        const auto row = Loaded<ZTaskInfo>(document);
        EXPECT_EQ(std::pair(row.TimeConditionBegin, row.TimeConditionEnd), window) << document;
    }
}

TEST(Tasks, FreeEnergyIsListedAllDayAndDoneOnlyInItsWindow) {
    HandClock clock;
    const auto meal = Loaded<ZTask>(R"({"_ID": "d3", "Status": "done"})");
    const auto stray = Loaded<ZTask>(R"({"_ID": "gone", "Status": "done"})");
    // The hours lie before, in and after the meal's window. Its status is "done" throughout, so
    // the clock alone makes the difference.
    for (const int hour : {4, 6, 9}) {
        clock.utc = engine::ToTicks({2024, 5, 1, hour});
        EXPECT_EQ(meal.IsQuestDone(), hour == 6) << hour;
        EXPECT_TRUE(meal.IsDisplayQuest());
        EXPECT_FALSE(stray.IsQuestDone());
    }
    // An ID without a row still gets an Info object, marked as a dummy, so callers needn't test
    // for null.
    EXPECT_TRUE(stray.Info()->IsDummy);
}

TEST(Tasks, TheJournalSortsByIDWithSubscriptionsLast) {
    // The fifth task keeps its empty ID and sorts first. The first one has an empty ID too, but
    // its subscription flag sends it to the end.
    std::vector<ZTask> tasks(5);
    tasks[0].IsSubscriptionQuest = true;
    tasks[1]._ID = "B";
    tasks[2]._ID = "b";
    tasks[3]._ID = "a";
    std::ranges::sort(tasks, [](const ZTask& first, const ZTask& second) {
        // Compare returns a signed number, while the sort wants a yes or no for "comes before".
        return ZTask::CompareIDAlphabetTask::Compare(first, second) < 0;
    });
    std::vector<std::string> order;
    for (const ZTask& task : tasks) order.push_back(task.IsSubscriptionQuest ? "subscription" : task._ID);
    EXPECT_THAT(order, ElementsAre("", "a", "b", "B", "subscription"));
}

TEST(Tasks, AnEventsRowHasChestsAndTextsByLanguage) {
    auto row =
        Loaded<ZTaskInfo>(R"({"DayBegin": 3, "Tag": "null", "info": {"en": {"t": 1}, "def": {"t": 2}}})");
    EXPECT_EQ(row.Tag, "");
    EXPECT_FALSE(
        row.LoadBankChests(*JsonOf(R"([{"DayBegin": 9, "Day": [{"RewardDisplay": [{}, 1]}, 7, {}]}])")));
    // Days count from the row's DayBegin of 3, not from the chest's 9. The 7 isn't an object and
    // is skipped but still uses up day 4, which leaves 3 and 5.
    EXPECT_THAT(row.BankChestList.at(0).DayCheckList, ElementsAre(3, 5));
    EXPECT_EQ(row.BankChestList.at(0).RewardDisplayListByDay.at(0).size(), 1u);
    // English has its own entry, while Vietnamese has none here and falls back to "def".
    for (const auto& [language, text] : {std::pair{VORN::ELanguage::EN, 1}, {VORN::ELanguage::VI, 2}}) {
        CLanguageManager::LoadLanguage(language);
        EXPECT_EQ(engine::Get<int>(*row.GetLocalizedDisplayInfo(), "t"), text);
    }
}

TEST(Tasks, AnOfferIsOnSaleOnlyWithBothEndsOfItsWindow) {
    ZTaskInvestment offer("fund");
    EXPECT_FALSE(offer.LoadJSON(*JsonOf(R"({"count": -1, "beginTime": 0, "endTime": 9000000000000})")));
    EXPECT_TRUE(offer.IsAvailableTime() && !offer.IsBought());
    EXPECT_EQ(offer.Info()->TaskIDs.size(), 3u);
    // The same offer is loaded again without endTime. The old end isn't kept, so the window
    // closes, and a count of 0 marks the offer as completed where -1 meant not bought.
    EXPECT_FALSE(offer.LoadJSON(*JsonOf(R"({"count": 0, "beginTime": 0})")));
    EXPECT_TRUE(!offer.IsAvailableTime() && offer.IsCompleted());
}

TEST(Notifications, TheLastLevelLeftTellsTheNewOneOnce) {
    ZNotification news;
    news.ParseJSON(*JsonOf(R"({"_AccLevelUp": [4, 5], "_DailySignIn": false, "_QuestDone": 7})"));
    // The list holds levels that were left, so its last entry, 5, makes the new level 6.
    EXPECT_EQ(CUserCache::GetCurUserLevel(), 6);
    EXPECT_TRUE(news.DoDailyLogin);

    // Puts back a known level, so that the check at the end can tell whether the bad news changed
    // it. One more than 2147483647 doesn't fit an int, so that entry must be refused.
    CUserCache::SetCurUserLevel(1);
    news.Flush();
    ExpectError("_AccLevelUp: not a level");
    news.ParseJSON(*JsonOf(R"({"_AccLevelUp": [2147483647]})"));
    EXPECT_EQ(CUserCache::GetCurUserLevel(), 1);
}

TEST(Notifications, ANewLevelOpensItsPopupOutsideBattles) {
    Player player{Profile()};
    ZNotification().ParseJSON(*JsonOf(R"({"_AccLevelUp": [4]})"));
    // The popup is looked for after the game has run on for a while, not straight after the parse.
    EXPECT_EQ(player.Wait(1).Screen(), "MainMenuPanel+UpAccPopup");
}

TEST(Notifications, TasksOfTheTableAreAnnouncedWithinTheirWindows) {
    Player player("MainMenuScene");
    // Set before the news is parsed, because whether d3 is done depends on the hour.
    player.clock.utc = engine::ToTicks({2030, 5, 1, 3});
    ZNotification().ParseJSON(*JsonOf(R"({"_QuestDone": ["d3", "gone", "m1001"], "_QuestNew": ["m1002"]})"));
    player.Wait(0.5f);
    EXPECT_TRUE(player.Sees("Quest done: A Friend in the Reeds"));
    // The new quest's text is waited for separately, after the finished one has been seen.
    player.WaitFor("New quest: No Eels Today");
}

}  // namespace
