/*
 * Shows who holds a node's castle, with his teams and how long he has held it, and opens the ways
 * to worship, defend or attack. Refresh is the centre: it takes the owner from the castle manager,
 * asks the server if that is stale, and draws what is known meanwhile. The answer goes into the
 * manager first and then comes back through Refresh. A timer of one second keeps the times current
 * and redraws the teams when another can be seen. A node must be set before the part is activated,
 * otherwise nothing is drawn.
 */
#include "ui/screens/campaign/CCampaignNodeInfoCastlePanel.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "features/ZCastleManager.h"
#include "model/castle/CastleRewards.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/castle/ZCastleOwner.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/guild/ZGuild.h"
#include "model/items/ZItem.h"
#include "model/modes/ModeTimes.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZAccount.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/castle/CCastleWorshipPopup.h"
#include "ui/screens/castle/CastleTeamPanels.h"
#include "ui/screens/castle/Lords.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/HeldNote.h"
#include "ui/screens/common/TicketBlock.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::ToText;

CCampaignNodeInfoCastlePanel::CCampaignNodeInfoCastlePanel(const CCampaignNodeInfoPanel& screen,
                                                           engine::SceneObject* root)
    : UxPart(root), mParentPanel(screen) {
    mBlock = std::make_unique<TicketBlock>(
        Need("Box"),
        TicketBlock::Ticket{"CastleTicket", "_cas_titleWaitingTime", "_cas_contentWaitingTime", ""},
        "Countdown", "Price");
    ShowWhileHeld(Need("Buff"), Need("BuffTooltip"));
    OnTap("Worship", &CCampaignNodeInfoCastlePanel::OnClickWorship);
    OnTap("Defense", &CCampaignNodeInfoCastlePanel::OnClickDefense);
    OnTap("Attack", &CCampaignNodeInfoCastlePanel::OnClickAttack);
    // A change of lord can come from elsewhere, so this part listens for it besides asking by
    // itself.
    ZCastleManager::Instance()->OnLordChange.Add(this, &CCampaignNodeInfoCastlePanel::OnLordChange);
    // Stays hidden until SetActive shows it.
    Hide();
}

// Defined here because the header only declares TicketBlock, and deleting it needs the complete
// type.
CCampaignNodeInfoCastlePanel::~CCampaignNodeInfoCastlePanel() = default;

void CCampaignNodeInfoCastlePanel::SetData(int castleNodeID) {
    mNodeInfo = CDataManager::Instance()->GetCastleNodeInfo(castleNodeID);
}

// Whoever has just won an empty castle mans it first.
void CCampaignNodeInfoCastlePanel::SetActive(bool active) {
    Show(active);
    if (!active) return;
    const int firstOwned = CUserCache::FirstOwnerOfCastleNodeID;
    // A positive number opens the choice of defenders instead, and nothing is refreshed here in
    // that case.
    firstOwned > 0 ? CCastleDefenseTeamSelection2DPanel::Open(firstOwned) : Refresh(false);
}

void CCampaignNodeInfoCastlePanel::OnLordChange(int nodeID) {
    // A change of another castle, or one that comes while the tab is hidden, is ignored; SetActive
    // refreshes when the tab is shown again.
    if (IsActive() && mNodeInfo && mNodeInfo->_ID == nodeID) Refresh(false);
}

bool CCampaignNodeInfoCastlePanel::IsStale() const {
    // The missing owner is tested first, since the other tests read through the pointer.
    return !mOwnerData || !mOwnerData->IsUpdated() || !mOwnerData->IsFullData() ||
           mOwnerData->IsReachTargetTime();
}

void CCampaignNodeInfoCastlePanel::Refresh(bool ignoreQuery) {
    if (!mNodeInfo) return;
    mOwnerData = ZCastleManager::Instance()->GetCastleOwner(mNodeInfo->_ID);
    // While an answer is awaited no second request is sent, although drawing goes on with the old
    // data.
    if (!ignoreQuery && !mIsAsking && IsStale()) _OnCastleGetOwner();
    mIsMyCastle = Me().Castle().GetNode(mNodeInfo->_ID) != nullptr;
    ShowBuff();
    const bool hasLord = mOwnerData && mOwnerData->Profile;
    Need("Lord").Show(hasLord);
    Need("Teams").Show(hasLord);
    // Comes before the return below, because without a lord the buttons for worship and attack
    // must be hidden too.
    ShowButtons();
    if (!hasLord) return;
    ShowLord();
    _RefreshTeams();
    _RefreshTime();
    _RefreshNoti();
}

void CCampaignNodeInfoCastlePanel::_OnCastleGetOwner() {
    mIsAsking = true;
    // Kept by value, since mNodeInfo may point to another castle by the time the answer arrives.
    const int nodeID = mNodeInfo->_ID;
    const auto answered = [this, nodeID](const Answer& answer) { _OnCastleGetOwnerComplete(nodeID, answer); };
    // It waits for the next request, and travels in it.
    ZAccount::Instance()->AddOnlineAction(EOnlineAction::CastleCheckStatus, {{"nodeID", nodeID}});
    // A refusal is handled like an answer; otherwise mIsAsking would stay set and block later
    // requests.
    Send(EOnlineAction::CastleGetOwner, {{"nodeID", nodeID}}, answered, answered);
}

// The player may have gone on to another castle meanwhile.
void CCampaignNodeInfoCastlePanel::_OnCastleGetOwnerComplete(int nodeID, const Answer& answer) {
    // Stored under the castle that was asked about, while the refresh draws the one chosen now.
    ZCastleManager::Instance()->TakeAnswer(nodeID, answer);
    mIsAsking = false;
    // Does not ask again, so an answer that leaves the owner stale cannot start an endless round
    // of requests.
    Refresh(true);
}

void CCampaignNodeInfoCastlePanel::ShowBuff() {
    const auto buff = mNodeInfo->BuffInfo();
    Need("Buff").Show(buff != nullptr);
    if (!buff) return;
    Need<engine::Image>("Buff/Image")->SetSprite(buff->Image());
    SetText("BuffTooltip/Description", buff->Description());
}

void CCampaignNodeInfoCastlePanel::ShowLord() {
    const std::shared_ptr<ZUserProfile>& lord = mOwnerData->Profile;
    SetText("Lord//CastleName", mNodeInfo->Name());
    Need<engine::Label>("Lord//CastleName")->SetColor(mParentPanel.TabColor());
    SetText("Lord//CastleFame/Text", ToText(mNodeInfo->Value));
    ShowPortrait(Need("Lord//LordAvatar"), std::shared_ptr<const ZUserProfile>(lord), lord->ID());
    SetText("Lord//LordName", engine::Plain(lord->Name()));
    SetText("Lord//LordGuild", engine::Plain(lord->Guild().Name()));
    SetText("Lord//LordFame/Text", ToText(lord->Castle().Fame));
}

void CCampaignNodeInfoCastlePanel::ShowButtons() {
    const bool hasLord = mOwnerData && mOwnerData->Profile;
    Need("Worship").Show(hasLord);
    // In the player's own castle the button remains in sight but cannot be used.
    Need<CUxButton>("Worship")->SetUsable(!mIsMyCastle);
    // Depends only on the player's own castles, so it can appear before the lord's profile is
    // known.
    Need("Defense").Show(mIsMyCastle);
    Need("Attack").Show(hasLord && !mIsMyCastle);
    Need("Box").Show(hasLord && !mIsMyCastle);
    SetText("Box/Price/Ticket", ToText(mNodeInfo->Ticket));
    mBlock->Refresh();
}

void CCampaignNodeInfoCastlePanel::_RefreshTeams() {
    mShownTeams = 0;
    for (int team = 1; team <= ZCastle::Node::TeamCount; ++team) {
        // Teams count from 1 but their widgets from 0, so team 1 is drawn in Characters_0.
        const std::string number = ToText(team - 1);
        // Adds up the teams that could be shown. _RefreshTime compares this sum with its own
        // count.
        mShownTeams += ShowDefenders(*mOwnerData, team, Need("Teams//Characters_" + number + "/Grid"),
                                     Need("Teams//Info_" + number + "/Text"));
    }
}

void CCampaignNodeInfoCastlePanel::OnUpdateUx(float seconds) {
    mTimerDefenseTime.Update(seconds);
    if (mTimerDefenseTime.IsJustDone()) _RefreshTime();
}

void CCampaignNodeInfoCastlePanel::_RefreshTime() {
    const auto castle = mOwnerData ? mOwnerData->NodeData() : nullptr;
    // Returns before the timer is set again, so the clock rests until a later Refresh finds a
    // lord.
    if (!castle) return;
    mTimerDefenseTime.SetCountDown(1);
    // The difference is in milliseconds and the text needs seconds: 3725000 becomes 3725.
    const auto held = static_cast<int>(MillisecondsSince(castle->BeginTime) / 1000);
    SetText("Lord//DefenseTime/Text", CGameUtility::ConvertTime(held, false));
    int shown = 0;
    for (int team = 1; team <= ZCastle::Node::TeamCount; ++team) {
        ShowTimeToReveal(team);
        // The player sees all teams of his own castle; in another's, a team counts once its hiding
        // time is over.
        shown += mIsMyCastle || castle->IsShowDefense(team);
    }
    // The defenders are redrawn only when the number differs. If one team was drawn and the second
    // has just been revealed, 2 differs from 1 and they are drawn anew.
    if (shown != mShownTeams) _RefreshTeams();
}

// The lord himself reads how long others cannot see the team.
void CCampaignNodeInfoCastlePanel::ShowTimeToReveal(int team) {
    const auto& hiddenFor = CDataManager::Instance()->GeneralInfo().Castle.ShowDefenseTeamTimes;
    // The table holds one time in milliseconds for each team, counted from when the castle was
    // taken, and needs an entry for team TeamCount. With 3600000 in the table and 3000000 gone by,
    // 600000 are left, shown as 600 seconds.
    const int64_t left =
        hiddenFor[static_cast<size_t>(team) - 1] - MillisecondsSince(mOwnerData->NodeData()->BeginTime);
    const std::string veil = "Teams//Characters_" + ToText(team - 1) + "/Veil";
    // At zero or below the veil is lifted and its texts need no update.
    Need(veil).Show(left > 0);
    if (left <= 0) return;
    SetText(veil + "/Text",
            LoadKey(mIsMyCastle ? "_cas_txtDefenseTeamShowInOwner" : "_cas_txtDefenseTeamShowInOther") + ":");
    SetText(veil + "/Time", CGameUtility::ConvertTime(static_cast<int>(left / 1000), true));
}

void CCampaignNodeInfoCastlePanel::_RefreshNoti() {
    // One offer is enough, but it must be both within its time and still in the player's stock.
    const bool canWorship =
        std::ranges::any_of(CDataManager::Instance()->ListCastleWorshipInfo(), [](const auto& offer) {
            const auto stock = offer->ItemData();
            return offer->IsValidTime() && stock && stock->Quantity > 0;
        });
    Need("Worship/Noti").Show(canWorship && !mIsMyCastle);
}

void CCampaignNodeInfoCastlePanel::OnClickWorship() {
    // The popup needs an owner to show, and nobody worships himself.
    if (!mOwnerData || mIsMyCastle) return;
    if (const auto popup = ShowPopup<CCastleWorshipPopup>("CastleWorshipPopup")) popup->SetData(mOwnerData);
}

void CCampaignNodeInfoCastlePanel::OnClickDefense() {
    if (mNodeInfo && mIsMyCastle) CCastleDefenseTeamSelection2DPanel::Open(mNodeInfo->_ID);
}

void CCampaignNodeInfoCastlePanel::OnClickAttack() {
    // The block may turn the attack down, and this comes before tickets are counted or sold.
    if (!mOwnerData || !mNodeInfo || !mBlock->Admit()) return;
    // Too few tickets lead to the exchange, which continues in _OnExchangeTicketSuccessful.
    if (Me().CastleTicket() < mNodeInfo->Ticket)
        return CShopChangeCurrencyPopup::SellOne(
            "exchangeCastleTicket", Own(&CCampaignNodeInfoCastlePanel::_OnExchangeTicketSuccessful));
    // Until the owner's end time by the server's clock, the castle is busy and cannot be attacked.
    if (ZTimeManager::GetServerTimeNow() < mOwnerData->EndTime)
        return Dialogs::Refuse("_cas_titleNodeIsBusying", LoadKey("_cas_contentNodeIsBusying"));
    CCastleAttackTeamSelection2DPanel::Open(mOwnerData);
}

void CCampaignNodeInfoCastlePanel::_OnExchangeTicketSuccessful() {
    // The attack starts over from its first check, as the castle may have become busy during the
    // exchange. If the tickets are still too few, say 1 where 2 are needed, nothing happens and
    // the exchange is not offered again until the next tap.
    if (Me().CastleTicket() >= mNodeInfo->Ticket) OnClickAttack();
}
