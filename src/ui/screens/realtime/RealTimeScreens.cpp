/*
 * Registers the real-time panel and its hero-picking popup under the string names that look them
 * up.
 */
#include "ui/screens/realtime/RealTimeScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/realtime/CMPPickHeroPopup.h"
#include "ui/screens/realtime/CTestMP.h"

void RegisterRealTimeScreens() {
    RegisterPanel<CTestMP>("TestMPPanel");
    RegisterPopup<CMPPickHeroPopup>("MPPickHeroPopup", "PopupMPPickHero");
}
