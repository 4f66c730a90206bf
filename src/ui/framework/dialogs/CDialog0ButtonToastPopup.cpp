/*
 * Shows a message and closes by itself when its countdown ends. The timer, a tap on the dim and
 * the back action all go through Dismiss, so the action runs in each case.
 */
#include "ui/framework/dialogs/CDialog0ButtonToastPopup.h"

#include "engine/widgets/Label.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

constexpr float ShownSeconds = 1;

}  // namespace

void CDialog0ButtonToastPopup::OnInit() {
    mContent = Need<engine::Label>("//BG//Content");
    OnTap("//Dim", &CDialog0ButtonToastPopup::Dismiss);
}

void CDialog0ButtonToastPopup::SetContent(std::string content) { mContent->SetText(std::move(content)); }

void CDialog0ButtonToastPopup::OnEnter() {
    FadingPopup::OnEnter();
    // Starts anew at each entry, so a popup that is opened again gets its full time.
    mtimer.SetCountDown(ShownSeconds);
}

void CDialog0ButtonToastPopup::OnUpdateUx(float seconds) {
    mtimer.Update(seconds);
    if (mtimer.IsJustDone()) Dismiss();
}

void CDialog0ButtonToastPopup::Dismiss() {
    Close();
    mAction();
}
