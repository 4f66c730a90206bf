/*
 * Decides when the node on the tab can be raided, reset or fought, and sends those requests.
 * Raids, resets and ticket purchases pass on RefreshAfterAnswer, which redraws the texts and the
 * raid buttons but leaves the party and info boards alone. A fight goes through a chain instead:
 * OnClickFight checks node, tries, energy and party, _OnClickYes puts the gem check in between,
 * and _OnClickYes2 sends the request. Much of this reads mNodeInfo without a test and relies on
 * the button bindings, which drop taps while no node is set.
 */
#include "ui/screens/campaign/CCampaignNodeInfoMainPanel.h"

#include "data/CLanguageManager.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/CampaignBattle.h"
#include "ui/screens/campaign/NodeBoard.h"
#include "ui/screens/common/CShopChangeCurrencyPopup.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using engine::Format;

void CCampaignNodeInfoMainPanel::_RefreshRaid() {
    // An elite with full stars and one turn left gets a LongRaid of 1, so both buttons then raid
    // once and the second shows the plain caption without a number.
    for (const auto& [path, quantity] : {std::pair("Raid/Raid", 1), std::pair("Raid/Raid_N", LongRaid())}) {
        Need<CUxButton>(path)->SetUsable(CanRaid(quantity));
        const std::string caption = LoadKey("_main_txtRaid");
        SetText(std::string(path) + "/Text", quantity > 1 ? Format("{0} {1}", caption, quantity) : caption);
    }

    // Tries() has to be tested as well, because TurnsLeft() is also 0 for a node that has no tries
    // at all; without it a fully starred main node would lose its Go button to Reset.
    const bool offersReset = Stars() >= ZCampaignNode::MostStars && Tries() && TurnsLeft() == 0;
    Need("Go").Show(!offersReset);
    Need<CUxButton>("Go")->SetGray(!NodeBoard::HasTries(*mNodeInfo));
    Need("Energy").Show(!offersReset);
    Need("Reset").Show(offersReset);
    // Without a cost the Reset button stays up and just the price is hidden; OnClickReset then
    // answers the tap with a refusal.
    const std::optional<int> cost = NodeBoard::GetEliteResetCost(*mNodeInfo);
    Need("Cost").Show(offersReset && cost);
    SetText("Cost/Amount", engine::ToText(cost.value_or(0)));
}

void CCampaignNodeInfoMainPanel::RefreshAfterAnswer() {
    _RefreshBasic();
    _RefreshRaid();
}

int CCampaignNodeInfoMainPanel::LongRaid() const {
    if (mNodeInfo->Type == VORN::ENodeType::Campaign_Main) return NodeBoard::LongMainRaid;
    // That of an elite takes the tries that are left, once it can be raided.
    const bool canBeRaided = Stars() >= ZCampaignNode::MostStars && TurnsLeft() > 0;
    // With no turns left this must not return 0: CanRaid(0) would pass for a fully starred elite,
    // as 0 tickets and 0 turns would be enough.
    return canBeRaided ? TurnsLeft() : NodeBoard::LongEliteRaid;
}

// Each raid takes one ticket, and on an elite one turn as well. With full stars, 5 tickets and 2
// turns, a quantity of 3 is refused on an elite but allowed on a main node.
bool CCampaignNodeInfoMainPanel::CanRaid(int quantity) const {
    if (Stars() < ZCampaignNode::MostStars || Me().RaidTicket() < quantity) return false;
    return !IsElite() || TurnsLeft() >= quantity;
}

void CCampaignNodeInfoMainPanel::_OnClickRaidTicketYes() {
    CShopChangeCurrencyPopup::Open("exchangeRaidTicket", Own(&CCampaignNodeInfoMainPanel::RefreshAfterAnswer),
                                   /*isAutoClearCallback=*/false);
}

void CCampaignNodeInfoMainPanel::Raid(int quantity) {
    // Tickets or turns may have changed since the buttons were last drawn, so the rule is tested
    // again on the tap; a stale button is redrawn without a message.
    if (!CanRaid(quantity)) return _RefreshRaid();
    // Energy is checked for the whole quantity, not for a single raid.
    if (NodeBoard::CheckEnergy(*mNodeInfo, quantity) && NodeBoard::CheckNodeUnlocked(*mNodeInfo))
        NodeBoard::OnCampaignRaid(mNodeInfo, quantity, Own(&CCampaignNodeInfoMainPanel::RefreshAfterAnswer));
}

void CCampaignNodeInfoMainPanel::OnClickReset() {
    const std::optional<int> cost = NodeBoard::GetEliteResetCost(*mNodeInfo);
    // A missing cost and a used-up number of resets get the same refusal, and both come before the
    // diamonds are looked at.
    if (!cost || Tries()->ResetTimes < 1)
        return Dialogs::Refuse("_nodeinfo_OuOfResetTimes", LoadKey("_nodeinfo_OuOfResetTimesContent"));
    if (Me().Diamond() < *cost) return Dialogs::TellNotEnoughMoney();
    // The cost is captured by value, so the sum that the player confirms is the one that is sent.
    Dialogs::AskYesNo("_nodeinfo_titleConfirmResetElite",
                      LoadKey("_nodeinfo_contentConfirmResetElite", *cost), Own([this, cost] {
                          NodeBoard::OnEliteCampaignReset(
                              mNodeInfo, *cost, Own(&CCampaignNodeInfoMainPanel::RefreshAfterAnswer));
                      }));
}

void CCampaignNodeInfoMainPanel::OnClickFight() {
    if (!mNodeInfo) return;
    Lobby::HideTutorial();
    if (!NodeBoard::CheckNodeUnlocked(*mNodeInfo)) return;
    // Being out of tries brings no dialog: the redraw turns Go gray or, on a fully starred elite,
    // puts Reset in its place.
    if (!NodeBoard::HasTries(*mNodeInfo)) return _RefreshRaid();
    if (!NodeBoard::CheckEnergy(*mNodeInfo, 1)) return;

    const Parties::Members party = Parties::Load(mCurPartyIndex);
    // An empty party leads straight to the setup and a full one straight on. A party in between
    // needs a decision, and declining also leads to the setup.
    if (party.empty()) return OnClickSetupParty();
    if (NodeBoard::CheckTeamFull(party)) return _OnClickYes();
    Dialogs::AskYesNo("_ch_titleTeamNotFull", LoadKey("_ch_contentTeamNotFull"),
                      Own([this] { _OnClickYes(); }), Own([this] { OnClickSetupParty(); }));
}

void CCampaignNodeInfoMainPanel::_OnClickYes() {
    ItemViews::MindTheGems(Own(&CCampaignNodeInfoMainPanel::_OnClickYes2));
}

void CCampaignNodeInfoMainPanel::_OnClickYes2() {
    // Keeps a second confirmation from sending another request while the screen is still waiting.
    if (IsWaiting()) return;
    // The ID and the party are copied into the answer's handler, so the battle entered is the one
    // requested even if the tab has moved to another node or party by then.
    const int nodeID = mNodeInfo->_ID;
    const Parties::Members party = Parties::Load(mCurPartyIndex);
    // A match that comes with an error is fought all the same: it has been paid for.
    const auto answered = [nodeID, party](int errCode, const ZClientV2::ZResponse* answer) {
        if (errCode != 0) CampaignBattle::TellOfFailure(errCode);
        if (answer) CampaignBattle::Enter(nodeID, party, *answer);
    };
    CampaignBattle::Request(nodeID, party, Await<int, const ZClientV2::ZResponse*>(answered));
}
