#include "ui/screens/assault/AssaultScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/assault/CAssaultV2ResultPopup.h"
#include "ui/screens/assault/CAssaultV2UsingItemPopup.h"

void RegisterAssaultScreens() {
    RegisterPopup<CAssaultV2ResultPopup>("AssaultV2ResultPopup", "PopupAssaultV2Result");
    RegisterPopup<CAssaultV2UsingItemPopup>("AssaultV2UsingItemPopup", "PopupAssaultV2UsingItem");
}
