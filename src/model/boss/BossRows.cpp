/*
 * Reads the rows of the guild boss tables and picks the boss whose turn it is. A package keeps its
 * bosses as a list of hours, each entry carrying its boss's ID, and the current boss is worked out
 * from that list at each call. The reward rows read their own key first and then hand the same
 * data to the rank ranges they inherit.
 */
#include "model/boss/BossRows.h"

#include "core/Milliseconds.h"
#include "data/CLanguageManager.h"
#include "model/modes/ModeTimes.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

// Lies beyond any real rank, so a row whose guild ranks cannot be told does not apply to the
// leading guilds.
constexpr int NoRank = std::numeric_limits<int>::max();

void AddSkill(const Json& value, ZBossInfo& boss) {
    boss.ListSkill.push_back(Reading::Value<ZBossInfo::SkillInfo>(value));
}

void ReadSchedule(const Json& value, ZBossPackageInfo& package) {
    package.ListCharID.clear();
    // The boss's ID is the key and its hours are the value. The ID goes along as extra data, which
    // is how GetAvailableCharID() gets it back from the entry it finds.
    for (const auto& [boss, hours] : engine::Members(Reading::Object(value))) {
        package.ListCharID.push_back(ReadDailyHours(hours, Milliseconds::Day));
        package.ListCharID.back().SetExtraData(std::string(boss));
    }
}

// Needs exactly two ends: "1" and "3" give ranks 1 to 3. With any other number of texts the range
// stays as it was.
void ReadGuildRanks(const Json& value, RankRange& ranks) {
    const std::vector<std::string> ends = Reading::Texts(value);
    if (ends.size() == 2) ranks = {Reading::Number(ends[0]), Reading::Number(ends[1])};
}

}  // namespace

std::optional<engine::ParseError> ZBossInfo::SkillInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<SkillInfo> Fields[] = {
        {"Avatar", &SkillInfo::Avatar},
        {"Name", &SkillInfo::Name},
        {"Description", &SkillInfo::Description},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZBossInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZBossInfo> Fields[] = {
        {"_ID", &ZBossInfo::ID},      {"Background", &ZBossInfo::Background},
        {"Color", &ZBossInfo::Color}, {"RewardID", &ZBossInfo::RewardID},
        {"Skill_1", AddSkill},        {"Skill_2", AddSkill},
        {"Skill_3", AddSkill},        {"Skill_4", AddSkill},
        {"Skill_5", AddSkill},
    };
    // The skill keys all append to this list, so without clearing it a second load would add to
    // the old skills.
    ListSkill.clear();
    return engine::ReadRecord(data, *this, Fields);
}

std::optional<engine::ParseError> ZBossPackageInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZBossPackageInfo> Fields[] = {
        {"_Pack", &ZBossPackageInfo::_Pack},         {"Name", &ZBossPackageInfo::mNameKey},
        {"Description", &ZBossPackageInfo::mDesKey}, {"BossRewardID", &ZBossPackageInfo::RewardID},
        {"NodeID", &ZBossPackageInfo::NodeID},       {"CharID", ReadSchedule},
    };
    return engine::ReadRecord(data, *this, Fields);
}

// Looked up at each call, so the row holds the key and no translated text.
std::string ZBossPackageInfo::Name() const { return CLanguageManager::LoadKey(mNameKey); }

std::string ZBossPackageInfo::Description() const { return CLanguageManager::LoadKey(mDesKey); }

std::optional<std::string> ZBossPackageInfo::GetAvailableCharID() const {
    // The fallback below takes the first entry, which an empty list does not have.
    if (ListCharID.empty()) return std::nullopt;
    // If hours overlap, the earlier entry wins.
    const auto current = std::ranges::find_if(ListCharID, IsOpenAtThisHour);
    return (current != ListCharID.end() ? *current : ListCharID.front()).ExtraData();
}

// The answer can change when the hour does, so keep the returned row if several steps must show
// the same boss.
std::shared_ptr<ZBossInfo> ZBossPackageInfo::CurrentBoss() const {
    const std::optional<std::string> id = GetAvailableCharID();
    return id ? CDataManager::Instance()->GetBossInfo(*id) : nullptr;
}

// The amounts stay as JSON, so a new currency needs no new field here.
void BossRankReward::Read(const Json& value) { RewardData = engine::Share(Reading::Object(value)); }

std::optional<engine::ParseError> ZBossRewardInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZBossRewardInfo> Fields[] = {{"_ID", &ZBossRewardInfo::_ID}};
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    return LoadRanges(data);
}

std::optional<engine::ParseError> ZBossGuildRewardInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<RankRange> Fields[] = {{"_GuildRank", ReadGuildRanks}};
    // Set before reading, because ReadGuildRanks() leaves the range alone when it cannot use the
    // data.
    From = To = NoRank;
    if (auto error = engine::ReadRecord<RankRange>(data, *this, Fields)) return error;
    // These ranges are ranks within the guild, apart from the guild's own range in From and To.
    return LoadRanges(data, "MemRank");
}
