#include "ui/screens/events/EventScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/events/CDailyPopup.h"
#include "ui/screens/events/CUxEventSwitcher.h"

void RegisterEventScreens() {
    engine::RegisterComponent<CUxEventSwitcher>("CUxEventSwitcher");
    RegisterPopup<CDailyPopup>("DailyPopup", "PopupDaily");
}
