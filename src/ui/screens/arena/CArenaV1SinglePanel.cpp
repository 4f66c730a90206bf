/*
 * Runs the tab where the player names an opponent and looks after his defenders. The text of the
 * search box governs the fight button, whether it was typed or proposed by a tap on a rival.
 * Refresh brings button, history mark and defence team up to date, and CArenaV1Panel calls it when
 * it turns to this tab.
 */
#include "ui/screens/arena/CArenaV1SinglePanel.h"

#include "data/CUserCache.h"
#include "engine/widgets/InputField.h"
#include "model/arena/ZArena.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ProfileRecords.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/arena/PKHistoryPopups.h"
#include "ui/screens/arena/PKTeamSelections.h"
#include "ui/screens/common/Lobby.h"

CArenaV1SinglePanel::CArenaV1SinglePanel(engine::SceneObject* root) : UxPart(root) {
    mInput = Need<engine::InputField>("Search//SearchBox");
    mInput->onChange.Set(this, [this](const std::string&) { _RefreshPK(); });
    mPK = OnTap("Search//PK", &CArenaV1SinglePanel::OnClickPK);
    const auto rivals = Need("Search/Rivals")->Children();
    // The name of the scene object is itself the name that is proposed.
    for (engine::SceneObject* rival : rivals)
        OnTap(rival->Get<CUxButton>(), [this, name = rival->Name()] { mInput->Suggest(name); });
    // One rival is proposed from the start, so the scene must hold at least one.
    mInput->Suggest(rivals.front()->Name());
    OnTap("//Setup", &CArenaV1SinglePanel::OnClickSetupParty);
    OnTap("//History", &CArenaV1SinglePanel::OnClickHistory);
}

void CArenaV1SinglePanel::Refresh() {
    _RefreshPK();
    _RefreshHistory();
    _RefreshDefenseTeam();
}

void CArenaV1SinglePanel::_RefreshPK() { mPK->SetUsable(!mInput->Text().empty()); }

void CArenaV1SinglePanel::_RefreshHistory() {
    Need("//History/Notification").Show(Me().Notice().PKHistory == 1);
}

void CArenaV1SinglePanel::_RefreshDefenseTeam() {
    const std::vector<std::string>& ids = Me().Arena().ListDefenseCharacterID;
    std::vector<std::shared_ptr<ZCharacter>> team;
    for (const std::string& id : ids) team.push_back(Me().GetCharacter(id));
    ShowTeam(Need("Party//Grid"), team);
    // A list whose first id is blank counts as no team, just like a list without ids.
    Need("Party//Empty").Show(ids.empty() || ids.front().empty());
}

void CArenaV1SinglePanel::OnClickSetupParty() {
    Lobby::HideTutorial();
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Defense);
    ShowPanel("PKDefenseTeamSelection2DPanel");
}

void CArenaV1SinglePanel::OnClickHistory() {
    // The mark is looked at again when the history closes, as the notice may have changed by then.
    if (const auto popup = ShowPopup<CPKHistoryPopup>("PKHistoryPopup"))
        popup->SetExit(Own(&CArenaV1SinglePanel::_RefreshHistory));
}

void CArenaV1SinglePanel::OnClickPK() {
    mInput->Suggest(mInput->Text());  // the next name replaces this one
    // The ticket comes first, then the search. The name is read when the inner function runs, not
    // at the tap.
    Challenges::WithTicket(
        Own([this] { Challenges::LookUp(mInput->Text(), CPKAttackTeamSelection2DPanel::Open); }));
}
