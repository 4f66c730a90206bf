#pragma once

#include "ui/framework/CUxBase.h"

// Somebody has beaten the player's bases, and now ranks before him.
class CAssaultV2BeatenPopup final : public CUxBase {
public:
    // The rank that he had when he was last here, and the present one.
    void SetInfo(int leagueID, int oldRank, int newRank);

private:
    void OnInit() override { CloseWith({"Dim", "//Quit"}); }
};
