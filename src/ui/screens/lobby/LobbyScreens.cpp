/*
 * Ties five screen classes to the names by which they are opened, such as "AboutPanel" in
 * COptionPopup; it has to run before the first of them is shown.
 */
#include "ui/screens/lobby/LobbyScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/lobby/CAboutPanel.h"
#include "ui/screens/lobby/CMainMenuPanel.h"
#include "ui/screens/lobby/COptionPopup.h"
#include "ui/screens/lobby/CStartingHeroPanel.h"

void RegisterLobbyScreens() {
    RegisterPanel<CMainMenuPanel>("MainMenuPanel");
    RegisterPanel<CHUDPanel>("HUDPanel");
    RegisterPanel<CStartingHeroPanel>("StartingHeroPanel");
    RegisterPanel<CAboutPanel>("AboutPanel");
    RegisterPopup<COptionPopup>("OptionPopup", "PopupOption");
}
