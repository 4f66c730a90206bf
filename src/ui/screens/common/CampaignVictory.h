#pragma once

#include "ui/framework/CUxBase.h"

// The popup after a won battle of the campaign, as far as the battle knows it.
class CampaignVictory : public CUxBase {
public:
    // Before it is entered: 1 to 3, or ZCampaignNode::NoStars for a side node.
    void SetStars(int stars) { mStars = stars; }

protected:
    int mStars = 0;
};
