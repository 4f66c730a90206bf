/*
 * Keeps the guild war as the server last told it: both sides, the log of matches and the summary.
 * LoadJSON reads them, passes the war's ID and end on to the player's guild, and then tells
 * ZGuildManager that the war is up to date. Matches name members by index and not by ID, so
 * lookups by Index connect them with the two sides. The list of past attacks is loaded apart from
 * this, by LoadBattleHistory.
 */
#include "model/guild/ZGuildWar.h"

#include "features/ZGuildManager.h"
#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "model/assault/ZAssaultEnemyInfo.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"

using engine::Json;
using engine::JsonField;
using Reading::Answer;

namespace {

constexpr char LogName[] = "ZGuildWar";

// Each member stands under their ID.
template <class Member>
std::vector<std::shared_ptr<Member>> ReadSide(const Json& side) {
    std::vector<std::shared_ptr<Member>> members;
    for (const auto& [id, data] : engine::Members(side)) {
        members.push_back(Reading::NewRecord<Member>(data));
        // The ID is the key and not part of the data, so it is set after the record was read; a
        // member's LoadJSON cannot count on it.
        members.back()->_ID = id;
    }
    return members;
}

void ReadOwnSide(const Json& side, ZGuildWar& war) {
    war.ListMyMember = ReadSide<ZGuildWar::MyMemberInfo>(side);
    // Must follow the new list, or MyInfo would be looked up among the members of the former one.
    war.MyInfo = war.GetMyMember(ZAccount::Instance()->_ID());
}

void ReadEnemySide(const Json& side, ZGuildWar& war) {
    war.ListEnemyMember = ReadSide<ZGuildWar::EnemyMemberInfo>(side);
}

// Side picks the list to fill, so one function serves both attackers and defenders. It empties the
// list first, as entries are appended.
template <auto Side>
void ReadAchievements(const Json& side, ZGuildWar::HistoryInfo& war) {
    (war.*Side).clear();
    for (const auto& [id, value] : engine::Members(side)) {
        (war.*Side).push_back({std::string(id), engine::Text(value)});
    }
}

// Takes the list by value, so the war's own log keeps all its matches. For attackers 2, 0, 2 and
// index 2, the first and third remain, in that order.
ZGuildWar::Matches MatchesWith(ZGuildWar::Matches matches, int ZGuildWar::MatchInfo::*side, int index) {
    std::erase_if(matches, [&](const auto& match) { return (*match).*side != index; });
    return matches;
}

}  // namespace

void ZGuildWar::MyMemberInfo::LoadJSON(const Json& data) {
    static const JsonField<MyMemberInfo> Fields[] = {
        {"index", &MyMemberInfo::Index},
        {"AtkTicket", &MyMemberInfo::Ticket},
        {"buyCount", &MyMemberInfo::Buy},
        {"currentStar", &MyMemberInfo::CurrentStar},
    };
    Answer(LogName, data, *this, Fields);
}

void ZGuildWar::EnemyMemberInfo::LoadJSON(const Json& data) {
    using Enemy = EnemyMemberInfo;
    static const JsonField<Enemy> Fields[] = {
        {"index", &Enemy::Index},         {"stargroup", &Enemy::Star},
        {"totalStar", &Enemy::TotalStar}, {"currentStar", &Enemy::CurrentStar},
        {"status", &Enemy::Status},       {"block", Reading::AsTexts<&Enemy::WinnerIDs>},
        {"timeout", &Enemy::Timeout},
    };
    Answer(LogName, data, *this, Fields);
}

bool ZGuildWar::EnemyMemberInfo::CheckWinner(std::string_view playerID) const {
    return std::ranges::count(WinnerIDs, playerID) > 0;
}

void ZGuildWar::EnemyMemberInfo::SetAssaultInfo(const Json& data) {
    // A new object each time: whoever still holds the former one does not see it change. After an
    // error the new one stays, with what could be read.
    AssaultInfo = std::make_shared<ZAssaultEnemyInfo>();
    if (const auto error = AssaultInfo->LoadJSON(data)) Reading::ReportFault(LogName, *error);
}

void ZGuildWar::MatchInfo::LoadJSON(const Json& data) {
    static const JsonField<MatchInfo> Fields[] = {
        {"time", &MatchInfo::Time},
        {"indexA", &MatchInfo::AttackerIndex},
        {"indexB", &MatchInfo::DefenderIndex},
        {"status", &MatchInfo::Result},
    };
    Answer(LogName, data, *this, Fields);
}

// A match knows only the defender's index, so the star comes from the war that the profile holds
// now. If the enemy with index 4 has 3 stars, a match against 4 gives 3; without a profile or such
// an enemy it gives 1.
int ZGuildWar::MatchInfo::GetDefenderStar() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    const auto defender = player ? player->GuildWar().GetEnemyMember(DefenderIndex) : nullptr;
    return defender ? defender->Star : 1;
}

void ZGuildWar::HistoryInfo::LoadJSON(const Json& data) {
    static const JsonField<HistoryInfo> Fields[] = {
        {"revenge", &HistoryInfo::IsRevengeMode},
        {"revengeComplete", &HistoryInfo::IsRevenged},
        {"time", &HistoryInfo::Time},
        {"idA", &HistoryInfo::AttackerID},
        {"idB", &HistoryInfo::DefenderID},
        {"nameA", &HistoryInfo::AttackerName},
        {"nameB", &HistoryInfo::DefenderName},
        {"TotalStar", &HistoryInfo::TotalStar},
        {"LostStar", &HistoryInfo::CurrentStar},
        {"atkBattleScore", &HistoryInfo::AttackerPoint},
        {"AttackInfo", ReadAchievements<&HistoryInfo::Attackers>},
        {"DefendInfo", ReadAchievements<&HistoryInfo::Defenders>},
    };
    Answer(LogName, data, *this, Fields);
}

void ZGuildWar::LoadJSON(const Json& data) {
    static const JsonField<ZGuildWar> Fields[] = {
        {"id", &ZGuildWar::_ID},
        {"_end", &ZGuildWar::EndTime},
        {"Attack", ReadOwnSide},
        {"Defend", ReadEnemySide},
        {"Log", Reading::AsRecords<&ZGuildWar::mListMatch>},
    };
    // These keys lie in the object "History" and thus need a list of their own. "LostStar" goes to
    // CurrentStar, as it does in HistoryInfo.
    static const JsonField<ZGuildWar> Summary[] = {
        {"nameA", &ZGuildWar::MyGuildName},      {"nameB", &ZGuildWar::EnemyGuildName},
        {"TotalStar", &ZGuildWar::TotalStar},    {"LostStar", &ZGuildWar::CurrentStar},
        {"Checkpoint", &ZGuildWar::Checkpoints},
    };
    Answer(LogName, data, *this, Fields);
    Answer(LogName, Reading::Below(data, "History"), *this, Summary);
    const ZUserProfile* player = ZUserProfile::Instance();
    // Needs the ID and end time read above. A player without a guild is left alone, so an answer
    // that comes after he has left gives him no war.
    if (player && !player->Guild()._ID.empty()) player->Guild().War.ManualUpdate(_ID, EndTime);
    ZGuildManager::JustUpdatedGuildWar();
}

void ZGuildWar::LoadBattleHistory(const Json& list) { ListHistory = Reading::NewRecords<HistoryInfo>(list); }

// Own members first, then the enemies, each in the order of their list.
std::vector<std::string> ZGuildWar::GetAllMemberIDs() const {
    std::vector<std::string> ids = IDsOf(ListMyMember);
    std::ranges::move(IDsOf(ListEnemyMember), std::back_inserter(ids));
    return ids;
}

// Index is the number the server gave the member, which need not be the place in the list.
std::shared_ptr<ZGuildWar::MyMemberInfo> ZGuildWar::GetMyMember(int index) const {
    return FindBy(ListMyMember, &MyMemberInfo::Index, index);
}

std::shared_ptr<ZGuildWar::MyMemberInfo> ZGuildWar::GetMyMember(std::string_view id) const {
    return FindByID(ListMyMember, id);
}

std::shared_ptr<ZGuildWar::EnemyMemberInfo> ZGuildWar::GetEnemyMember(int index) const {
    return FindBy(ListEnemyMember, &EnemyMemberInfo::Index, index);
}

std::shared_ptr<ZGuildWar::EnemyMemberInfo> ZGuildWar::GetEnemyMember(std::string_view id) const {
    return FindByID(ListEnemyMember, id);
}

// In the log "indexA" counts on the player's side and "indexB" on the enemy's, so this finds the
// attacks that one of the player's guild has made.
ZGuildWar::Matches ZGuildWar::GetMyMemberMatchs(int index) const {
    return MatchesWith(mListMatch, &MatchInfo::AttackerIndex, index);
}

// The attacks made on one enemy, whoever made them.
ZGuildWar::Matches ZGuildWar::GetEnemyMemberMatchs(int index) const {
    return MatchesWith(mListMatch, &MatchInfo::DefenderIndex, index);
}
