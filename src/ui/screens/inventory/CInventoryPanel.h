#pragma once

#include "data/SettingTypes.h"
#include "ui/framework/CUxBase.h"

class CAutoCastCompoment;
class CInventoryLeftPanel;
class CInventoryMainPanel;

// All that the player owns, one kind at a time: tabs, a grid, and the chosen item beside it.
class CInventoryPanel : public CUxBase {
public:
    CInventoryPanel();
    ~CInventoryPanel() override;

    CInventoryLeftPanel& LeftPanel() const { return *mLeftPanel; }
    CInventoryMainPanel& MainPanel() const { return *mMainPanel; }

    // Fills the grid with the items of that board.
    void OnRequestFilter(EInventoryBoardType filterType);

    // The texts that wait to rise; new on every entry.
    std::shared_ptr<CAutoCastCompoment> m_pAutoCastComponent;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    bool OnInvisible() override;
    void OnBack() override;

private:
    std::unique_ptr<CInventoryLeftPanel> mLeftPanel;
    std::unique_ptr<CInventoryMainPanel> mMainPanel;
};
