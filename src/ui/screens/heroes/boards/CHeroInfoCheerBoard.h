#pragma once

#include "ui/screens/heroes/boards/CHeroInfoBaseBoard.h"

struct CheerSlot;

// The four heroes who may cheer for the chosen one, and what each of them adds.
class CHeroInfoCheerBoard : public CHeroInfoBaseBoard {
public:
    using CHeroInfoBaseBoard::CHeroInfoBaseBoard;

    void OnInit() override;
    void OnEnter() override;
    void SetActive(bool active) override;

    // The server has filled the slot.
    void Celebrate(const CheerSlot& slot);

private:
    void _Refresh();
    void ShowSlot(const CheerSlot& slot) const;
    void OnButtonClick(int number);
};
