/*
 * Shows one row for each battle of a match and lets the player edit a team or swap two. A mode
 * says what a tap on a row means, and SetMode redraws the board, because the buttons on the rows
 * depend on it. A swap goes through SwapFrom and SwapTo, then to the server, and is kept here when
 * the answer has come.
 */
#include "ui/screens/arena/CArenaV1TeamPanel.h"

#include "data/CLanguageManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/tournament/ZTournament.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/arena/CArenaV1TournamentTeamSelection2DPanel.h"

#include <numeric>

CArenaV1TeamPanel::CArenaV1TeamPanel(engine::SceneObject* root, CArenaV1Panel& arena)
    : UxPart(root), mBoard(Need<CUxScrollView>("Teams")) {
    OnTap("Edit", [this] { SetMode(mMode == Mode::Edit ? Mode::None : Mode::Edit); });
    OnTap("Swap", [this] {
        const bool isSwapping = mMode == Mode::SwapFrom || mMode == Mode::SwapTo;
        SetMode(isSwapping ? Mode::None : Mode::SwapFrom);
    });
    OnTap("Rule", [] { ShowPopup("TournamentRulePopup"); });
    OnTap("Tournament", [&arena] { arena.SetTab(CArenaV1Panel::EPanel::Tournament); });
}

// An edit or swap that was left half done does not survive a return to this page.
void CArenaV1TeamPanel::OnVisible() { SetMode(Mode::None); }

void CArenaV1TeamPanel::SetMode(Mode mode) {
    mMode = mode;
    _Refresh();
}

void CArenaV1TeamPanel::_Refresh() {
    const bool isSwapping = mMode == Mode::SwapFrom || mMode == Mode::SwapTo;
    for (const auto& [button, isOn] : {std::pair("Edit", mMode == Mode::Edit), {"Swap", isSwapping}}) {
        engine::SceneObject* root = Need(button);
        engine::Need(root, "TurnOn").Show(!isOn);
        engine::Need(root, "TurnOff").Show(isOn);
    }
    const auto& tour = ZTournament::Instance()->MainTour;
    const int count = tour && tour->Config ? tour->Config->BattlePerMatch : 0;
    // The count is held at 0 or more before the cast, as a negative number would become a huge
    // size. With 3 battles the rows are 0, 1 and 2, and their titles count from 1.
    std::vector<size_t> teams(static_cast<size_t>(std::max(count, 0)));
    std::iota(teams.begin(), teams.end(), 0);
    mBoard->Fill<engine::SceneObject>(
        this, std::move(teams), [this](engine::SceneObject& row, size_t team) { ShowTeamOf(row, team); });
}

void CArenaV1TeamPanel::ShowTeamOf(engine::SceneObject& row, size_t team) {
    const TournamentTeams::Teams& mine = TournamentTeams::Mine();
    // There may be fewer stored teams than battles. A row beyond them is shown as an empty team.
    const std::string ids = team < mine.size() ? mine[team] : "";
    std::vector<std::shared_ptr<ZCharacter>> members;
    for (const std::string_view id : engine::Split(ids, '|')) members.push_back(Me().GetCharacter(id));
    SetText(row, "Team", engine::Format("{0} {1}", CLanguageManager::LoadKey("_main_txtTeam"), team + 1));
    engine::SceneObject* grid = engine::Need(&row, "Characters/Grid");
    ShowTeam(grid, members);
    // Whoever the player no longer has leaves an empty portrait.
    const size_t places = ids.empty() ? 0 : std::min(members.size(), grid->Children().size());
    // The count is the smaller of ids and portraits: 5 ids on 4 portraits stop at 4. A team
    // without ids has 0 places and so gets none of these blank portraits, but the "Empty" sign
    // below.
    for (size_t place = 0; place < places; ++place) {
        if (members[place]) continue;
        const auto portrait = engine::Need<CUxButtonCharacter>(grid->Children()[place], "");
        portrait->SetActive(true);
        portrait->SetData(nullptr);
        portrait->SetEnable(false);
    }
    engine::Need(&row, "Empty").Show(ids.empty());

    engine::Need(&row, "Edit").Show(mMode == Mode::Edit);
    engine::Need(&row, "SwapFrom").Show(mMode == Mode::SwapFrom);
    // The team that was picked first is no target for itself.
    engine::Need(&row, "SwapTo").Show(mMode == Mode::SwapTo && team != mFromTeam);
    // The three buttons can share one handler, since OnClickTeam goes by the mode and not by the
    // button.
    for (const char* button : {"Edit", "SwapFrom", "SwapTo"})
        OnTap(engine::Need<CUxButton>(&row, button), [this, team] { OnClickTeam(team); });
}

void CArenaV1TeamPanel::OnClickTeam(size_t team) {
    switch (mMode) {
        // Rows count from 0 but the selection from 1, so the first row opens team 1.
        case Mode::Edit: return CArenaV1TournamentTeamSelection2DPanel::Open(static_cast<int>(team) + 1);
        // The row has to be noted before SetMode, which redraws the board and leaves out the
        // target button of mFromTeam.
        case Mode::SwapFrom: mFromTeam = team; return SetMode(Mode::SwapTo);
        case Mode::SwapTo: return SetSwapTo(team);
        case Mode::None: return;
    }
}

void CArenaV1TeamPanel::SetSwapTo(size_t team) {
    // The mode ends whatever comes of the swap, also when nothing is sent.
    SetMode(Mode::None);
    TournamentTeams::Teams teams = TournamentTeams::Mine();
    // Both places must exist in the stored list. With 2 stored teams, row 2 can be tapped but not
    // swapped.
    if (std::max(team, mFromTeam) >= teams.size()) return;
    // This swaps in a copy. The stored teams stay as they are until the answer comes, and then
    // Keep takes the same copy that was sent.
    std::swap(teams[team], teams[mFromTeam]);
    const TournamentTeams::Order order = TournamentTeams::Send(teams);
    Send(order.action, order.arguments, [this, teams] {
        TournamentTeams::Keep(teams);
        _Refresh();
    });
}
