/*
 * Shows one letter in one of three panels of a template and carries out what it offers. SetData
 * has to come before OnEnter, because _Refresh picks the panel from what it stored: community
 * first, then gift, then plain words. A claim goes to the server and ends in OnClaimed or
 * OnRefused; both close the popup and call OnRefreshGift, by which the mailbox loads its letters
 * again.
 */
#include "ui/screens/post/CMailDetailPopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/tournament/ZTournament.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/ZServerManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CRewardPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/arena/CArenaV1TournamentPanel.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

void CMailDetailPopup::SetData(std::shared_ptr<const Letters::Letter> mail, bool isTournamentParticipant) {
    mMsgData = std::move(mail);
    mIsTournamentParticipantEmail = isTournamentParticipant;
}

void CMailDetailPopup::OnInit() {
    // The ButtonClaim of the Message panel merely closes; a gift is claimed with the button of the
    // Gift panel.
    CloseWith({"Dim", "Panel/Community//ButtonClose", "Panel/Message/GridBtn/ButtonClose",
               "Panel/Message/GridBtn/ButtonClaim"});
    OnTap("Panel/Community//ButtonLearn", &CMailDetailPopup::OnClickLearnTutorial);
    OnTap("Panel/Message/GridBtn/ButtonSetup", &CMailDetailPopup::OnClickSetupTeam);
    OnTap("Panel/Gift//Button", &CMailDetailPopup::OnClickConfirmGift);
}

void CMailDetailPopup::_Refresh() {
    if (mMail) return _ShowCommunityEmailMode();
    // Without a letter there is nothing to show, and the lines below would read through a null
    // pointer.
    if (!mMsgData) return Close();
    if (!mIsTournamentParticipantEmail && mMsgData->IsGift()) return _ShowGiftMode();
    ShowLetter("Message");
}

void CMailDetailPopup::ShowMode(std::string_view panel, std::string title, std::string sender,
                                std::string content) {
    // The modes are also the names of the panels, so exactly the one that is asked for stays
    // visible.
    for (const std::string_view mode : {"Community", "Message", "Gift"})
        Need("Panel/" + std::string(mode)).Show(mode == panel);
    const engine::Bound<> shown = Need("Panel/" + std::string(panel));
    SetText("Panel/Title", std::move(title));
    // The title is shared by the three panels, while the sender and the words are looked up below
    // the one that is shown.
    SetText(*shown, "//Sender", std::move(sender));
    SetText(*shown, "//Description", std::move(content));
}

void CMailDetailPopup::ShowLetter(std::string_view panel) {
    ShowMode(panel, Letters::TitleOf(*mMsgData), engine::Plain(mMsgData->SenderName),
             Letters::ContentOf(*mMsgData));
}

void CMailDetailPopup::_ShowCommunityEmailMode() {
    // The empty sender overwrites whatever text the template holds there.
    ShowMode("Community", LoadKey(mMail->title), "", LoadKey(mMail->body));
}

void CMailDetailPopup::_ShowGiftMode() {
    ShowLetter("Gift");
    const auto show = [](engine::SceneObject& cell, const Letters::Attachment& attachment) {
        engine::Need<engine::Image>(&cell, "Reward")->SetSprite(attachment.picture);
        SetText(cell, "//amount", attachment.amount);
    };
    // One cell for each attachment; the amount is already text when it gets here.
    Need<CUxScrollView>("Panel/Gift/Rewards")
        ->Fill<engine::SceneObject>(this, Letters::AttachmentsOf(*mMsgData), show);
}

void CMailDetailPopup::OnClickLearnTutorial() {
    Close();
    ZServerManager::ShowWebView(mMail->link, /*appendParam=*/true, /*forceSystemWeb=*/false);
}

void CMailDetailPopup::SetTeamEdit() {
    auto* arena = CUxManager::Instance()->GetPanel<CArenaV1Panel>("ArenaV1Panel");
    // Does nothing when the arena panel or its tournament page is not there.
    if (arena && arena->TournamentPanel()) arena->TournamentPanel()->SetAutoClickTeam(true);
}

void CMailDetailPopup::OnClickSetupTeam() {
    using enum CArenaV1Panel::EPanel;
    const ZTournament& cup = *ZTournament::Instance();
    // Leads to the teams only if the notice is set and the running tour is the one the player is
    // in; with no tour, or another one, the tournament page opens. MainTour is tested before its
    // ID is read.
    const bool isInCup =
        Me().Notice().Tournament == 1 && cup.MainTour && cup.MainTour->ID == cup.General.MyTourID;
    Close();
    CArenaV1Panel::Open(isInCup ? Team : Tournament);
}

void CMailDetailPopup::OnClickConfirmGift() {
    // Checked before anything is sent. The popup stays open, so the player can make room and come
    // back to the same gift.
    if (!Letters::HasRoomFor(*mMsgData)) return Dialogs::Refuse(LoadKey("_artisan_titleFullGem"));
    Send(Letters::ClaimOf(*mMsgData), Letters::ArgumentsOf(*mMsgData), &CMailDetailPopup::OnClaimed,
         &CMailDetailPopup::OnRefused);
}

// The letter is still read after Close, so closing must not drop mMsgData.
void CMailDetailPopup::OnClaimed() {
    Close();
    for (const std::string_view currency : {"Gold", "Diamond"}) {
        const engine::Json* amount = engine::Find(*mMsgData->ExtraData, currency);
        // A currency that the gift does not have is not reported; one whose value is no number is
        // reported as 0.
        if (!amount) continue;
        CAnalyticTrackingMethod::SendCurrencyInGetEventAnalyticReport(
            mMsgData->Title, mMsgData->Tag, currency, engine::As<int64_t>(*amount).value_or(0));
    }
    if (const auto popup = ShowPopup<CRewardPopup>("RewardPopup")) popup->SetReward(*mMsgData->ExtraData);
    // Called even when the reward popup could not be shown, because the letter is claimed by then.
    OnRefreshGift();
}

void CMailDetailPopup::OnRefused() {
    Close();
    Dialogs::Refuse(LoadKey("txtError"));
    // The list is loaded again after a refusal too, as the letter may have changed on the server.
    OnRefreshGift();
}
