/*
 * Feeds event configurations and profile answers to the managers of an offline account and checks
 * what they derive from them. The event tests pass JSON through the handler for online answers,
 * then move the clock or the profile to see which events are open and which task rows, sales and
 * overrides follow. The quest tests fill the data tables first and then receive a profile, because
 * that is when quests are counted and promotions chosen.
 */
#include "data/CLanguageManager.h"
#include "features/ZEventManager.Events.h"
#include "features/ZPopupManager.h"
#include "features/ZQuestManager.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/shop/PurchaseRows.h"
#include "model/shop/ZShopItemInfo.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/connection/ZResponse.h"
#include "support/OfflineAccount.h"
#include "support/Tables.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

using testing::ElementsAre;

class Events : public OfflineAccount {
protected:
    // OPEN stands for the window from now until a second later.
    void Load(std::string_view text) {
        // The replacement has no braces of its own, so OPEN must stand inside an object, followed
        // by a comma if more fields come.
        const std::string open = R"("mode": "normal", "time": ["1700000000000-1700000001000"])";
        ZClientV2::ZResponse response;
        response.Data = engine::Share(engine::JsonObject{{"d", engine::Replace(text, "OPEN", open)}});
        events.OnGetOnlineConfigComplete(response);
    }
    void Announce(const std::string& logic) {
        Load(R"({"EventAnnouncement": [{OPEN, "logic": )" + logic + "}]}");
    }

    ZEventManager events;
};

TEST_F(Events, AWindowIncludesBothItsEnds) {
    Announce("{}");
    const auto event = events.ListEvent().at(0);
    // One millisecond before the window the event is neither available nor expired; at 0 and at
    // 1000 it is available, and at 1001 it has expired.
    for (const int64_t passed : {-1, 0, 1000, 1001}) {
        SetTime(Now + passed);
        EXPECT_EQ(event->IsAvailable(), passed == 0 || passed == 1000) << passed;
        EXPECT_EQ(event->IsExpired(), passed == 1001) << passed;
    }
}

TEST_F(Events, AFaultyOneCostsOnlyItselfAndAFaultyAnswerNothing) {
    ExpectError("[EVENT_CONFIG] time");
    std::vector<bool> heard;
    events.EventComplete.Add(this, [&](bool isLoaded) { heard.push_back(isLoaded); });
    // The entries mix a number, objects with missing fields, an unreadable time and an unknown
    // switch type. The good ones beside them still get through, such as the investment "fund" and
    // the main menu's URL.
    Load(R"({"FacebookURL": "page", "EventAnnouncement": [7, {OPEN}, {"mode": "daily", "logic": {}},
            {"mode": "yearly", "time": ["0-1"], "logic": {}}, {"mode": "normal", "time": ["1-2-3", "a-b"], "logic": {}}],
        "EventBankChest": [{OPEN}],
        "MainMenuSwitch": [{"Type": "Other"}, {"Type": "Investment", "ID": "fund"}, {"Type": "MainMenu", "MainMenuURL": "u"}]})");
    // Neither text that is no object nor a refusal replaces the events of the first load. Three
    // answers come in, but listeners hear only two results: true for the first and a single false
    // for these two.
    Load("[no object");
    ZClientV2::ZResponse refusal;
    refusal.Error = 500;
    events.OnGetOnlineConfigComplete(refusal);
    EXPECT_THAT(heard, ElementsAre(true, false));
    EXPECT_EQ(std::pair(events.ListEvent().size(), events.GetListAvailableEvent().size()),
              std::pair(3ul, 1ul));
    EXPECT_EQ(events.ListEventSwitch().size(), 2u);
    EXPECT_EQ(events.MainEventURL(), "u");
    EXPECT_TRUE(events.GetInvestByID("fund"));

    // An empty object is a valid configuration, unlike the two answers before, so it clears the
    // events and the main URL. FacebookURL keeps its last value because the answer doesn't name
    // it.
    Load("{}");
    EXPECT_TRUE(events.ListEvent().empty() && !events.MainEventURL());
    EXPECT_EQ(events.FacebookURL, "page");
}

TEST_F(Events, AConditionThatComesTrueAsksForANewLoadAndStaysTrue) {
    const char* configuration = R"({"EventAnnouncement": [{OPEN, "filter": "level >= 6", "logic": {}}]})";
    Load(configuration);
    EXPECT_FALSE(events.IsNeedUpdate() || events.ListEvent()[0]->IsAvailable());
    // Reaching the level sets the request for a new load, and the load that follows is what makes
    // the event available.
    Receive(R"({"Level": 6})");
    EXPECT_TRUE(events.IsNeedUpdate());
    Load(configuration);
    // Falling back below the level after that load neither closes the event nor asks for another
    // one.
    Receive(R"({"Level": 1})");
    EXPECT_FALSE(events.IsNeedUpdate());
    EXPECT_TRUE(events.ListEvent()[0]->IsAvailable());
}

TEST_F(Events, ThePopupSpeaksThePlayersLanguageUnlessHidden) {
    const std::string display =
        R"("logic": {"reward": {"r2-9": 5, "r1-1": {}}}, "id": "race", "display": {"id": "e",
        "popup": {"taskID": "a,b", "info": {"def": {"title": "Fair"}, "vi": {"title": "Hội"}}}}})";
    // Both events have the same logic and display. Only the second is hidden, with the flag given
    // as text and not as a boolean.
    Load(R"({"EventLeaderboard": [{OPEN, )" + display + R"(, {OPEN, "hidden": "true", )" + display + "]}");
    const auto& shown = static_cast<const ZEventManager::ZEventLeaderboard&>(*events.ListEvent().at(0));
    // The language is switched before each lookup, on the same event object, so the title is
    // chosen at the time of the call. CN has no entry of its own and gets the one under "def".
    const auto titleIn = [&](VORN::ELanguage language) {
        CLanguageManager::LoadLanguage(language);
        return engine::Get<std::string>(*shown.GetLocalizedDisplayDataPopup(), "title");
    };
    EXPECT_EQ(titleIn(VORN::ELanguage::VI), "Hội");
    EXPECT_EQ(titleIn(VORN::ELanguage::CN), "Fair");
    EXPECT_THAT(shown.EventPopupTaskIDs, ElementsAre("a", "b"));
    EXPECT_EQ(shown.LeaderboardID, "race");
    // The rewards come out ordered by key, not as written. The 5 is no reward object, so its key
    // stays with a null value.
    EXPECT_THAT(shown.Reward, ElementsAre(testing::Pair("r2-9", nullptr), testing::Key("r1-1")));
    // Hiding takes away the display ID and the popup, but the event stays listed and available.
    const auto hidden = events.ListEvent().at(1);
    EXPECT_TRUE(hidden->IsAvailable() && hidden->DisplayID.empty() &&
                !hidden->GetLocalizedDisplayDataPopup());
}

TEST_F(Events, TheyMakeRowsForThePlayersTasks) {
    // The profile has to name "feat" and "pack" before the events are loaded. The task "other",
    // which it doesn't name, and the one with a null ID get no row, while the bank chest gets one
    // under its display ID.
    Receive(R"({"ListEvTask": [{"_ID": "feat"}], "ListEvPromo": [{"_ID": "pack"}]})");
    Load(
        R"({"EventAchievement": [{OPEN, "place": "PopupDaily", "logic": {"tasks": [{"id": "other"}, {"id": null},
            {"id": "feat", "action": "login", "target": "null", "isShowed": 1, "reward": {"Gold": 5},
             "rewardVIP": {"2": {"display": {"SignInVIP": 2, "SignInMultiply": 3}}, "4": {"display": {"SignInVIP": 4}}}}]}}],
        "EventPromotionPack": [{OPEN, "logic": {"packs": [{"id": "pack", "Price": {"Diamond": 9}, "MaxServerPurchases": 50}]}}],
        "EventBankChest": [{OPEN, "display": {"id": "bank", "popup": {"taskID": "x"}},
            "logic": {"DayBegin": "20", "ChestLevel": [{}, {"ChestLevel": 7}, {"Day": [{}]}]}}]})");
    ASSERT_THAT(events.ListTaskID(), ElementsAre("feat", "pack", "bank"));
    // The target is the text "null" and no limit is given; the row then has a Turn of 1 and a
    // Limit of -1.
    const ZTaskInfo& feat = *events.GetTaskInfo("feat");
    EXPECT_EQ(std::tuple(feat.Type, feat.Place, feat.Action, feat.Turn, feat.Limit),
              std::tuple("event", "PopupDaily", "login", 1, -1));
    // The VIP entries add up field by field: level 2 gives 2 and 3, then level 4 replaces only
    // SignInVIP, which leaves 4 and 3.
    EXPECT_EQ(std::pair(feat.SignInVIP, feat.SignInMultiply), std::pair(4, 3));
    EXPECT_TRUE(feat.IsShowed && feat.RawReward && !feat.IsTimeConditionTask());
    const ZTaskInfo& pack = *events.GetTaskInfo("pack");
    EXPECT_TRUE(!pack.IsShowed && pack.Price && pack.MaxServerPurchases == 50);
    const auto& chests = events.GetTaskInfo("bank")->BankChestList;
    // A chest without a level of its own takes its position in the list, so the three get 0, 7 and
    // 2.
    EXPECT_EQ(std::tuple(chests.at(0).ChestLevel, chests.at(1).ChestLevel, chests.at(2).ChestLevel),
              std::tuple(0, 7, 2));
    // The empty day entry falls on DayBegin, which is given as the text "20".
    EXPECT_THAT(chests[2].DayCheckList, ElementsAre(20));
    // The popup named the task "x", but for a bank chest the ID of its own row takes that place.
    EXPECT_THAT(events.ListEvent().back()->EventPopupTaskIDs, ElementsAre("bank"));
}

TEST_F(Events, TheLaterSaleHoldsWhileItIsOpen) {
    // Both announcements are open at once, and the key "#vip" reaches item 1401 without naming its
    // ID.
    Load(R"({"EventAnnouncement": [
        {OPEN, "logic": {"override": {"ShopItem.#vip": {"Price": 7}}, "multiplier": {"ShopItem.#vip": {"Price": 0.5}}}},
        {OPEN, "logic": {"override": {"ShopItem.#vip": {"Price": 9}, "RewardInfo.1001": {"Gold": 30, "AGold": 1}},
                         "multiplier": {"RewardInfo.1001": {"Gold": 2}}}}]})");
    const auto item = Data().GetShopItemByID("1401");
    const auto reward = Data().GetRewardInfo(1001);
    events.UpdateEventAnnouncementForShopItem(item);
    events.UpdateEventAnnouncementForReward(reward, false);
    // Each value is settled separately. The price of 9 from the later announcement replaces 7,
    // while the multiplier of 0.5 remains because the later one gives none for the item.
    EXPECT_EQ(std::pair(item->SaleOffValue, item->SaleOffMulti), std::pair(9, 0.5f));
    // The bonus is kept beside the reward: BonusValue becomes 30 while Gold itself stays 0.
    EXPECT_EQ(std::tuple(reward->BonusValue, reward->BonusMulti, reward->Gold), std::tuple(30, 2.f, 0));
    EXPECT_TRUE(events.CheckShopSale("vip"));
    EXPECT_FALSE(events.CheckShopSale("normal"));

    // The item keeps its sale until it is updated again, so the update has to be repeated once the
    // window is over. A value of -1 in both fields stands for no sale.
    SetTime(Now + 1001);
    events.UpdateEventAnnouncementForShopItem(item);
    EXPECT_EQ(std::pair(item->SaleOffValue, item->SaleOffMulti), std::pair(-1, -1.f));
    EXPECT_FALSE(events.CheckShopSale("vip"));
}

TEST_F(Events, AnOverrideReplacesARowOnceAndOnlyWhileItIsOpen) {
    const std::string logic = R"({"override": {"ShopItem.1001": {"Price": 5, "SubRewardID": "1002|77777"},
        "RewardInfo.1002": {"Gold": 80, "ListItem": "100%itm_11"}}})";
    Announce(logic);
    const auto item = Data().GetShopItemByID("1001");
    const auto reward = Data().GetRewardInfo(1002);
    // Reads the rows anew at each call. This shows that an update changes the row objects in
    // place, as the two pointers are fetched only once.
    const auto state = [&] {
        return std::tuple(item->Price, reward->Gold, reward->CountByItemNumber("itm_11"));
    };
    const auto pristine = state();
    // Updating the item also updates reward 1002, which its new SubRewardID names. The second call
    // must change nothing more, so "itm_11" is counted once and not twice.
    events.UpdateEventAnnouncementForShopItem(item);
    events.UpdateEventAnnouncementForShopItem(item);
    EXPECT_EQ(state(), std::tuple(5, 80, 1));
    // The first update after the window's end puts back the values from before the override, in
    // the item and in its reward.
    SetTime(Now + 1001);
    events.UpdateEventAnnouncementForShopItem(item);
    EXPECT_EQ(state(), pristine);

    // Loading no events leaves the table's row alone, but loading an override makes the table hand
    // out another object for 1001, even with the clock past the window. A row pointer should
    // therefore be fetched again after a load.
    Load("{}");
    EXPECT_EQ(Data().GetShopItemByID("1001"), item);
    Announce(logic);
    EXPECT_NE(Data().GetShopItemByID("1001"), item);
}

class Quests : public OfflineAccount {
protected:
    // "ID:status:reward" of each.
    std::vector<std::string> Subscriptions() {
        std::vector<std::string> found;
        for (const auto& task : profile.ListTask()) {
            const ZTaskInfo& row = *task->Info();
            if (!task->IsSubscriptionQuest) continue;
            found.push_back(row.SubscriptionID + ":" + task->Status + ":" + row.SubscriptionReward);
        }
        return found;
    }

    ZQuestManager& quests = *ZQuestManager::Instance();
};

TEST_F(Quests, EachSubscriptionHasOneAndARunningOneHidesTheNextOffer) {
    // No subscription runs yet, so each row yields a quest, even "c", which isn't showed. Day 3 of
    // "a" holds the text "null", and the reward given is that of Day 2.
    Data().ListSubscription.Fill(*JsonOf(R"([
        {"SubscriptionID": "a", "IsShowed": 1, "TotalDay": 3, "Day 1": 1, "Day 2": 2, "Day 3": "null"},
        {"SubscriptionID": "b", "IsShowed": 1}, {"SubscriptionID": "c", "IsShowed": 0}])"));
    Receive("{}");
    EXPECT_THAT(Subscriptions(), ElementsAre("a:doing:2", "b:doing:", "c:doing:"));
    EXPECT_FALSE(quests.HasSubActive);

    // With "c" running, the first field, 9, becomes its reward. The offer for "a", the first in
    // the list, disappears while "b" stays.
    profile.Subscription()["c"] = "9|0|12";
    Receive("{}");
    EXPECT_THAT(Subscriptions(), ElementsAre("b:doing:", "c:doing:9"));
    EXPECT_TRUE(quests.HasSubActive);
    // The middle field going from 0 to 4 leaves one quest to collect, which is reported as
    // "daily".
    profile.Subscription()["c"] = "9|4|12";
    Receive("{}");
    EXPECT_EQ(quests.NumTaskCanCollect, 1);
    EXPECT_THAT(quests.TaskDoneType, ElementsAre("daily"));
}

TEST_F(Quests, OnlyWhatCanBeCollectedNowIsCounted) {
    Data().GetTaskByID("m1003")->IsShowed = false;
    // The meal d3 is not served at this hour.
    Receive(R"({"ListTask": [{"_ID": "a101", "Status": "done"}, {"_ID": "m1001", "Status": "done"},
        {"_ID": "a102", "Status": "done"}, {"_ID": "m1002", "Status": "reward"}, {"_ID": "m1003", "Status": "done"},
        {"_ID": "d1", "Status": "doing"}, {"_ID": "d3", "Status": "done"}, {"_ID": "unknown", "Status": "done"}]})");
    // Counted are a101, a102 and m1001. The hidden m1003, the collected m1002, the unfinished d1,
    // the meal and the unknown ID drop out, and each type is named once however many of its tasks
    // are done.
    EXPECT_EQ(quests.NumTaskCanCollect, 3);
    EXPECT_THAT(quests.TaskDoneType, ElementsAre("achievement", "main"));
}

TEST_F(Quests, PromotionsWaitByPriorityUntilTheirTasksAreCollected) {
    Data().ListPopupInfo.Fill(*JsonOf(R"([{"PopupInfoID": "m1001", "Avatar": "plain"},
        {"PopupInfoID": "m1002", "Avatar": "urgent", "Priority": 1}])"));
    // The table has no popup "m1003", so that task is done but has no promotion to offer.
    for (const char* task : {"m1001", "m1002", "m1003"}) Data().GetTaskByID(task)->PopupInfoID = task;
    const ZPopupManager& popups = *ZPopupManager::Instance();
    // This avatar stands in when there is no promotion.
    EXPECT_EQ(popups.GetAvatarPopup(), "Logo_01");
    Receive(R"({"ListTask": [{"_ID": "m1001", "Status": "done"}, {"_ID": "m1002", "Status": "doing"},
        {"_ID": "m1003", "Status": "done"}]})");
    // The popup of m1002 wins by its priority of 1 although it comes second in the table and its
    // task is still being done. Once that task is collected, the plain one takes its turn.
    EXPECT_EQ(std::tuple(popups.GetAvatarPopup(), popups.CheckAvailableShow()), std::tuple("urgent", false));
    Receive(R"({"ListTask": [{"_ID": "m1002", "Status": "reward"}]})");
    EXPECT_EQ(std::tuple(popups.GetAvatarPopup(), popups.CheckAvailableShow()), std::tuple("plain", true));
}

}  // namespace
