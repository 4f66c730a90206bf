#pragma once

#include "ui/framework/CUxBase.h"

// Shows what a won battle of the campaign has brought.
class CCampaignVictoryPopup : public CUxBase {
public:
    // 1 to 3; -1 for a node without stars.
    void SetStars(int stars);
};
