#include "ui/screens/journal/InviteCodePopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/journal/CAchievementPanel.h"
#include "ui/screens/lobby/Lobby.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using Lobby::Me;

void CInviteCodePopup::OnInit() {
    mRefCode = Need<engine::InputField>("Board/TypeInviteCode/Code");
    mSendRefCode = OnTap("Board/TypeInviteCode/Button", &CInviteCodePopup::OnClickSendRefCode);
    OnTap("Board/InfoCode/ButtonRule", [] { CUxManager::Instance()->ShowPopupOnTop("InviteCodeRulePopup"); });
    OnTap("Board/Exit", &CUxBase::Close);
    OnTap("Dim", &CUxBase::Close);
}

void CInviteCodePopup::OnEnter() {
    Need<engine::Label>("Board/InfoCode/Code")->SetText(engine::Plain(Me().RefCode()));
    Need<engine::Label>("Board/InfoCode/Amount")->SetText(engine::ToText(Me().RefCodeCount()));
    const std::string& entered = Me().RefCodeTo();
    if (!entered.empty()) mRefCode->SetText(entered);
    SetEntryOpen(entered.empty());
}

void CInviteCodePopup::SetEntryOpen(bool isOpen) {
    mRefCode->interactable = isOpen;
    mSendRefCode->SetInteractable(isOpen);
    mSendRefCode->SetGray(!isOpen);
}

void CInviteCodePopup::OnClickSendRefCode() {
    Send(EOnlineAction::SendRefCode, {{"refCode", mRefCode->Text()}}, &CInviteCodePopup::OnCodeAccepted,
         [] { OnCodeRefused(); });
}

void CInviteCodePopup::OnCodeAccepted() {
    mRefCode->SetText("");
    SetEntryOpen(false);
    Dialogs::TellWithButton("_main_txtInviteCode", LoadKey("_main_txtSuccessfullySentInvitationCode"),
                            "_ex_btnOK", &CInviteCodePopup::GoAchievement);
}

void CInviteCodePopup::OnCodeRefused() {
    constexpr int NoSuchCode = 409;
    const auto& answer = ZAccount::Instance()->LastFlushActionResponse;
    if (answer && answer->Error == NoSuchCode) Dialogs::Tell(LoadKey("_main_txtCodeNotExist"));
}

void CInviteCodePopup::GoAchievement() {
    CUxManager::Instance()->HideAllPopup();
    CAchievementPanel::Open("invitefriend");
}

void CInviteCodeRulePopup::OnInit() {
    OnTap("Board/Exit", &CUxBase::Close);
    OnTap("Dim", &CUxBase::Close);
}
