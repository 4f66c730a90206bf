#include "ui/screens/account/ServicePopups.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/InputField.h"
#include "model/account/ZCustomerServices.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"

#include <boost/json.hpp>

void CGiftCodePopup::OnInit() {
    mGiftCode = Need<engine::InputField>("//TypeGiftCode/Code");
    OnTap("//TypeGiftCode/Button", &CGiftCodePopup::SendGiftCode);
    for (const char* button : {"Dim", "//Exit"}) OnTap(button, &CGiftCodePopup::Close);
}

void CGiftCodePopup::OnEnter() { mGiftCode->SetText(""); }

void CGiftCodePopup::SendGiftCode() {
    const auto answered = &CGiftCodePopup::OnProcessSendGiftCodeComplete;
    Send(EOnlineAction::SendGiftCode, {{"giftCode", engine::Trim(mGiftCode->Text())}}, answered, answered);
}

void CGiftCodePopup::OnProcessSendGiftCodeComplete() {
    constexpr int NoSuchCode = 4090;
    const std::shared_ptr<ZClientV2::ZResponse> answer = ZAccount::Instance()->LastFlushActionResponse;
    if (!answer) return;
    if (answer->Error == NoSuchCode) return Dialogs::Tell(CLanguageManager::LoadKey("_main_txtCodeNotExist"));
    const engine::Json* reward = answer->ProfilePart("RewardInfo");
    if (!reward) return;
    if (const auto popup = CUxManager::Instance()->ShowPopupOnTop<CRewardPopup>("RewardPopup"))
        popup->SetReward(*reward);
    mGiftCode->SetText("");
}

void CCustomerServicesPopup::OnInit() {
    OnTap("//Customer", [] { ZServerManager::Instance()->CustomerServices().OpenEmailSupport(); });
    for (const char* button : {"Dim", "//Exit"}) OnTap(button, &CCustomerServicesPopup::Close);
}

void CCustomerServicesPopup::LoadSnsStatus() {
    const bool isLinked = ZAccount::Instance()->HasSns(ZServerManager::GetSDKSns());
    Need("//FB/Confirm/Enable").Show(isLinked);
    Need("//FB/Confirm/Disable").Show(!isLinked);
}
