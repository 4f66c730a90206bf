/*
 * Lets the player choose the team that robs and the team that guards. For an attack, Open hands
 * over the enemy and the revenge flag, _OnClickYes sends the team with the match ID from
 * CUserCache, and Prepare turns the answer into a match record, or Refuse explains the failure.
 * The defence panel starts from the current defenders, sends the new choice and returns to the
 * robbery screen.
 */
#include "ui/screens/robbery/RobberyTeamPanels.h"

#include "data/CLanguageManager.h"
#include "data/CUserCache.Account.h"
#include "data/CUserCache.h"
#include "match/MatchRecords.h"
#include "model/profile/ZUserProfile.h"
#include "model/robbery/ZRobbery.h"
#include "session/OnlineActionTypes.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/teams/StartedMatch.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

constexpr std::string_view Home = "RobberyPanel", AttackPanel = "RobberyAttackTeamSelection2DPanel";
// Refuse treats the first as a match that has timed out and the second as a lack of money. Other
// errors go to the general dialog.
constexpr int VictimIsGone = 404, CannotPay = 4090;
// A team that sets out later would find the door closed.
constexpr int64_t LatestStart = 10'000;

// Used by both panels, so attackers and defenders follow the same limits.
ZGeneralInfo::TeamSize TeamSize() { return CDataManager::Instance()->GeneralInfo().Robbery; }

}  // namespace

void RobberyTeams::AskToStopRevenge(engine::Callback<> stop) {
    Dialogs::AskYesNo("_rob_txtStopRevengeTitle", LoadKey("_rob_txtStopRevengeContent"), std::move(stop));
}

void CRobberyAttackTeamSelection2DPanel::Open(const std::shared_ptr<ZUserProfile>& enemy, bool isRevenge) {
    CUxManager* screens = CUxManager::Instance();
    // Handed to ShowPanelOfScene as a callback. It holds the enemy's shared pointer, which keeps
    // the profile alive until the panel takes it, and looks the panel up only when it runs.
    const auto chosen = [screens, enemy, isRevenge] {
        auto* panel = screens->GetPanel<CRobberyAttackTeamSelection2DPanel>(AttackPanel);
        if (!panel) return;
        panel->SetEnemy(enemy);
        panel->SetRevenge(isRevenge);
    };
    screens->ShowPanelOfScene(AttackPanel, {screens, chosen});
}

ZGeneralInfo::TeamSize CRobberyAttackTeamSelection2DPanel::Size() const { return TeamSize(); }

CTeamSelection2DPanel::EnemyTeam CRobberyAttackTeamSelection2DPanel::Opponents() const {
    // Without an enemy the result is an empty team instead of a null dereference.
    return mEnemy ? EnemyTeamOf(mEnemy.get(), mEnemy->Robbery().DefenderIDs) : EnemyTeam();
}

PickedTeam::IDs CRobberyAttackTeamSelection2DPanel::LastTeam() const {
    // The team that Prepare stored when the last robbery started.
    return CUserCache::GetRobberyTeamAttack();
}

void CRobberyAttackTeamSelection2DPanel::_OnClickYes() {
    // Times are in milliseconds. With a time-out at 60,000, a start is accepted up to 50,000 and
    // refused from 50,001 on, before anything is sent.
    if (ZTimeManager::GetServerTimeNow() > Me().Robbery().MatchingTimeOut - LatestStart) return TellTimeOut();
    Lobby::SaveTutorialCheckPoint("robbery");
    Start(EOnlineAction::RobberyStart,
          {{"matchingUDID", CUserCache::GetRobberyMatchID()}, {"attackChars", engine::Join(Team(), "_")}},
          "RobMatchData");
}

const MatchRecord* CRobberyAttackTeamSelection2DPanel::Prepare(const engine::Json& match,
                                                               const Answer& /*answer*/) {
    const std::optional<StartedMatch> started = StartedMatch::Read(match);
    // Returns before the game mode or the stored team is touched, so an unreadable match leaves
    // both as they were.
    if (!started) return nullptr;
    CUserCache::SetGameMode(VORN::EGameMode::Robbery);
    CUserCache::SetRobberyTeamAttack(Team());
    CDataManager* data = CDataManager::Instance();
    data->LoadRobberyMatchInfo(started->id, started->seed, started->me, started->target);
    // The pointer belongs to CDataManager, so the caller must not delete it.
    return data->RobberyMatchInfo.get();
}

void CRobberyAttackTeamSelection2DPanel::Refuse(const Answer& answer) {
    if (answer.Error == VictimIsGone) return TellTimeOut();
    if (answer.Error == CannotPay) return Dialogs::TellNotEnoughMoney();
    Dialogs::ShowRefusal(answer);
}

void CRobberyAttackTeamSelection2DPanel::TellTimeOut() {
    Dialogs::Refuse("_rob_titleMatchingTimeOut", LoadKey("_rob_contentMatchingTimeOut"),
                    Own(&CRobberyAttackTeamSelection2DPanel::_OnClickYesBack));
}

void CRobberyAttackTeamSelection2DPanel::_OnClickYesBack() {
    // Cleared first: otherwise OnClickBack would ask about the revenge again instead of going
    // home.
    mIsRevenge = false;
    OnClickBack();
}

void CRobberyAttackTeamSelection2DPanel::OnClickBack() {
    if (!mIsRevenge) return ShowPanel(Home);
    RobberyTeams::AskToStopRevenge(Own(&CRobberyAttackTeamSelection2DPanel::_OnClickYesBack));
}

bool CRobberyDefenseTeamSelection2DPanel::OnLoadBegin() {
    SetButtonGo(EGo::Defense);
    // The limits are set here, in OnLoadBegin, and the defenders are put into the same team slot
    // by OnLoadSelection.
    SetTeamStructure(ETeam::Team_1, TeamSize());
    return true;
}

bool CRobberyDefenseTeamSelection2DPanel::OnLoadSelection() {
    // A copy of the defenders, so changes on the screen don't touch the player's record before
    // they are sent.
    ListCharacterTeam(ETeam::Team_1) = Me().Robbery().DefenderIDs;
    return true;
}

// A refusal leads back, too, without a word: there the old team still stands.
void CRobberyDefenseTeamSelection2DPanel::_OnClickYes() {
    Send(EOnlineAction::RobberySetDefend, {{"heroes", engine::Join(ListCharacterTeam(ETeam::Team_1), "_")}},
         &CRobberyDefenseTeamSelection2DPanel::OnClickBack,
         &CRobberyDefenseTeamSelection2DPanel::OnClickBack);
}

void CRobberyDefenseTeamSelection2DPanel::OnClickBack() { ShowPanel(Home); }
