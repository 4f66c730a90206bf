/*
 * Edits one of the player's cup teams, but sends the whole set of teams to the server. Open tells
 * the panel which team is meant, OnLoadBegin bars the heroes who stand in the others, and
 * OnLoadSelection fills in the members kept so far. _OnClickYes puts the new choice into a copy of
 * the set, and that copy replaces the kept one only in the callback for an accepted order.
 */
#include "ui/screens/arena/CArenaV1TournamentTeamSelection2DPanel.h"

#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/arena/CArenaV1Panel.h"

namespace {

constexpr char PanelName[] = "ArenaV1TournamentTeamSelection2DPanel";
constexpr ZGeneralInfo::TeamSize ThreeAndTwo{3, 2};

std::vector<std::string> IDsOf(std::string_view team) {
    std::vector<std::string> ids;
    for (const std::string_view id : engine::Split(team, '|')) ids.emplace_back(id);
    return ids;
}

}  // namespace

void CArenaV1TournamentTeamSelection2DPanel::Open(int teamNumber) {
    CUxManager* screens = CUxManager::Instance();
    // Callers count from 1, mTeam from 0, so team 2 becomes index 1. Zero and negative numbers are
    // raised to 1 first; otherwise the cast to size_t would turn -1 into a huge index.
    const auto chosen = [screens, teamNumber] {
        if (auto* panel = screens->GetPanel<CArenaV1TournamentTeamSelection2DPanel>(PanelName))
            panel->mTeam = static_cast<size_t>(std::max(teamNumber, 1) - 1);
    };
    screens->ShowPanelOfScene(PanelName, {screens, chosen});
}

bool CArenaV1TournamentTeamSelection2DPanel::OnLoadBegin() {
    SetButtonGo(EGo::Defense);  // the team is only kept
    const TournamentTeams::Teams& teams = TournamentTeams::Mine();
    for (size_t other = 0; other < teams.size(); ++other) {
        // The edited team is passed over, or its own members would be barred from it.
        if (other == mTeam) continue;
        for (const std::string& id : IDsOf(teams[other])) ListUnavailableID.insert(id);
    }
    SetTeamStructure(ETeam::Team_1, ThreeAndTwo);
    return true;
}

bool CArenaV1TournamentTeamSelection2DPanel::OnLoadSelection() {
    const TournamentTeams::Teams& teams = TournamentTeams::Mine();
    if (mTeam < teams.size()) ListCharacterTeam(ETeam::Team_1) = IDsOf(teams[mTeam]);
    return true;
}

// Nobody may be missing: an empty team sends the player's first hero.
std::optional<TournamentTeams::Teams> CArenaV1TournamentTeamSelection2DPanel::_GetTeamsData() {
    TournamentTeams::Teams teams = TournamentTeams::Mine();
    if (mTeam >= teams.size()) return std::nullopt;
    teams[mTeam] = engine::Join(ListCharacterTeam(ETeam::Team_1), "|");
    // Teams that were not edited are filled up too. A player without heroes leaves them empty.
    for (std::string& team : teams) {
        if (team.empty() && !Me().ListHero().empty()) team = Me().ListHero().front()->_ID();
    }
    return teams;
}

void CArenaV1TournamentTeamSelection2DPanel::_OnClickYes() {
    const std::optional<TournamentTeams::Teams> teams = _GetTeamsData();
    if (!teams) return OnClickBack();
    const TournamentTeams::Order order = TournamentTeams::Send(*teams);
    // Holds its own copy, because the local set ends with this method while the answer is still
    // due.
    const auto kept = [this, teams = *teams] {
        TournamentTeams::Keep(teams);
        OnClickBack();
    };
    Send(order.action, order.arguments, kept, &CArenaV1TournamentTeamSelection2DPanel::ReturnRefused);
}

void CArenaV1TournamentTeamSelection2DPanel::OnClickBack() {
    CArenaV1Panel::Open(CArenaV1Panel::EPanel::Team);
}
