/*
 * Ties the journal's component, panel and popup classes to the names by which they are asked for.
 */
#include "ui/screens/journal/JournalScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/journal/CAchievementPanel.h"
#include "ui/screens/journal/CUxAchievementInvestment.h"
#include "ui/screens/journal/InviteCodePopups.h"

void RegisterJournalScreens() {
    engine::RegisterComponent<CUxAchievementInvestment>("CUxAchievementInvestment");
    engine::RegisterComponent<CUxAchievementInvestmentSub>("CUxAchievementInvestmentSub");
    RegisterPanel<CAchievementPanel>("AchievementPanel");
    RegisterPopup<CInviteCodePopup>("InviteCodePopup", "PopupInviteCode");
    // The first name must stay the one that the rule button of CInviteCodePopup passes to
    // ShowPopupOnTop.
    RegisterPopup<CInviteCodeRulePopup>("InviteCodeRulePopup", "PopupInviteCodeRule");
}
