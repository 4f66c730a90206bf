#include "session/ZServerManager.h"

#include "data/CLanguageManager.h"
#include "features/chat/ZChatManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZServerConnector.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/CDialog1ButtonPopup.h"

using CLanguageManager::LoadKey;

namespace {

// In place of all popups, so that a burst of failures leaves one dialog.
void TellOfLoss(std::string_view contentKey) {
    CUxManager* screens = CUxManager::Instance();
    screens->HideAllPopup();
    screens->HideLoading();
    const auto dialog = screens->ShowPopup<CDialog1ButtonPopup>("Dialog1ButtonPopup");
    if (!dialog) return;
    dialog->SetContent(LoadKey("_network_disconnect_title"), LoadKey(contentKey), LoadKey("_main_btnClose"));
    dialog->SetAction(ZServerManager::ReturnToStart);
}

}  // namespace

void ZServerManager::ZServerManager_OnAccessTokenExpired() {
    TellOfLoss("_network_accesstoken_invalid_content");
}
void ZServerManager::ZServerManager_OnRequestError() { TellOfLoss("_network_disconnect_content"); }

void ZServerManager::ReturnToStart() {
    const ZUserProfile* player = ZUserProfile::Instance();
    if (player && player->IsTutorial()) CTutorialManager::Instance()->HideTutorial();
    ZClientV2::ZServerConnector::GetInstance()->Logout();
    if (ZChatManager* chat = Find<ZChatManager>()) chat->EndConnect();
    CUxManager::Instance()->ShowPanelOfScene("DLCPanel", true);
}
