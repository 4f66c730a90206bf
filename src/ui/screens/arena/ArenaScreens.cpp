/*
 * Ties the arena's screens to the names by which the rest of the program shows them. The one
 * function has to run before a screen here is asked for by name, and it also gives the user button
 * its way to challenge someone.
 */
#include "ui/screens/arena/ArenaScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/arena/CArenaResultPopup.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/arena/CArenaV1TournamentTeamSelection2DPanel.h"
#include "ui/screens/arena/CLeaveMessagePopup.h"
#include "ui/screens/arena/CUserProfilePopup.h"
#include "ui/screens/arena/Challenges.h"
#include "ui/screens/arena/PKFightPopups.h"
#include "ui/screens/arena/PKHistoryPopups.h"
#include "ui/screens/arena/PKTeamSelections.h"
#include "ui/screens/arena/TournamentPopups.h"

void RegisterArenaScreens() {
    // The button gets the function handed in, so this list is where the general cell and the
    // arena's challenges meet.
    CUxButtonUser::SetChallenge(Challenges::Challenge);
    RegisterPanel<CArenaV1Panel>("ArenaV1Panel");
    RegisterPanel<CArenaV1TournamentTeamSelection2DPanel>("ArenaV1TournamentTeamSelection2DPanel");
    RegisterPanel<CPKAttackTeamSelection2DPanel>("PKAttackTeamSelection2DPanel");
    RegisterPanel<CPKDefenseTeamSelection2DPanel>("PKDefenseTeamSelection2DPanel");
    // The first name is the one that ShowPopup is given: CArenaV1SinglePanel asks for
    // "PKHistoryPopup" in just this spelling, so a changed name has to change there too.
    RegisterPopup<CArenaResultPopup>("ArenaResultPopup", "PopupArenaResult");
    RegisterPopup<CLeaveMessagePopup>("LeaveMessagePopup", "PopupLeaveMessage");
    RegisterPopup<CPKHistoryPopup>("PKHistoryPopup", "PopupHistoryPK");
    RegisterPopup<CPKHistoryDetailPopup>("PKHistoryDetailPopup", "PopupHistoryPKDetail");
    RegisterPopup<CArenaV1MatchPopup>("ArenaV1MatchPopup", "PopupArenaV1Match");
    RegisterPopup<CArenaV1FightPopup>("ArenaV1FightPopup", "PopupArenaV1Fight");
    RegisterPopup<CTournamentMatchHistoryPopup>("TournamentMatchHistoryPopup", "PopupTournamentMatchHistory");
    RegisterPopup<CTournamentRulePopup>("TournamentRulePopup", "PopupTournamentRule");
    RegisterPopup<CUserProfilePopup>("UserProfilePopup", "PopupUserProfile");
}
