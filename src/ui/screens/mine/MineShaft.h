#pragma once

#include "model/mine/ZMine.h"
#include "ui/framework/UxView.h"

// One of the three mines on their screen: how full it is, and the button that empties it.
class MineShaft final : public UxPart {
public:
    MineShaft(engine::SceneObject* root, VORN::EMineType mine, engine::Callback<> collect);

    // Looks at the player's record anew, after something else than time has changed it.
    void Process();
    // Each frame.
    void UpdateMineInfo();
    // What lay in it until now is carried out. The record may have changed already.
    void ShowCollectEffect() const;

    VORN::EMineType Mine() const { return mMine; }
    int64_t Amount() const { return mStock.Amount; }
    const std::vector<std::string>& Gems() const { return mGems; }

private:
    bool IsLocked() const { return mLevel < 1; }
    bool IsOpenedNow() const;
    void ShowStock(const ZMine::Stock& stock);
    void ShowGems() const;
    void OnClickCollect();

    const VORN::EMineType mMine;
    const engine::Callback<> mCollect;
    // As they were shown last.
    int mLevel = 1;
    ZMine::Stock mStock;
    std::vector<std::string> mGems;
};
