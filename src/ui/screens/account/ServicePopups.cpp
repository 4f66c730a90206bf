/*
 * Sends a gift code and shows its reward, and offers the way to customer service. SendGiftCode
 * hands over two handlers: OnCodeAccepted opens the reward popup, and OnCodeRefused tells why
 * there is none. After a refusal the code stays in the field, so that it can be corrected.
 */
#include "ui/screens/account/ServicePopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "model/account/ZCustomerServices.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

void CGiftCodePopup::OnInit() {
    mGiftCode = Need<engine::InputField>("//TypeGiftCode/Code");
    OnTap("//TypeGiftCode/Button", &CGiftCodePopup::SendGiftCode);
    CloseWith({"Dim", "//Exit"});
}

void CGiftCodePopup::OnEnter() { mGiftCode->SetText(""); }

void CGiftCodePopup::SendGiftCode() {
    // Blanks around the code, as they may come with pasting, are cut off.
    Send(EOnlineAction::SendGiftCode, {{"giftCode", engine::Trim(mGiftCode->Text())}},
         &CGiftCodePopup::OnCodeAccepted, &CGiftCodePopup::OnCodeRefused);
}

void CGiftCodePopup::OnCodeRefused(const Answer& answer) {
    constexpr int NoSuchCode = 4090;
    if (answer.Error == NoSuchCode)
        return Dialogs::Refuse(CLanguageManager::LoadKey("_main_txtCodeNotExist"));
    Dialogs::ShowRefusal(answer);
}

void CGiftCodePopup::OnCodeAccepted(const Answer& answer) {
    const engine::Json* reward = answer.ProfilePart("RewardInfo");
    // Without a reward in the answer nothing opens, and the field keeps its text.
    if (!reward) return;
    if (const auto popup = ShowPopupOnTop<CRewardPopup>("RewardPopup")) popup->SetReward(*reward);
    mGiftCode->SetText("");
}

void CCustomerServicesPopup::OnInit() {
    OnTap("//Customer", [] { ZServerManager::Instance()->CustomerServices().OpenEmailSupport(); });
    CloseWith({"Dim", "//Exit"});
}

void CCustomerServicesPopup::LoadSnsStatus() {
    const bool isLinked = ZAccount::Instance()->HasSns(ZServerManager::GetSDKSns());
    // Both marks are set each time, so that a change of state does not leave the two on together.
    Need("//FB/Confirm/Enable").Show(isLinked);
    Need("//FB/Confirm/Disable").Show(!isLinked);
}
