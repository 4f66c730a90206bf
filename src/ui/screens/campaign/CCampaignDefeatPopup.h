#pragma once

#include "ui/framework/CUxBase.h"

// The end of a lost battle. It never closes itself: its buttons leave the battle's scene.
class CCampaignDefeatPopup final : public CUxBase {
public:
    // To the node again, with the map behind it.
    void OnClickRetry();
    // To the hero for whom the player was looking for an item, or else to the map.
    void OnClickQuit();

private:
    void OnInit() override;
    void OnEnter() override;
};
