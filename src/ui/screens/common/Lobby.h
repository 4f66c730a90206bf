#pragma once

#include "ui/framework/Screens.h"

#include <optional>
#include <string_view>

class CUxBase;

// What the screens of the lobby do alike.
namespace Lobby {

using ::Me;
using ::ShowPanel;
using ::ShowPopup;
using ::ShowPopupOnTop;

bool IsInGuild();

bool IsInTutorial();
// Nothing outside the tutorial.
void HideTutorial();
void TellTutorial(CUxBase& screen, std::string_view note = "");
void SaveTutorialCheckPoint(std::string_view note, bool isFlushRightNow = false, bool isHideTut = true);

// The account level that opens a feature, "Unlock_Guild"; none without a row.
std::optional<int> UnlockLevel(std::string_view unlockID);
// One without a row is open.
bool IsLocked(std::string_view unlockID);
// True when it is open; else the player is told when it will be.
bool Admit(std::string_view unlockID);

// Effects and voices, of the figures that leave a stage.
void StopAllSound2DAnd3D();

}  // namespace Lobby
