/*
 * Binds the panels and popups of the robbery to the names by which other code opens them.
 */
#include "ui/screens/robbery/RobberyScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/robbery/CRobberyEnemyPopup.h"
#include "ui/screens/robbery/CRobberyHistoryItemPopup.h"
#include "ui/screens/robbery/CRobberyPanel.h"
#include "ui/screens/robbery/CRobberyResultPopup.h"
#include "ui/screens/robbery/CRobberyStatisticsPopup.h"
#include "ui/screens/robbery/RobberyTeamPanels.h"

void RegisterRobberyScreens() {
    // The name and the type belong together: CRobberyEnemyPopup asks for this panel with both, and
    // the result popup returns to it by name. Renaming one here means changing those calls, too.
    RegisterPanel<CRobberyPanel>("RobberyPanel");
    RegisterPanel<CRobberyAttackTeamSelection2DPanel>("RobberyAttackTeamSelection2DPanel");
    RegisterPanel<CRobberyDefenseTeamSelection2DPanel>("RobberyDefenseTeamSelection2DPanel");
    RegisterPopup<CRobberyEnemyPopup>("RobberyEnemyPopup", "PopupRobberyEnemy");
    RegisterPopup<CRobberyHistoryItemPopup>("RobberyHistoryItemPopup", "PopupRobberyHistoryItem");
    RegisterPopup<CRobberyResultPopup>("RobberyResultPopup", "PopupRobberyResult");
    RegisterPopup<CRobberyStatisticsPopup>("RobberyStatisticsPopup", "PopupRobberyStatistics");
}
