/*
 * Sends the second arena's requests: an opponent is matched through "/arena", while a match is
 * begun, ended and looked up through "/match", told apart by "method". Nothing is kept between
 * calls, so the caller must hold the match's ID for EndArenaV2 and GetArenaV2.
 */
#include "features/replays/ZArenaV2Manager.h"

using GameService::Ask;

void ZArenaV2Manager::MatchingArenaV2(const std::string& targetID, Completion completion) {
    Ask("/arena", {{"method", "matchingv2"}, {"targetID", targetID}}, std::move(completion));
}

void ZArenaV2Manager::StartArenaV2(const std::string& targetJID, const std::string& teamA,
                                   const std::string& teamB, Completion completion) {
    ZClientV2::FormData form{{"method", "arenav2_begin"}, {"targetjid", targetJID}};
    // With teamA "x" and an empty teamB the form has "heroTeamA" and no "heroTeamB" at all.
    if (!teamA.empty()) form.Set("heroTeamA", teamA);
    if (!teamB.empty()) form.Set("heroTeamB", teamB);
    Ask("/match", std::move(form), std::move(completion));
}

void ZArenaV2Manager::EndArenaV2(const std::string& matchID, const std::string& status,
                                 Completion completion) {
    Ask("/match", {{"method", "arenav2_end"}, {"matchID", matchID}, {"status", status}},
        std::move(completion));
}

void ZArenaV2Manager::GetArenaV2(const std::string& matchID, Completion completion) {
    Ask("/match", {{"method", "arenav2_get"}, {"matchID", matchID}}, std::move(completion));
}
