#pragma once

#include "ui/framework/CUxBase.h"

// The spinner, which keeps taps away while a request runs. CUxManager::ShowLoading opens it.
class CLoadingPopup : public CUxBase {
public:
    // For waits in which the server looks for something.
    static constexpr std::string_view Search = "FXLoadingSearch_1";

    void SetAnimator(std::string_view value) { nameAnimator = value; }
    void HidePopup() { Close(); }

protected:
    void OnEnter() override;

private:
    std::string nameAnimator = "FXLoadingCircle_1";
};
