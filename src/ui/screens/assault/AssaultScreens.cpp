/*
 * Ties the names of the assault's components, panels and popups to their classes, so that a screen
 * can be opened by a string. ShowPanel and ShowPopupOnTop are called with these same names in the
 * assault code, so a name changed here must change there too.
 */
#include "ui/screens/assault/AssaultScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/assault/AssaultBasePopups.h"
#include "ui/screens/assault/AssaultTeamPanels.h"
#include "ui/screens/assault/CAssaultV2BeatenPopup.h"
#include "ui/screens/assault/CAssaultV2EndLeaguePopup.h"
#include "ui/screens/assault/CAssaultV2EnemyPopup.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/assault/CAssaultV2ResultPopup.h"
#include "ui/screens/assault/CUxButtonAssaultEnemy.h"
#include "ui/screens/assault/LeagueCells.h"

void RegisterAssaultScreens() {
    engine::RegisterComponent<CUxAssaultV2LeaderboardMember>("CUxAssaultV2LeaderboardMember");
    engine::RegisterComponent<CUxAssaultV2LeagueReward>("CUxAssaultV2LeagueReward");
    engine::RegisterComponent<CUxButtonAssaultEnemy>("CUxButtonAssaultEnemy");

    RegisterPanel<CAssaultV2Panel>("AssaultV2Panel");
    RegisterPanel<CAssaultV2AttackTeamSelection2DPanel>("AssaultV2AttackTeamSelection2DPanel");
    RegisterPanel<CAssaultV2DefenseTeamSelection2DPanel>("AssaultV2DefenseTeamSelection2DPanel");
    // A popup is given two names. The first is the one ShowPopupOnTop is called with, as the enemy
    // popup does for AssaultV2EnemyBasePopup, and the class must agree with the type named in that
    // call.
    RegisterPopup<CAssaultV2BeatenPopup>("AssaultV2BeatenPopup", "PopupAssaultV2Beaten");
    RegisterPopup<CAssaultV2EndLeaguePopup>("AssaultV2EndLeaguePopup", "PopupAssaultV2EndLeague");
    RegisterPopup<CAssaultV2EnemyBasePopup>("AssaultV2EnemyBasePopup", "PopupAssaultV2EnemyBase");
    RegisterPopup<CAssaultV2EnemyPopup>("AssaultV2EnemyPopup", "PopupAssaultV2Enemy");
    RegisterPopup<CAssaultV2MyBasePopup>("AssaultV2MyBasePopup", "PopupAssaultV2MyBase");
    RegisterPopup<CAssaultV2ResultPopup>("AssaultV2ResultPopup", "PopupAssaultV2Result");
}
