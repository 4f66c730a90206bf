#pragma once

#include "ui/framework/CUxBase.h"
#include "ui/screens/campaign/Loot.h"

// What an errand has brought.
class CCrusadeVictoryPopup final : public CUxBase {
private:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    bool OnInvisible() override;

    void _LoadInfo();
    void _LoadItems();
    void OnClickQuit();

    Loot mLoot;
};

// An errand that failed. It leads back to where the party set out.
class CCrusadeDefeatPopup final : public CUxBase {
private:
    void OnInit() override;
    void OnEnter() override;
    void OnClickQuit();
};
