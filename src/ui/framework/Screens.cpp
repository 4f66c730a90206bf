#include "ui/framework/Screens.h"

#include "data/CLanguageManager.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"
#include "ui/framework/dialogs/CNotificationPopup.h"

namespace {

constexpr float ApologySeconds = 2.5f;

bool CheckScreen(std::string_view name) {
    if (HasScreen(name)) return true;
    TellNotBuilt();
    return false;
}

}  // namespace

ZUserProfile& Me() { return *ZUserProfile::Instance(); }

bool HasScreen(std::string_view name) { return UxRegistry::Get().Find(name) != nullptr; }

void ShowPanel(std::string_view name) {
    if (CheckScreen(name)) CUxManager::Instance()->ShowPanelOfScene(name);
}

std::shared_ptr<CUxBase> ShowPopup(std::string_view name) {
    return CheckScreen(name) ? CUxManager::Instance()->ShowPopup(name) : nullptr;
}

std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name) {
    return CheckScreen(name) ? CUxManager::Instance()->ShowPopupOnTop(name) : nullptr;
}

void TellNotBuilt() {
    const auto toast = CUxManager::Instance()->ShowPopup<CNotificationPopup>("NotificationPopup");
    if (!toast) return;
    toast->SetNotificationIcon("Icon_building");
    toast->SetNotificationContent(CLanguageManager::LoadKey("_main_txtComingSoon"));
    toast->SetNotificationTime(ApologySeconds);
}
