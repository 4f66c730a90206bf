#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/campaign/Loot.h"

// All that the battles of a raid have brought.
class CRaidPopup final : public CUxBase {
public:
    // How many they were.
    void SetTitle(std::string title);

private:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override;
    void OnBack() override { Close(); }

    Loot mLoot;
};
