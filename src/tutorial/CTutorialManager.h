#pragma once

#include <cstdint>

namespace VORN {
enum class EAction;
}

// Teaches the game to a new player.
class CTutorialManager {
public:
    static CTutorialManager* Instance();

    // A character reports an order; the lesson that waits for it goes on.
    void CheckAction(VORN::EAction action, uint16_t udid);
    // Hides the overlay and every pointer of a battle.
    void HideAll();
};
