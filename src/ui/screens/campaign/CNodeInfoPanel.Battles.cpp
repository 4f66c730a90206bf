/*
 * Starts battles and raids on the node that the board shows, and sells new tries for an elite.
 * Each tap runs its checks first, and one that fails ends the action there, so nothing is
 * requested. A battle goes from OnClickGo through the dialogs to GoCampaign, and its answer comes
 * to _OnRequestMatchComplete. Raids and resets are left to NodeBoard, which calls back so that the
 * tickets and buttons are drawn again. The code reads mNodeInfo without a test, and relies on the
 * taps being ignored while there is none.
 */
#include "ui/screens/campaign/CNodeInfoPanel.h"

#include "core/web/HttpStatus.h"
#include "data/CLanguageManager.h"
#include "match/CGameplayConfig.h"
#include "model/account/ZVIP.h"
#include "model/campaign/ZCampaign.h"
#include "model/crusade/ZCrusade.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/campaign/CampaignBattle.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;

void CNodeInfoPanel::OnClickGo() {
    if (!CheckEnoughEnergy(1) || !CheckNodeConstraint()) return;
    const Parties::Members party = Parties::Load(Parties::SelectedIndex());
    if (party.empty())
        return Dialogs::RefuseWithButton("_nodeinfo_txtNoMemberTitle",
                                         LoadKey("_nodeinfo_txtNoMemberContent"),
                                         "_nodeinfo_invalidTeamPartyConfirm");
    // The party is not handed on: GoCampaign loads the selected one again, after the player has
    // answered the dialogs.
    const auto go = Own([this] { ItemViews::MindTheGems(Own(&CNodeInfoPanel::GoCampaign)); });
    if (NodeBoard::CheckTeamFull(party)) return go();
    Dialogs::AskYesNo("_ch_titleTeamNotFull", LoadKey("_ch_contentTeamNotFull"), go);
}

void CNodeInfoPanel::GoCampaign() {
    // While an answer is awaited, further taps end here and do not ask for a second match.
    if (IsWaiting()) return;
    Lobby::HideTutorial();
    CampaignBattle::Request(
        NodeID(), Parties::Load(Parties::SelectedIndex()),
        Await<int, const ZClientV2::ZResponse*>(&CNodeInfoPanel::_OnRequestMatchComplete));
}

// A match that comes with an error is fought all the same: it has been paid for.
void CNodeInfoPanel::_OnRequestMatchComplete(int errCode, const ZClientV2::ZResponse* answer) {
    using CampaignBattle::PackageExpired;
    // The expired package may be told by the request's own error or inside the answer. It is
    // tested first, so that the player does not get the general failure message as well, and no
    // battle is entered.
    if (errCode == PackageExpired || (answer && answer->Error == PackageExpired))
        return Dialogs::Refuse("_cs_titleExpiredPackage", LoadKey("_cs_contentExpiredPackage"),
                               Own([] { Me().Crusade().CurrentLevelID = 0; }));
    if (errCode != 0) CampaignBattle::TellOfFailure(errCode);
    // Without an answer there is nothing to build the battle from, so the message above is all
    // that happens.
    if (!answer) return;
    KeepGetItemFlow();
    CampaignBattle::Enter(NodeID(), Parties::Load(Parties::SelectedIndex()), *answer);
}

// When energy is short this opens the exchange and returns false. The exchange does not resume the
// action, so the player has to tap again.
bool CNodeInfoPanel::CheckEnoughEnergy(int battles) const {
    if (NodeBoard::HasEnergyFor(*mNodeInfo, battles)) return true;
    CShopChangeCurrencyPopup::Open("exchangeEnergy");
    return false;
}

// Nothing is told of places that the player has not come to.
bool CNodeInfoPanel::CheckNodeConstraint() const {
    // Pairs of a node's ID and the stars wanted there: {12, 3} is met when the record of node 12
    // has 3 stars or more.
    const auto& constraints = mNodeInfo->Constraint;
    const auto recordOf = [](const auto& constraint) {
        return CampaignNodes::Progress().GetNode(constraint.first);
    };
    const auto isKnown = [&](const auto& constraint) { return recordOf(constraint) != nullptr; };
    // Reads the record without a test, so it may run only after isKnown has held for all the
    // constraints.
    const auto isMet = [&](const auto& constraint) {
        return recordOf(constraint)->Star >= constraint.second;
    };
    if (constraints.empty()) return true;
    if (!NodeBoard::TriesOf(*mNodeInfo) || !std::ranges::all_of(constraints, isKnown)) return false;
    if (Me().Level() >= mNodeInfo->RequiredLevel && std::ranges::all_of(constraints, isMet)) return true;
    NodeBoard::TellConstraint(*mNodeInfo, "_nodeinfo_nodeConstraintTitle", "_nodeinfo_nodeConstraintConfirm");
    return false;
}

// A raid needs the full stars on this very node, since an elite is looked up by its own ID, and
// the player's level must reach the one in the gameplay config.
bool CNodeInfoPanel::AreRaidsOpen() const {
    const auto record = CampaignNodes::Progress().GetNode(NodeID());
    const int lowestLevel = CDataManager::Instance()->GameplayConfig()->MiniumLevelRaid;
    return record && record->Star >= ZCampaignNode::MostStars && Me().Level() >= lowestLevel;
}

int CNodeInfoPanel::LongRaid() const {
    return NodeBoard::IsElite(*mNodeInfo) ? NodeBoard::LongEliteRaid : NodeBoard::LongMainRaid;
}

void CNodeInfoPanel::CheckRaidStatus() {
    const engine::Bound<> raids = Need("EliteGroup/RaidTicketPanel");
    raids.Show(mNodeInfo->Type != VORN::ENodeType::Campaign_Extra);
    SetText(*raids, "TicketAmount", ToText(Me().RaidTicket()));
    // The number comes from LongRaid, as does the count that OnClickRaid10 passes to Raid, so the
    // label and the battles agree whatever the button is called.
    SetText(*raids, "Raid10/Text", Format("{0} {1}", LoadKey("_nodeinfo_txtRaid"), LongRaid()));
    for (const char* button : {"Raid", "Raid10"})
        engine::Need<CUxButton>(raids, button)->SetGray(!AreRaidsOpen());
}

void CNodeInfoPanel::Raid(int battles) {
    if (!AreRaidsOpen()) return Dialogs::Refuse(LoadKey("_nodeinfo_txtRaidDisableContent"));
    if (!CheckNodeConstraint() || !CheckEnoughEnergy(battles)) return;
    // One ticket for each battle: 9 tickets do not allow a raid of 10, and no shorter raid is
    // tried instead.
    if (Me().RaidTicket() < battles)
        return Dialogs::RefuseWithButton("_nodeinfo_txtNotEnoughRaidTicketTitle",
                                         LoadKey("_nodeinfo_txtNotEnoughRaidTicketContent"), "txtCONFIRM",
                                         Own(&CNodeInfoPanel::_OnClickRaidTicketYes));
    const auto tries = NodeBoard::TriesOf(*mNodeInfo);
    // Only elites are held to their turns here. An elite without a record of tries counts as
    // having none left.
    if (NodeBoard::IsElite(*mNodeInfo) && (!tries || tries->Turn < battles))
        return Dialogs::Refuse(LoadKey("_nodeinfo_txtNotEnoughEliteTurn"));
    NodeBoard::OnCampaignRaid(mNodeInfo, battles, Own([this] {
                                  CheckRaidStatus();
                                  SetGoButtonStatus();
                              }));
}

void CNodeInfoPanel::_OnClickRaidTicketYes() {
    // CheckRaidStatus is the popup's callback, so that the ticket amount on the board can follow
    // the exchange.
    CShopChangeCurrencyPopup::Open("exchangeRaidTicket", Own(&CNodeInfoPanel::CheckRaidStatus),
                                   /*isAutoClearCallback=*/false);
}

void CNodeInfoPanel::SetGoButtonStatus() {
    const auto tries = NodeBoard::TriesOf(*mNodeInfo);
    // Go and Reset replace each other, so one of the two is shown at a time. A node without a
    // record of tries keeps Go.
    const bool offersReset = tries && tries->Turn < 1;
    SetText("EliteGroup/NodeCondition/TurnPlayed", NodeBoard::TurnsText(*mNodeInfo));
    Need("EliteGroup/Go").Show(!offersReset);
    Need("EliteGroup/Reset").Show(offersReset);
}

void CNodeInfoPanel::OnClickReset() {
    const auto tries = NodeBoard::TriesOf(*mNodeInfo);
    const std::optional<int> cost = NodeBoard::GetEliteResetCost(*mNodeInfo);
    if (!cost || tries->ResetTimes < 1)
        return Dialogs::RefuseWithButton("_nodeinfo_OuOfResetTimes",
                                         LoadKey("_nodeinfo_OuOfResetTimesContent"),
                                         "_nodeinfo_OuOfResetTimesConfirm");
    const int resetsADay = ZVIP::InfoOfPlayer()->EliteResetTime;
    const std::string offer = LoadKey("_nodeinfo_resetContent", *cost, "\n");
    // The diamonds are counted when the player agrees, not when he is asked. The cost is copied
    // into the callback, so the price paid is the one that the dialog named.
    const auto buy = [this, cost] {
        if (Me().Diamond() < *cost) return Dialogs::TellNotEnoughMoney();
        NodeBoard::OnEliteCampaignReset(mNodeInfo, *cost, Own(&CNodeInfoPanel::SetGoButtonStatus));
    };
    // ResetTimes is what is left, and the text shows what is used: with 3 resets a day and 1 left
    // it ends in "2/3".
    Dialogs::AskYesNo("_nodeinfo_resetTitle",
                      Format("{0}: {1}/{2}", offer, resetsADay - tries->ResetTimes, resetsADay), Own(buy));
}
