/*
 * Short forms of calls on the CUxManager and ZUserProfile singletons; Me() hands out a reference,
 * so the profile instance must not be null.
 */
#include "ui/framework/Screens.h"

#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"

ZUserProfile& Me() { return *ZUserProfile::Instance(); }

void ShowPanel(std::string_view name) { CUxManager::Instance()->ShowPanelOfScene(name); }

std::shared_ptr<CUxBase> ShowPopup(std::string_view name) {
    return CUxManager::Instance()->ShowPopup(name);
}

std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name) {
    return CUxManager::Instance()->ShowPopupOnTop(name);
}
