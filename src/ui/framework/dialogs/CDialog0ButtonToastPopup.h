#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Animator;
class Label;
}  // namespace engine

// A message that goes after a second, or at a tap.
class CDialog0ButtonToastPopup : public CUxBase {
public:
    void SetContent(std::string content);
    // Runs when it closes.
    void SetAction(engine::Callback<> button) { mAction = std::move(button); }

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    bool OnInvisible() override;
    void OnBack() override { Dismiss(); }

private:
    void Dismiss();

    engine::Bound<engine::Label> mContent;
    engine::Bound<engine::Animator> mAnim;
    engine::Callback<> mAction;
    ZCore::ZTimer mtimer;
};
