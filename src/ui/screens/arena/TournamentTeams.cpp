/*
 * Reads and replaces the player's teams held by ZTournament, and builds the request for them
 * without sending it.
 */
#include "ui/screens/arena/TournamentTeams.h"

#include "model/tournament/ZTournament.h"

namespace TournamentTeams {

const Teams& Mine() { return ZTournament::Instance()->General.MyCurrentTeam; }

Order Send(const Teams& teams) {
    const std::string heroes = engine::WriteJson(engine::JsonArray(teams.begin(), teams.end()));
    const std::optional<std::string> match = ZTournament::Instance()->GetMyCurrentMatchID();
    // Outside a match the teams become the default defence.
    if (!match) return {EOnlineAction::TournamentSetDefaultDefense, {{"heroes", heroes}}};
    return {EOnlineAction::TournamentSetDefense, {{"match_id", *match}, {"heroes", heroes}}};
}

void Keep(const Teams& teams) {
    Teams& mine = ZTournament::Instance()->General.MyCurrentTeam;
    // The stored count stays: three teams given for five replace the first three.
    std::copy_n(teams.begin(), std::min(teams.size(), mine.size()), mine.begin());
}

}  // namespace TournamentTeams
