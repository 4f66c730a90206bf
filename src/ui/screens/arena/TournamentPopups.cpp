/*
 * Fills the list of battles of a decided match. On entering, the battles come from ZTournament if
 * their detail is already there; otherwise the server is asked and the answer is stored there
 * first. Both ways end in _LoadBattles, which reads the detail from ZTournament and builds one row
 * per battle.
 */
#include "ui/screens/arena/TournamentPopups.h"

#include "data/CLanguageManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Replays.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/TeamRow.h"
#include "ui/framework/lists/CUxScrollView.h"

#include <boost/json.hpp>

void CTournamentMatchHistoryPopup::OnInit() {
    mBoard = Need<CUxScrollView>("//Battles");
    CloseWith({"Dim", "//Exit"});
}

void CTournamentMatchHistoryPopup::OnEnter() {
    // Without a match, or before it has ended, the board stays empty and nothing is asked.
    if (!mMatchData || mMatchData->State != VORN::ETournamentState::END) return;
    if (ZTournament::Instance()->GetMatchDetail(mMatchData->_ID)) return _LoadBattles();
    Send(EOnlineAction::TournamentMatchDetail, {{"match_id", mMatchData->_ID}},
         &CTournamentMatchHistoryPopup::_OnTournamentLoadMatchDetailComplete);
}

void CTournamentMatchHistoryPopup::_OnTournamentLoadMatchDetailComplete(const Answer& answer) {
    if (const engine::Json* info = answer.ProfilePart("TourMatchInfo"))
        ZTournament::Instance()->LoadJSONMatchDetail(*info);
    // Runs even when the answer brought no detail; _LoadBattles then finds none and returns.
    _LoadBattles();
}

void CTournamentMatchHistoryPopup::_LoadBattles() {
    const auto detail = ZTournament::Instance()->GetMatchDetail(mMatchData->_ID);
    if (!detail) return;
    mBoard->Fill<engine::SceneObject>(
        this, detail->ListBattleResult,
        [this](engine::SceneObject& row, const auto& battle) { ShowBattle(row, *battle); });
}

void CTournamentMatchHistoryPopup::ShowBattle(engine::SceneObject& row, const Battle& battle) {
    SetText(row, "Battle", engine::Format("{0} {1}", CLanguageManager::LoadKey("_txtMatch"), battle.Round));
    const bool aWon = battle.Winner == "A";
    const std::tuple<const char*, const ZUserProfile*, bool> sides[] = {
        {"TeamA", battle.UserProfileA.get(), aWon}, {"TeamB", battle.UserProfileB.get(), !aWon}};
    // The marks for winner and loser are set before the player is checked, so a side without a
    // profile still gets them.
    for (const auto& [name, player, isWinner] : sides) {
        engine::SceneObject* side = engine::Need(&row, name);
        engine::Need(side, "//Win").Show(isWinner);
        engine::Need(side, "//Lose").Show(!isWinner);
        if (!player) continue;
        SetText(*side, "//Name/Text", engine::Plain(player->Name()));
        // A copy, so that adding the pets leaves the profile's own list of heroes alone.
        std::vector<std::shared_ptr<ZCharacter>> team = player->ListHero();
        team.insert(team.end(), player->ListPet().begin(), player->ListPet().end());
        ShowTeam(engine::Need(side, "//Grid"), team);
    }
    // The key is copied because the tap comes long after the reference to the battle is gone.
    OnTap(engine::Need<CUxButton>(&row, "Replay"), [key = battle.ReplayID] { Replays::Play(key); });
}
