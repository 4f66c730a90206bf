#include "ui/screens/arena/ArenaScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/arena/CArenaResultPopup.h"
#include "ui/screens/arena/CLeaveMessagePopup.h"

void RegisterArenaScreens() {
    RegisterPopup<CArenaResultPopup>("ArenaResultPopup", "PopupArenaResult");
    RegisterPopup<CLeaveMessagePopup>("LeaveMessagePopup", "PopupLeaveMessage");
}
