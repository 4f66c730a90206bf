/*
 * Keeps the marks that tell screens which guild data to load again. A Remind call sets a mark,
 * IsNeedUpdate reads it without clearing it, and JustUpdated clears it once the data is there.
 * Three marks are plain flags; the guild's own is a due time, so that small changes can wait.
 */
#include "features/ZGuildManager.h"

#include "core/Milliseconds.h"
#include "engine/Singleton.h"
#include "session/ZTimeManager.h"

namespace {

// How long a guild may show as it was before a change of little weight.
constexpr int64_t PatienceMilliseconds = 5 * Milliseconds::Minute;
// Lies before any present server time, so the guild is due on the next check.
constexpr int64_t AtOnce = 0;

struct Marks : engine::Singleton<Marks> {
    std::optional<int64_t> guildDueTime;  // in server milliseconds
    bool tabMember = false;
    bool activity = false;
    bool war = false;
};

}  // namespace

void ZGuildManager::RemindUpdateGuild(bool isHighPriority) {
    std::optional<int64_t>& due = Marks::Instance()->guildDueTime;
    if (isHighPriority) {
        // Replaces a later due time that is already set.
        due = AtOnce;
    } else if (!due) {
        // A reminder at 1,000,000 makes the guild due at 1,300,000. Another at 1,100,000 does not
        // move that, so frequent reminders cannot put the update off.
        due = ZTimeManager::GetServerTimeNow() + PatienceMilliseconds;
    }
}

void ZGuildManager::JustUpdatedGuild() { Marks::Instance()->guildDueTime.reset(); }

bool ZGuildManager::IsNeedUpdateGuild() {
    const std::optional<int64_t> due = Marks::Instance()->guildDueTime;
    return due && *due <= ZTimeManager::GetServerTimeNow();
}

void ZGuildManager::RemindUpdateGuildTabMember() { Marks::Instance()->tabMember = true; }
void ZGuildManager::JustUpdatedGuildTabMember() { Marks::Instance()->tabMember = false; }
bool ZGuildManager::IsNeedUpdateGuildTabMember() { return Marks::Instance()->tabMember; }

void ZGuildManager::RemindUpdateGuildActivity() { Marks::Instance()->activity = true; }
void ZGuildManager::JustUpdatedGuildActivity() { Marks::Instance()->activity = false; }
bool ZGuildManager::IsNeedUpdateGuildActivity() { return Marks::Instance()->activity; }

void ZGuildManager::RemindUpdateGuildWar() { Marks::Instance()->war = true; }
void ZGuildManager::JustUpdatedGuildWar() { Marks::Instance()->war = false; }
bool ZGuildManager::IsNeedUpdateGuildWar() { return Marks::Instance()->war; }
