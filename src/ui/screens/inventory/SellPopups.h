#pragma once

#include "engine/Event.h"
#include "ui/framework/CUxBase.h"

class ZItem;

// Asks before an item is sold, and stays until the server has answered.
class SellPopup : public CUxBase {
public:
    void SetItem(std::shared_ptr<ZItem> item);

    // After the answer, whether it was sold or not.
    engine::Event<> OnConfirmComplete;

protected:
    void OnInit() override;
    void OnBack() override { Close(); }
    virtual void Refresh() = 0;

    std::shared_ptr<ZItem> mItem;  // none, or one with a row
    int mCurrentAmount = 1;

private:
    void OnConfirmClick();
    void OnSold();
    void OnRefused(const Answer& refusal);
    void ReportIncome() const;
    void OnItemExpired();
};

// Sells one gem, one tablet, or one unit of anything else.
class CInventorySellPopup : public SellPopup {
    void Refresh() override;
};

// Sells as many of a stack as the player chooses.
class CInventorySellAmountPopup : public SellPopup {
    void OnInit() override;
    void Refresh() override;
    void RefreshAmount();
    // A tap makes one step; holding makes one in each frame.
    void BindStep(std::string_view path, int step);
};
