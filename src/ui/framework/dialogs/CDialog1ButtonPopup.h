#pragma once

#include "ui/framework/CUxBase.h"

namespace engine {
class Label;
}

// A message with a title and one button. Dialogs.h opens and fills it in one call.
class CDialog1ButtonPopup : public CUxBase {
public:
    // An error that the server worded itself takes the place of title and content.
    void SetContent(std::string title, std::string content, std::string nameButton);
    // As a notification, with a button that closes it.
    void SetContent(std::string content);
    // Runs when the player closes it.
    void SetAction(engine::Callback<> action) { mAction = std::move(action); }
    void SetEffect(bool isFirework, bool isGradeUp);
    // Without its action.
    void Hide() { Close(); }

    // Puts in the server's own words for the last answer, once.
    static void TransformErrorMessageCustomDisplay(std::string& title, std::string& content);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnExit() override { mAction = nullptr; }
    void OnBack() override { Dismiss(); }

private:
    void Show(std::string title, std::string content, std::string caption);
    void Dismiss();

    engine::Bound<engine::Label> mTitle, mContent, mCaption;
    engine::Callback<> mAction;
    bool mIsFirework = false;
    bool mIsGradeUp = false;
};
