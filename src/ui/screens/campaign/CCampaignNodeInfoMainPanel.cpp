/*
 * Draws the tab of one node and binds its buttons. SetData stores the node and Refresh draws it:
 * texts, stars, foes and raid buttons at once, while the party and info boards are just marked as
 * pending. OnUpdateUx then fills one pending board per call, the party first, and on the remaining
 * calls runs the timer that redraws the raid buttons. While mNodeInfo is null, Refresh, OnUpdateUx
 * and the bound taps do nothing.
 */
#include "ui/screens/campaign/CCampaignNodeInfoMainPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/world/Figure.h"
#include "model/campaign/ZCampaign.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/NodeBoard.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/Lobby.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::ToText;
using VORN::ENodeType;

namespace {

// Tickets and tries change without the screen's doing.
constexpr float RaidRefreshSeconds = 5;
// Bounds the dots that _SetParty looks up, Party_0 to Party_4. A sixth party could still be
// selected but would have no dot.
constexpr int MostPartyDots = 5;
constexpr size_t MostFoesShown = 3;

}  // namespace

// The part starts hidden and without a node, so buttons can be bound here before there is anything
// to act on.
CCampaignNodeInfoMainPanel::CCampaignNodeInfoMainPanel(CCampaignNodeInfoPanel& panel,
                                                       engine::SceneObject* root)
    : UxPart(root), mParentPanel(panel) {
    Hide();
    BindButtons();
}

void CCampaignNodeInfoMainPanel::BindButtons() {
    using Tab = CCampaignNodeInfoMainPanel;
    // Pairs a button's path with the event to listen to and the method to run. The event is a
    // pointer to member, so that one loop can serve both onClick and onPress.
    struct Binding {
        std::string_view path;
        CUxButton::UIButtonEvent CUxButton::*moment;
        void (Tab::*action)();
    };
    // Must stay static: the handlers keep a reference to their row and outlive this function, so a
    // local table would leave them dangling.
    static constexpr Binding Bindings[] = {
        {"Party/Setup", &CUxButton::onClick, &Tab::OnClickSetupParty},
        {"Party/Prev", &CUxButton::onClick, &Tab::OnClickPrevParty},
        {"Party/Next", &CUxButton::onClick, &Tab::OnClickNextParty},
        {"Info/Prev", &CUxButton::onClick, &Tab::OnClickSwitchInfo},
        {"Info/Next", &CUxButton::onPress, &Tab::OnClickSwitchInfo},
        {"Raid/Raid", &CUxButton::onClick, &Tab::OnClickRaid},
        {"Raid/Raid_N", &CUxButton::onPress, &Tab::OnClickRaidN},
        {"Raid/Add", &CUxButton::onClick, &Tab::_OnClickRaidTicketYes},
        {"Reset", &CUxButton::onClick, &Tab::OnClickReset},
        {"Go", &CUxButton::onPress, &Tab::OnClickFight},
    };
    for (const Binding& binding : Bindings) {
        CUxButton& button = *Need<CUxButton>(binding.path);
        (button.*binding.moment).Set(this, [this, &binding](const engine::PointerEvent*) {
            // This test lets the actions use mNodeInfo without checking it themselves.
            if (mNodeInfo) (this->*binding.action)();
        });
    }
}

void CCampaignNodeInfoMainPanel::SetActive(bool active) {
    // Starts the count afresh on each activation, so time left over from an earlier showing
    // doesn't cut the first interval short.
    if (active) mTimerRaid.SetCountDown(RaidRefreshSeconds);
    Show(active);
}

bool CCampaignNodeInfoMainPanel::IsActive() const { return Owner()->IsActive(); }

void CCampaignNodeInfoMainPanel::SetData(int nodeID) {
    mNodeInfo = CDataManager::Instance()->GetNodeInfo(nodeID);
}

// Takes the party from the saved selection but keeps mShowsEnemies, so the player's choice between
// drops and enemies carries over from node to node.
void CCampaignNodeInfoMainPanel::Refresh() {
    if (!mNodeInfo) return;
    _RefreshBasic();
    _RefreshRaid();
    _SetParty(Parties::SelectedIndex());
    _SetInfo(mShowsEnemies);
}

void CCampaignNodeInfoMainPanel::OnUpdateUx(float seconds) {
    if (!mNodeInfo) return;
    // The exchange reads and clears the flag in one step, and the return leaves the other board
    // for the next call. After a Refresh the first call draws the party, the second the info
    // board, and the third is the first to move the timer. Several party switches before a call
    // cost a single drawing, that of the last one.
    if (std::exchange(mIsPartyPending, false)) return _RefreshParty();
    if (std::exchange(mIsInfoPending, false)) return mShowsEnemies ? _RefreshEnemy() : _RefreshReward();
    mTimerRaid.Update(seconds);
    if (!mTimerRaid.IsJustDone()) return;
    // The countdown has to be set again by hand, or the raid buttons would be refreshed just once.
    mTimerRaid.SetCountDown(RaidRefreshSeconds);
    _RefreshRaid();
}

void CCampaignNodeInfoMainPanel::OnClickSetupParty() {
    if (!mNodeInfo) return;
    Lobby::HideTutorial();
    // Mode and node go into the cache before the scene is opened, so they are in place by the time
    // the team selection starts.
    CUserCache::SetGameMode(VORN::EGameMode::Campaign);
    CUserCache::SetCampaignCurrentNodeID(mNodeInfo->_ID);
    CUxManager::Instance()->ShowPanelOfScene("TeamSelectionPanel");
}

bool CCampaignNodeInfoMainPanel::IsElite() const { return NodeBoard::IsElite(*mNodeInfo); }

// A side node counts as having no stars even when it has a record, which also rules it out for
// raids, since CanRaid asks for full stars.
int CCampaignNodeInfoMainPanel::Stars() const {
    const auto record = CampaignNodes::Progress().GetNode(mNodeInfo->_ID);
    const bool givesStars = IsElite() || mNodeInfo->Type == ENodeType::Campaign_Main;
    return record && givesStars ? record->Star : ZCampaignNode::NoStars;
}

std::shared_ptr<ZCampaignEliteNode> CCampaignNodeInfoMainPanel::Tries() const {
    return NodeBoard::TriesOf(*mNodeInfo);
}

// Also 0 for a node without tries, such as a main node, so callers must test IsElite() or Tries()
// before they take 0 to mean used up.
int CCampaignNodeInfoMainPanel::TurnsLeft() const { return Tries() ? Tries()->Turn : 0; }

// The name takes the colour of the parent's current tab, so the parent has to switch its tab
// before it calls Refresh.
void CCampaignNodeInfoMainPanel::_RefreshBasic() {
    Need<engine::Label>("Name")->SetColor(mParentPanel.TabColor());
    SetText("Name", mNodeInfo->Name());
    SetText("Description", mNodeInfo->Description());
    SetText("Raid/Amount", ToText(Me().RaidTicket()));
    SetText("Energy/Amount", ToText(mNodeInfo->RequiredEnergy));

    SetText("Energy/Turn", NodeBoard::TurnsText(*mNodeInfo));
    // The hint appears from the first star on, while raiding itself needs full stars.
    Need("Info/RaidHint").Show(Stars() != ZCampaignNode::NoStars);
    NodeBoard::ShowStars(Need("Stars"), *mNodeInfo, Stars());
    RefreshFoes();
}

// The first of the enemies stand beside the board.
void CCampaignNodeInfoMainPanel::RefreshFoes() {
    // With two enemies, Foe_0 and Foe_1 are shown and Foe_2 is hidden. Enemies past the third are
    // left out here.
    const std::vector<std::string>& enemies = mNodeInfo->ListDescriptionCharacterID;
    for (size_t index = 0; index < MostFoesShown; ++index) {
        const auto foe = Need<engine::Figure>(Format("Foes/Foe_{0}/Figure", index));
        foe.Show(index < enemies.size());
        if (index < enemies.size()) foe->look = enemies[index];
    }
}

// Updates title and dots at once and leaves the costlier cells to _RefreshParty through the
// pending flag. The index counts from 0 and the title from 1, so index 0 reads as party 1.
void CCampaignNodeInfoMainPanel::_SetParty(int index) {
    mCurPartyIndex = index;
    mIsPartyPending = true;
    Parties::Save(Parties::Load(index), index);
    SetText("Party/txtParty", Format("{0} {1}", LoadKey("_nodeinfo_partyTitle"), index + 1));
    for (int place = 0; place < MostPartyDots; ++place) {
        const auto dot = Need<engine::Image>("Party/Parties/Grid/Party_" + ToText(place));
        dot.Show(place < Parties::Count());
        dot->SetSprite(CampaignNodes::Dot(place == index));
    }
}

void CCampaignNodeInfoMainPanel::OnClickPrevParty() {
    // Adding the count before taking the remainder keeps the value from going below 0: with 5
    // parties, index 0 gives (0 + 5 - 1) % 5 = 4.
    _SetParty((mCurPartyIndex + Parties::Count() - 1) % Parties::Count());
}

void CCampaignNodeInfoMainPanel::OnClickNextParty() { _SetParty((mCurPartyIndex + 1) % Parties::Count()); }

void CCampaignNodeInfoMainPanel::_RefreshParty() {
    const Parties::Members party = Parties::Load(mCurPartyIndex);
    NodeBoard::ShowParty(mListMyCharacter, party, Need("Party/Characters/Grid"));
    Need("Party/txtEmpty").Show(party.empty());
    Need("Party/Setup/Noti").Show(Parties::HasRoom(party));
}

// Swaps the grids immediately, but their cells are filled on a later OnUpdateUx. There are two
// boards, so both info arrows can share the same toggle.
void CCampaignNodeInfoMainPanel::_SetInfo(bool showsEnemies) {
    mShowsEnemies = showsEnemies;
    mIsInfoPending = true;
    SetText("Info/txtInfo", LoadKey(showsEnemies ? "_nodeinfo_txtEnemyInfo" : "_nodeinfo_txtItemInfo"));
    Need("Info/Infos/GridEnemy").Show(showsEnemies);
    Need("Info/Infos/GridReward").Show(!showsEnemies);
}

void CCampaignNodeInfoMainPanel::_RefreshEnemy() {
    NodeBoard::ShowEnemies(mListEnemyCharacter, *mNodeInfo, Need("Info/Infos/GridEnemy"));
}

void CCampaignNodeInfoMainPanel::_RefreshReward() {
    const std::vector<std::string>& drops = mNodeInfo->ListDescriptionItemID;
    // Has to come first: the loop below indexes mListItem up to the number of drops and relies on
    // the cells being there.
    NodeBoard::ShowCells(mListItem, drops.size(), "SampleItem", Need("Info/Infos/GridReward"));
    for (size_t index = 0; index < drops.size(); ++index)
        mListItem[index]->SetData(drops[index], /*isIgnoreAmount=*/true, /*isDeactiveIfNull=*/true);
}
