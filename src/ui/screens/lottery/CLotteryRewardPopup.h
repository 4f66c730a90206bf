#pragma once

#include "ui/framework/CUxBase.h"

// What a draw has brought; or, for the collection, only the figure of one hero.
class CLotteryRewardPopup : public CUxBase {
public:
    void SetDoOnlyShowHeroDemo(bool enable);
    void SetShowHeroDemoID(std::string_view heroID);
};
