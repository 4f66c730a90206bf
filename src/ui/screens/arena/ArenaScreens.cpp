#include "ui/screens/arena/ArenaScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/arena/CArenaResultPopup.h"
#include "ui/screens/arena/CLeaveMessagePopup.h"
#include "ui/screens/arena/CUserProfilePopup.h"
#include "ui/screens/arena/Challenges.h"

void RegisterArenaScreens() {
    CUxButtonUser::SetChallenge(Challenges::Challenge);
    RegisterPopup<CArenaResultPopup>("ArenaResultPopup", "PopupArenaResult");
    RegisterPopup<CLeaveMessagePopup>("LeaveMessagePopup", "PopupLeaveMessage");
    RegisterPopup<CUserProfilePopup>("UserProfilePopup", "PopupUserProfile");
}
