/*
 * Ties the names of the boss panels and popups to their classes.
 */
#include "ui/screens/boss/BossScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/boss/CBossAttackTeamSelection2DPanel.h"
#include "ui/screens/boss/CBossFightPanel.h"
#include "ui/screens/boss/CBossPanel.h"
#include "ui/screens/boss/CBossResultPopup.h"

void RegisterBossScreens() {
    RegisterPanel<CBossPanel>("BossPanel");
    RegisterPanel<CBossFightPanel>("BossFightPanel");
    // CBossFightPanel opens this panel by the same string, so change both together.
    RegisterPanel<CBossAttackTeamSelection2DPanel>("BossAttackTeamSelection2DPanel");
    RegisterPopup<CBossRulePopup>("BossRulePopup", "PopupBossRule");
    RegisterPopup<CBossResultPopup>("BossResultPopup", "PopupBossResult");
}
