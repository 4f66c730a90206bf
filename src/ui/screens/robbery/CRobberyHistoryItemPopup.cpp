/*
 * Shows the goods of one past robbery and, if the player lost them, offers a revenge. SetInfo
 * fills the popup and creates the ticket block for a loss; the tap on the button then passes three
 * checks before Victims::Search asks for the match. Success marks the shared history record, and
 * the button is drawn anew from that.
 */
#include "ui/screens/robbery/CRobberyHistoryItemPopup.h"

#include "data/CLanguageManager.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/TicketBlock.h"
#include "ui/screens/robbery/Victims.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

int Price() { return CDataManager::Instance()->GeneralInfo().Robbery.RevengeDiamondCost; }

}  // namespace

CRobberyHistoryItemPopup::CRobberyHistoryItemPopup() = default;
// Defined here because the header only declares TicketBlock, and unique_ptr needs the complete
// type to delete it.
CRobberyHistoryItemPopup::~CRobberyHistoryItemPopup() = default;

void CRobberyHistoryItemPopup::OnInit() {
    CloseWith({"//Exit"});
    OnTap("//RobBack", &CRobberyHistoryItemPopup::OnClickRobBack);
}

void CRobberyHistoryItemPopup::SetInfo(std::shared_ptr<ZRobbery::History> match) {
    mMatchInfo = std::move(match);
    const bool isLost = mMatchInfo->IsLoseItem();
    SetText("//Title", LoadKey(isLost ? "_rob_txtLostItems" : "_rob_txtReceivedItems"));
    SetText("//Diamond", engine::ToText(Price()));
    Need("//RobBack").Show(isLost);
    // OnClickRobBack uses mBlock without a null check. That works because the button is shown
    // under this same condition.
    if (isLost) {
        mBlock = std::make_unique<TicketBlock>(
            ParentPanel,
            TicketBlock::Ticket{"RobberyTicket", "_rob_titleWaitingTime", "_rob_contentWaitingTime", ""},
            "//BlockTime/Time", "//DiamondBox", Own(&CRobberyHistoryItemPopup::RefreshRevengeStatus));
        mBlock->Refresh();
    }
    RefreshRevengeStatus();
    if (mMatchInfo->RewardData) Victims::ShowGoods(*this, "//ItemList", *mMatchInfo->RewardData);
}

bool CRobberyHistoryItemPopup::CanPay() const { return Me().Diamond() >= Price(); }

// A grey one takes taps, too, and tells why.
void CRobberyHistoryItemPopup::RefreshRevengeStatus() {
    Need<CUxButton>("//RobBack")->SetGray(!CanPay() || mMatchInfo->DidRevenge);
}

void CRobberyHistoryItemPopup::OnClickRobBack() {
    // A revenge already taken is reported before a lack of diamonds, so the player isn't sent to
    // get diamonds for nothing. The ticket is looked at last.
    if (mMatchInfo->DidRevenge) return Dialogs::Refuse(LoadKey("_rob_txtGotRevenge"));
    if (!CanPay()) return Dialogs::Refuse(LoadKey("_txtNotEnoughResource"));
    if (!mBlock->Admit()) return;
    Victims::Search(EOnlineAction::RobRevenge, {{"replayID", mMatchInfo->ReplayID}},
                    Own(&CRobberyHistoryItemPopup::OnRevengeFound));
}

void CRobberyHistoryItemPopup::OnRevengeFound() {
    // The record is shared with the player's history list, so opening this battle again finds it
    // marked, too.
    mMatchInfo->DidRevenge = true;
    RefreshRevengeStatus();
}
