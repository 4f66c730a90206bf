#include "ui/screens/arena/ArenaScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/arena/CUserProfilePopup.h"
#include "ui/screens/arena/Challenges.h"

void RegisterArenaScreens() {
    CUxButtonUser::SetChallenge(Challenges::Challenge);
    RegisterPopup<CUserProfilePopup>("UserProfilePopup", "PopupUserProfile");
}
