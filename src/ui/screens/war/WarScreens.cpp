/*
 * Ties the classes of the guild war's rows, panels and popups to the strings by which they are
 * asked for. It has to run before the first of these screens is opened; the defender's popup, for
 * one, reaches the team selection through ShowPanel with a name registered here.
 */
#include "ui/screens/war/WarScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/war/CGuildWarAttackTeamSelection2DPanel.h"
#include "ui/screens/war/CGuildWarHistoryPanel.h"
#include "ui/screens/war/CGuildWarPanel.h"
#include "ui/screens/war/CGuildWarResultPopup.h"
#include "ui/screens/war/WarMemberPopups.h"
#include "ui/screens/war/WarRows.h"

using engine::RegisterComponent;

void RegisterWarScreens() {
    RegisterComponent<CUxGuildWarEnemyMember>("CUxGuildWarEnemyMember");
    RegisterComponent<CUxGuildWarHistory>("CUxGuildWarHistory");
    RegisterComponent<CUxGuildWarMiniHistory>("CUxGuildWarMiniHistory");
    RegisterComponent<CUxGuildWarMyMember>("CUxGuildWarMyMember");
    RegisterComponent<CUxGuildWarPersonalReport>("CUxGuildWarPersonalReport");

    RegisterPanel<CGuildWarPanel>("GuildWarPanel");
    RegisterPanel<CGuildWarAttackTeamSelection2DPanel>("GuildWarAttackTeamSelection2DPanel");
    // Popups take two strings, the first being the name to show them by.
    RegisterPopup<CGuildWarEnemyMemberPopup>("GuildWarEnemyMemberPopup", "PopupGuildWarEnemyMember");
    RegisterPopup<CGuildWarHistoryPopup>("GuildWarHistoryPopup", "PopupGuildWarHistory");
    RegisterPopup<CGuildWarPersonalReportPopup>("GuildWarPersonalReportPopup", "PopupGuildWarPersonalReport");
    RegisterPopup<CGuildWarResultPopup>("GuildWarResultPopup", "PopupGuildWarResult");
}
