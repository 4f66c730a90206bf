#pragma once

#include "ui/framework/CUxBase.h"

class MineShaft;

// The player's mines, which fill while he is away: gold, experience potions and gems.
class CMinePanel final : public CUxBase {
public:
    CMinePanel();
    ~CMinePanel() override;

    // Shows the record as it now is.
    void ProcessMineInfo();
    void ShowMineUpgradePopup();
    // All that the mines held until now is carried out.
    void ShowCollectRemainingResourceEffect() const;
    // Lists what the mine holds that was collected last.
    void ShowCollectPopup() const;
    // The mine as a whole has reached its next level, and was emptied before.
    void OnUpgraded();

private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override;
    bool OnInvisible() override;

    void OnClickUpgrade();
    void RequestCollectResource(const MineShaft& shaft);

    std::vector<std::unique_ptr<MineShaft>> mShafts;
    const MineShaft* mCollected = nullptr;
};
