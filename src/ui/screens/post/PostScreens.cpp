/*
 * Ties the class of each mailbox and leaderboard screen to the name by which the UI asks for it.
 * Row components and the panel go under one name, while a popup takes two, the first being the one
 * that is handed to ShowPopup.
 */
#include "ui/screens/post/PostScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/post/CLeaderboardPopup.h"
#include "ui/screens/post/CMailBoxMainPanel.h"
#include "ui/screens/post/CMailBoxPanel.h"
#include "ui/screens/post/CMailDetailPopup.h"
#include "ui/screens/post/LeaderboardRewardPopups.h"
#include "ui/screens/post/LeaderboardRows.h"

void RegisterPostScreens() {
    engine::RegisterComponent<CUxLeaderboardItem>("CUxLeaderboardItem");
    engine::RegisterComponent<CUxLeaderboardItem2>("CUxLeaderboardItem2");
    // Row types are registered as components, not as screens, because they sit inside a list and
    // are never opened by themselves.
    engine::RegisterComponent<CUxMailItem>("CUxMailItem");
    RegisterPanel<CMailBoxPanel>("MailBoxPanel");
    RegisterPopup<CLeaderboardGuildRewardPopup>("LeaderboardGuildRewardPopup", "PopupLeaderboardGuildReward");
    RegisterPopup<CLeaderboardPersonalRewardPopup>("LeaderboardPersonalRewardPopup",
                                                   "PopupLeaderboardPersonalReward");
    RegisterPopup<CLeaderboardPopup>("LeaderboardPopup", "PopupLeaderboard");
    RegisterPopup<CMailDetailPopup>("MailDetail", "PopupMailDetail");
}
