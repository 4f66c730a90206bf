/*
 * Turns the news in an answer into popups, toasts and analytics reports. ParseJSON collects the
 * news into members, then Flush takes the lists out and announces a new account level first, then
 * finished tasks, then new ones. DoDailyLogin and TaskNotificationValue are not used up by Flush
 * and stay set after it.
 */
#include "model/tasks/ZNotification.h"

#include "core/ZTextHelper.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/Log.h"
#include "features/ZPopupManager.h"
#include "model/Reading.Answers.h"
#include "model/Reading.h"
#include "model/tasks/ZTaskInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"

using engine::Json;

namespace {

constexpr float ToastSeconds = 1.5f;
// An answer that claims more is not believed.
constexpr int HighestLevel = 1000;

// In a battle the popup waits for the result.
void ShowLevelUp() {
    CUxManager* screens = CUxManager::Existing();
    if (!screens) return;
    if (ZCore::ZTextHelper::Contains(screens->GetCurrentUxScene()->Name, "PlayScene")) {
        CUserCache::SetUserLevelUp(1);
    } else {
        screens->ShowPopup("UpAccPopup");
    }
}

void ReportLevel(int reached) {
    CAnalyticTrackingMethod::SendProgressionAccountAnalyticReport(reached);
    // Each level since the last one reported gets its own report: with 3 stored and 6 reached, 4,
    // 5 and 6 are sent. A stored level at or above the one reached sends none. The stored level is
    // replaced only afterwards, as the loop starts from it.
    for (int level = std::clamp(CUserCache::GetCurUserLevel(), 0, reached) + 1; level <= reached; ++level) {
        CAnalyticTrackingMethod::SendProgressionAccountV2AnalyticReport(level);
    }
    CUserCache::SetCurUserLevel(reached);
}

void AnnounceLevelUp(const std::string& lastLevelLeft) {
    const std::optional<int> left = engine::ParseNumber<int>(lastLevelLeft);
    // The text names the level left behind, so 0 to 999 are accepted and stand for reaching 1 to
    // 1000. This also bounds the number of reports.
    if (!left || *left < 0 || *left >= HighestLevel) {
        return engine::LogError("[ZNotification] _AccLevelUp: not a level: " + lastLevelLeft);
    }
    ShowLevelUp();
    ReportLevel(*left + 1);
}

void AnnounceTask(const ZTaskInfo& task, std::string_view patternKey) {
    if (!task.IsActiveNow()) return;
    ZNotification::ShowPopup(CLanguageManager::LoadKey(patternKey, task.Title()), ToastSeconds);
}

void AnnounceDoneTask(const ZTaskInfo& task) {
    // Only the toast depends on the task being active now; a task with a popup of its own is shown
    // without that test.
    if (!task.HasPopup()) return AnnounceTask(task, "_noti_txtcompleteQuest");
    ZPopupManager::ShowPopup(CDataManager::Instance()->GetPopupInfo(task.PopupInfoID));
}

}  // namespace

void ZNotification::ShowPopup(std::string_view content, float notificationTime) {
    if (CUxManager::Existing()) Dialogs::Toast(std::string(content), notificationTime);
}

void ZNotification::ParseJSON(const Json& data) {
    using Self = ZNotification;
    // For "_DailySignIn" the key alone counts, and its value is ignored.
    static const engine::JsonField<Self> Fields[] = {
        {"_QuestNotify", &Self::TaskNotificationValue},
        {"_QuestDone", Reading::AsTexts<&Self::mTaskDone>},
        {"_QuestNew", Reading::AsTexts<&Self::mTaskNew>},
        {"_AccLevelUp", Reading::AsTexts<&Self::mAccLevelUp>},
        {"_DailySignIn", [](const Json&, Self& news) { news.DoDailyLogin = true; }},
    };
    // Errors are logged one by one and do not keep Flush from announcing what could be read.
    for (const engine::ParseError& error : engine::ReadEachKey(data, *this, Fields)) {
        engine::LogError("[ZNotification] " + error.text);
    }
    Flush();
}

void ZNotification::Flush() {
    // Taking the list out first keeps the same news from being told again at the next Flush. Only
    // the last entry is announced; ReportLevel makes up for levels in between.
    const std::vector<std::string> levelsLeft = std::exchange(mAccLevelUp, {});
    if (!levelsLeft.empty()) AnnounceLevelUp(levelsLeft.back());
    CDataManager* data = CDataManager::Instance();
    for (const std::string& id : std::exchange(mTaskDone, {})) {
        // An ID without a task in the tables is passed over.
        if (const auto task = data->GetTaskByID(id)) AnnounceDoneTask(*task);
    }
    for (const std::string& id : std::exchange(mTaskNew, {})) {
        if (const auto task = data->GetTaskByID(id)) AnnounceTask(*task, "_noti_txtnewQuest");
    }
}
