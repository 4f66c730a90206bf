/*
 * Runs the panel's life and moves it from node to node. SetNodeInfo only stores the node and
 * clears mLoadedInfo; the next OnUpdateUx sees that and draws the whole board once. Tabs, arrows
 * and OnEnter all change the node that way, so several changes before an update cost one drawing.
 * The normal node is found anew with each change, and the elite tabs and the castle are read from
 * it.
 */
#include "ui/screens/campaign/CNodeInfoPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "match/CGameplayConfig.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/ZNodeInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

#include <set>

using CLanguageManager::LoadKey;
using engine::ToText;

namespace {

std::string PathOf(int eliteTab) { return "Elite/Elite_" + ToText(eliteTab); }

}  // namespace

void CNodeInfoPanel::OnInit() {
    mTeamParty = mEnemies = {};
    mItems = {};
    using Panel = CNodeInfoPanel;
    static constexpr std::pair<std::string_view, void (Panel::*)()> Taps[] = {
        {"Left", &Panel::OnClickPreviousNodeInfo},
        {"Right", &Panel::OnClickNextNodeInfo},
        {"Elite/Normal", &Panel::OnClickNormalTab},
        {"Elite/Castle Lord", &Panel::OnClickCastle},
        {"EliteGroup/CharacterParty/Left", &Panel::OnClickCharPartyLeft},
        {"EliteGroup/CharacterParty/Right", &Panel::OnClickCharPartyRight},
        {"EliteGroup/CharacterParty/Btn_SetupParty", &Panel::OnClickCharPartyChange},
        {"EliteGroup/InfoView/Left", &Panel::OnClickInfoViewLeftOrRight},
        {"EliteGroup/InfoView/Right", &Panel::OnClickInfoViewLeftOrRight},
        {"EliteGroup/RaidTicketPanel/Raid", &Panel::OnClickRaid},
        {"EliteGroup/RaidTicketPanel/Raid10", &Panel::OnClickRaid10},
        {"EliteGroup/Go", &Panel::OnClickGo},
        {"EliteGroup/Reset", &Panel::OnClickReset},
        {"CastleLordGroup/Attack", &Panel::OnClickCastleAttack},
    };
    // A link may open the panel for somebody who has no node yet.
    for (const auto& [path, action] : Taps) {
        OnTap(path, [this, action] {
            if (mNodeInfo) (this->*action)();
        });
    }
    // The tabs count from 1, like their names in the scene. They need no test for a node here,
    // because EliteOf finds none while there is no normal node.
    for (int tab = 1; tab <= NodeBoard::NumOfEliteTabs(); ++tab)
        OnTap(PathOf(tab), [this, tab] { OnClickEliteTab(tab); });
}

void CNodeInfoPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Energy, Gold, Diamond}, Own(&CNodeInfoPanel::OnClickBack));
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    if (auto* map = CUxManager::Instance()->GetPanel<CCampaignMapPanel>("CampaignMapPanel"))
        map->EnableCloudFX = false;
    ShowInfo(/*showsDrops=*/true);
    // If the lookup finds nothing, the panel keeps the node it had, or none. If it finds the same
    // node again, the board is still drawn afresh.
    SetNodeInfo(CDataManager::Instance()->GetNodeInfo(CampaignNodes::CurrentNodeID()));
}

void CNodeInfoPanel::OnUpdateUx(float /*seconds*/) {
    // The exchange sets the flag and returns its old value, so the rest runs once after each
    // SetNodeInfo. The node is tested first, and without one the flag stays as it is.
    if (!mNodeInfo || std::exchange(mLoadedInfo, true)) return;
    // Another node leaves the castle's view. This has to come before InitTabStatus, which looks at
    // that view to mark the tab.
    ShowCastle(false);
    FillNodeInfo();
    InitTabStatus();
    ToggleSideNodeBtnStatus();
}

void CNodeInfoPanel::OnExit() { Lobby::HideTutorial(); }

void CNodeInfoPanel::OnClickBack() {
    // A second tap, when the panel is no longer open, would take another step off the way back.
    if (!IsOpen()) return;
    KeepGetItemFlow();
    CUxManager::Instance()->ShowPanelOfScene(CampaignNodes::PopWayBack());
}

int CNodeInfoPanel::NodeID() const { return mNodeInfo ? mNodeInfo->_ID : 0; }

void CNodeInfoPanel::SetNodeInfo(NodeBoard::Node node) {
    // Callers may pass the result of a failed lookup, and the board then stays as it was.
    if (!node) return;
    mNodeInfo = std::move(node);
    // NodeID() already answers for the new node here, so this must follow the assignment above.
    mNormalCampaignNodeInfo = CDataManager::Instance()->GetNodeInfo(CampaignNodes::NormalNodeOf(NodeID()));
    mLoadedInfo = false;
    CampaignNodes::SetCurrentNode(*mNodeInfo);
}

NodeBoard::Node CNodeInfoPanel::EliteOf(int tab) const {
    // Tab 1 is index 0 of the list. Tab 0 would wrap around to a huge number, which the range
    // check turns away.
    const auto place = static_cast<size_t>(tab) - 1;
    if (!mNormalCampaignNodeInfo || place >= mNormalCampaignNodeInfo->EliteNodeIDList.size()) return nullptr;
    return CDataManager::Instance()->GetNodeInfo(mNormalCampaignNodeInfo->EliteNodeIDList[place]);
}

void CNodeInfoPanel::InitTabStatus() {
    const bool isCastle = Need("CastleLordGroup")->IsActive();
    const auto mark = [this](const std::string& tab, bool isOpen, bool isCurrent) {
        Need(tab + "/Enable").Show(isOpen);
        Need(tab + "/Disable").Show(!isOpen);
        Need(tab + "/Enable/Active").Show(isCurrent);
    };
    // Here and for the elites, pointers are compared and not IDs, so the tables must give the same
    // object for the same node.
    mark("Elite/Normal", true, !isCastle && mNodeInfo == mNormalCampaignNodeInfo);
    for (int tab = 1; tab <= NodeBoard::NumOfEliteTabs(); ++tab) {
        const NodeBoard::Node elite = EliteOf(tab);
        Need(PathOf(tab)).Show(mNodeInfo->Type != VORN::ENodeType::Campaign_Extra);
        // An elite is open once the player has a record of tries for it. OnClickEliteTab uses the
        // same test.
        mark(PathOf(tab), elite && NodeBoard::TriesOf(*elite), !isCastle && mNodeInfo == elite);
        const std::string name = engine::Format("{0} {1}", LoadKey("_nodeinfo_eliteTab"), tab);
        for (const char* look : {"/Enable/Text", "/Disable/Text"}) SetText(PathOf(tab) + look, name);
    }
    Need("Elite/Castle Lord").Show(CastleNodeID() != 0);
    mark("Elite/Castle Lord", true, isCastle);
}

void CNodeInfoPanel::OnClickEliteTab(int tab) {
    const NodeBoard::Node elite = EliteOf(tab);
    // The checkpoint is saved even if the tab turns out to lead nowhere.
    Lobby::SaveTutorialCheckPoint("elite");
    if (!elite) return;
    if (NodeBoard::TriesOf(*elite)) return SetNodeInfo(elite);
    NodeBoard::TellConstraint(*elite, "_nodeinfo_unavailableEliteTabTitle", "_main_txtConfirm");
}

// The nearest node in that direction, past the side nodes that are done, as long as the road goes on behind
// them. None where it ends, or leads in a circle.
std::shared_ptr<ZCampaignNode> CNodeInfoPanel::CheckSideNodeInfo(EDirection direction) const {
    std::set<int> passed;
    // The insert fails for a node that has been visited, which ends the loop on a circular road.
    for (NodeBoard::Node node = mNodeInfo; node && passed.insert(node->_ID).second;) {
        if (node->NodeSideIDList.empty()) return nullptr;
        // Index 0 is the node before and 1 the one after, in the order of EDirection. A list that
        // is not empty must therefore hold both.
        const auto next =
            CampaignNodes::Progress().GetNode(node->NodeSideIDList[static_cast<size_t>(direction)]);
        // A missing record ends the search with none, and a record with any other Star than
        // NoStars is the answer. Only one at NoStars is looked past.
        if (!next || next->Star != ZCampaignNode::NoStars) return next;
        node = next->Info();
        // From HighestNodeID on, the walk does not go further but settles for the node it has
        // reached.
        const bool isLast = !node || node->_ID >= CampaignNodes::Progress().HighestNodeID;
        if (isLast || node->NodeSideIDList.empty()) return next;
    }
    return nullptr;
}

void CNodeInfoPanel::ToggleSideNodeBtnStatus() {
    // The same search as in StepTo, so an arrow is shown only if it finds a neighbour.
    Need("Left").Show(CheckSideNodeInfo(EDirection::Previous) != nullptr);
    Need("Right").Show(CheckSideNodeInfo(EDirection::Next) != nullptr);
}

void CNodeInfoPanel::StepTo(EDirection direction) {
    const auto neighbour = CheckSideNodeInfo(direction);
    if (!neighbour) return;
    ShowInfo(/*showsDrops=*/true);
    SetNodeInfo(neighbour->Info());
}
