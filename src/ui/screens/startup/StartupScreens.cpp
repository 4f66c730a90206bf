/*
 * Ties the start-up screen classes to the names by which they are opened, as CDebugServerPopup
 * does when it asks for "DLCPanel".
 */
#include "ui/screens/startup/StartupScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/startup/CDLCPanel.h"
#include "ui/screens/startup/CLoginPanel.h"
#include "ui/screens/startup/ServerPopups.h"

void RegisterStartupScreens() {
    RegisterPanel<CDLCPanel>("DLCPanel");
    RegisterPanel<CLoginPanel>("LoginPanel");
    RegisterPopup<CServerListPopup>("ServerListPopup", "PopupListServer");
    RegisterPopup<CDebugServerPopup>("DebugServerPopup", "PopupDebugServer");
}
