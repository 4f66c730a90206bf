#pragma once

#include "core/ZTimer.h"
#include "ui/framework/FadingPopup.h"

namespace engine {
class Label;
}

// A message that goes after a second, or at a tap.
class CDialog0ButtonToastPopup : public FadingPopup {
public:
    CDialog0ButtonToastPopup() : FadingPopup("PopupCommonAppear", "PopupCommonFadingOut") {}

    void SetContent(std::string content);
    // Runs when it closes.
    void SetAction(engine::Callback<> button) { mAction = std::move(button); }

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnBack() override { Dismiss(); }

private:
    void Dismiss();

    engine::Bound<engine::Label> mContent;
    engine::Callback<> mAction;
    ZCore::ZTimer mtimer;
};
