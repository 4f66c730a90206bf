/*
 * Checks the records of the game modes: which fields a new document replaces, keeps or clears, how
 * time windows open and close, and how teams are looked up. LogInWith sets up a player from JSON
 * and Receive feeds later documents to the same player, so a reference taken after the login shows
 * each change. Saved records are loaded again to prove that nothing needed is lost. Time moves
 * only by hand through the clock, which lets the tests stand exactly on a limit.
 */
#include "features/ZCastleManager.h"
#include "model/arena/ArenaPlayers.h"
#include "model/arena/ZArenaV1HistoryInfo.h"
#include "model/assault/LeagueRows.h"
#include "model/boss/BossRows.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleOwner.h"
#include "model/crusade/ZCrusade.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterStatus.h"
#include "model/mine/ZMine.h"
#include "model/profile/ProfileRecords.h"
#include "model/rewards/ZReward.h"
#include "model/robbery/ZRobbery.h"
#include "session/ZTimeManager.h"
#include "support/GameTime.h"
#include "support/OfflineAccount.h"
#include "support/Tables.h"
#include "support/TestLog.h"

#include <boost/json.hpp>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// In seconds, as the clock's Pass takes them; the times inside the JSON rows and the mine are
// milliseconds.
constexpr int Hour = 3600;

// Keeps the order of the team. Each entry is dereferenced, so a team with a null slot must not be
// passed in.
std::vector<std::string> IDsOf(const std::vector<std::shared_ptr<ZCharacter>>& team) {
    std::vector<std::string> ids;
    for (const auto& character : team) ids.push_back(character->_ID());
    return ids;
}

TEST(RankRewards, AreSortedAndHoldBothEnds) {
    // The rows are out of order and two of them overlap. The last three keys are malformed, with
    // one number, three numbers or a lower-case word, and must give no reward.
    const auto league = Loaded<ZAssaultLeagueRewardInfo>(R"({"_ID": 2, "Rank|11|20": {"Gold": 3},
        "Rank|3|10": {"Gold": 2}, "Rank|1|4": {"Gold": 1}, "Rank|5": {}, "Rank|21|22|23": {}, "rank|21|30": {}})");
    // Both ends belong to a range. Rank 4 lies in 1 to 4 and in 3 to 10, and the range that starts
    // first wins with 1 Gold. A 0 stands for no reward, as at rank 21, which only malformed keys
    // mention.
    const std::pair<int, int> goldByRank[] = {{0, 0}, {1, 1}, {4, 1}, {5, 2}, {10, 2}, {20, 3}, {21, 0}};
    for (const auto& [rank, gold] : goldByRank) {
        EXPECT_EQ(league.GetReward(rank) ? league.GetReward(rank)->Gold : 0, gold) << rank;
    }
    // LoadJSON returns an error object on failure, and its text names the whole key as well as the
    // bad part.
    EXPECT_EQ(ZBossRewardInfo().LoadJSON(*JsonOf(R"({"Rank|1|x": {}})"))->text, "Rank|1|x: not a number: x");

    const auto guilds =
        Loaded<ZBossGuildRewardInfo>(R"({"_GuildRank": "4|10", "MemRank|1|3": {"GuildCoin": 5}})");
    EXPECT_TRUE(guilds.Holds(10) && !guilds.Holds(3));
    // The 3 is a rank within the guild, matched against MemRank; the guild's own rank range starts
    // at 4 and plays no part here.
    EXPECT_EQ(engine::Get<int>(*guilds.GetReward(3)->RewardData, "GuildCoin"), 5);
    // A single number is not a range, so this row does not even hold rank 7.
    EXPECT_FALSE(Loaded<ZBossGuildRewardInfo>(R"({"_GuildRank": 7})").Holds(7));
}

TEST(GuildBoss, FollowsTheHoursOfTheDay) {
    HandClock clock;
    clock.utc = engine::ToTicks({2024, 5, 1, 1});
    // Windows are milliseconds since midnight: b3 is open from 00:00 to 02:00, and b2 from 04:00
    // to a value beyond the 86400000 of a full day. Neither text of b1 has the two parts of a
    // window.
    const auto package = Loaded<ZBossPackageInfo>(
        R"({"CharID": {"b1": ["1000", "1-2-3"], "b3": ["0-7200000"], "b2": ["14400000-99999999"]}})");
    EXPECT_EQ(package.GetAvailableCharID(), "b3");
    clock.Pass(2 * Hour);
    // At 03:00 no window is open. An ID still comes back, b1, but there is no current boss, so
    // callers must not take the ID as proof of an open fight.
    EXPECT_EQ(package.GetAvailableCharID(), "b1");
    EXPECT_FALSE(package.CurrentBoss());
    clock.Pass(2 * Hour);
    EXPECT_EQ(package.CurrentBoss()->ID, "b2");
    clock.Pass(20 * Hour);
    // It is 01:00 on the next day. The end of b2 would reach 03:46 if it were carried over
    // midnight, but a window counts only within its own day.
    EXPECT_NE(package.GetAvailableCharID(), "b2");
    EXPECT_FALSE(ZBossPackageInfo().GetAvailableCharID());
}

TEST(Arena, KeepsEmptySlotsAndForgetsATeamThatIsNotSent) {
    ZUserProfile& player = LogInWith(R"({"ListHero": [{"_ID": "h2"}],
        "Arena": {"Rank": 4, "Turns": 5, "ListDefenseCharacterID": "h2__p3"}})");
    const ZArena& arena = player.Arena();
    // The double underscore keeps an empty middle slot, so positions in the line-up are not
    // shifted. p3 is not among the heroes sent and adds nothing to the power below.
    EXPECT_THAT(arena.ListDefenseCharacterID, ElementsAre("h2", "", "p3"));
    EXPECT_EQ(arena.GetDefenseTeamPower(), player.GetHero("h2")->Power());
    // A document without the team clears it, while Turns keeps its 5 from the login.
    Receive(R"({"Arena": {"NextTime": 9}})");
    EXPECT_EQ(engine::WriteJson(arena.SaveJSON()),
              R"({"Turns":5,"NextTime":9,"ListDefenseCharacterID":"null"})");
    // The text "null" written for an empty team must read back as no team, not as one slot with
    // that name.
    EXPECT_THAT(Loaded<ZArena>(engine::WriteJson(arena.SaveJSON())).ListDefenseCharacterID, IsEmpty());
}

TEST(Arena, EachSideHasItsLineUp) {
    // The line-up has empty slots and names h2 before h1. h3 is owned twice and is not in the
    // line-up, so it shows both how duplicates resolve and that unused heroes stay out.
    const std::string side = R"({"Name": "s1:Bob", "Arena": {"ListDefenseCharacterID": "_h2__h1"},
        "ListHero": [{"_ID": "h1"}, {"_ID": "h2"}, {"_ID": "h3"}, {"_ID": "h3", "Level": 7}], "ListPet": [{"_ID": "p1"}]})";
    EXPECT_THAT(IDsOf(Loaded<ZArenaAttackerInfo>(side).ListAttackCharacter), ElementsAre("h2", "h1"));
    // The opponent's list does not follow the line-up as the attacker's does: h1 comes first here.
    // Code that needs the slots must use the ID text, which is saved unchanged below.
    EXPECT_THAT(IDsOf(Loaded<ZArenaOpponentInfo>(side).ListDefenseCharacter), ElementsAre("h1", "h2"));
    const engine::Json saved = Loaded<ZArenaOpponentInfo>(side).SaveJSON();
    EXPECT_EQ(saved.at_pointer("/Arena/ListDefenseCharacterID"), "_h2__h1");
    EXPECT_EQ(saved.at_pointer("/ListDefenseCharacter/1/_ID"), "h2");
    // An empty object is an error for an opponent, so a returned value is expected here.
    EXPECT_TRUE(ZArenaOpponentInfo().LoadJSON(*JsonOf("{}")));

    const auto battle = Loaded<ZArenaV1HistoryInfo>(R"({"target": )" + side + R"(, "targetjid": "u2"})");
    const ZArenaV1HistoryInfo::PlayerInfo& defender = battle.DefenderInfo.value();
    // Only a target was sent. The side that is absent stays empty instead of becoming a blank
    // player.
    EXPECT_FALSE(battle.AttackerInfo);
    // The ID comes from targetjid beside the profile, and the name loses its s1: prefix.
    EXPECT_EQ(defender._ID + defender.Name, "u2Bob");
    EXPECT_THAT(defender.ListCharID, ElementsAre("h2", "h1"));
    // Of two entries with one ID the later wins, here the h3 at level 7.
    EXPECT_EQ(defender.GetCharacter("h3")->Level(), 7);
    EXPECT_GT(defender.GetCharacter("h1")->Power(), 0);
    // Pets are found by the same lookup as heroes, and an empty ID finds nothing.
    EXPECT_TRUE(defender.GetCharacter("p1") && !defender.GetCharacter(""));
}

TEST(Castle, AHoldersTeamsShowInTimeAndItsDataAges) {
    HandClock clock;
    const std::string now = engine::ToText(ZTimeManager::GetServerTimeNow());
    const auto holder = JsonOf(R"({"ListPet": [{"_ID": "p1"}],
        "Castle": {"22016": {}, "22008": {"Defends": [["h2", "p1"], ["h3"]], "Begin": )" +
                               now + "}}}");
    ZCastleOwner owner(22008, holder.get());
    const auto castle = owner.NodeData();
    // Nodes keep the order in which they were sent, not the order of their numbers.
    EXPECT_THAT(owner.Profile->Castle().NodeIDs(), ElementsAre(22016, 22008));
    EXPECT_TRUE(owner.IsFullData());
    EXPECT_EQ(castle->CountCharacter(), 3);
    // Three lookups yield two IDs: the one that finds nothing adds an empty text and does not
    // fail.
    EXPECT_EQ(castle->GetCharID(7, 1) + castle->GetCharID(2, 0) + castle->GetCharID(3, 0), "p1h3");

    clock.Pass(Hour / 4);
    // Fifteen minutes after the start the data is still fresh; after the full hour it is due for
    // renewal.
    EXPECT_FALSE(owner.IsReachTargetTime());
    clock.Pass(Hour * 3 / 4);
    EXPECT_TRUE(owner.IsReachTargetTime());
    // Exactly one hour after Begin the second team is still hidden, and two milliseconds later it
    // shows. 0 and 4 name no team of this holder, which has two.
    EXPECT_FALSE(castle->IsShowDefense(2) || castle->IsShowDefense(0) || castle->IsShowDefense(4));
    clock.Pass(0.002);
    EXPECT_TRUE(castle->IsShowDefense(2));

    owner.LoadJSON(JsonOf("{}").get());
    // castle still holds the old node, but the owner has let go of it. Without data there is
    // nothing to age, so the target time does not count as reached.
    EXPECT_FALSE(owner.Profile || owner.NodeData() || owner.IsFullData() || owner.IsReachTargetTime());
}

TEST(Castle, AnOfferingHasItsHoursEachDay) {
    HandClock clock;
    clock.utc = engine::ToTicks({2024, 5, 1, 9});
    // The first window runs from 10:00 to 12:00. The second has three parts and must be ignored;
    // taken as 0 to 86400000 it would make 09:00 and 13:00 valid.
    const auto worship =
        Loaded<ZCastleWorshipInfo>(R"({"ValidDailyTime": ["36000000-43200000", "0-1-86400000"]})");
    EXPECT_FALSE(worship.IsValidTime());
    clock.Pass(2 * Hour);
    EXPECT_TRUE(worship.IsValidTime());
    clock.Pass(2 * Hour);
    EXPECT_FALSE(worship.IsValidTime());
    // From 13:00 this leads to 11:00 on the next day, where the same window is open again.
    clock.Pass(22 * Hour);
    EXPECT_TRUE(worship.IsValidTime());
}

TEST(Crusade, ARunCarriesItsTeamAndPilesUpRewards) {
    const std::string run = R"({"CRUSADE": {"CurrentLevelID": 115, "CurrentActiveSentry": "true",
        "ListSelectedCharacterID": "h2|p1", "ListCharacter": [{"ID": "h2", "HP": 0.5}],
        "ListNode": [{"_ID": 50101, "Passed": true}, {"_ID": 50102}],
        "TotalReward": [{"Gold": 5, "ListItemID": "a|b"}, {"Gold": 2, "MGold": null, "ListItemID": "a"}]}})";
    ZCrusade& crusade = LogInWith(run).Crusade();
    // The same run arrives a second time. Its rewards replace the earlier ones, so Gold is 5 + 2 =
    // 7 and not 14.
    Receive(run);
    EXPECT_THAT(crusade.ListSelectedCharacterID, ElementsAre("h2", "p1"));
    EXPECT_EQ(crusade.PackageInfo()->_Pack, 1);
    EXPECT_EQ(crusade.GetNodeIndex(50102), 1);
    EXPECT_EQ(crusade.GetTotalReward()->Gold, 7);
    EXPECT_THAT(crusade.GetTotalReward()->ListItemInfo(),
                ElementsAre(testing::FieldsAre("a", 2), testing::FieldsAre("b", 1)));

    // A status set during play must survive saving and loading. 0.25 has an exact float form, so
    // the comparison can be strict.
    crusade.GetNode(50102)->SetNPCCharacterStatus(4, 0.25f, 0);
    const auto saved = Loaded<ZCrusade>(engine::WriteJson(crusade.SaveJSON()));
    EXPECT_EQ(saved.GetNode(50102)->GetNPCCharacterStatus(4)->HP(), 0.25f);
    EXPECT_TRUE(saved.GetNode(50101)->Passed && saved.GetCharacterStatus("h2"));

    // h2 came with a status and is held to an HP of 1, while p1 starts without one and keeps 1.5.
    for (const char* id : {"h2", "p1"}) crusade.SetCharacterStatus(id, 1.5f, 0);
    EXPECT_EQ(crusade.GetCharacterStatus("h2")->HP(), 1);
    EXPECT_EQ(crusade.GetCharacterStatus("p1")->HP(), 1.5f);

    Receive(R"({"CRUSADE": {}})");
    // An empty run resets the level but leaves the sentry on; only Reset switches it off.
    EXPECT_TRUE(crusade.CurrentActiveSentry && crusade.CurrentLevelID == 0 && !crusade.LevelInfo());
    crusade.Reset();
    EXPECT_FALSE(crusade.CurrentActiveSentry || crusade.GetLastReward());
}

TEST(Crusade, RequirementsCountTheTeam) {
    const ZUserProfile& player = LogInWith(R"({"ListPet": [{"_ID": "p2", "Grade": 2}],
        "ListHero": [{"_ID": "h2", "Star": 3, "Grade": 2}, {"_ID": "h3", "Star": 2}]})");
    const auto team = player.GetListCharacter(std::vector<std::string>{"h2", "h3", "p2"});
    // A value is a count and then what is counted: the team satisfies 2_Fire but not 3_Fire, and
    // names are case-sensitive. For stars the second number is a minimum, since 2_2 also counts h2
    // with its three.
    const std::pair<const char*, bool> cases[] = {
        {"{}", true},
        {R"({"Element": "2_Fire", "Range": "1_Range", "Star": "2_2"})", true},
        {R"({"Element": "3_Fire"})", false},
        {R"({"Element": "1_fire"})", false},
        {R"({"Range": "2_Range"})", false},
        {R"({"Star": "99_2"})", false},
        {R"({"Star": "1_many"})", false},
        {R"({"Grade": "99_2"})", true},  // the pet stands in for a hero
        {R"({"Grade": "3_2"})", false},
        {R"({"Grade": "1_3"})", false},
        {R"({"Grade": "3_2_1"})", true},
    };
    for (const auto& [row, holds] : cases) {
        EXPECT_EQ(Loaded<ZCrusadeRequirementInfo>(row).CheckRequirement(team), holds) << row;
    }
    EXPECT_EQ(Loaded<ZCrusadePackageInfo>(R"({"Type": "event_2"})").Type, "event");
}

TEST(Robbery, AVictimDefendsWithItsOwnHeroes) {
    // The player owns h2 and h3 too, so a lookup in the wrong profile would find a stronger h2 and
    // an h3 that the victim lacks.
    LogInWith(R"({"ListHero": [{"_ID": "h2", "Level": 30}, {"_ID": "h3"}]})");
    const auto match = Loaded<ZRobberyMatch>(R"({"matchingUDID": "m1", "reward": {"Gold": 70},
        "info": {"ListHero": [{"_ID": "h2"}], "Rob": {"ListDefenseCharacterID": "h2_h3"}}})");
    const ZRobbery& victim = match.EnemyProfile->Robbery();
    EXPECT_EQ(match.Reward->Gold, 70);
    EXPECT_EQ(victim.GetCharacter(0), match.EnemyProfile->GetHero("h2"));
    EXPECT_EQ(victim.GetPower(), victim.GetCharacter(0)->Power());
    // h3 is in the victim's team but not among its heroes, so slot 1 is empty, just like positions
    // outside the team.
    EXPECT_FALSE(victim.GetCharacter(1) || victim.GetCharacter(2) || victim.GetCharacter(-1));
}

TEST(Robbery, EachDocumentTellsTeamAndSearchAnew) {
    ZRobbery& robbery = LogInWith(R"({"Rob": {"_MatchingTimeOut": 5, "_CostLevel": 9, "_ProtectEnd": 7,
                                              "ListDefenseCharacterID": "h2"}})")
                            .Robbery();
    Receive(R"({"Rob": {}})");
    // The search values fall back when they are absent, with the timeout at 0 and the price at
    // 400, but the protection keeps its 7. Unlike an absent value, an unreadable one sets it to 0
    // below.
    EXPECT_EQ(std::tuple(robbery.MatchingTimeOut, robbery.ProtectionExpire, robbery.MatchingGold()),
              std::tuple(0, 7, 400));
    EXPECT_THAT(robbery.DefenderIDs, IsEmpty());
    ExpectError("Rob: _ProtectEnd");
    Receive(R"({"Rob": {"_ProtectEnd": "soon"}})");
    EXPECT_EQ(robbery.ProtectionExpire, 0);
}

TEST(Mine, ANullLeavesItsField) {
    const ZMine& mine =
        LogInWith(R"({"Mine": {"GoldLevel": 3, "PassGemTime": "1.5", "GemReward": [{"a": 1}]}})").Mine();
    // A null counts as not sent, so GoldLevel stays 3 and the reward list keeps its entry. The
    // start time needs more than 32 bits.
    Receive(R"({"Mine": {"GoldLevel": null, "GemReward": null, "BeginExpTime": 1700000000000}})");
    const auto saved = Loaded<ZMine>(engine::WriteJson(mine.SaveJSON()));
    EXPECT_EQ(std::tuple(saved.GoldLevel, saved.MineLevel, saved.PassGemTime), std::tuple(3, 1, 1.5));
    EXPECT_EQ(saved.BeginExpTime, 1'700'000'000'000);
    EXPECT_EQ(saved.GemReward.size(), 1u);
}

TEST(Mine, IsFullWhenItsLastStepIsDone) {
    const HandClock clock;
    const OwnTables tables({{"Mine", R"([{"Type": "Gold", "Countdown": 60000, "Amount": 10, "Capacity": 100},
                                        {"Type": "Gem", "Countdown": 60000, "Amount": 10, "Capacity": 6}])"},
                            {"MineLevel", "[]"}});
    ZMine mine;
    // The clock stands still, so both mines have run for exactly 330,000 ms.
    mine.BeginGoldTime = mine.BeginGemTime = ZTimeManager::GetServerTimeNow() - 330'000;
    mine.PassGoldTime = 20'000;
    // 100 at 10 per step takes ten steps, or 600,000 ms; 330,000 have run and 20,000 were passed
    // before, which leaves 250,000.
    EXPECT_EQ(mine.GetFullGoldMineTimeRemaining(), 250'000);
    // This equals six whole steps less the time run: 360,000 - 330,000. The Amount of 10 does not
    // divide the capacity as it does for gold.
    EXPECT_EQ(mine.GetFullGemMineTimeRemaining(), 30'000);
    EXPECT_EQ(mine.GetFullExpMineTimeRemaining(), -1);
    // Subtracting this start from the present would overflow 64 bits; the mine must simply count
    // as full.
    mine.BeginGoldTime = INT64_MIN;
    EXPECT_EQ(mine.GetFullGoldMineTimeRemaining(), 0);
}

TEST(ModeRecords, ABadValueCostsOnlyItsKeyOrRow) {
    ExpectError("Castle: 22008: Begin");
    ExpectError("Mine: MineLevel");
    ExpectError("Rob: _MatchingTimeOut");
    // One message collects all faults of the record. Its rows count from 1, whereas GetNodeIndex
    // counts from 0: the bad row is dropped, and 50102 moves up to index 0.
    ExpectError("CRUSADE: AccountLevel: not a value of its kind: x; ListNode: row 1: _ID");
    const ZUserProfile& player = LogInWith(R"({"Castle": {"22008": {"Begin": "x"}, "keep": {}, "22016": {}},
        "Mine": {"MineLevel": "x", "GemLevel": 3}, "Rob": {"_MatchingTimeOut": "x", "_ProtectEnd": 7},
        "CRUSADE": {"AccountLevel": "x", "ListNode": [{"_ID": "x"}, {"_ID": 50102}]}})");
    // 22008 goes because of its bad Begin, and keep because it is not a number.
    EXPECT_THAT(player.Castle().NodeIDs(), ElementsAre(22016));
    EXPECT_EQ(std::pair(player.Mine().MineLevel, player.Mine().GemLevel), std::pair(1, 3));
    EXPECT_EQ(player.Robbery().ProtectionExpire, 7);
    EXPECT_EQ(player.Crusade().GetNodeIndex(50102), 0);
}

using PastBattles = OfflineAccount;

TEST_F(PastBattles, ASiegeKnowsWhetherThePlayerAttacked) {
    profile.Notice().CastleHistory = 2;
    profile.Castle().LoadJSONHistory(*JsonOf(R"([
        {"nodeID": 22008, "replay": "r1", "status": "win", "me": {"_id": "u7", "Level": 2}, "target": {"_id": "u2"}},
        {"me": {"_id": "u2"}, "target": {"_id": "u7"}}, {}])"));
    const auto& sieges = profile.Castle().ListHistory;
    ASSERT_EQ(sieges.size(), 3u);
    EXPECT_EQ(std::tuple(sieges[0]->NodeID, sieges[0]->ReplayID, sieges[0]->Defender->ID()),
              std::tuple(22008, "r1", "u2"));
    // The fixture's account is u7. It attacked where it stands under me; the second siege has it
    // as the target, and the empty row has no sides at all but still takes a place.
    EXPECT_TRUE(sieges[0]->IsAttacker());
    EXPECT_FALSE(sieges[1]->IsAttacker() || sieges[2]->IsAttacker());
    // Loading the history clears its notice. The old level 2 in the row must not overwrite the
    // live profile, which stays at 5.
    EXPECT_EQ(std::pair(profile.Notice().CastleHistory, profile.Level()), std::pair(0, 5));
}

TEST_F(PastBattles, ARobberyKnowsTheOtherSideAndWhatWasLost) {
    profile.Notice().RobberyHistory = 2;
    ZRobbery& robbery = profile.Robbery();
    robbery.LoadJSONHistory(*JsonOf(R"([
        {"mejid": "a", "targetjid": "u7", "status": "lose", "reward": {"Gold": 70}, "_revengeComplete": "TRUE"},
        {"mejid": "u7", "targetjid": "b", "status": "lose"}])"));
    // Whichever side u7 was on, the ID listed is the other one.
    EXPECT_THAT(robbery.GetHistoryTargetIDs(), ElementsAre("a", "b"));
    const ZRobbery::History& robbed = *robbery.ListHistory.at(0);
    EXPECT_TRUE(robbed.IsLoseItem() && robbed.DidRevenge);
    EXPECT_EQ(robbed.RewardData->Gold, 70);
    // Here u7 was the robber, so a lost fight cost it no items; in the first row it was the
    // target.
    EXPECT_FALSE(robbery.ListHistory.at(1)->IsLoseItem());
    EXPECT_EQ(profile.Notice().RobberyHistory, 0);
}

TEST_F(PastBattles, ACastlesHoldersAreRememberedForAnHour) {
    ZCastleManager& castles = *ZCastleManager::Instance();
    castles.SetCastleNodeHistoryData(22008, *JsonOf(R"([{"mejid": "a"}])"));
    const auto history = castles.GetCastleNodeHistory(22008);
    clock.Pass(Hour);
    // The limit itself is still fresh, and one second more makes the history stale.
    EXPECT_FALSE(history->IsNeedUpdate());
    clock.Pass(1);
    EXPECT_TRUE(history->IsNeedUpdate());
    castles.SetCastleNodeHistoryData(22008, *JsonOf(R"([{"mejid": "b"}, {"mejid": "a"}, {"mejid": "b"}])"));
    // The pointer fetched before the second load sees the new content, so the entry is refilled in
    // place. The repeated b is listed once, at its first position, and the hour starts again.
    EXPECT_THAT(history->GetUserIDs(), ElementsAre("b", "a"));
    EXPECT_FALSE(history->IsNeedUpdate());
}

}  // namespace
