/*
 * Checks the guild record, its tables, its activity feed and its wars. ZGuildManager holds marks
 * that tell which part must be fetched again: feed entries set them, and loading the player's own
 * guild or war clears them. The fixtures work on the guild, feed and war inside one offline
 * profile, so a change made through one shows in the others. Time is set by hand, because days,
 * cards and delayed fetches turn on exact milliseconds.
 */
#include "data/CLanguageManager.h"
#include "features/ZGuildManager.h"
#include "model/account/AvatarRows.h"
#include "model/assault/ZAssaultEnemyInfo.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/guild/ZGuildInfo.h"
#include "model/guild/ZGuildVCard.h"
#include "model/guild/ZGuildWar.h"
#include "model/guild/ZHistory.h"
#include "model/items/ZItemInfo.h"
#include "model/rewards/ZRewardInfo.h"
#include "support/OfflineAccount.h"
#include "support/Tables.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

namespace {

using engine::Json;
using engine::JsonArray;
using testing::ElementsAre;

constexpr int64_t Day = 86'400'000;

// Gives the tests the guild of the offline player together with short ways to load it. The
// documents are loaded as the player's own, which is what lets them announce changes and clear
// update marks.
class Guild : public OfflineAccount {
protected:
    // Integer division drops the part of the day that has passed, leaving the last day boundary at
    // or before Now.
    static constexpr int64_t Midnight = Now / Day * Day;

    void Load(std::string_view document) { guild.LoadJSON(*JsonOf(document), true); }
    // Level and history sit inside "data" while ID and role stand beside it, as the member list
    // expects.
    static Json Member(const char* id, const char* role, int level, JsonArray history = {}) {
        return {{"jid", id}, {"role", role}, {"data", {{"Level", level}, {"History", history}}}};
    }
    void LoadMembers(JsonArray members) { guild.LoadJSON({{"_id", "g1"}, {"m_MemberList", members}}, true); }

    ZGuild& guild = profile.Guild();
};

TEST_F(Guild, ADocumentFillsItAndABadValueCostsOnlyItsKey) {
    // Only _RequiredLevel fails and keeps its default of 1. The keys around it are read, among
    // them flags written as 1, "TRUE" and "true".
    ExpectError("[ZGuild] _RequiredLevel");
    profile.UpdateActionResults(*JsonOf(R"({"guild": {"_id": "g1", "m_Leader": "u2", "m_MemberCount": 9,
        "m_Data": {"Name": "Wicks", "Avatar": 3, "GuildPoint": "120", "@Notice": "Hello", "_IsApproval": 1,
            "_IsAutoBossStart": "TRUE", "_RequiredLevel": "high", "_Stat": {"_daily": {"GuildPoint": 30}},
            "GW": {"Rank": 4, "Battle": {"bid": null, "state": "idle", "end": 5}},
            "GBoss": {"enable": "true", "pack": 2, "_time": 77}},
        "m_PendingList": [{"jid": "u8"}, {"jid": "u9", "data": {"Level": null}}]}})"));
    EXPECT_EQ(std::tuple(guild.Name(), guild.LeaderID, guild.Notice), std::tuple("Wicks", "u2", "Hello"));
    EXPECT_EQ(std::tuple(guild.GuildPoint, guild.GuildPointToday, guild.RequiredLevel),
              std::tuple(120, 30, 1));
    EXPECT_TRUE(guild.IsApproval && guild.IsBossAutoRegister && guild.Boss.IsEnable);
    EXPECT_EQ(std::tuple(guild.War.Rank, guild.War.State, guild.War.EndTime), std::tuple(4, "idle", 5));
    EXPECT_EQ(guild.AvatarInfo()->_Index, 3);
    // No member list has come, so the count is the one the document states.
    EXPECT_EQ(guild.CountMember(), 9);
    EXPECT_THAT(guild.GetCandidateIDs(), ElementsAre("u8", "u9"));
    // A candidate without data has level 0, while one whose level is null has level 1.
    EXPECT_EQ(std::pair(guild.ListCandidate[0]->Level, guild.ListCandidate[1]->Level), std::pair(0, 1));

    Load(R"({"m_Data": {"GW": null, "GBoss": null, "_IsApproval": 2}})");
    // A null GBoss switches the boss off but keeps its pack, and a null GW leaves the war's rank
    // alone. An approval of 2 does not count as true.
    EXPECT_FALSE(guild.Boss.IsEnable || guild.IsApproval);
    EXPECT_EQ(std::pair(guild.Boss.Pack, guild.War.Rank), std::pair(2, 4));

    guild.Reset();
    EXPECT_EQ(guild.Name(), "");
    // An emptied guild must be fetched again, so the reset also sets the mark.
    EXPECT_TRUE(guild.ListCandidate.empty() && ZGuildManager::IsNeedUpdateGuild());
}

TEST_F(Guild, ABrowsedOneLeavesThePlayerAlone) {
    int announcements = 0;
    profile.RegisterPropertiesChange(ZUserProfile::EProperties::GuildPoint,
                                     {this, [&](const auto&...) { ++announcements; }});
    ZGuildManager::RemindUpdateGuildWar();
    const char* document = R"({"_id": "g2", "m_Data": {"GuildPoint": 5, "GW": {}}})";
    // The false says that this is not the player's guild, so the same document neither announces
    // its points nor clears the war's mark. Loaded as the player's own, it does both.
    ZGuild().LoadJSON(*JsonOf(document), false);
    EXPECT_EQ(announcements, 0);
    EXPECT_TRUE(ZGuildManager::IsNeedUpdateGuildWar());
    Load(document);
    EXPECT_EQ(announcements, 1);
    EXPECT_FALSE(ZGuildManager::IsNeedUpdateGuildWar());
}

TEST_F(Guild, MembersFallByLevelWithinTheirRole) {
    // Set beforehand so that the test can see the loaded member list clear it.
    ZGuildManager::RemindUpdateGuild(true);
    LoadMembers({Member("a", "admin", 30), Member("b", "senior", 10), Member("u7", "senior", 25),
                 Member("gb_1", "junior", 5), Member("e", "junior", 40), Member("f", "junior", 5),
                 Member("g", "senior", 50)});
    // Members are ordered by level only among neighbours of the same role. u7 moves ahead of b and
    // e ahead of gb_1, equal levels keep their order, and g stays last despite level 50 because it
    // follows juniors.
    EXPECT_THAT(guild.GetMemberIDs(false), ElementsAre("a", "u7", "b", "e", "gb_1", "f", "g"));
    EXPECT_EQ(guild.GetMemberIDs(true).size(), 6u);
    // The list of seven now gives the count. Three are seniors, and the four fit for war match
    // those of level 25 and above.
    EXPECT_EQ(std::tuple(guild.CountMember(), guild.CountSenior(), guild.GetNumValidGuildWarMember()),
              std::tuple(7, 3, 4));
    // The player's own entry is the very object in the list, not a copy, so a change to one shows
    // in both.
    EXPECT_EQ(guild.MyInfo, guild.GetMember("u7"));
    EXPECT_FALSE(ZGuildManager::IsNeedUpdateGuild());
    EXPECT_TRUE(guild.CheckGuildmates("a", "e"));
    EXPECT_FALSE(guild.CheckGuildmates("a", "x"));
}

TEST_F(Guild, TheMissionIsTheLastThatIsUnderWay) {
    // The first entry is not looked at, so q1 in the first case is no mission. The progress comes
    // from the last entry whatever its status: in the second case q2 is the mission while the 7
    // belongs to q3. e1 gives progress but no mission.
    const struct {
        std::string tasks, mission;
        int progress;
    } cases[] = {
        {R"([{"_ID": "q1", "Count": 4, "Status": "doing"}])", "", 0},
        {R"([{}, {"_ID": "q2", "Status": "doing"}, {"_ID": "q3", "Count": 7, "Status": "done"}])", "q2", 7},
        {R"([{}, {"_ID": "q1", "Count": 1}, {"_ID": "q3", "Count": 2, "Status": "doing"}])", "q3", 2},
        {R"([{}, {"_ID": "e1", "Count": 3, "Status": "doing"}])", "", 3},
    };
    for (const auto& [tasks, mission, progress] : cases) {
        // A new guild for each case, so that no mission or progress is left over from the one
        // before.
        ZGuild fresh;
        fresh.LoadJSON({{"m_Data", {{"ListTask", *JsonOf(tasks)}}}}, false);
        EXPECT_EQ(fresh.CurrentMission() ? fresh.CurrentMission()->ID : "", mission) << tasks;
        EXPECT_EQ(fresh.CurrentMissionProgress, progress) << tasks;
        EXPECT_EQ(fresh.NextMission() != nullptr, !mission.empty());
    }
}

TEST_F(Guild, DaysBeginJustAfterMidnight) {
    const auto memberWith = [](const Json& day) {
        ZGuild::MemberInfo member;
        member.LoadJSON(Member("a", "junior", 1, JsonArray(1, day)));
        return member;
    };
    // Midnight itself belongs to neither day, yet the midnight before it still belongs to
    // yesterday. A wish in yesterday's entry makes that entry serve for today as well, but does
    // not revive an entry from time 0.
    const struct {
        int64_t time;
        const char* wishedBy;
        bool isToday, isYesterday;
    } cases[] = {
        {Midnight + 1, "", true, false},   {Midnight, "", false, false},    {Midnight - 1, "", false, true},
        {Midnight - Day, "", false, true}, {Midnight - 1, "b", true, true}, {0, "b", false, false},
    };
    for (const auto& [time, wishedBy, isToday, isYesterday] : cases) {
        const ZGuild::MemberInfo member = memberWith({{"_at", time}, {"w_by", wishedBy}});
        EXPECT_EQ(member.GetHistory(0) != nullptr, isToday) << time - Midnight;
        EXPECT_EQ(member.GetHistory(1) != nullptr, isYesterday) << time - Midnight;
    }
}

TEST_F(Guild, AnAttendanceRewardWaitsWhileAStepWasReachedAndNotTaken) {
    // The five have an atic of 0 and the sixth has none at all. It is the presence of the key that
    // makes a member count, not its value.
    JsonArray members(5, Member("a", "junior", 1, JsonArray(1, Json{{"_at", Now}, {"atic", 0}})));
    members.push_back(Member("absent", "junior", 1, JsonArray(1, Json{{"_at", Now}})));
    LoadMembers(members);
    ASSERT_EQ(guild.GetAttendanceQuantity(), 5);
    // With artic at 1, one entry in atrc still leaves something to take and two leave nothing.
    // Further entries do no harm, and with artic at 0 nothing waits.
    const std::pair<const char*, bool> cases[] = {
        {R"({"artic": 0})", false},
        {R"({"artic": 1})", true},
        {R"({"artic": 1, "atrc": [1]})", true},
        {R"({"artic": 1, "atrc": [1, 1]})", false},
        {R"({"artic": 1, "atrc": [1, 1, 1, 1]})", false},
    };
    for (const auto& [text, waits] : cases) {
        ZGuild::MemberHistory today;
        today.LoadJSON(*JsonOf(text));
        EXPECT_EQ(today.IsHasAttendenceReward(), waits) << text;
    }
}

TEST_F(Guild, ACardLastsAQuarterOfAnHour) {
    const ZGuildVCard card("g1",
                           *JsonOf(R"({"GameData": {"Name": "s1:Wicks", "Avatar": 2, "MemberCount": 9}})"));
    EXPECT_EQ(std::tuple(card.Name, card.Member, card.AvatarInfo()->_Index), std::tuple("Wicks", 9, 2));
    // 15 minutes are 900,000 ms. The time runs from the moment of loading, so even an empty card
    // gets it.
    EXPECT_EQ(ZGuildVCard("g2", *JsonOf("{}")).ExpireTime, Now + 900'000);
}

TEST(GuildTables, AttendanceRowsAreSortedAndCutToTheGuildsSize) {
    ExpectError("Wrong Guild Attendence Format");
    // The rows are given out of order and end up sorted by their first number. 6|100 is cut to the
    // 30 members of Base, and the key abc is reported and dropped.
    const auto table = Loaded<ZGuildInfo>(R"({"Base": {"MaxMember": 30},
        "Attendence": {"Reward": {"6|100": ["3_1001"], "abc": [], "1|5": ["v_3_1001"]}},
        "War": {"DiamondForExtraAttacks": [10, 20, 50], "Register": {"GuildPoint": 7}}})");
    const auto& rows = table.Attendance.ListReward;
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(std::tuple(rows[0].To, rows[1].From, rows[1].To), std::tuple(5, 6, 30));
    // v_3_1001 asks for VIP level 3 and 3_1001 for none, which gives 0. An index past the end
    // gives -1, so the two cases can be told apart.
    EXPECT_EQ(std::tuple(rows[0].GetVIPAtIndex(0), rows[0].GetVIPAtIndex(1), rows[1].GetVIPAtIndex(0)),
              std::tuple(3, -1, 0));
    EXPECT_EQ(rows[0].GetRewardInfoAtIndex(0)->_ID, 1001);
    EXPECT_EQ(table.War.RegisterGuildPoint, 7);
    EXPECT_EQ(table.War.GetDiamondForExtraAttack(0), 10);
    // Beyond the third extra attack the last price, 50, goes on. A table without prices answers 0.
    EXPECT_EQ(table.War.GetDiamondForExtraAttack(5), 50);
    EXPECT_EQ(ZGuildInfo().War.GetDiamondForExtraAttack(0), 0);
}

TEST(GuildTables, ABadValueCostsOnlyItsKeyOrRow) {
    for (const std::string fault :
         {"Base: CreateDiamond", "Attendence: 1|x", "War: Register", "Wish: row 1: Price"})
        ExpectError("[GuildInfo] " + fault);
    // Each fault has a good neighbour: MaxMember, row 5|9, FreeAttack and the wish of level 2 must
    // all survive.
    const auto table = Loaded<ZGuildInfo>(R"({"Base": {"CreateDiamond": "x", "MaxMember": 30},
        "Attendence": {"Reward": {"1|x": [], "5|9": []}}, "War": {"Register": {"GuildPoint": "x"}, "FreeAttack": 2},
        "Wish": [{"_Level": 1, "Price": {"Gold": "x"}}, {"_Level": 2}]})");
    EXPECT_EQ(std::tuple(table.Base.MaxMember, table.Attendance.ListReward.size(), table.War.FreeAttack),
              std::tuple(30, 1u, 2));
    EXPECT_TRUE(!table.GetWishInfo(1) && table.GetWishInfo(2));
}

TEST(GuildTables, TheShippedOnesNameOnlyWhatThereIs) {
    CDataManager& data = *CDataManager::Instance();
    // Both rewards of a row must exist in the shipped tables, since a mistyped ID would otherwise
    // show only when a player reaches that step.
    for (const auto& row : data.GuildInfo()->Attendance.ListReward) {
        EXPECT_TRUE(row.GetRewardInfoAtIndex(0) && row.GetRewardInfoAtIndex(1)) << row.From;
    }
    EXPECT_EQ(data.GuildInfo()->GetWishInfo(3)->PartnerRewardDiamond, 10);
    EXPECT_EQ(data.GuildInfo()->GetReplyInfo(2)->MyRewardRaidTicket, 2);
    for (const auto& task : data.ListGuildTaskInfo()) {
        // Only the tasks whose ID begins with q must lead on to another and ask for a known item.
        // e1 has no next task and ends the chain.
        if (!task->ID.starts_with('q')) continue;
        EXPECT_TRUE(data.GetGuildTaskByID(task->NextID)) << task->ID;
        EXPECT_TRUE(data.ListItemInfo.Find(&ZItemInfo::Tag, task->Target)) << task->ID;
    }
    EXPECT_EQ(data.GetGuildTaskByID("e1")->NextID, "");
    EXPECT_THAT(ZGuildInfo::GetGuildPointTargets(), ElementsAre(300, 800, 1500));
}

// Adds the activity feed of the same profile. Pushed entries therefore reach the guild that the
// base fixture loads.
class GuildFeed : public Guild {
protected:
    // Wraps the kind and its data as a notice from the server does; without data the entry carries
    // an empty object.
    void Push(const char* kind, engine::JsonObject data = {}) {
        feed.AddNewActivity({{"k", kind}, {"d", data}});
    }

    ZGuildActivity& feed = profile.GuildActitity();
};

TEST_F(GuildFeed, AnEntryMarksWhatItHasChanged) {
    // Says when the guild becomes due for a fetch: not at all, 300,000 ms after the first entry,
    // or without delay.
    enum class Due { Never, Later, AtOnce };
    const struct {
        const char* kind;
        Due guild;
        bool members, war;
    } cases[] = {
        {"JOIN", Due::AtOnce, false, false},     {"CHAT", Due::Later, false, false},
        {"LEAVE", Due::Later, true, false},      {"GW_START", Due::Later, false, true},
        {"MEMBER_PK", Due::Never, false, false},
    };
    for (const auto& [kind, due, members, war] : cases) {
        SCOPED_TRACE(kind);
        SetTime(Now);
        // Clears all three marks, which live in ZGuildManager and would otherwise carry over from
        // the previous case.
        ZGuildManager::JustUpdatedGuild();
        ZGuildManager::JustUpdatedGuildTabMember();
        ZGuildManager::JustUpdatedGuildWar();
        Push(kind);
        EXPECT_EQ(ZGuildManager::IsNeedUpdateGuildTabMember(), members);
        EXPECT_EQ(ZGuildManager::IsNeedUpdateGuildWar(), war);
        // A second one does not put it off.
        SetTime(Now + 299'999);
        // Comes one millisecond before the delay ends. If it started the delay afresh, the check
        // at 300,000 would fail.
        Push(kind);
        EXPECT_EQ(ZGuildManager::IsNeedUpdateGuild(), due == Due::AtOnce);
        SetTime(Now + 300'000);
        EXPECT_EQ(ZGuildManager::IsNeedUpdateGuild(), due != Due::Never);
    }
}

TEST_F(GuildFeed, TheEndOfAWarStopsItsClockUnlessItIsFetchedAnyway) {
    guild.War.ManualUpdate("w1", Now + 5);
    ZGuildManager::RemindUpdateGuildWar();
    Push("GW_END");
    // A fetch is already due and will bring the true state, so the entry leaves the clock alone.
    EXPECT_EQ(guild.War.EndTime, Now + 5);
    ZGuildManager::JustUpdatedGuildWar();
    Push("GW_END");
    // With no fetch due the entry must act by itself: it sets the end to 0 but keeps the war's ID
    // and state.
    EXPECT_EQ(std::tuple(guild.War._ID, guild.War.EndTime, guild.War.State), std::tuple("w1", 0, "playing"));
}

TEST_F(GuildFeed, OnlyAFreshKickOfThePlayerEmptiesTheGuild) {
    LoadMembers({Member("u7", "junior", 1), Member("u2", "admin", 1)});
    Push("KICK", {{"mid", "u2"}, {"targetid", "u3"}, {"time", Now}});
    // Exactly 6000 ms old is too old to act on, whereas 5999 below still counts. An old notice
    // must not throw the player out of a guild joined since.
    Push("KICK", {{"targetid", "u7"}, {"time", Now - 6000}});
    // u3 is not in the member list and is known only from the entry that removed it. u2, named
    // there too, is not repeated.
    EXPECT_THAT(guild.GetNewAndOldMemberIDs(), ElementsAre("u7", "u2", "u3"));
    Push("KICK", {{"targetid", "u7"}, {"time", Now - 5999}});
    EXPECT_EQ(guild._ID, "");
}

TEST_F(GuildFeed, HandsEachOutOnceAndAsksForAReloadWhenLong) {
    feed.AddNewActivity(*JsonOf(R"({"k": "CHAT", "d": "no object"})"));
    // 70 entries ask for nothing and the next one asks for a reload. The malformed entry before
    // them must not upset this.
    for (int count = 0; count < 70; ++count) Push("CHAT");
    EXPECT_FALSE(ZGuildManager::IsNeedUpdateGuildActivity());
    Push("CHAT");
    EXPECT_TRUE(ZGuildManager::IsNeedUpdateGuildActivity());
    // Entries come out in the order of the list, once each, and then null.
    for (const auto& activity : feed.ListNewActivity()) EXPECT_EQ(feed.GetNextNewActivity(), activity);
    EXPECT_FALSE(feed.GetNextNewActivity());
    feed.ClearNewActivities();
    Push("JOIN");
    // Clearing also takes the reading position back, or the new first entry would be passed over.
    EXPECT_EQ(feed.GetNextNewActivity()->Type, "JOIN");
}

TEST_F(GuildFeed, ANoticeOfWhatThePastHasAlreadyIsNoNews) {
    feed.LoadJSON(*JsonOf(R"([{"message": "JOIN", "meta": {"mid": "u2", "time": 5}}])"));
    // Puts names in place of IDs in the stored entry. Recognising the repeated notice must still
    // work afterwards, so it cannot rest on the replaced texts.
    feed.ListHistoryActivity().front()->ReplaceTexts();
    Push("JOIN", {{"mid", "u2"}, {"time", 5}});
    EXPECT_TRUE(feed.ListNewActivity().empty());
    // Differs from the known entry only in its time, which is enough to make it news.
    Push("JOIN", {{"mid", "u2"}, {"time", 6}});
    EXPECT_EQ(feed.ListNewActivity().size(), 1u);
}

TEST_F(GuildFeed, AnEntryShowsNamesInThePresentLanguage) {
    ZGuildManager::RemindUpdateGuildActivity();
    // The 7 is no entry and is skipped without losing the one after it.
    feed.LoadJSON(*JsonOf(R"([7, {"message": "ROLE_UP", "meta": {"from": "a", "mid": "b", "charid": "h2",
        "prerole": "senior", "role": "chief", "time": 1700000000000, "neg": 1}}])"));
    EXPECT_FALSE(ZGuildManager::IsNeedUpdateGuildActivity());
    ASSERT_EQ(feed.ListHistoryActivity().size(), 1u);
    ZGuildActivity::ActivityInfo& entry = *feed.ListHistoryActivity().front();
    // The member's ID is empty until ReplaceTexts has run, whereas the day and the sign can be
    // read at once.
    EXPECT_EQ(std::tuple(entry.GetMemberID(), entry.Day(), entry.IsNegative()), std::tuple("", 14, true));
    CLanguageManager::LoadLanguage(VORN::ELanguage::EN);
    entry.ReplaceTexts();
    EXPECT_EQ(
        std::tuple(entry.GetMemberID(), entry.Meta["charid"], entry.Meta["prerole"], entry.Meta["role"]),
        std::tuple("b", "Dorrowin", "Elder", "Leader"));
    CLanguageManager::LoadLanguage(VORN::ELanguage::VI);
    // Works from the values first received and not from the English words already put in, so an
    // entry can change language again and again.
    entry.ReplaceTexts();
    EXPECT_EQ(entry.Meta["prerole"], CLanguageManager::LoadKey("_g_txtSenior"));
}

TEST(GuildChronicle, AnEntryNamesWhoDidItToWhom) {
    ZHistory entry;
    entry.LoadJSON(*JsonOf(R"({"message": "ROLE", "timestamp": "2023-11-14T22:13:20Z",
        "meta": {"mid": "a", "from": "b", "to": "c", "star": null, "total": 9}})"));
    // The one who acted is taken from mid, not from "from", and the target from "to". A null star
    // counts as 0.
    EXPECT_EQ(std::tuple(entry.ID, entry.TargetID, entry.Star, entry.TotalStar), std::tuple("a", "c", 0, 9));
    // The entry holds local time, so it goes back to UTC before it is compared with the timestamp.
    EXPECT_EQ(engine::ToUnixMilliseconds(engine::ToUtc(entry.Time)), 1'700'000'000'000);
}

// Adds the detailed war record of the profile. It is a separate object from guild.War, the short
// form inside the guild, which loading the record also updates.
class GuildWar : public Guild {
protected:
    ZGuildWar& war = profile.GuildWar();
};

TEST_F(GuildWar, EachAnswerReplacesWhatItNames) {
    guild._ID = "g1";
    ZGuildManager::RemindUpdateGuildWar();
    war.LoadJSON(*JsonOf(R"({"id": "w1", "_end": 1800000000000,
        "Attack": {"u2": {"index": 0}, "u7": {"index": 1, "AtkTicket": 2}},
        "Defend": {"r2": {"index": 1, "stargroup": 3, "block": ["u7"]}, "r1": {"index": 0}},
        "Log": [{"indexA": 1, "indexB": 1, "status": "win"}, {"indexA": 1, "indexB": 5}, {"indexB": 1}]})"));
    // Names only the history, so the members and the ID of the first document must stay.
    war.LoadJSON(*JsonOf(R"({"History": {"nameB": "Eels", "LostStar": 3, "Checkpoint": [2, "4"]}})"));
    EXPECT_EQ(std::tuple(guild.War._ID, guild.War.State), std::tuple("w1", "playing"));
    EXPECT_FALSE(ZGuildManager::IsNeedUpdateGuildWar());
    // The enemy is side B, and the stars it lost are the ones the player's guild has won.
    EXPECT_EQ(std::tuple(war.EnemyGuildName, war.CurrentStar, war.MyInfo->Ticket), std::tuple("Eels", 3, 2));
    EXPECT_THAT(war.Checkpoints, ElementsAre(2, 4));
    // Both sides keep the order of the document and not that of their index: r2 comes before r1.
    EXPECT_THAT(war.GetAllMemberIDs(), ElementsAre("u2", "u7", "r2", "r1"));
    // A member listed in an enemy's block counts as having beaten that enemy.
    EXPECT_TRUE(war.GetEnemyMember(1)->CheckWinner("u7"));
    EXPECT_FALSE(war.GetEnemyMember("r1")->CheckWinner("u7"));
    const ZGuildWar::Matches mine = war.GetMyMemberMatchs(1);
    ASSERT_EQ(mine.size(), 2u);
    // The first match was against r2, whose star group is 3. No enemy has index 5, so the second
    // match counts 1.
    EXPECT_EQ(std::pair(mine[0]->GetDefenderStar(), mine[1]->GetDefenderStar()), std::pair(3, 1));
    EXPECT_EQ(war.GetEnemyMemberMatchs(5).size(), 1u);
    // An enemy can be found by index or by ID, and both lead to the same object: what is set
    // through 0 shows under r1.
    war.GetEnemyMember(0)->SetAssaultInfo(*JsonOf(R"({"Level": 12})"));
    EXPECT_EQ(war.GetEnemyMember("r1")->AssaultInfo->Level, 12);

    war.Clear();
    war.LoadJSON(*JsonOf(R"({"Attack": {"u2": {}}})"));
    // Clearing removes the ID but keeps the enemy list, since a new document replaces only what it
    // names. The new attackers do not include u7, so there is no MyInfo.
    EXPECT_TRUE(war._ID.empty() && !war.MyInfo && war.ListEnemyMember.size() == 2);
}

TEST_F(GuildWar, PastOnesTellWhoDidWhat) {
    war.LoadBattleHistory(*JsonOf(R"([{"revenge": null, "revengeComplete": "True", "atkBattleScore": 12,
        "AttackInfo": {"u7": 3, "u2": "1"}}])"));
    const ZGuildWar::HistoryInfo& past = *war.ListHistory.at(0);
    // A null revenge reads as false and the text "True" as true.
    EXPECT_EQ(std::tuple(past.IsRevengeMode, past.IsRevenged, past.AttackerPoint),
              std::tuple(false, true, 12));
    // The achievement is kept as text whether it came as a number or a string, and the attackers
    // stay in the order of the document.
    EXPECT_EQ(std::tuple(past.Attackers.at(0).ID, past.Attackers.at(0).Achivement), std::tuple("u7", "3"));
}

}  // namespace
