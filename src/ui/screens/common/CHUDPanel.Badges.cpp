/*
 * Lights the notification marks of the lobby's bars by polling. A table pairs the path of a mark
 * with the check that decides on it, and _LoadNotify walks this table. Marks are split between
 * even and odd ticks, so the caller has to alternate the flag for all of them to stay current. The
 * mark on the menu button sums up the marks inside the menu.
 */
#include "ui/screens/common/CHUDPanel.h"

#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "features/ZQuestManager.h"
#include "features/mail/ZEmailManager.h"
#include "model/account/Currencies.h"
#include "model/guild/GuildRoles.h"
#include "model/guild/ZGuild.h"
#include "model/mine/CMineConfig.h"
#include "model/mine/ZMine.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/common/MineLevels.h"

namespace {

bool HasNewMail() {
    const ZEmailManager* mail = ZServerManager::Find<ZEmailManager>();
    return (mail && mail->HasNewEmail()) || ZEmailManager::HasNewTournamentEmail() ||
           ZEmailManager::HasNewCommunityEmail();
}

bool HasHeroNews() { return Me().HeroNoti > 0 || Me().PetNoti > 0; }

bool HasTaskToCollect() { return ZQuestManager::Instance()->NumTaskCanCollect > 0; }

bool HasGuildNews() {
    const ZGuild& guild = Me().Guild();
    if (!Lobby::IsInGuild() || !guild.MyInfo) return false;
    const auto today = guild.MyInfo->GetTodayHistory();
    const bool decidesOnApplicants = guild.MyInfo->Role != GuildRoles::Junior && !guild.ListCandidate.empty();
    // A missing entry for today counts as news too. Waiting applicants count only for members
    // whose role is not Junior.
    return !today || today->GuildAttendance > 0 || today->IsHasAttendenceReward() || decidesOnApplicants;
}

enum class Capacity { InGold, InSteps };

// Counts whole periods since the start, plus the time carried over, and compares the yield with
// the capacity. With a countdown of 60000, an amount of 5, a capacity of 100 and 1230000 passed,
// there are 20 whole steps. InGold makes that 100, which is full; InSteps leaves it at 20, which
// is not. A missing row or a countdown of 0 or less is never full, which also avoids dividing by
// zero.
bool IsFull(const CMineData* row, int64_t beginTime, double passedTime, Capacity capacity) {
    if (!row || row->Countdown <= 0) return false;
    const double time = static_cast<double>(ZTimeManager::GetServerTimeNow() - beginTime) + passedTime;
    const int64_t steps = engine::Floor(time / row->Countdown);
    return steps * (capacity == Capacity::InGold ? row->Amount : 1) >= row->Capacity;
}

bool HasMineResource(const CMineConfig& config) {
    using enum Capacity;
    const ZMine& mine = Me().Mine();
    const auto row = CMineConfig::AtLevel<CMineData>;
    return IsFull(row(config.GoldDataList, mine.GoldLevel), mine.BeginGoldTime, mine.PassGoldTime, InGold) ||
           IsFull(row(config.ExpDataList, mine.ExpLevel), mine.BeginExpTime, mine.PassExpTime, InSteps) ||
           IsFull(row(config.GemDataList, mine.GemLevel), mine.BeginGemTime, mine.PassGemTime, InSteps);
}

bool HasMineNews() {
    const std::shared_ptr<CMineConfig> config = CDataManager::Instance()->MineConfig();
    if (!config) return false;
    return (!Lobby::IsLocked("Unlock_Mine") && HasMineResource(*config)) || MineLevels::IsAbleToUpgrade();
}

bool HasFreeDraw() {
    // One ticket is enough, but it must meet both conditions itself: the player owns some, and it
    // is available.
    return std::ranges::any_of(std::array{"LDTicket", "LGTicket"}, [](std::string_view ticket) {
        return ZUserProfile::GetCurrencyValueByString(ticket) > 0 &&
               Me().CurrencyBlock().IsCurrencyAvailable(ticket);
    });
}

// A new gift box leaves a mark, which the inventory takes away.
bool NoteNewThings() {
    // Read before the gift boxes are noted, so the result tells the flag as it stood; one set by
    // the call below counts from the next check.
    const bool wasMarked = CUserCache::GetDoShowGiftBoxNotification() != 0;
    ItemViews::NoteNewGiftBoxes();
    return wasMarked || CUserCache::CheckHasNewGem();
}

bool HasDailyReward() {
    return std::ranges::any_of(Me().ListTask(), [](const std::shared_ptr<ZTask>& task) {
        return task->Info()->IsSignInDay() && task->Status == ZTask::DONE_TAG;
    });
}

struct Badge {
    std::string_view path;
    bool onEvenTicks;
    bool (*isLit)();
};

// A path that starts with "TopBar/Menu" also feeds the mark of the menu button. These rows are all
// checked on odd ticks.
constexpr Badge Badges[] = {
    {"BotBar//Mail//Notification", true, HasNewMail},
    {"BotBar//Inventory//Notification", true, NoteNewThings},
    {"BotBar//Daily//Notification", false, HasDailyReward},
    {"TopBar/Menu//Heroes//Notification", false, HasHeroNews},
    {"TopBar/Menu//Journal//Notification", false, HasTaskToCollect},
    {"TopBar/Menu//Guild//Notification", false, HasGuildNews},
    {"TopBar/Menu//Mine//Notification", false, HasMineNews},
    {"TopBar/Menu//Lottery//Notification", false, HasFreeDraw},
};

}  // namespace

void CHUDPanel::_LoadNotify(bool isEvenTick) {
    bool menuHasNews = false;
    for (const Badge& badge : Badges) {
        const engine::Bound<> mark = Need(badge.path);
        if (badge.onEvenTicks == isEvenTick) mark.Show(badge.isLit());
        // Asks what the mark shows instead of running its check, so marks that are not due on this
        // tick still count. Otherwise the menu's mark would go out on even ticks.
        if (badge.path.starts_with("TopBar/Menu") && mark->IsActive()) menuHasNews = true;
    }
    Need("TopBar//HUDMenu/Notification").Show(menuHasNews);
}
