/*
 * Checks the newer assault mode, with its potions, base and tower power, history and analytics,
 * and how the older mode's configuration is read. Potions are worked out from a stored stock, a
 * begin time and the server's present time, while power comes from the heroes of the profile that
 * owns the assault record. Tests swap in their own tables where exact numbers matter. Expected
 * errors are announced before the call that logs them.
 */
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultDefenseInfo.h"
#include "model/assault/ZAssaultInfo.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ProfileRecords.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "platform/analytics/CAnalyticReportData.h"
#include "platform/analytics/CAnalyticReportManager.h"
#include "session/ZTimeManager.h"
#include "support/GameTime.h"
#include "support/Tables.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Supplies all six tables with only the health rows filled, because the configuration does not
// load when one of them is absent.
OwnTables TablesWithHealthPotions(const std::string& rows) {
    return {{"AssaultV2", "[{}]"}, {"AssaultV2Base", "[]"}, {"AssaultV2Tower", "[]"},
            {"AssaultV2HP", rows}, {"AssaultV2FP", "[]"},   {"AssaultV2RP", "[]"}};
}

// Starts the regeneration the given number of milliseconds before the server's present time; a
// negative number puts the start in the future.
ZAssaultV2 WithStock(int level, int stock, int64_t millisecondsAgo) {
    const std::string begin = engine::ToText(ZTimeManager::GetServerTimeNow() - millisecondsAgo);
    return Loaded<ZAssaultV2>(R"({"HealthPotionLevel": )" + engine::ToText(level) +
                              R"(, "HP": {"Quantity": )" + engine::ToText(stock) + R"(, "BeginTime": )" +
                              begin + "}}");
}

TEST(Assault, PotionsComeBackWithTheServersTime) {
    // Holds the time still, so that the elapsed milliseconds of a case are exact however long the
    // test runs.
    const HandClock clock;
    const OwnTables tables = TablesWithHealthPotions(R"([
        {"_Level": 1, "MaxQuantity": 5, "MaxUsePerMatch": 2, "RegenTime": 600000},
        {"_Level": 2, "MaxQuantity": 5, "MaxUsePerMatch": 2, "RegenTime": 0}])");
    // In the first case 1,250,000 ms hold two full periods of 600,000 and 50,000 over: the stock
    // goes from 2 to 4 and the next potion is 600 - 50 = 550 seconds away. In the second, sixteen
    // periods fill the stock only to its limit of 5, and a full stock waits 0 seconds. A start 5
    // seconds ahead gives 605, and a stock of 7 is not cut down to 5.
    const struct {
        int level, stock;
        int64_t elapsed;
        int packed, secondsBefore, quantity, secondsAfter;
    } cases[] = {
        {1, 2, 2 * 600'000 + 50'000, 2, 550, 4, 550},
        {1, 1, 16 * 600'000 + 400'000, 1, 200, 5, 0},
        {1, 2, -5'000, 2, 605, 2, 605},
        {1, 7, 600'000, 2, 0, 7, 0},
        {2, 1, 600'000, 1, 0, 1, 0},  // a row without a time
        {0, 3, 600'000, 0, 0, 0, 0},  // locked
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        ZAssaultV2 assault = WithStock(one.level, one.stock, one.elapsed);
        // Packs from the stored stock, before any regenerated potion is added: the second case
        // packs 1 although its stock is about to become 5. It must therefore run before
        // HPQuantity.
        assault.LoadtemsForMatch();
        EXPECT_EQ(assault.HPQuantityUseInMatch, one.packed);
        EXPECT_EQ(assault.HPRegenTime(), one.secondsBefore);
        EXPECT_EQ(assault.HPQuantity(), one.quantity);
        // HPQuantity writes what has grown back into the stock, so it is asked twice to show that
        // the same periods are not added again.
        EXPECT_EQ(assault.HPQuantity(), one.quantity);
        EXPECT_EQ(assault.HPRegenTime(), one.secondsAfter);
    }

    ZAssaultV2 assault = WithStock(1, 0, 100'000);
    // A bare number replaces the stock and keeps the running start time, so 600 - 100 = 500
    // seconds remain. An object without its BeginTime is reported instead.
    EXPECT_FALSE(assault.LoadJSON(*JsonOf(R"({"HP": 3})")));
    EXPECT_EQ(assault.HPQuantity(), 3);
    EXPECT_EQ(assault.HPRegenTime(), 500);
    EXPECT_TRUE(assault.LoadJSON(*JsonOf(R"({"HP": {"Quantity": 1}})")));
}

TEST(Assault, WithoutOneOfItsFilesThereIsNoConfiguration) {
    const OwnTables tables({{"AssaultV2", "[{}]"}, {"AssaultV2Base", "[]"}, {"AssaultV2Tower", "[]"}});
    ExpectError("AssaultV2Info(): Could not find file Configs/Database/AssaultV2HP.");
    EXPECT_FALSE(ZAssaultV2::Info());
    // Without the configuration a stored stock of 3 counts as 0.
    EXPECT_EQ(WithStock(1, 3, 0).HPQuantity(), 0);
}

TEST(Assault, AnOpponentsBasesAreAsStrongAsItsOwnHeroesAndTower) {
    // Gives the player a stronger h2, and an h18 that the opponent lacks, so that a lookup among
    // the wrong heroes would change the sums below.
    LogInWith(R"({"ListHero": [{"_ID": "h2", "Level": 30}, {"_ID": "h18"}]})");
    const auto enemy = Loaded<ZAssaultV2Enemy>(R"({"_id": "r1", "ListHero": [{"_ID": "h2"}, {"_ID": "h3"}],
        "Assault": {"League": 77, "Rank": null, "_CostLevel": 9, "BaseLevel": 3, "TowerLevel": 1,
                    "Defends": [["h2", "h18"], ["h2", null], null, ["h3"]]}})");
    const ZAssaultV2& assault = enemy.Profile->AssaultV2();
    const int hero = enemy.Profile->GetHero("h2")->Power();
    const int tower = assault.TowerInfo()->GetPower();
    EXPECT_EQ(enemy._ID, "r1");
    // h18 is named in the opponent's defence but is not among its heroes, so it adds nothing.
    EXPECT_EQ(assault.GetPower(1), hero + tower);
    for (const int base : {-1, 2, 3, 4}) EXPECT_EQ(assault.GetPower(base), 0) << base;
    // The total counts h2 and the tower once although two bases name h2. It also counts h3 from
    // the fourth entry, for which neither 3 nor 4 gives a power when asked alone.
    EXPECT_EQ(assault.GetPower(), hero + tower + enemy.Profile->GetHero("h3")->Power());
    EXPECT_EQ(assault.LeagueRank, -1);
    // League 77 ends up at the row with _ID 1, so callers get a row even for an unknown league.
    EXPECT_EQ(assault.LeagueInfo()->_ID, 1);
    EXPECT_EQ(assault.MatchingGold(), 800);
}

TEST(Assault, ATowersPowerWeighsItsGrownStats) {
    const auto tower = Loaded<ZAssaultV2Info::TowerInfo>(R"({"CharID": "t1", "Level": 5, "Star": 1})");
    // Health, its own damage and skill power have grown to 1.3 times; the other four damages have not.
    const int grown = 5200 / 10 + 104 + 104;
    const int speedCriticalAndResistances = 10 + 5 + 5 * 40 / 2;
    // Adds up to 728 + 320 + 115 = 1163: health weighs a tenth, the damages count in full and the
    // resistances by half.
    EXPECT_EQ(tower.GetPower(), grown + 4 * 80 + speedCriticalAndResistances);

    // An unknown character is logged, and the tower then has no power instead of failing.
    AllowErrors("nobody");
    EXPECT_EQ(Loaded<ZAssaultV2Info::TowerInfo>(R"({"CharID": "nobody"})").GetPower(), 0);
}

TEST(Assault, AHistoryLosesOnlyItsBadEntries) {
    ZUserProfile& player = LogInWith(R"({"Gold": 5})");
    player.Notice().AssaultHistory = 2;
    ExpectError("AS2History, row 2: time: not a date");
    // Four entries go in and three stay: only the unreadable date drops its row, while a null
    // replay does not. The numbers in messages count rows from 1.
    player.AssaultV2().LoadJSONHistory(*JsonOf(R"([
        {"replay": "a", "time": "2024-05-01T12:00:00Z", "me": {"Gold": 9, "Assault": {"Rank": 4}},
         "target": {"Assault": {"Rank": 3}}},
        {"replay": "b", "time": "lately"},
        {"replay": "c", "time": "2024-05-01 12:00", "me": {"Assault": {"Rank": 3}}, "target": {"Assault": {"Rank": 3}}},
        {"replay": null}])"));
    const auto& history = player.AssaultV2().ListHistory;
    ASSERT_EQ(history.size(), 3u);
    EXPECT_TRUE(history[0]->IsAttacker());
    // The attacker is the one who stood behind the target, as rank 4 against 3 in the first entry.
    // Equal or missing ranks do not make one.
    EXPECT_FALSE(history[1]->IsAttacker() || history[2]->IsAttacker());
    EXPECT_EQ(history[0]->Time, engine::ToLocal(engine::ToTicks({2024, 5, 1, 12})));
    // A date without a zone is taken as UTC, like the one with Z, and both are kept in local time.
    EXPECT_EQ(history[1]->Time, history[0]->Time);
    EXPECT_EQ(player.Notice().AssaultHistory, 0);
    // The Gold of 9 under "me" belongs to the entry's own profile and must not reach the logged-in
    // player.
    EXPECT_EQ(player.Gold(), 5);
}

TEST(Assault, TheAnalyticsHearOfBothSides) {
    const ZUserProfile& player = LogInWith(R"({"Assault": {"League": 2}, "ListHero": [{"_ID": "h2"}]})");
    const auto enemy = OpponentWith(R"({"ListHero": [{"_ID": "h3"}]})");
    CDataManager::Instance()->FakeProfileA = enemy;
    CAnalyticTrackingMethod::SendCharAssaultAnalyticReport("win", "009", player.ListHero(), {},
                                                           enemy->ListHero());
    std::vector<std::string> actions;
    for (const auto& hit : CAnalyticReportManager::Instance()->Hits()) {
        // The cast is valid only while the report sends nothing but event hits.
        const auto& event = static_cast<const CEventHitReportData&>(*hit.data);
        actions.push_back(event.Action);
        EXPECT_EQ(event.Label, player.AssaultV2().LeagueInfo()->Name() + " 2");
    }
    // One call for a win reports twice, as a win for the player's side and a loss for the
    // opponent's. Both carry the player's league in their label.
    EXPECT_THAT(actions, ElementsAre("win_Assault", "lose_Assault"));
}

TEST(OlderAssault, ReadsUpgradesLevelsAndBases) {
    const auto info = Loaded<ZAssaultInfo>(R"({
        "ListDefenseUpgrade": [
            {"_ID": 1, "Requirement": {"AccLv": 9}, "Extra": {"CannonLevel": 1}, "Override": {"TowerLevel": 2}},
            {"_ID": 2, "Extra": {"_Node": "gate", "CannonLevel": 1}}],
        "ListTowerUpgrade": [{"_Level": 3}, {"_Level": 1, "Data": {"ID": "t1", "Star": 2}}],
        "ListHealthPotion": [{"_Level": 1, "Value": 0.25}],
        "DefenseLevel_1": {"_Level": 5, "ListAttackNode": "a|b", "ListDefenseNode": [{"_Node": "gate",
            "BeAttackedByNodes": "", "AssistByNodes": "north_left|east_right", "ExtraFuryForNodes": "north_10.5"}]},
        "DefenseLevel_3": {"_Level": 3}})");
    const auto both = info.GetDefenseUpgradeInfo(1);
    // Upgrade 1 has both parts and the override wins: TowerLevel is 2 from Override, and the
    // CannonLevel of 1 from Extra is ignored.
    EXPECT_TRUE(both->IsOverride && !both->IsExtra && info.GetDefenseUpgradeInfo(2)->IsExtra);
    EXPECT_EQ(std::tuple(both->AccountLevel, both->TowerLevel, both->CannonLevel), std::tuple(9, 2, 0));
    EXPECT_EQ(info.GetTowerUpgradeInfo(1)->LogicLevel, 1);
    // LogicLevel matches the row's place in the list, counted from 0, and not its _Level: level 3
    // stands first and has 0.
    EXPECT_EQ(info.GetTowerUpgradeInfo(3)->LogicLevel, 0);
    // A level below the first potion row gets that row, whereas the tower lookup below finds
    // nothing for the absent level 2.
    EXPECT_EQ(info.GetHealthPotionInfo(-3)->Value, 0.25f);
    // The row under DefenseLevel_1 is found by its _Level, 5, and not by the number in its key.
    // The one under DefenseLevel_3, which comes after a gap in the keys, is not found at all.
    EXPECT_FALSE(info.GetTowerUpgradeInfo(2) || info.GetDefenseInfo(1) || info.GetDefenseInfo(3));

    EXPECT_THAT(info.GetDefenseInfo(5)->ListAttackNode, ElementsAre("a", "b"));
    const auto gate = info.GetDefenseInfo(5)->GetDefenseNodeInfo("gate");
    // Empty text gives an empty list, not a list with one empty name.
    EXPECT_TRUE(gate->BeAttackedByNodes.empty());
    EXPECT_EQ(gate->AssistByNodes.at(1).Direction, "right");
    EXPECT_EQ(gate->ExtraFuryForNodes.at(0).Fury, 10.5f);
}

}  // namespace
