#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/framework/buttons/UxTabs.h"

class CArenaV1SinglePanel;

// The green's notice board.
class CArenaV1Panel final : public CUxBase {
public:
    enum class EPanel { Single, Rule };

    CArenaV1Panel();
    ~CArenaV1Panel() override;

private:
    void OnInit() override;
    void OnEnter() override;
    void ShowTab(int tab);

    UxTabs mTabs;
    std::unique_ptr<CArenaV1SinglePanel> mSinglePanel;
};
