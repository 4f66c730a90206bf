#pragma once

#include "ui/framework/CUxBase.h"

class ZGem;

// What a collection brings, block by block. It shows what it is told of before it is entered.
class CMineCollectionPopup final : public CUxBase {
public:
    void SetMineGoldEarned(int64_t gold) { mGoldEarned = gold; }
    // In steps of the mines.
    void SetMineExpEarned(int64_t steps) { mExpItemEarned = steps; }
    // With the items, and the gems that came of the first of them.
    void SetMineGemEarned(int64_t steps, std::vector<std::string> items,
                          std::vector<std::shared_ptr<ZGem>> gems);

private:
    void OnInit() override;
    void OnEnter() override;

    void FillGoldEarned() const;
    void FillExpItemEarned() const;
    void FillGemItemEarned() const;

    int64_t mGoldEarned = 0, mExpItemEarned = 0, mGemItemEarned = 0;
    std::vector<std::string> mGemItems;
    std::vector<std::shared_ptr<ZGem>> mGems;
};
