#pragma once

#include "engine/Event.h"
#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/SearchStop.h"

class CShopMainPanel;

// The stalls of the market, of which one is open.
class CShopLeftPanel final : public UxPart {
public:
    enum class EBoardType { Normal, Guild, GreenMarket, BlackMarket, VIP, Lottery, Assault, Challenge };

    explicit CShopLeftPanel(engine::SceneObject* root);

    void OnEnter(EBoardType board);
    // Marks the stalls that sell for less.
    void CheckSale() const;
    // Shows only its counters in the lobby bar. What the market opens with is up to
    // CShopPanel::SetDefaultTab.
    void SetDefaultBoard(EBoardType defaultBoard);

    engine::Event<EBoardType> OnRequestChangeBoard;

private:
    void _RequestChangeBoard(int board);

    UxTabs mTabs;
};

// The market. Whoever leads the player there goes through Market::Open.
class CShopPanel final : public SearchStop {
public:
    using EBoardType = CShopLeftPanel::EBoardType;

    CShopPanel();
    ~CShopPanel() override;

    // It counts until somebody sets another.
    void SetDefaultTab(EBoardType type) { DefaultBoard = type; }

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnInvisible() override;

    void mShopLeftPanel_OnRequestChangeBoard(EBoardType type);
    // With it market days begin and end.
    void OnNewDay();

    std::unique_ptr<CShopLeftPanel> mShopLeftPanel;
    std::unique_ptr<CShopMainPanel> mShopMainPanel;
    EBoardType DefaultBoard = EBoardType::Normal;
};
