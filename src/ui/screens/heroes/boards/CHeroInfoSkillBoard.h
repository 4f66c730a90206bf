#pragma once

#include "core/ZTimer.h"
#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

// The skills of the chosen character, and the player's skill points. A tap raises a skill at once; the server
// hears of it in batches.
class CHeroInfoSkillBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;

    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;

    // Adds the points that have come back, and shows them with the time until the next.
    void RefreshSkillPoint();

private:
    class CSkillDisplay;
    static constexpr int BatchSize = 10;

    CSkillDisplay Row(int index) const;
    void OnSkillLvUpClick(int index);
    static void OfferSkillPoints();
    void FlushWhenDue();

    ZCore::ZTimer m_pTimer;
    int m_nCountSkillToFlush = BatchSize;
};
