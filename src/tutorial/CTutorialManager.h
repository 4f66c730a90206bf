#pragma once

#include <cstdint>
#include <string_view>

namespace VORN {
enum class EAction;
}
class CCampaignMode;
class CInputController;
class CTutorialCampaign;
class CUxBase;

// Teaches the game to a new player.
class CTutorialManager {
public:
    static CTutorialManager* Instance();

    // The checkpoint that belongs to the name of an analytics step; 0 for none.
    int GetTutorialCode(std::string_view content) const;
    void SaveTutorialCheckPoint(std::string_view note, bool isFlushRightNow, bool isHideTut);

    // The script of that node, or none. The manager keeps it until it is asked for the next.
    CTutorialCampaign* GetTutorialCampaign(int nodeID, CCampaignMode& campaignMode,
                                           CInputController* inputController);
    // The enemy that the lesson tells the player to attack has fallen.
    bool CheckTargetDie() const;
    // A character reports an order; the lesson that waits for it goes on.
    void CheckAction(VORN::EAction action, uint16_t udid);
    // Hides the overlay and every pointer of a battle.
    void HideAll();
    // Hides the overlay of the menus, if one is shown.
    void HideTutorial();
    // Screens tell it where the player is, while the profile is in the tutorial.
    void LoadTutorialMainMenu(CUxBase& screen, std::string_view note);
};
