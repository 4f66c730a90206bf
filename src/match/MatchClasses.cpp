/*
 * Ties this folder's components, panel and popups to the string keys by which they are looked up.
 * The strings are independent of the C++ names, so renaming a class here leaves data that uses its
 * key working.
 */
#include "match/MatchClasses.h"

#include "engine/scene/ComponentClass.h"
#include "match/CMatchManager.h"
#include "match/checking/CCheckingManager.h"
#include "match/hud/CPausePopup.h"
#include "match/hud/CPlayPanel.h"
#include "match/hud/CStatisticalDamagePopup.h"
#include "match/hud/CUxButtonBasicWithSlider.h"
#include "ui/framework/UxRegistry.h"

void RegisterMatchClasses() {
    engine::RegisterComponent<CCheckingManager>("CCheckingManager");
    engine::RegisterComponent<CMatchManager>("CMatchManager");
    engine::RegisterComponent<CUxButtonBasicWithSlider>("CUxButtonBasicWithSlider");
    RegisterPanel<CPlayPanel>("PlayPanel");
    RegisterPopup<CPausePopup>("PopupPause", "PopupPause");
    RegisterPopup<CStatisticalDamagePopup>("StatisticalDamagePopup", "PopupStatisticalDamage_V2");
}
