#pragma once

#include "ui/framework/CUxBase.h"

// A popup that comes and goes with two states of its root's animator, and stays until the second has played.
class FadingPopup : public CUxBase {
protected:
    FadingPopup(std::string_view appear, std::string_view disappear)
        : mAppear(appear), mDisappear(disappear) {}

    void OnEnter() override;
    void OnExit() override;
    bool OnInvisible() override;

private:
    std::string_view mAppear, mDisappear;
};
