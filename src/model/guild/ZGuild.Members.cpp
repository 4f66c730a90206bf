/*
 * Reads the members of a guild with their histories and answers questions about single days. A
 * member's document leads through its "data" to the history, whose entries are days. Midnight by
 * the device's clock separates the days, and the first entry of a history is taken for the newest.
 * The attendance reward is worked out from the whole guild of the player, not from one member.
 */
#include "model/guild/ZGuild.h"

#include "core/Milliseconds.h"
#include "core/ZSystem.h"
#include "model/Reading.Answers.h"
#include "model/guild/GuildRoles.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "tables/CDataManager.h"

using engine::Json;
using engine::JsonField;
using Day = ZGuild::MemberHistory;
using Member = ZGuild::MemberInfo;

namespace {

constexpr char LogName[] = "ZGuild";

// In milliseconds since 1970, by the device's clock.
int64_t LastMidnight() {
    return engine::ToUnixMilliseconds(ZCore::ZSystem::MillisecondsSinceBeginDayInUTC(0));
}

void ReadMemberData(const Json& data, Member& member) {
    static const JsonField<Member> Fields[] = {
        {"_lastActiveTime", &Member::LastActiveTime},
        {"Level", &Member::Level},
        {"History", Reading::AsRecords<&Member::ListHistory, Reading::Others::Empty>},
    };
    // Set ahead of the reading, so a member whose data name no level counts as level 1.
    member.Level = 1;
    Reading::Answer(LogName, data, member, Fields);
}

}  // namespace

void Day::LoadJSON(const Json& data) {
    static const JsonField<Day> Fields[] = {
        {"_at", &Day::ActiveTime},
        {"gp", &Day::GuildPoint},
        {"w", &Day::WishUserID},
        {"w_lv", &Day::WishLevel},
        {"w_by", &Day::WasWishedByUserID},
        {"w_by_lv", &Day::WasWishedByLevel},
        {"receive", &Day::IsReceived},
        {"reply", &Day::IsReplied},
        {"atic", &Day::GuildAttendance},
        {"artic", &Day::GuildReceiveAttendance},
        {"atrc", &Day::GuildAttendanceReward},
        {"wtic", &Day::GuildWish},
        {"rtic", &Day::GuildReply},
    };
    // A day that does not speak of it is one on which the member has yet to attend.
    GuildAttendance = 1;
    Reading::Answer(LogName, data, *this, Fields);
}

bool Day::IsOfToday() const { return ActiveTime > LastMidnight(); }

bool Day::IsHasAttendenceReward() const {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (!player || GuildReceiveAttendance == 0) return false;
    const int attended = player->Guild().GetAttendanceQuantity();
    // Without a list of rewards taken, one attending member is enough.
    if (!GuildAttendanceReward) return attended > 0;
    const std::shared_ptr<ZGuildInfo> table = CDataManager::Instance()->GuildInfo();
    if (!table) return false;
    // The rows ascend, so the first that was not taken decides.
    const auto& rows = table->Attendance.ListReward;
    // The number taken is also the index of the next row. After two rewards rows[2] decides, and
    // if its From is 10, ten members must have attended. Once every row is taken, the bounds check
    // comes first and the answer is false.
    const size_t taken = GuildAttendanceReward->size();
    return taken < rows.size() && attended >= rows[taken].From;
}

void Member::LoadJSON(const Json& data) {
    static const JsonField<Member> Fields[] = {
        {"jid", &Member::_ID},
        {"role", &Member::Role},
        {"data", ReadMemberData},
    };
    Reading::Answer(LogName, data, *this, Fields);
}

bool Member::IsMe() const { return _ID == ZAccount::Instance()->_ID(); }

std::string Member::GetRoleName() const { return GuildRoles::NameOf(Role); }

std::shared_ptr<Day> Member::GetTodayHistory() const {
    // An entry whose time is 0 or less is no day at all.
    if (ListHistory.empty() || ListHistory.front()->ActiveTime <= 0) return nullptr;
    const std::shared_ptr<Day>& newest = ListHistory.front();
    // An older entry also passes while it names somebody who wished for the member.
    return newest->IsOfToday() || !newest->WasWishedByUserID.empty() ? newest : nullptr;
}

std::shared_ptr<Day> Member::GetHistory(int beforeDays) const {
    if (beforeDays == 0) return GetTodayHistory();
    // Each day spans 24 hours, its end excluded: for 1 it runs from a day before the last midnight
    // up to that midnight.
    const int64_t begin = LastMidnight() - beforeDays * Milliseconds::Day;
    for (const std::shared_ptr<Day>& day : ListHistory) {
        if (day->ActiveTime >= begin && day->ActiveTime < begin + Milliseconds::Day) return day;
    }
    return nullptr;
}
