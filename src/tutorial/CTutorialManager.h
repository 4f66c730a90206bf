#pragma once

#include <cstdint>
#include <string_view>

namespace VORN {
enum class EAction;
}
class CUxBase;

// Teaches the game to a new player.
class CTutorialManager {
public:
    static CTutorialManager* Instance();

    // A character reports an order; the lesson that waits for it goes on.
    void CheckAction(VORN::EAction action, uint16_t udid);
    // Hides the overlay and every pointer of a battle.
    void HideAll();
    // Screens tell it where the player is, while the profile is in the tutorial.
    void LoadTutorialMainMenu(CUxBase& screen, std::string_view note);
};
