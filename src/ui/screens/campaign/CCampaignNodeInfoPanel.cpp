/*
 * Runs the screen of one normal node together with its elites and its castle.
 * SetCampaignNormalNode collects the data (node, castle, neighbours, wished tab) without drawing;
 * Refresh then draws land, arrows and tabs, and _SetTab hands the node to the main or the castle
 * panel. NodeOf decides what is open, with 0 for locked, and both the look of the tabs and the
 * choice of the current one follow it. A node set before OnInit is lost, since OnInit clears it.
 */
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "model/campaign/ZCampaign.h"
#include "model/castle/ZCastleNodeInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "tutorial/CTutorialManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/campaign/CCampaignNodeInfoCastlePanel.h"
#include "ui/screens/campaign/CCampaignNodeInfoMainPanel.h"
#include "ui/screens/campaign/CUxCampaignNodeInfoTab.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using ETab = CCampaignNodeInfoPanel::ETab;

namespace {

// Ties a tab to its button's object name and its tutorial note. TellTutorial picks a row by the
// tab's number, so rows out of step with ETab would tell the wrong note.
struct TabRow {
    ETab tab;
    std::string_view button;
    std::string_view tutorialNote;
};

// In the order of ETab.
constexpr TabRow TabRows[] = {
    {ETab::CampNormal, "Camp_0", "tab_normal"},
    {ETab::CampElite_1, "Camp_1", "tab_elite"},
    {ETab::CampElite_2, "Camp_2", "tab_elite"},
    {ETab::Castle, "Castle", "tab_castle"},
};

size_t IndexOf(ETab tab) { return static_cast<size_t>(tab); }

// The nearest open node in that direction, past the side nodes that are done; 0 when there is none.
int Neighbour(int nodeID, int direction) {
    // The walk ends at the first ID without a record, so a gap in the IDs stops it too. Going up
    // from 12, if 13 is recorded with NoStars it is passed over and 14 is tried; if 14 has no
    // record the result is 0.
    for (int id = nodeID + direction;; id += direction) {
        const auto record = CampaignNodes::Progress().GetNode(id);
        if (!record) return 0;
        if (record->Star != ZCampaignNode::NoStars) return id;
    }
}

// The list of elites can hold the castle's ID as well. The first ID that the castle table knows is
// taken, and the others are passed over.
std::shared_ptr<const ZCastleNodeInfo> CastleOf(const ZNodeInfo& node) {
    for (const int id : node.EliteNodeIDList) {
        if (auto castle = CDataManager::Instance()->GetCastleNodeInfo(id)) return castle;
    }
    return nullptr;
}

}  // namespace

// Both are defined here and not in the header, because the unique_ptr members need the complete
// panel types, which the header merely declares.
CCampaignNodeInfoPanel::CCampaignNodeInfoPanel() = default;
CCampaignNodeInfoPanel::~CCampaignNodeInfoPanel() = default;

void CCampaignNodeInfoPanel::OnInit() {
    // With the node cleared, OnEnter falls back on the current campaign node unless a setter has
    // run in between.
    mNormalNodeInfo = nullptr;
    mMainPanel = std::make_unique<CCampaignNodeInfoMainPanel>(*this, Need("Panel/Campaign"));
    mCastlePanel = std::make_unique<CCampaignNodeInfoCastlePanel>(*this, Need("Panel/Castle"));
    mPrev = OnTap("Panel/Prev", &CCampaignNodeInfoPanel::OnClickPrev);
    mNext = OnTap("Panel/Next", &CCampaignNodeInfoPanel::OnClickNext);
    for (const TabRow& row : TabRows) {
        const auto button = Need<CUxCampaignNodeInfoTab>("Panel/Tabs/Grid/" + std::string(row.button));
        mTabs[IndexOf(row.tab)] = button;
        OnTap(button->Button(), [this, tab = row.tab] { OnClickTab(tab); });
    }
}

void CCampaignNodeInfoPanel::OnEnter() {
    CUxManager::Instance()->PushFlow(this);
    // Whoever opened the screen may have set a node already, which then just needs drawing.
    // SetCampaignNode does its own Refresh.
    mNormalNodeInfo ? Refresh() : SetCampaignNode(CampaignNodes::CurrentNodeID());
}

void CCampaignNodeInfoPanel::OnUpdateUx(float seconds) {
    if (mMainPanel->IsActive()) mMainPanel->OnUpdateUx(seconds);
    if (mCastlePanel->IsActive()) mCastlePanel->OnUpdateUx(seconds);
}

void CCampaignNodeInfoPanel::OnExit() { Lobby::HideTutorial(); }

// The tab is stored as wished, even if it is locked; _SetTab corrects that when it draws. The
// castle is looked up for each tab, because the castle tab's state and condition depend on it.
void CCampaignNodeInfoPanel::SetCampaignNormalNode(int normalNodeID, ETab tab) {
    mCurTab = tab;
    mNormalNodeInfo = CDataManager::Instance()->GetNodeInfo(normalNodeID);
    mCastleNodeInfo = mNormalNodeInfo ? CastleOf(*mNormalNodeInfo) : nullptr;
    mPreNormalNode = Neighbour(normalNodeID, -1);
    mNextNormalNode = Neighbour(normalNodeID, +1);
}

void CCampaignNodeInfoPanel::SetCampaignNode(int nodeID) {
    const auto tab = static_cast<ETab>(CampaignNodes::TabOf(nodeID));
    // The cast can give a value outside the enum, so it is checked before use. Castles are turned
    // away too and have to come through SetCastleNode; in either case the screen keeps its present
    // node.
    if (tab < ETab::CampNormal || tab >= ETab::Castle) return;
    SetCampaignNormalNode(CampaignNodes::NormalNodeOf(nodeID), tab);
    Refresh();
}

void CCampaignNodeInfoPanel::SetCastleNode(int castleNodeID, bool refreshNow) {
    SetCampaignNormalNode(CampaignNodes::NormalNodeOf(castleNodeID), ETab::Castle);
    if (refreshNow) Refresh();
}

void CCampaignNodeInfoPanel::Refresh() {
    // Lets setters run before the template is loaded: the data is kept, and a later Refresh draws
    // it.
    if (!mNormalNodeInfo || !IsLoaded) return;
    const std::string land = "Land_" + engine::ToText(mNormalNodeInfo->Chapter);
    Need<engine::Image>("Land")->SetSprite(CUxAssetManager::LoadWorldMap(land));
    _RefreshMovement();
    _RefreshTab();
    _SetTab(mCurTab);
}

engine::Color CCampaignNodeInfoPanel::TabColor() const { return mTabs[IndexOf(mCurTab)]->Color(); }

void CCampaignNodeInfoPanel::OnClickBack() {
    if (!IsOpen()) return;
    KeepGetItemFlow();
    CUxManager::Instance()->ShowPanelOfScene(CampaignNodes::PopWayBack());
}

void CCampaignNodeInfoPanel::OnClickTab(ETab tab) {
    // A tap on the current tab is ignored. A tap on a locked one would end on CampNormal, by the
    // fallback in _SetTab.
    if (mNormalNodeInfo && tab != mCurTab) _SetTab(tab);
}

// Keeps the current tab for the neighbour, so stepping from elite to elite works; where that tab
// is locked, the normal one opens instead.
void CCampaignNodeInfoPanel::StepTo(int normalNodeID) {
    if (normalNodeID == 0) return;
    SetCampaignNormalNode(normalNodeID, mCurTab);
    Refresh();
}

// The normal node counts as open without a look at the progress. An elite needs a record, and a
// castle a record with at least one star. Side nodes have neither elites nor castle here.
int CCampaignNodeInfoPanel::NodeOf(ETab tab) const {
    const ZCampaign& progress = CampaignNodes::Progress();
    if (tab == ETab::CampNormal) return mNormalNodeInfo->_ID;
    if (mNormalNodeInfo->Type == VORN::ENodeType::Campaign_Extra) return 0;
    if (tab == ETab::Castle) {
        const auto castle = mCastleNodeInfo ? progress.GetNode(mCastleNodeInfo->_ID) : nullptr;
        return castle && castle->Star > 0 ? castle->_ID : 0;
    }
    const std::vector<int>& elites = mNormalNodeInfo->EliteNodeIDList;
    // Elites start at tab 1, so the tab's number less one is the place in the list: CampElite_2 is
    // tab 2 and reads entry 1.
    const size_t place = IndexOf(tab) - 1;
    return place < elites.size() && progress.GetNode(elites[place]) ? elites[place] : 0;
}

void CCampaignNodeInfoPanel::_RefreshMovement() {
    // The tutorial takes away just the arrow back; the one forward depends on the neighbour alone.
    const bool isLedOn = Me().IsTutorial() && CTutorialManager::IsTutorialCampaignNode();
    mPrev.Show(mPreNormalNode != 0 && !isLedOn);
    mNext.Show(mNextNormalNode != 0);
}

void CCampaignNodeInfoPanel::_RefreshTab() {
    const bool isSideNode = mNormalNodeInfo->Type == VORN::ENodeType::Campaign_Extra;
    for (const TabRow& row : TabRows) {
        mTabs[IndexOf(row.tab)].Show(row.tab == ETab::CampNormal || !isSideNode);
        mTabs[IndexOf(row.tab)]->SetEnable(NodeOf(row.tab) != 0);
        mTabs[IndexOf(row.tab)]->SetCondition(ConditionOf(row.tab));
    }
}

std::string CCampaignNodeInfoPanel::ConditionOf(ETab tab) const {
    if (tab == ETab::Castle && mCastleNodeInfo) return LoadKey("_nodeinfo_tabAfterElite2");
    const std::vector<int>& elites = mNormalNodeInfo->EliteNodeIDList;
    // For CampNormal this wraps round from 0 to the largest size_t, which fails the range test
    // below, so that tab safely gets the general text.
    const size_t place = IndexOf(tab) - 1;
    const auto elite = place < elites.size() ? CDataManager::Instance()->GetNodeInfo(elites[place]) : nullptr;
    // The first constraint is read below, so an empty list has to be caught here.
    if (!elite || elite->Constraint.empty()) return LoadKey("_nodeinfo_tabElsewhere");
    return LoadKey("_nodeinfo_tabCondition", elite->RequiredLevel, elite->Constraint.begin()->second);
}

void CCampaignNodeInfoPanel::_SetTab(ETab tab) {
    using enum CHUDPanel::Part;
    // A tab that is locked falls back to CampNormal: choosing CampElite_2 on a node with a single
    // elite shows the node itself. The steps below, including TabColor() as read by the main
    // panel, work with mCurTab and so must come after this.
    mCurTab = NodeOf(tab) != 0 ? tab : ETab::CampNormal;
    TellTutorial();
    for (const TabRow& row : TabRows) mTabs[IndexOf(row.tab)]->SetActive(row.tab == mCurTab);

    const bool isCastle = mCurTab == ETab::Castle;
    // Also when the way back leads through another scene. The map keeps its chapter.
    CUserCache::SetCampaignCurrentNodeID(isCastle ? mNormalNodeInfo->_ID : NodeOf(mCurTab));
    CHUDPanel::Arrange({Back, Menu, isCastle ? CastleTicket : Energy, Gold, Diamond},
                       Own(&CCampaignNodeInfoPanel::OnClickBack));
    mMainPanel->SetActive(!isCastle);
    // The castle panel gets its node before it is activated. The ID can't be 0 here, as the
    // fallback above has already ruled out a locked castle.
    if (isCastle) mCastlePanel->SetData(NodeOf(mCurTab));
    mCastlePanel->SetActive(isCastle);
    if (isCastle) return;
    // The main panel is filled after it is shown, and SetData must precede Refresh, which would
    // otherwise draw the former node.
    mMainPanel->SetData(NodeOf(mCurTab));
    mMainPanel->Refresh();
}

// Both elite tabs share one note and one checkpoint, and the checkpoint is saved before the note
// is told.
void CCampaignNodeInfoPanel::TellTutorial() {
    const bool isElite = mCurTab == ETab::CampElite_1 || mCurTab == ETab::CampElite_2;
    if (isElite) Lobby::SaveTutorialCheckPoint("elite");
    Lobby::TellTutorial(*this, TabRows[IndexOf(mCurTab)].tutorialNote);
}
