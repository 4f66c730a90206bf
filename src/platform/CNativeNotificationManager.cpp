/*
 * Works out, when the game goes to the background, how long it takes until free draws, free
 * energy, full energy or a full mine, and has the device schedule a reminder for each wait of at
 * least a second. Coming back, or starting anew, cancels the scheduled ones and clears those on
 * show. The native class name must be registered before that, since the calls to the device do
 * nothing while it is empty.
 */
#include "platform/CNativeNotificationManager.h"

#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Numbers.h"
#include "engine/device/Device.h"
#include "engine/scene/ComponentSingleton.h"
#include "model/account/AccountRows.h"
#include "model/account/Currencies.h"
#include "model/mine/ZMine.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/ZAccount.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"

namespace {

using Manager = CNativeNotificationManager;
using enum Manager::NotificationEnum;

// Ties a notification to the key of its text, the check that tells its wait and the cache setter
// that stores the result. ScheduleReminders walks the table below, while
// CancelAllLocalNotifications has its own list of ids, so a new reminder belongs in both.
struct Reminder {
    Manager::NotificationEnum id;
    std::string_view bodyKey;
    int (*check)();
    void (*remember)(int seconds);
};

constexpr Reminder Reminders[] = {
    {FREE_LOTTERY, "_noti_txtFreeLottery", Manager::CheckFreeLottery, CUserCache::SetRemainTimeFreeLottery},
    {FREE_ENERGY, "_noti_txtFreeEnergy", Manager::CheckFreeEnergy, CUserCache::SetRemainTimeFreeEnergy},
    {FULL_ENERGY, "_noti_txtFullEnergy", Manager::CheckFullEnergy, CUserCache::SetRemainTimeFullEnergy},
    {FULL_MINE, "_noti_txtFullMine", Manager::CheckFullMine, CUserCache::SetRemainTimeFullMine},
};

const ZUserProfile* PlayerLoggedIn() { return ZAccount::IsLoggedIn() ? ZUserProfile::Instance() : nullptr; }

// The first of some waits in seconds, of which the negative ones do not count. One that is over already
// leaves nothing to remind of.
int Soonest(std::vector<int64_t> waits) {
    std::erase_if(waits, [](int64_t seconds) { return seconds < 0; });
    const int64_t soonest = waits.empty() ? 0 : std::ranges::min(waits);
    // Waits of -5 and 90 give 90; waits of 0 and 90 give -1, because the 0 is the soonest. An
    // empty list ends as 0 and so as -1 too, as does a wait too long for an int.
    return soonest >= 1 && soonest < std::numeric_limits<int>::max() ? static_cast<int>(soonest) : -1;
}

}  // namespace

CNativeNotificationManager* CNativeNotificationManager::Instance() {
    return engine::OnlyComponent<CNativeNotificationManager>("CNativeNotificationManager");
}

int CNativeNotificationManager::CheckFreeLottery() {
    const ZUserProfile* player = PlayerLoggedIn();
    if (!player) return -1;
    const ZCurrencyRefill& refills = player->CurrencyRefill();
    // The division drops the fraction, so 900 milliseconds count as 0 seconds and make the result
    // -1.
    return Soonest(
        {refills.GetRemainingTimeMs("LGTicket") / 1000, refills.GetRemainingTimeMs("LDTicket") / 1000});
}

int CNativeNotificationManager::CheckFreeEnergy() {
    if (!PlayerLoggedIn()) return -1;
    std::vector<int64_t> waits;
    for (const char* meal : {"d3", "d4", "d5"}) {
        const std::shared_ptr<ZTaskInfo> task = CDataManager::Instance()->GetTaskByID(meal);
        if (!task) continue;
        const int64_t opens = ZCore::ZSystem::MillisecondsSinceBeginDayInUTC(task->TimeConditionBegin);
        // The difference is in ticks, which the division turns into seconds. A meal that opened a
        // second or more ago comes out negative, and Soonest leaves it out.
        waits.push_back((opens - ZTimeManager::GetServerTimeNowAsDateTime()) / engine::TicksPerSecond);
    }
    return Soonest(std::move(waits));
}

int CNativeNotificationManager::CheckFullEnergy() {
    const ZUserProfile* player = PlayerLoggedIn();
    if (!player || !player->LevelInfo() || !player->Energy().Info()) return -1;
    // With a maximum of 60, 50 in hand and 360 seconds for each point, the wait is 10 * 360 = 3600
    // seconds. Full energy gives 0 and energy above the maximum a negative number; both end as -1.
    // The sum is done in 64 bits so that the product has room.
    const int64_t missing = int64_t{player->LevelInfo()->MaxEnergy} - player->Energy().Quantity();
    return Soonest({missing * player->Energy().Info()->RegenSecond});
}

int CNativeNotificationManager::CheckFullMine() {
    const ZUserProfile* player = PlayerLoggedIn();
    if (!player) return -1;
    const ZMine& mine = player->Mine();
    // Rounds down and not towards zero: -500 milliseconds become -1, which Soonest ignores, where
    // a plain cast would give 0 and suppress the waits of the other two.
    const auto seconds = [](double milliseconds) { return engine::Floor<int64_t>(milliseconds / 1000); };
    return Soonest({seconds(mine.GetFullExpMineTimeRemaining()), seconds(mine.GetFullGemMineTimeRemaining()),
                    seconds(mine.GetFullGoldMineTimeRemaining())});
}

void CNativeNotificationManager::Created() {
    // Must come first, or the removal below would find no class name and leave the reminders of an
    // earlier run in place.
    RegisterForNotifications();
    RemoveReminders();
}

void CNativeNotificationManager::ApplicationPause(bool begins) {
    // Stores the new state and goes on only if it differs from the old one, so a repeated call
    // neither schedules nor removes twice.
    if (std::exchange(inBackground, begins) == begins) return;
    if (begins && CUserCache::GetGetNotification() == 1) {
        ScheduleReminders();
    } else {
        // Also reached on the way to the background when the player's setting is not 1; then no
        // reminder stays behind.
        RemoveReminders();
    }
}

void CNativeNotificationManager::ScheduleReminders() {
    const Look look{.bigIcon = "notify_icon_big",
                    .smallIcon = "notify_icon_small",
                    .executeMode = NotificationExecuteMode::Inexact,
                    .sound = true,
                    .vibrate = false,
                    .lights = true,
                    .colour = 0};
    for (const Reminder& reminder : Reminders) {
        const int seconds = reminder.check();
        reminder.remember(seconds);
        if (seconds < 1) continue;
        ScheduleLocalNotification(CLanguageManager::LoadKey("_noti_txtGameNameVN"),
                                  CLanguageManager::LoadKey(reminder.bodyKey), seconds, reminder.id, look);
        reminder.remember(-1);
    }
}

void CNativeNotificationManager::RemoveReminders() {
    CancelAllLocalNotifications();
    ClearLocalNotifications();
}

void CNativeNotificationManager::RegisterForNotifications() {
    nativeNotificationClass = "com.rix.nativenotification.NativeNotification";
}

void CNativeNotificationManager::ScheduleLocalNotification(const std::string& title, const std::string& body,
                                                           int64_t seconds, NotificationEnum id,
                                                           const Look& look) {
    if (nativeNotificationClass.empty()) return;
    // The arguments go by position, flags as 0 or 1 and enums as their numbers, so their order and
    // types have to match the native method.
    engine::GameDevice().Call(nativeNotificationClass, "ScheduleLocalNotification",
                              {static_cast<int32_t>(id), seconds, title, body, body, int32_t{look.sound},
                               int32_t{look.vibrate}, int32_t{look.lights}, look.bigIcon, look.smallIcon,
                               look.colour, static_cast<int32_t>(look.executeMode)});
}

void CNativeNotificationManager::CancelAllLocalNotifications() {
    if (nativeNotificationClass.empty()) return;
    // Ids go out as the enum's numbers, one call for each.
    for (const NotificationEnum id : {GENERAL, FREE_LOTTERY, FREE_ENERGY, FULL_ENERGY, FULL_MINE}) {
        engine::GameDevice().Call(nativeNotificationClass, "CancelAllLocalNotifications",
                                  {static_cast<int32_t>(id)});
    }
}

void CNativeNotificationManager::ClearLocalNotifications() {
    if (!nativeNotificationClass.empty())
        engine::GameDevice().Call(nativeNotificationClass, "ClearLocalNotifications");
}
