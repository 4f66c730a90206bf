#pragma once

#include "ui/framework/CUxBase.h"

class CAssaultV2Panel;
struct ZAssaultV2Enemy;

// The opponent that a search has found: his bases can be looked into, and he can be attacked or passed over.
class CAssaultV2EnemyPopup final : public CUxBase {
public:
    void SetData(CAssaultV2Panel* screen, std::shared_ptr<ZAssaultV2Enemy> enemy);

private:
    void OnInit() override;
    bool OnVisible() override;
    void OnBack() override { Close(); }
    void OnExit() override;

    void _Refresh();
    void _RefreshCost();
    void OnClickBase(int base);
    void OnClickChange();
    void OnClickFight();
    void OnExchangeTicketSuccessful();

    engine::Ref<CAssaultV2Panel> mAssaultV2Panel;
    std::shared_ptr<ZAssaultV2Enemy> mEnemyInfo;
};
