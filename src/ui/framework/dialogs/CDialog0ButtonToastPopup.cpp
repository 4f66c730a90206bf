#include "ui/framework/dialogs/CDialog0ButtonToastPopup.h"

#include "engine/Animator.h"
#include "engine/widgets/Label.h"
#include "ui/framework/buttons/CUxButton.h"

namespace {

constexpr float ShownSeconds = 1;
constexpr std::string_view FadingOut = "PopupCommonFadingOut";

}  // namespace

void CDialog0ButtonToastPopup::OnInit() {
    mContent = Need<engine::Label>("//BG//Content");
    mAnim = Need<engine::Animator>("");
    OnTap("//Dim", &CDialog0ButtonToastPopup::Dismiss);
}

void CDialog0ButtonToastPopup::SetContent(std::string content) { mContent->SetText(std::move(content)); }

void CDialog0ButtonToastPopup::OnEnter() {
    mAnim->Play("PopupCommonAppear");
    mtimer.SetCountDown(ShownSeconds);
}

void CDialog0ButtonToastPopup::OnUpdateUx(float seconds) {
    mtimer.Update(seconds);
    if (mtimer.IsJustDone()) Dismiss();
}

void CDialog0ButtonToastPopup::OnExit() { mAnim->Play(FadingOut); }

// One that was never entered has nothing to fade.
bool CDialog0ButtonToastPopup::OnInvisible() { return !mAnim->IsActiveNow() || mAnim->IsDone(FadingOut); }

void CDialog0ButtonToastPopup::Dismiss() {
    Close();
    mAction();
}
