#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class ScrollRect;
}

// The tale and the rules of the game, which roll past by themselves unless the player holds them.
class CAboutPanel : public CUxBase {
protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override;

private:
    engine::Bound<engine::ScrollRect> mScrollRect;
    bool mAuto = true;
};
