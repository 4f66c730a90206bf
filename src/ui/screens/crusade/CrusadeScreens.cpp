/*
 * Ties the crusade's classes to the names by which they are looked up.
 */
#include "ui/screens/crusade/CrusadeScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/crusade/CCrusadeAttackTeamSelection2DPanel.h"
#include "ui/screens/crusade/CCrusadeNodeInfoPanel.h"
#include "ui/screens/crusade/CCrusadePanel.h"
#include "ui/screens/crusade/CUxCrusadePackage.h"
#include "ui/screens/crusade/CrusadeResultPopups.h"

void RegisterCrusadeScreens() {
    engine::RegisterComponent<CUxCrusadePackage>("CUxCrusadePackage");

    // These names must match the strings given to ShowPanel and PopFlow in the crusade's screens,
    // such as "CrusadeNodeInfoPanel"; a mismatch shows at run time, not when compiling.
    RegisterPanel<CCrusadePanel>("CrusadePanel");
    RegisterPanel<CCrusadeNodeInfoPanel>("CrusadeNodeInfoPanel");
    RegisterPanel<CCrusadeAttackTeamSelection2DPanel>("CrusadeAttackTeamSelection2DPanel");
    RegisterPopup<CCrusadeVictoryPopup>("CrusadeVictoryPopup", "PopupCrusadeVictory");
    RegisterPopup<CCrusadeDefeatPopup>("CrusadeDefeatPopup", "PopupCrusadeDefeat");
}
