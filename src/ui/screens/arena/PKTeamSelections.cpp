/*
 * Lets the player choose the team he attacks with and the one that defends for him. An attack
 * needs an opponent, given on opening; the server's answer to the start request fills the match
 * record, which names the scene to switch to. The defence takes its heroes from the player's arena
 * record, sends the new choice and returns to the arena's single panel.
 */
#include "ui/screens/arena/PKTeamSelections.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "match/MatchRecords.h"
#include "model/arena/ZArena.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

namespace {

constexpr char AttackPanel[] = "PKAttackTeamSelection2DPanel";
constexpr int NoTicket = 409;

CDataManager& Data() { return *CDataManager::Instance(); }

// False when the answer tells of no battle.
bool PrepareBattle(const engine::Json& match) {
    // Both ways to fail end in false: an answer that cannot be read as a started match, and a
    // loaded record without a node. The caller takes the scene from NodeInfo, so true must mean
    // that it is there.
    const std::optional<StartedMatch> started = StartedMatch::Read(match);
    if (!started) return false;
    Data().LoadArenaV1MatchInfo(started->id, started->seed, started->me, started->target);
    return Data().ArenaMatchV1Info->NodeInfo != nullptr;
}

}  // namespace

void CPKAttackTeamSelection2DPanel::Open(const std::shared_ptr<ZUserProfile>& enemy) {
    CUxManager* screens = CUxManager::Instance();
    // Hands over what the later steps rest on: the enemy for OnLoadBegin and _OnClickYes, the
    // previous screen's name for OnClickBack.
    const auto chosen = [screens, enemy] {
        auto* panel = screens->GetPanel<CPKAttackTeamSelection2DPanel>(AttackPanel);
        if (!panel) return;
        panel->SetPrevPanel(screens->GetCurrentUxBase()->Name);
        panel->SetEnemy(enemy);
    };
    screens->ShowPanelOfScene(AttackPanel, {screens, chosen});
}

bool CPKAttackTeamSelection2DPanel::OnLoadBegin() {
    const std::vector<std::string> enemies =
        mEnemy ? mEnemy->Arena().ListDefenseCharacterID : std::vector<std::string>();
    SetTeamStructure(ETeam::Team_1, Data().GeneralInfo().Arena, EnemyTeamOf(mEnemy.get(), enemies));
    return true;
}

bool CPKAttackTeamSelection2DPanel::OnLoadSelection() {
    ListCharacterTeam(ETeam::Team_1) = CUserCache::GetPKTeamAttack();
    return true;
}

void CPKAttackTeamSelection2DPanel::_OnClickYes() {
    // Without an opponent there is no match to ask for, so the button only leads back.
    if (!mEnemy) return OnClickBack();
    // The heroes are joined with "|" here but with "_" for ArenaV1SetDefend, so the two requests
    // cannot share one format.
    Send(EOnlineAction::ArenaV1StartMatch,
         {{"targetjid", mEnemy->ID()}, {"attackChars", engine::Join(ListCharacterTeam(ETeam::Team_1), "|")}},
         &CPKAttackTeamSelection2DPanel::_OnPKStartComplete, &CPKAttackTeamSelection2DPanel::OnRefused);
}

void CPKAttackTeamSelection2DPanel::_OnPKStartComplete(const Answer& answer) {
    const engine::Json* match = answer.ProfilePart("AMatchData");
    if (!match || !PrepareBattle(*match)) return OnClickBack();
    // Mode and team are stored only after the battle is prepared. A start that fails leaves the
    // team of the last attack as it was.
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_Attack);
    CUserCache::SetPKTeamAttack(ListCharacterTeam(ETeam::Team_1));
    CUxManager::Instance()->SwitchPlayScene(Data().ArenaMatchV1Info->NodeInfo->SceneID);
}

void CPKAttackTeamSelection2DPanel::OnRefused(const Answer& answer) {
    // Only the missing ticket has a message of its own here; other refusals go on to
    // ReturnRefused.
    if (answer.Error == NoTicket) {
        return Dialogs::Refuse("_main_titleNotEnoughTicket",
                               CLanguageManager::LoadKey("_main_contentNotEnoughTicket"));
    }
    ReturnRefused(answer);
}

void CPKAttackTeamSelection2DPanel::OnClickBack() {
    // With no previous name the base class decides. The arena is opened through its own Open, as
    // it has to come up with the Single panel; other screens are shown by name.
    if (mPrevPanel.empty()) return CTeamSelection2DPanel::OnClickBack();
    if (mPrevPanel == "ArenaV1Panel") return CArenaV1Panel::Open(CArenaV1Panel::EPanel::Single);
    ShowPanel(mPrevPanel);
}

bool CPKDefenseTeamSelection2DPanel::OnLoadBegin() {
    SetButtonGo(EGo::Defense);
    SetTeamStructure(ETeam::Team_1, Data().GeneralInfo().Arena);
    return true;
}

bool CPKDefenseTeamSelection2DPanel::OnLoadSelection() {
    ListCharacterTeam(ETeam::Team_1) = Me().Arena().ListDefenseCharacterID;
    return true;
}

void CPKDefenseTeamSelection2DPanel::_OnClickYes() {
    // OnClickBack is the success callback here, so an accepted team closes the selection without a
    // further step.
    Send(EOnlineAction::ArenaV1SetDefend, {{"heroes", engine::Join(ListCharacterTeam(ETeam::Team_1), "_")}},
         &CPKDefenseTeamSelection2DPanel::OnClickBack, &CPKDefenseTeamSelection2DPanel::ReturnRefused);
}

void CPKDefenseTeamSelection2DPanel::OnClickBack() { CArenaV1Panel::Open(CArenaV1Panel::EPanel::Single); }
