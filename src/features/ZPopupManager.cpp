/*
 * Gathers the popups of the player's tasks in one sorted list and shows the foremost. A refresh
 * rebuilds the list from nothing, and the other methods that use it work on what the last refresh
 * left.
 */
#include "features/ZPopupManager.h"

#include "data/CGameUtility.Images.h"
#include "engine/Clock.h"
#include "engine/DateText.h"
#include "model/profile/ZUserProfile.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

namespace {

// One whose time cannot be read is never shown.
bool IsStillOn(const ZPopupInfo& popup) {
    // The text "null" stands for no time limit. Otherwise the end must lie after the local clock:
    // a popup whose time equals the present is over.
    return popup.Time == "null" || engine::ParseLocalDate(popup.Time).value_or(0) > engine::LocalNow();
}

}  // namespace

void ZPopupManager::OnPopupInfoListRefresh() {
    mPopupInfoList.clear();
    UpdateFromListTask();
    // The smallest priority value comes first, and popups of equal priority keep the order of the
    // player's tasks.
    std::ranges::stable_sort(mPopupInfoList, {}, &ZPopupInfo::Priority);
}

void ZPopupManager::UpdateFromListTask() {
    ZUserProfile* player = ZUserProfile::Instance();
    if (!player) return;
    for (const auto& task : player->ListTask()) {
        if (task->IsQuestReward() || !task->Info()->HasPopup()) continue;
        // A task whose popup has no row is passed over, so the list holds no null and its front
        // can be used unchecked.
        if (auto popup = CDataManager::Instance()->GetPopupInfo(task->Info()->PopupInfoID)) {
            mPopupInfoList.push_back(std::move(popup));
        }
    }
}

bool ZPopupManager::CheckAvailableShow() const {
    // Comes first because front() must not be called on an empty list.
    if (!CheckAvailablePopup()) return false;
    const auto task = CDataManager::Instance()->GetTaskByPopupInfoID(mPopupInfoList.front()->PopupInfoID);
    return task && task->IsQuestDone();
}

std::string ZPopupManager::GetAvatarPopup() const {
    return CheckAvailablePopup() ? mPopupInfoList.front()->Avatar : "Logo_01";
}

void ZPopupManager::PreloadWebTexture() const {
    for (const auto& popup : mPopupInfoList) {
        if (!popup->ImgURL.empty()) CGameUtility::LoadImageFromURL(popup->ImgURL, nullptr);
    }
}

void ZPopupManager::ShowAvailablePopup() {
    // Only the front is tried: when its time is over, those behind it do not take its place.
    if (CheckAvailablePopup() && IsStillOn(*mPopupInfoList.front())) ShowPopup(mPopupInfoList.front());
}

void ZPopupManager::ShowPopup(const std::shared_ptr<ZPopupInfo>& popup) {
    if (!popup) return;
    if (const auto shown = CUxManager::Instance()->ShowPopup<PromotionPopup>(popup->PopupName))
        shown->SetPopupInfo(popup);
}
