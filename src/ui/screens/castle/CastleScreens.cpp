/*
 * Registers the rows, panels and popups of the castles under the names by which other code opens
 * them.
 */
#include "ui/screens/castle/CastleScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/castle/CCastleNodeHistoryPopup.h"
#include "ui/screens/castle/CCastlePanel.h"
#include "ui/screens/castle/CCastleResultPopup.h"
#include "ui/screens/castle/CCastleWorshipPopup.h"
#include "ui/screens/castle/CastleRows.h"
#include "ui/screens/castle/CastleTeamPanels.h"

void RegisterCastleScreens() {
    engine::RegisterComponent<CUxCastleItem>("CUxCastleItem");
    engine::RegisterComponent<CUxCastleRewardItem>("CUxCastleRewardItem");

    RegisterPanel<CCastlePanel>("CastlePanel");
    RegisterPanel<CCastleAttackTeamSelection2DPanel>("CastleAttackTeamSelection2DPanel");
    RegisterPanel<CCastleDefenseTeamSelection2DPanel>("CastleDefenseTeamSelection2DPanel");
    // The first name is the one that callers pass to ShowPopup, as CUxCastleItem does for this
    // popup. Change it in both places, or the call no longer matches what is registered here.
    RegisterPopup<CCastleNodeHistoryPopup>("CastleNodeHistoryPopup", "PopupCastleNodeHistory");
    RegisterPopup<CCastleResultPopup>("CastleResultPopup", "PopupCastleResult");
    RegisterPopup<CCastleWorshipPopup>("CastleWorshipPopup", "PopupCastleWorship");
}
