/*
 * Reads entries of the guild's feed and acts on them while reading: each one marks data in
 * ZGuildManager as out of date, has the guild remember the IDs it names, and may take the player
 * out of his guild. The past and the pushed entries share one Load, so these effects also come
 * with each reload of the past. Names and roles are put into the texts later, by ReplaceTexts.
 * Pushed entries wait in a queue that GetNextNewActivity walks with an index.
 */
#include "model/guild/ZGuildActivity.h"

#include "core/ZSystem.h"
#include "features/ZGuildManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/Reading.Answers.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/GuildRoles.h"
#include "model/guild/ZGuild.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

using engine::Json;
using Activity = ZGuildActivity::ActivityInfo;

namespace {

// With more than these queued, the feed is better fetched anew.
constexpr size_t MostNewActivities = 70;
// An older removal is history: the player may have joined again since.
constexpr int64_t FreshKickMilliseconds = 5'999;

constexpr const char* MemberKeys[] = {"from", "to", "mid", "targetid"};

// The kinds, by what they make out of date.
constexpr std::string_view ChangesMembers[] = {"LEAVE", "KICK", "ATTEND"};
constexpr std::string_view BeginsWar[] = {"GW_START", "GW_REVENGE"};
constexpr std::string_view EndsWar[] = {"GW_RETREAT", "GW_END"};
constexpr std::string_view ChangesNothing[] = {"MEMBER_PK", "MEMBER_SUMMON"};
constexpr std::string_view ShowsAtOnce[] = {"GB_START",  "GB_AUTO_START", "JOIN",          "ROLE_UP",
                                            "ROLE_DOWN", "CHANGE_NAME",   "CHANGE_AVATAR", "CHANGE_NOTICE"};

// Looked up at each use, and none while there is no profile, so callers must test it.
ZGuild* OwnGuild() { return ZUserProfile::Instance() ? &ZUserProfile::Instance()->Guild() : nullptr; }

// In the feed, a role that is not known reads as the admin's.
std::string RoleName(std::string_view role) {
    const bool isBelowAdmin = role == GuildRoles::Junior || role == GuildRoles::Senior;
    return GuildRoles::NameOf(isBelowAdmin ? role : GuildRoles::Admin);
}

}  // namespace

// Clearing the whole record first lets it be read again, with mIsReplaced back to false. The
// checks stand last because they read Type and Meta; an entry that is refused has none of their
// effects.
bool Activity::Load(const Json& data, std::string_view kindKey, std::string_view metaKey) {
    *this = {};
    const Json* kind = engine::Find(data, kindKey);
    const Json& meta = Reading::Below(data, metaKey);
    if (!kind || !engine::IsObject(meta)) return false;
    Type = engine::Text(*kind);
    for (const auto& [key, value] : engine::Members(meta)) Meta[std::string(key)] = engine::Text(value);
    mTold = Meta;
    _CheckNeedUpdateGuildData();
    _CheckAndCacheOldMemberID();
    _CheckKick();
    return true;
}

std::optional<std::string> Activity::TextOf(const std::string& key) const {
    const auto found = Meta.find(key);
    return found != Meta.end() ? std::optional(found->second) : std::nullopt;
}

std::optional<int64_t> Activity::Time() const {
    return engine::ParseNumber<int64_t>(TextOf("time").value_or(""));
}

// Only the day of the month: entries of 5 March and 5 April both give 5.
int Activity::Day() const {
    const std::optional<int64_t> time = Time();
    return time ? engine::ToDate(ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(*time)).day : -1;
}

void Activity::_CheckNeedUpdateGuildData() const {
    const auto isKind = [this](std::span<const std::string_view> kinds) {
        return std::ranges::count(kinds, Type) > 0;
    };
    if (isKind(ChangesMembers)) ZGuildManager::RemindUpdateGuildTabMember();
    // While the manager already reports the war as out of date, neither branch runs and no event
    // is raised.
    if (!ZGuildManager::IsNeedUpdateGuildWar()) {
        if (isKind(BeginsWar)) {
            ZGuildManager::RemindUpdateGuildWar();
            OnWar().Raise(true);
        } else if (isKind(EndsWar)) {
            // An end time of 0 has long passed, so the war no longer counts as playing. This comes
            // before the event, for listeners may read the guild's war.
            if (ZGuild* guild = OwnGuild()) guild->War.ManualUpdate(guild->War._ID, 0);
            OnWar().Raise(false);
        }
    }
    // A kind in none of the lists, such as "CHAT", still marks the guild, with false; "JOIN" marks
    // it with true.
    if (ZGuildManager::IsNeedUpdateGuild() || isKind(ChangesNothing)) return;
    ZGuildManager::RemindUpdateGuild(isKind(ShowsAtOnce));
}

// Has to run before ReplaceTexts, which puts names where the IDs stood.
void Activity::_CheckAndCacheOldMemberID() const {
    ZGuild* guild = OwnGuild();
    if (!guild) return;
    for (const char* key : MemberKeys) {
        if (const std::optional<std::string> id = TextOf(key)) guild->CheckAndCacheOldMemberID(*id, false);
    }
}

void Activity::_CheckKick() const {
    // An entry without "targetid" compares unequal to the player's ID and ends here as well.
    if (Type != "KICK" || TextOf("targetid") != ZAccount::Instance()->_ID()) return;
    const std::optional<int64_t> time = Time();
    const int64_t now = ZTimeManager::GetServerTimeNow();
    // With now at 1,000,000, times from 994,001 to 1,005,999 pass. The upper half allows for a
    // stamp slightly ahead of the time known here.
    const bool isFresh = time && *time >= now - FreshKickMilliseconds && *time <= now + FreshKickMilliseconds;
    if (!isFresh || !OwnGuild()) return;
    // The guild is emptied first, so that listeners to the event find the player without one.
    OwnGuild()->Reset();
    OnPlayerRemoved().Raise();
}

// In the order of MemberKeys, with repeats: one named under both "from" and "mid" comes twice.
std::vector<std::string> Activity::MemberIDs() const {
    std::vector<std::string> ids;
    for (const char* key : MemberKeys) {
        if (const std::optional<std::string> id = TextOf(key)) ids.push_back(*id);
    }
    return ids;
}

void Activity::ReplaceTexts() {
    // The IDs are replaced only once, since a second pass would look for cards by names.
    if (!std::exchange(mIsReplaced, true)) ReplaceIDs();
    // Anew each time, for the language may have changed.
    if (mPreRole) Meta["prerole"] = RoleName(*mPreRole);
    if (mRole) Meta["role"] = RoleName(*mRole);
}

void Activity::ReplaceIDs() {
    // Taken before the loop below overwrites Meta; "mid" goes before "from".
    mMemberID = TextOf("mid").value_or(TextOf("from").value_or(""));
    mPreRole = TextOf("prerole");
    mRole = TextOf("role");
    const ZVCardManager* cards = ZServerManager::Find<ZVCardManager>();
    for (const char* key : MemberKeys) {
        const std::optional<std::string> id = TextOf(key);
        if (const auto card = id && cards ? cards->GetExistedUserVCard(*id) : nullptr) Meta[key] = card->Name;
    }
    if (const std::optional<std::string> id = TextOf("charid")) {
        if (const auto hero = CDataManager::Instance()->GetCharacterInfo(*id)) Meta["charid"] = hero->Name();
    }
}

// One event for the whole program, made at the first call. An ActivityInfo can raise it without
// knowing the list that holds it.
engine::Event<>& ZGuildActivity::OnPlayerRemoved() {
    static engine::Event<> event;
    return event;
}

engine::Event<bool>& ZGuildActivity::OnWar() {
    static engine::Event<bool> event;
    return event;
}

void ZGuildActivity::LoadJSON(const Json& list) {
    mListHistoryActivity.clear();
    for (const Json& entry : engine::Items(list)) {
        auto activity = std::make_shared<Activity>();
        if (activity->LoadJSON(entry)) mListHistoryActivity.push_back(std::move(activity));
    }
    ZGuildManager::JustUpdatedGuildActivity();
}

void ZGuildActivity::AddNewActivity(const Json& data) {
    auto activity = std::make_shared<Activity>();
    if (!activity->LoadJSON2(data)) return;
    // The past was loaded after it had happened, but before the notice came.
    const auto isKnown = [&activity](const auto& past) { return past->IsSameAs(*activity); };
    // The comparison uses mTold, so a past entry whose texts were already replaced still matches.
    // The effects of reading the new entry have taken place by now, even if it is dropped.
    if (std::ranges::any_of(mListHistoryActivity, isKnown)) return;
    mListNewActivity.push_back(std::move(activity));
    // The 71st entry is the first to ask for this. Entries already handed out count too, as they
    // stay in the queue.
    if (mListNewActivity.size() > MostNewActivities) ZGuildManager::RemindUpdateGuildActivity();
}

std::shared_ptr<Activity> ZGuildActivity::GetNewActivity(int index) const {
    if (index < 0 || index >= std::ssize(mListNewActivity)) return nullptr;
    return mListNewActivity[static_cast<size_t>(index)];
}

std::shared_ptr<Activity> ZGuildActivity::GetNextNewActivity() {
    std::shared_ptr<Activity> next = GetNewActivity(mNewActivityIndex);
    // Moves only on success: after the last of two entries it stays at 2, and the next one pushed
    // is handed out then.
    if (next) ++mNewActivityIndex;
    return next;
}

void ZGuildActivity::ClearNewActivities() {
    mListNewActivity.clear();
    // An index left at 5 would pass over the first five entries of the new queue.
    mNewActivityIndex = 0;
}

void ZGuildActivity::Reset() {
    ClearNewActivities();
    ClearHistoryActivities();
    ZGuildManager::RemindUpdateGuildActivity();
}
