#pragma once

#include "ui/framework/CUxBase.h"

// A season has ended: the player rises, stays or falls.
class CAssaultV2EndLeaguePopup final : public CUxBase {
public:
    void SetInfo(int oldLeagueID, int newLeagueID, int newRank);

private:
    void OnInit() override { CloseWith({"Dim", "//Quit"}); }
};
