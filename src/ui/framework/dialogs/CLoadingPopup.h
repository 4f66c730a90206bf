#pragma once

#include "ui/framework/CUxBase.h"

// The spinner, which keeps taps away while a request runs. CUxManager::ShowLoading opens it.
class CLoadingPopup : public CUxBase {
public:
    // For waits in which the server looks for something.
    static constexpr std::string_view Search = "FXLoadingSearch_1";

    void SetAnimator(std::string_view value) { nameAnimator = value; }
    void HidePopup() { Close(); }
    // How much is seen of it, from 0 to 1.
    float Strength() const;
    // Of one that has just ended: the wheel goes on, however many requests the player waits for.
    void GoOnFrom(float strength) { mFirstStrength = strength; }

protected:
    void OnEnter() override;

private:
    std::string nameAnimator = "FXLoadingCircle_1";
    float mFirstStrength = 0;
};
