/*
 * Shows the player's own invitation code and sends a friend's code to the server. Entering the
 * popup decides from the profile whether the field is open; a tap sends the typed text, and one of
 * two handlers takes the answer. Acceptance locks the entry, while refusal leaves it open for
 * another try.
 */
#include "ui/screens/journal/InviteCodePopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/journal/CAchievementPanel.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

void CInviteCodePopup::OnInit() {
    mRefCode = Need<engine::InputField>("Board/TypeInviteCode/Code");
    mSendRefCode = OnTap("Board/TypeInviteCode/Button", &CInviteCodePopup::OnClickSendRefCode);
    OnTap("Board/InfoCode/ButtonRule", [] { ShowPopupOnTop("InviteCodeRulePopup"); });
    CloseWith({"Board/Exit", "Dim"});
}

void CInviteCodePopup::OnEnter() {
    SetText("Board/InfoCode/Code", engine::Plain(Me().RefCode()));
    SetText("Board/InfoCode/Amount", engine::ToText(Me().RefCodeCount()));
    const std::string& entered = Me().RefCodeTo();
    // A code in the profile means that one was entered before: it is shown again, and the field is
    // locked together with its button.
    if (!entered.empty()) mRefCode->SetText(entered);
    SetEntryOpen(entered.empty());
}

void CInviteCodePopup::SetEntryOpen(bool isOpen) {
    mRefCode->interactable = isOpen;
    mSendRefCode->SetUsable(isOpen);
}

void CInviteCodePopup::OnClickSendRefCode() {
    Send(EOnlineAction::SendRefCode, {{"refCode", mRefCode->Text()}}, &CInviteCodePopup::OnCodeAccepted,
         &CInviteCodePopup::OnCodeRefused);
}

void CInviteCodePopup::OnCodeAccepted() {
    mRefCode->SetText("");
    // The profile is read only in OnEnter, so the entry has to be locked here for as long as the
    // popup stays open.
    SetEntryOpen(false);
    Dialogs::TellWithButton("_main_txtInviteCode", LoadKey("_main_txtSuccessfullySentInvitationCode"),
                            "_ex_btnOK", &CInviteCodePopup::GoAchievement);
}

void CInviteCodePopup::OnCodeRefused(const Answer& answer) {
    // The one refusal with a text of its own; the others go to the general dialog.
    constexpr int NoSuchCode = 409;
    if (answer.Error == NoSuchCode) return Dialogs::Refuse(LoadKey("_main_txtCodeNotExist"));
    Dialogs::ShowRefusal(answer);
}

void CInviteCodePopup::GoAchievement() {
    CUxManager::Instance()->HideAllPopup();
    CAchievementPanel::Open("invitefriend");
}

void CInviteCodeRulePopup::OnInit() { CloseWith({"Board/Exit", "Dim"}); }
