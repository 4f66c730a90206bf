/*
 * Registers the event rows and the banner as components, and the two dialogs as popups, each under
 * a name given as text.
 */
#include "ui/screens/events/EventScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/events/CDailyPopup.h"
#include "ui/screens/events/CMainEventPopup.h"
#include "ui/screens/events/CUxEventSwitcher.h"
#include "ui/screens/events/EventRace.h"
#include "ui/screens/events/EventRows.h"

using engine::RegisterComponent;

// The names are plain strings: renaming a class does not change them, and the compiler does not
// notice a misspelt one.
void RegisterEventScreens() {
    RegisterComponent<CUxEventAchivement>("CUxEventAchivement");
    RegisterComponent<CUxEventLeaderboardReward>("CUxEventLeaderboardReward");
    RegisterComponent<CUxEventLeaderboardTop>("CUxEventLeaderboardTop");
    RegisterComponent<CUxEventPromotionPack>("CUxEventPromotionPack");
    RegisterComponent<CUxEventSwitcher>("CUxEventSwitcher");
    RegisterComponent<CUxEventTab>("CUxEventTab");
    RegisterPopup<CDailyPopup>("DailyPopup", "PopupDaily");
    RegisterPopup<CMainEventPopup>("MainEventPopup", "PopupMainEvent");
}
