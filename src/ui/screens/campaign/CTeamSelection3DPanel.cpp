/*
 * Lets the player put together a party and save it or go straight into battle. mSelection holds
 * the chosen IDs in order and is a working copy: taps on the list and the stage change it, and
 * _RefreshListSelectedCharacter then brings rows, stage and power in line. It is stored under
 * mPartyIndex only by OnClickSave and _OnClickYes, so turning to another party drops what was not
 * saved. A fight passes the checks of OnClickGo, then _OnClickYes sends the request, and
 * _OnRequestMatchComplete enters the battle.
 */
#include "ui/screens/campaign/CTeamSelection3DPanel.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "engine/Log.h"
#include "engine/widgets/Label.h"
#include "model/campaign/ZCampaign.h"
#include "model/constants/ZGeneralInfo.h"
#include "model/crusade/ZCrusade.h"
#include "model/heroes/ZCharacter.h"
#include "model/modes/TeamPower.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/campaign/CCampaignMapPanel.h"
#include "ui/screens/campaign/CCampaignNodeInfoPanel.h"
#include "ui/screens/campaign/CampaignBattle.h"
#include "ui/screens/campaign/NodeBoard.h"
#include "ui/screens/campaign/PartyStage.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/CampaignNodes.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/common/ItemViews.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/teams/PickedTeam.h"

using CLanguageManager::LoadKey;
using engine::Format;
using engine::Label;

namespace {

// The list is built a few rows at a time, so that many characters do not hold up a single frame.
constexpr int RowsPerFrame = 3;
constexpr float ScrollSeconds = 0.25f;

}  // namespace

// Both are defined here, where PartyStage is a complete type, which the unique_ptr needs to
// destroy it.
CTeamSelection3DPanel::CTeamSelection3DPanel() = default;
CTeamSelection3DPanel::~CTeamSelection3DPanel() = default;

void CTeamSelection3DPanel::OnInit() {
    mCharScrollView = Need<CUxScrollView>("Characters");
    mCharScrollView->rowsPerFrame = RowsPerFrame;
    mTabs.Bind(ParentPanel, {{"Hero"}, {"Pet"}}, Own<int>(&CTeamSelection3DPanel::OnTabSelected));
    mStage = std::make_unique<PartyStage>(Need("Stage/SelectedCharacters"));
    // The number of a slot on the stage is also the index of its member in mSelection.
    for (size_t slot = 0; slot < mStage->Slots().size(); ++slot)
        OnTap(engine::Need<CUxButton>(mStage->Slots()[slot], ""),
              [this, slot] { OnClickSelectedCharacter(slot); });
    OnTap("Stage/Left", &CTeamSelection3DPanel::OnClickPartyLeft);
    OnTap("Stage/Right", &CTeamSelection3DPanel::OnClickPartyRight);
    OnTap("Go", &CTeamSelection3DPanel::OnClickSave);
    OnTap("Fight", &CTeamSelection3DPanel::OnClickGo);
}

void CTeamSelection3DPanel::OnEnter() {
    CHUDPanel::Arrange({CHUDPanel::Part::Back}, Own(&CTeamSelection3DPanel::OnClickBack));
    CUxManager::Instance()->PushFlow(this);
    const int index = Parties::SelectedIndex();
    CUserCache::SetCampaignTeamParty(Parties::Load(index), index);
    RefreshFight();
    // The tab comes before the list, whose rows ask which one is open. ShowParty comes last: it
    // loads mSelection and marks the rows that are already there.
    mTabs.Select(Heroes);
    FillList();
    ShowParty(index);
}

// Greys the button and also returns the answer, so that OnClickGo can test again at the moment of
// the tap. True also means that the current node exists in the tables.
bool CTeamSelection3DPanel::RefreshFight() {
    const auto node = CDataManager::Instance()->GetNodeInfo(CUserCache::GetCampaignCurrentNodeID());
    const bool hasTries = node && NodeBoard::HasTries(*node);
    Need<CUxButton>("Fight")->SetGray(!hasTries);
    return hasTries;
}

bool CTeamSelection3DPanel::OnInvisible() {
    // Showing an empty party clears the stage while the panel is out of sight.
    mStage->Show({});
    return true;
}

void CTeamSelection3DPanel::OnExit() {
    // The way back from the battle does not lead through the choice again.
    CUxManager* screens = CUxManager::Instance();
    if (screens->CheckFlowExist(Name)) screens->PopFlow(Name);
}

void CTeamSelection3DPanel::FillList() {
    ZUserProfile::Characters owned = HeroesThenPets();
    // The sort compares the stored powers, so they are brought up to date first.
    for (const auto& character : owned) character->UpdatePower();
    // Strongest first. The sort is stable, so among equals heroes stay ahead of pets.
    std::ranges::stable_sort(owned, std::greater(), &ZCharacter::Power);

    const auto showRow = [this](CUxButtonCharacter& row, const std::shared_ptr<ZCharacter>& character) {
        // The new row is already counted, so the first one is named "0".
        row.Owner()->SetName(engine::ToText(mCharScrollView->Count() - 1));
        row.Init();
        row.SetData(character);
        // Asked when the row is built, which may be some frames after the call of Fill, so it
        // follows the choice made in the meantime.
        row.SetSelected(std::ranges::count(mSelection, character->_ID()) > 0);
        // The list holds heroes and pets together and hides those of the other tab. Changing the
        // tab thus needs no new list.
        row.SetActive(character->IsHero() == (mTabs.Current() == Heroes));
        OnTap(&row, [this, character] { OnClickCharacter(*character); });
    };
    mCharScrollView->Fill<CUxButtonCharacter>(this, std::move(owned), showRow);
}

std::vector<CUxButtonCharacter*> CTeamSelection3DPanel::Rows() const {
    return mCharScrollView.Owner()->GetAllBelow<CUxButtonCharacter>();
}

void CTeamSelection3DPanel::RefreshButtonCharacter() {
    for (CUxButtonCharacter* row : Rows()) {
        if (row->IsDim()) row->SetEnable(true);
        row->SetHeath(1);
        row->SetFury(0);
        row->SetActive(true);
    }
}

void CTeamSelection3DPanel::OnTabSelected(int tab) {
    if (tab == Pets) Lobby::TellTutorial(*this, "tabPet");
    // Rows() has to return the hidden rows too, or those of the other tab would never come back.
    for (CUxButtonCharacter* row : Rows()) row->SetActive(row->Data()->IsHero() == (tab == Heroes));
    // Only after the rows have been shown or hidden, since their places depend on it.
    mCharScrollView->Reposition(/*autoActive=*/false);
    mCharScrollView->MoveToStart(ScrollSeconds);
}

void CTeamSelection3DPanel::ShowParty(int index) {
    mPartyIndex = index;
    mSelection = Parties::Load(index);
    Need<Label>("txtParty")->SetText(LoadKey("txt_Party") + engine::ToText(index + 1));
    // The arrows end at the first and the last party and do not run in a circle, so the index
    // stays in range.
    Need("Stage/Left").Show(index > 0);
    Need("Stage/Right").Show(index < Parties::Count() - 1);
    _RefreshListSelectedCharacter();
}

void CTeamSelection3DPanel::SetPartyData(int index) {
    ShowParty(index);
    // An empty party can be looked at and filled, but it does not become the selected one just by
    // turning to it.
    if (!mSelection.empty()) CUserCache::SetCampaignTeamPartyIndex(mPartyIndex);
}

void CTeamSelection3DPanel::OnClickCharacter(const ZCharacter& character) {
    // Taps are ignored while the stage is still loading the party before.
    if (mStage->IsLoading()) return;
    const std::string& id = character._ID();
    // One tap serves both ways: erase returns how many it removed, so a chosen character leaves
    // here and only one that was not chosen goes on to join. With "a" and "b" chosen, a tap on "a"
    // leaves "b".
    if (std::erase(mSelection, id) == 0) {
        const PickedTeam party{mSelection, CDataManager::Instance()->GeneralInfo().Campaign};
        // The limits are those of the campaign. A character without room changes nothing, so
        // nothing is drawn again.
        if (!party.CheckRoomFor(character)) return;
        Parties::Join(mSelection, id);
    }
    _RefreshListSelectedCharacter();
}

void CTeamSelection3DPanel::OnClickSelectedCharacter(size_t slot) {
    // Slots beyond the party's size are empty.
    if (mStage->IsLoading() || slot >= mSelection.size()) return;
    // Those behind move up: taking slot 1 from a, b, c leaves a, c, with c now in slot 1.
    mSelection.erase(mSelection.begin() + static_cast<ptrdiff_t>(slot));
    _RefreshListSelectedCharacter();
}

bool CTeamSelection3DPanel::CheckNotEmpty() const {
    if (!mSelection.empty()) return true;
    Dialogs::Refuse("_ch_titleTeamEmpty", LoadKey("_ch_contentTeamEmpty"));
    return false;
}

// Call this after every change of mSelection, since rows, stage and power do not follow it by
// themselves.
void CTeamSelection3DPanel::_RefreshListSelectedCharacter() {
    Lobby::StopAllSound2DAnd3D();
    for (CUxButtonCharacter* row : Rows())
        row->SetSelected(std::ranges::count(mSelection, row->Data()->_ID()) > 0);

    const ZUserProfile::Characters party = Me().GetListCharacter(mSelection);
    mStage->Show(party);
    // No new calculation is needed, because FillList has updated the power of the characters.
    Need<Label>("//number")->SetText(engine::ToText(TeamPower(party, /*isRecalculate=*/false)));
    Lobby::TellTutorial(*this, "refreshCharacters");
}

void CTeamSelection3DPanel::OnClickSave() {
    if (!CheckNotEmpty()) return;
    Parties::Save(mSelection, mPartyIndex);
    OnClickBack();
}

void CTeamSelection3DPanel::OnClickBack() {
    Lobby::StopAllSound2DAnd3D();
    // Neither a loading stage nor a panel that is no longer open may be left, so a second tap does
    // not go back twice.
    if (mStage->IsLoading() || !IsOpen()) return;
    const int nodeID = CUserCache::GetCampaignCurrentNodeID();
    auto node = CampaignNodes::Progress().GetNode(nodeID);
    // An elite without a record of its own leads back to its normal node.
    if (!node) node = CampaignNodes::Progress().GetNormalNodeOfEliteNode(nodeID);
    if (node && node->Info()) {
        CampaignNodes::SetCurrentNode(*node->Info());
        return CUxManager::Instance()->GoBack();
    }
    // With no node to return to, the map is opened instead. Its old entry leaves the flow first.
    CUxManager::Instance()->PopFlow("CampaignMapPanel");
    CCampaignMapPanel::Open();
}

void CTeamSelection3DPanel::OnClickGo() {
    // RefreshFight comes first because it also proves that the node exists, which the code below
    // reads without a test. The tries may have run out since the panel was opened.
    if (!RefreshFight() || !CheckNotEmpty()) return;
    const auto node = CDataManager::Instance()->GetNodeInfo(CUserCache::GetCampaignCurrentNodeID());
    if (NodeBoard::CheckNodeUnlocked(*node) && NodeBoard::CheckEnergy(*node, 1))
        ItemViews::MindTheGems(Own(&CTeamSelection3DPanel::_OnClickYes));
}

void CTeamSelection3DPanel::_OnClickYes() {
    // While an answer is awaited, another yes must not ask for a second match.
    if (IsWaiting()) return;
    Lobby::HideTutorial();
    // Saved before the request, so that the stored party is the one that goes to fight.
    Parties::Save(mSelection, mPartyIndex);
    CampaignBattle::Request(
        CUserCache::GetCampaignCurrentNodeID(), mSelection,
        Await<int, const ZClientV2::ZResponse*>(&CTeamSelection3DPanel::_OnRequestMatchComplete));
}

void CTeamSelection3DPanel::_OnRequestMatchComplete(int errCode, const ZClientV2::ZResponse* answer) {
    if (errCode != 0) CampaignBattle::TellOfFailure(errCode, "_main_btnCloses");
    // Without an answer there is no battle to enter, so the code is only logged.
    if (!answer) return engine::LogError(Format("OnMatchStart Failed (code={0})", errCode));
    if (errCode == CampaignBattle::PackageExpired)
        Dialogs::Tell("_cs_titleExpiredPackage", LoadKey("_cs_contentExpiredPackage"), _OnClickReturnCrusade);
    // Unlike on the node's board, a match that comes with an error is not entered here. An expired
    // package offers the way to the crusade instead.
    if (errCode == 0) CampaignBattle::Enter(CUserCache::GetCampaignCurrentNodeID(), mSelection, *answer);
}

void CTeamSelection3DPanel::_OnClickReturnCrusade() {
    // Reset before the crusade's panel opens, so that the panel does not find the old level.
    Me().Crusade().CurrentLevelID = 0;
    CUxManager::Instance()->ShowPanelOfScene("CrusadePanel");
}
