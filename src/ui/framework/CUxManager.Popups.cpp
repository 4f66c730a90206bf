/*
 * Builds popups from the catalog and the registry, queues them, and steps whichever stands first
 * in a queue. Enqueue is the shared way in: it creates a popup, places it at the front or the end,
 * and leaves the rest to UpdatePopups, which runs once per queue and frame. Hiding just changes a
 * popup's state; it leaves its queue later, when its turn at the front has brought it to OnIdle.
 * Ordinary popups, notifications and spinners wait in separate queues, so one of each can be live
 * together.
 */
#include "ui/framework/CUxManager.h"

#include "core/ZLog.h"
#include "engine/Log.h"
#include "ui/framework/UxCatalog.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/dialogs/CLoadingPopup.h"

std::shared_ptr<CUxBase> CUxManager::CreatePopup(std::string_view popupName) {
    const UxCatalog::Popup* row = UxCatalog::FindPopup(popupName);
    if (!row) {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "Wrong popup name: " + std::string(popupName));
        return nullptr;
    }
    const UxRegistry::Entry* entry = UxRegistry::Get().Find(row->name);
    if (!entry) {
        engine::LogWarning("this game has no " + std::string(row->name));
        return nullptr;
    }
    std::shared_ptr<CUxBase> popup = entry->make();
    popup->ID = row->id;
    // GetPopup and HidePopup compare this name, so a row with a shownName is found under that one
    // and not under the name it was requested by.
    popup->Name = row->shownName.empty() ? row->name : row->shownName;
    popup->PrefabName = entry->prefabName;
    popup->State = UxState::OnEnter;
    popup->InitPopup();
    return popup;
}

CUxManager::PopupQueue& CUxManager::QueueFor(std::string_view popupName) {
    return popupName == "NotificationPopup" ? QueueNotificationPopup : QueuePopup;
}

std::shared_ptr<CUxBase> CUxManager::Enqueue(std::string_view popupName, PopupQueue& queue, Place place) {
    OnScreenOpens.Raise();
    std::shared_ptr<CUxBase> popup = CreatePopup(popupName);
    if (!popup) return nullptr;
    // One that is leaving would stay in sight below the new one, because only the first is stepped.
    for (const std::shared_ptr<CUxBase>& other : queue) {
        if (place == Place::First && other->IsClosing()) other->ParentPanel.Hide();
    }
    queue.insert(place == Place::First ? queue.begin() : queue.end(), popup);
    if (queue.front() == popup) popup->ParentPanel->MoveToLast();
    return popup;
}

std::shared_ptr<CUxBase> CUxManager::ShowPopup(std::string_view popupName) {
    return Enqueue(popupName, QueueFor(popupName), Place::Last);
}

std::shared_ptr<CUxBase> CUxManager::ShowPopupOnTop(std::string_view popupName) {
    return Enqueue(popupName, QueueFor(popupName), Place::First);
}

// A new spinner takes over the greatest strength among those still closing, so the wait goes on
// without a jump: closing ones at 0.3 and 0.7 make it start from 0.7. With none closing it starts
// from 0.
std::shared_ptr<CUxBase> CUxManager::ShowLoading(std::string_view nameAnimator) {
    float strength = 0;
    for (const std::shared_ptr<CUxBase>& last : QueueLoadingPopup) {
        const auto* spinner = dynamic_cast<CLoadingPopup*>(last.get());
        if (spinner && spinner->IsClosing()) strength = std::max(strength, spinner->Strength());
    }
    std::shared_ptr<CUxBase> popup = Enqueue("LoadingPopup", QueueLoadingPopup, Place::First);
    auto* spinner = dynamic_cast<CLoadingPopup*>(popup.get());
    if (!spinner) return popup;
    spinner->GoOnFrom(strength);
    if (!nameAnimator.empty()) spinner->SetAnimator(nameAnimator);
    return popup;
}

void CUxManager::HideLoading() {
    for (const std::shared_ptr<CUxBase>& spinner : QueueLoadingPopup) spinner->Close();
}

// An empty queue counts as all closing, so the answer is then false.
bool CUxManager::IsWaiting() const { return !std::ranges::all_of(QueueLoadingPopup, &CUxBase::IsClosing); }

void CUxManager::HidePopup(std::string_view popupName) {
    for (const std::shared_ptr<CUxBase>& popup : QueuePopup) {
        if (popup->Name == popupName) popup->State = UxState::OnExit;
    }
}

void CUxManager::HideAllPopup() {
    for (const std::shared_ptr<CUxBase>& popup : QueuePopup) popup->State = UxState::OnExit;
}

std::shared_ptr<CUxBase> CUxManager::GetPopup(std::string_view popupName) const {
    const auto found = std::ranges::find(QueuePopup, popupName, &CUxBase::Name);
    return found == QueuePopup.end() ? nullptr : *found;
}

CUxBase* CUxManager::GetCurrentUxPopup() const { return CurrentUxPopup.Get(); }

// Popups that are still entering or already leaving do not count.
bool CUxManager::IsPopupOnScene() const {
    return std::ranges::count(QueuePopup, UxState::OnUpdateUx, &CUxBase::State) > 0;
}

void CUxManager::UpdatePopups(PopupQueue& queue, float seconds) {
    if (queue.empty()) return;
    // Its step may change the queue.
    const std::shared_ptr<CUxBase> popup = queue.front();
    // Removal comes one frame after PutAway, and the next popup gets its first step in the frame
    // after that.
    if (popup->State == UxState::OnIdle) return queue.pop_front();
    Step(*popup, seconds);
    if (popup->State == UxState::OnIdle) popup->PutAway();
}
