/*
 * Builds a guild from the server's document and answers questions about its members. LoadJSON
 * passes the settings, mission, war and boss to ReadData and the list of members to ReadMembers;
 * for the player's own guild, AnnounceOwn then informs the managers, the profile and the chat.
 * Members are inserted by falling level among neighbours of the same role, and bots receive an
 * online card on the way. The counts of seniors, attendance and war members go over the loaded
 * list, so they are 0 while it is empty.
 */
#include "model/guild/ZGuild.h"

#include "core/Milliseconds.h"
#include "engine/Random.h"
#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "features/chat/ZChatManager.h"
#include "model/FindByID.h"
#include "model/Reading.Answers.h"
#include "model/account/AccountRows.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/GuildRoles.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using engine::JsonField;
using Reading::Answer;
using Reading::Below;

namespace {

constexpr char LogName[] = "ZGuild";

// A truth value, or a number of which only 1 is true.
template <bool ZGuild::*Member>
void ReadSwitch(const Json& value, ZGuild& guild) {
    // The number is tried first, so 2 switches off, although it would be true as a plain truth
    // value.
    const std::optional<int> number = engine::As<int>(value);
    guild.*Member = number ? *number == 1 : Reading::Value<bool>(value);
}

// One bot in ten is online; the others left between a minute and an hour ago.
int64_t InventLastActiveTime() {
    constexpr int Shortest = Milliseconds::Minute, Longest = Milliseconds::Hour;
    if (engine::Random(0, 10) == 1) return ZUserOnlineVCard::OnlineNow;
    return ZTimeManager::GetServerTimeNow() - engine::Random(Shortest, Longest);
}

// The server has no online cards of bots.
void GiveOnlineCard(const ZGuild::MemberInfo& bot) {
    ZVCardManager* cards = ZServerManager::Find<ZVCardManager>();
    // An existing card is kept, so a bot's invented time does not change whenever the guild is
    // read again.
    if (!cards || cards->GetExistedBotOnlineVCard(bot._ID)) return;
    const int64_t lastActive = bot.LastActiveTime != 0 ? bot.LastActiveTime : InventLastActiveTime();
    cards->CacheBotOnlineVCards(std::make_shared<ZUserOnlineVCard>(bot._ID, lastActive));
}

// Before those of a lower level, but never past somebody of another role.
void InsertByLevel(ZGuild::Members& members, const std::shared_ptr<ZGuild::MemberInfo>& member) {
    // Searched from the back. With seniors of level 7 and 3, a new senior of level 5 passes the 3
    // and stops at the 7, which gives 7, 5, 3. Among equal levels the newcomer goes last.
    const auto staysBefore = [&](const auto& other) {
        return other->Role != member->Role || other->Level >= member->Level;
    };
    // base() is the position just behind the member found, or the front of the list if nobody
    // stays before the newcomer.
    members.insert(std::find_if(members.rbegin(), members.rend(), staysBefore).base(), member);
}

template <class Test>
int CountOf(const ZGuild::Members& members, Test test) {
    return static_cast<int>(
        std::ranges::count_if(members, [&](const auto& member) { return test(*member); }));
}

}  // namespace

void ZGuild::BossInfo::LoadJSON(const Json& data) {
    static const JsonField<BossInfo> Fields[] = {
        {"enable", &BossInfo::IsEnable},
        {"pack", &BossInfo::Pack},
        {"_time", &BossInfo::EndTime},
    };
    // Without a boss object there is no boss; an IsEnable from an earlier reading could otherwise
    // remain.
    if (!engine::IsObject(data)) IsEnable = false;
    Answer(LogName, data, *this, Fields);
}

void ZGuild::WarInfo::LoadJSON(const Json& data) {
    static const JsonField<WarInfo> Fields[] = {{"Rank", &WarInfo::Rank}};
    static const JsonField<WarInfo> Battle[] = {
        {"bid", &WarInfo::_ID},
        {"state", &WarInfo::State},
        {"end", &WarInfo::EndTime},
    };
    // The rank lies beside "Battle" and the other fields lie inside it, so the same document is
    // read at two depths.
    Answer(LogName, data, *this, Fields);
    Answer(LogName, Below(data, "Battle"), *this, Battle);
}

void ZGuild::WarInfo::ManualUpdate(std::string id, int64_t endTime) {
    _ID = std::move(id);
    EndTime = endTime;
    // The state changes only for a war that has an ID and ends in the future; otherwise it stays
    // as it was.
    if (!_ID.empty() && EndTime > ZTimeManager::GetServerTimeNow()) State = "playing";
}

void ZGuild::LoadJSON(const Json& data, bool isItMe) {
    static const JsonField<ZGuild> Fields[] = {
        {"_id", &ZGuild::_ID},
        {"m_Leader", &ZGuild::LeaderID},
        {"m_Data", [](const Json& value, ZGuild& guild) { guild.ReadData(value); }},
        {"m_MemberCount", &ZGuild::mMemberQuantity},
        {"m_MemberList", [](const Json& list, ZGuild& guild) { guild.ReadMembers(list); }},
        {"m_PendingList", Reading::AsRecords<&ZGuild::ListCandidate>},
    };
    Answer(LogName, data, *this, Fields);
    // Comes last, because the announcement passes on GuildPoint and the ID, which must already be
    // those of this document.
    if (isItMe && engine::IsObject(data)) AnnounceOwn(Below(data, "m_Data"));
}

void ZGuild::ReadData(const Json& data) {
    static const JsonField<ZGuild> Fields[] = {
        {"Name", &ZGuild::mName},
        {"Avatar", &ZGuild::mAvatar},
        {"GuildPoint", &ZGuild::GuildPoint},
        {"@Notice", &ZGuild::Notice},
        {"_IsApproval", ReadSwitch<&ZGuild::IsApproval>},
        {"_IsAutoBossStart", ReadSwitch<&ZGuild::IsBossAutoRegister>},
        {"_RequiredLevel", &ZGuild::RequiredLevel},
        {"ListTask", [](const Json& tasks, ZGuild& guild) { guild.ChooseMission(tasks); }},
        {"GW", [](const Json& war, ZGuild& guild) { guild.War.LoadJSON(war); }},
        {"GBoss", [](const Json& boss, ZGuild& guild) { guild.Boss.LoadJSON(boss); }},
    };
    // Needs a table of its own, since the points of the day have the same key as the total and
    // differ only in where they lie.
    static const JsonField<ZGuild> Today[] = {{"GuildPoint", &ZGuild::GuildPointToday}};
    Answer(LogName, data, *this, Fields);
    Answer(LogName, Below(Below(data, "_Stat"), "_daily"), *this, Today);
}

// The last mission that is under way. The first task of the list never is one.
void ZGuild::ChooseMission(const Json& list) {
    const auto isMission = [this] { return mMissionID.starts_with('q'); };
    const auto tasks = engine::Items(list);
    // Walks from the back and stops before index 0. For the tasks a, q1 (doing) and q2 (done) it
    // takes q2, goes on because that is not under way, and stops at q1. If none is under way, the
    // last one visited remains.
    for (size_t count = tasks.size(); count > 1; --count) {
        const Json& task = tasks[count - 1];
        if (!engine::Find(task, "_ID")) continue;
        mMissionID = engine::Get<std::string>(task, "_ID");
        CurrentMissionProgress = engine::Get(task, "Count", CurrentMissionProgress);
        if (isMission() && engine::Get<std::string>(task, "Status") == "doing") break;
    }
    // The walk may end on a task whose ID does not start with q, and that one is no mission.
    if (!isMission()) mMissionID.clear();
}

void ZGuild::ReadMembers(const Json& list) {
    // Goes together with the list, or it would keep pointing to a member of the former one.
    MyInfo = nullptr;
    ListMember.clear();
    for (const auto& member : Reading::NewRecords<MemberInfo>(list)) {
        // Finding the player is what reports the update, so a list without the player reports
        // nothing here.
        if (!MyInfo && member->IsMe()) {
            MyInfo = member;
            ZGuildManager::JustUpdatedGuild();
        } else if (member->IsBot()) {
            GiveOnlineCard(*member);
        }
        InsertByLevel(ListMember, member);
    }
}

void ZGuild::AnnounceOwn(const Json& data) const {
    // War and points are announced only if this document carried them, so one that holds just a
    // part does not report the rest as changed.
    if (engine::IsObject(Below(data, "GW"))) ZGuildManager::JustUpdatedGuildWar();
    ZUserProfile* player = ZUserProfile::Instance();
    if (player && engine::Find(data, "GuildPoint")) {
        player->Emit(ZUserProfile::EProperties::GuildPoint, GuildPoint);
    }
    // The leaderboards show it by its card, which is older.
    if (ZVCardManager* cards = ZServerManager::Find<ZVCardManager>()) cards->RemoveGuildVCards(_ID);
    ZChatManager* chat = ZServerManager::Find<ZChatManager>();
    // The room is named after the guild, for example "guild_42" for the ID 42, so an empty ID must
    // not get this far.
    if (chat && !_ID.empty()) chat->JoinRoom("guild_" + _ID);
}

void ZGuild::Reset() {
    _ID.clear();
    GuildPoint = GuildPointToday = 0;
    ListMember.clear();
    ListCandidate.clear();
    ZGuildManager::RemindUpdateGuild(true);
}

std::shared_ptr<ZGuildAvatarInfo> ZGuild::AvatarInfo() const {
    return CDataManager::Instance()->GetGuildAvatarInfo(mAvatar);
}

// A guild's document names no frame.
std::shared_ptr<ZGuildFrameInfo> ZGuild::FrameInfo() const {
    return CDataManager::Instance()->GetGuildFrameInfo(0);
}

std::shared_ptr<ZGuildTaskInfo> ZGuild::CurrentMission() const {
    return CDataManager::Instance()->GetGuildTaskByID(mMissionID);
}

std::shared_ptr<ZGuildTaskInfo> ZGuild::NextMission() const {
    const std::shared_ptr<ZGuildTaskInfo> current = CurrentMission();
    // Null without a current mission, and also at the end of the chain, where no next ID is given.
    if (!current || current->NextID.empty()) return nullptr;
    return CDataManager::Instance()->GetGuildTaskByID(current->NextID);
}

int ZGuild::CountMember() const {
    // Until the list has been loaded, the server's own number is used; from then on the list
    // decides, even if the two differ.
    return ListMember.empty() ? mMemberQuantity : static_cast<int>(ListMember.size());
}

int ZGuild::CountSenior() const {
    return CountOf(ListMember, [](const MemberInfo& member) { return member.Role == GuildRoles::Senior; });
}

// An attendance of 0 means that the member has attended. A day starts with 1 before it is read, so
// one that is silent about it does not count, nor does a member without an entry for today.
// IsHasAttendenceReward compares this number with the reward rows.
int ZGuild::GetAttendanceQuantity() const {
    return CountOf(ListMember, [](const MemberInfo& member) {
        const std::shared_ptr<MemberHistory> today = member.GetTodayHistory();
        return today && today->GuildAttendance == 0;
    });
}

int ZGuild::GetNumValidGuildWarMember() const {
    const auto unlock = CDataManager::Instance()->GetUnlockProgression("Unlock_GuildWar");
    // Without an unlock row level 1 is enough, which also lets in members whose data named no
    // level.
    const int level = unlock ? unlock->Level : 1;
    return CountOf(ListMember, [level](const MemberInfo& member) { return member.Level >= level; });
}

std::shared_ptr<ZGuild::MemberInfo> ZGuild::GetMember(std::string_view id) const {
    return FindByID(ListMember, id);
}

bool ZGuild::CheckGuildmates(std::string_view id1, std::string_view id2) const {
    // Both must be in the loaded list. The same ID given twice passes if it is there.
    return GetMember(id1) && GetMember(id2);
}

ZGuild::IDs ZGuild::GetMemberIDs(bool isExceptBot) const {
    IDs ids;
    for (const auto& member : ListMember) {
        if (!isExceptBot || !member->IsBot()) ids.push_back(member->_ID);
    }
    return ids;
}

ZGuild::IDs ZGuild::GetCandidateIDs() const { return IDsOf(ListCandidate); }

void ZGuild::CheckAndCacheOldMemberID(const std::string& id, bool isForce) {
    // Somebody who is still a member is noted only by force; in either case an ID enters the list
    // once.
    if (!isForce && GetMember(id)) return;
    if (std::ranges::count(mListOldMemberID, id) == 0) mListOldMemberID.push_back(id);
}

// An ID can appear twice here, if it was noted by force while its owner was a member or if that
// member has come back.
ZGuild::IDs ZGuild::GetNewAndOldMemberIDs() const {
    IDs ids = IDsOf(ListMember);
    ids.insert(ids.end(), mListOldMemberID.begin(), mListOldMemberID.end());
    return ids;
}
