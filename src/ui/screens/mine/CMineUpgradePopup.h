#pragma once

#include "ui/framework/CUxBase.h"

class CMinePanel;
namespace VORN {
enum class EMineType : uint8_t;
}

// What the next level of the mine as a whole takes, and what it does for each of the three.
class CMineUpgradePopup final : public CUxBase {
public:
    // Who is told when it is reached.
    void SetMinePanel(CMinePanel* panel) { mMinePanel = panel; }

private:
    void OnInit() override;
    void OnEnter() override;

    void ProcessUpgradeGoldMineInfo() const;
    void ProcessUpgradeExpMineInfo() const;
    void ProcessUpgradeGemMineInfo() const;
    void ProcessResourceRequired() const;
    // False for a mine that stays closed, which then says when it opens.
    bool ShowSection(std::string_view section, VORN::EMineType mine, std::string_view closedKey) const;

    void OnClickUpgrade();
    void OnProcessUpgradeMineComplete(int gold);

    engine::Ref<CMinePanel> mMinePanel;
};
