/*
 * Shows a promotion as one of two faces, chosen by whether its task is done: a button that leads
 * to the panel where the task is carried out, or one that claims the reward. SetPopupInfo has to
 * come before OnEnter, which closes the popup when there is no promotion. A claim is sent and the
 * popup closes at once; the answer then brings either the reward popup or a refusal. The HUD's
 * logo is loaded again on each of these ways out.
 */
#include "ui/screens/purchases/CIAPFirstPopup_01.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "model/tasks/ZPopupInfo.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/widgets/WebPicture.h"
#include "ui/screens/common/CHUDPanel.h"

#include <boost/json.hpp>

namespace {

void LoadLogo() {
    if (CHUDPanel* bar = CHUDPanel::Find()) bar->_LoadLogo();
}

}  // namespace

void CIAPFirstPopup_01::OnInit() {
    OnTap("Board/Exit", &CIAPFirstPopup_01::Hide);
    OnTap("//BtnBuyNow", &CIAPFirstPopup_01::OnClickBuyButton);
    OnTap("//BtnClaim", &CIAPFirstPopup_01::OnClickClaimButton);
}

void CIAPFirstPopup_01::OnEnter() {
    if (!mPopupInfo) return Close();
    mTask = CDataManager::Instance()->GetTaskByPopupInfoID(mPopupInfo->PopupInfoID);
    const bool isDone = mTask && mTask->IsQuestDone();
    // A finished task takes the exit button away in favour of the claim, though OnBack still hides
    // the popup. Without a task neither buying nor claiming is offered, and the exit stays.
    Need("Board/Exit").Show(!isDone);
    Need("//BtnBuyNow").Show(mTask && !isDone);
    Need<CUxButton>("//BtnClaim")->SetUsable(isDone);
    Need("//FxTrail").Show(isDone);
    ShowWebPicture(Need<engine::Image>("//Img"), mPopupInfo->ImgURL);
}

void CIAPFirstPopup_01::Hide() {
    Close();
    LoadLogo();
}

void CIAPFirstPopup_01::OnClickBuyButton() {
    Hide();
    ShowPanel(mPopupInfo->ForwardPanel);
}

void CIAPFirstPopup_01::OnClickClaimButton() {
    if (!mTask || !mTask->IsQuestDone()) return;
    const auto refused = [] {
        Dialogs::Refuse("txt_error_title", CLanguageManager::LoadKey("txt_claim_reward_error"));
        LoadLogo();
    };
    if (mTask->IsSubscriptionQuest) {
        Send(EOnlineAction::Subscription, {{"subsID", mTask->Info()->SubscriptionID}},
             &CIAPFirstPopup_01::OnClaimRewardComplete, refused);
    } else {
        // Both kinds of task send the same argument and differ in the action alone.
        const bool isOfEvent = mTask->Info()->Type == "event";
        Send(isOfEvent ? EOnlineAction::EventTaskComplete : EOnlineAction::TaskComplete,
             {{"taskID", mTask->_ID}}, &CIAPFirstPopup_01::OnClaimRewardComplete, refused);
    }
    Hide();
}

void CIAPFirstPopup_01::OnClaimRewardComplete() {
    engine::SharedJson reward;
    if (mTask->IsSubscriptionQuest) {
        // A reward ID that is not a number is looked up as 0. When no row is found, reward stays
        // null and no popup opens.
        const int id = engine::ParseNumber<int>(mTask->Info()->SubscriptionReward).value_or(0);
        if (const auto row = CDataManager::Instance()->GetRewardInfo(id)) reward = row->MetaDataAsJson();
    } else if (!Me().ListRewardJson().empty()) {
        reward = Me().ListRewardJson().front();
    }
    if (const auto popup = reward ? ShowPopup<CRewardPopup>("RewardPopup") : nullptr)
        popup->SetReward(*reward);
    LoadLogo();
}
