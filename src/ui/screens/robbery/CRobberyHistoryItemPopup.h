#pragma once

#include "model/robbery/ZRobbery.h"
#include "ui/framework/CUxBase.h"

class TicketBlock;

// What changed hands in a past robbery. Whoever was robbed can rob back, once and for diamonds.
class CRobberyHistoryItemPopup final : public CUxBase {
public:
    CRobberyHistoryItemPopup();
    ~CRobberyHistoryItemPopup() override;

    void SetInfo(std::shared_ptr<ZRobbery::History> match);
    void RefreshRevengeStatus();

private:
    void OnInit() override;
    void OnBack() override { Close(); }
    void OnClickRobBack();
    void OnRevengeFound();
    bool CanPay() const;

    std::shared_ptr<ZRobbery::History> mMatchInfo;
    std::unique_ptr<TicketBlock> mBlock;  // of a robbery that can be avenged
};
