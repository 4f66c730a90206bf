#pragma once

#include "ui/framework/CUxBase.h"

// A question with two buttons, of which the player must choose one. Dialogs.h opens and fills it in one call.
class CDialog2ButtonsPopup : public CUxBase {
public:
    void SetContent(std::string_view title, std::string content, std::string nameButton1,
                    std::string nameButton2);
    void SetAction(engine::Callback<> button_1, engine::Callback<> button_2);
    // Without an action.
    void HidePopup() { Close(); }

protected:
    void OnInit() override;
    void OnExit() override { SetAction(nullptr, nullptr); }

private:
    void Choose(const engine::Callback<>& action);

    engine::Callback<> mAction1, mAction2;
};
