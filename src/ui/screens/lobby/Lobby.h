#pragma once

#include <memory>
#include <optional>
#include <string_view>

class CUxBase;
class ZUnlockProgression;
class ZUserProfile;

// What the screens of the lobby do alike.
namespace Lobby {

// The player, who is logged in.
ZUserProfile& Me();
bool IsInGuild();

bool IsInTutorial();
// Nothing outside the tutorial.
void HideTutorial();
void TellTutorial(CUxBase& screen, std::string_view note = "");

// The account level that opens a feature, "Unlock_Guild"; none without a row.
std::optional<int> UnlockLevel(std::string_view unlockID);
// One without a row is open.
bool IsLocked(std::string_view unlockID);
// False for a feature whose screens the game does not have: no level brings it.
bool IsBuilt(const ZUnlockProgression& feature);
// True when it is open; else the player is told when it will be, or that it is not built.
bool Admit(std::string_view unlockID);

// Whether the game has a panel or popup of this name.
bool HasScreen(std::string_view name);
// For buttons: where the game does not have the screen, they say so.
void ShowPanel(std::string_view name);
std::shared_ptr<CUxBase> ShowPopup(std::string_view name);
std::shared_ptr<CUxBase> ShowPopupOnTop(std::string_view name);

// Effects and voices, of the figures that leave a stage.
void StopAllSound2DAnd3D();

}  // namespace Lobby
