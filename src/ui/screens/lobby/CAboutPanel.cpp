/*
 * Rolls a text from top to bottom and then starts over. The position runs from 1 at the top to 0
 * at the end; mAuto, cleared while the text is pressed and set on release, decides whether a frame
 * moves it.
 */
#include "ui/screens/lobby/CAboutPanel.h"

#include "engine/widgets/ScrollRect.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/common/CHUDPanel.h"

namespace {

// Of the whole way, in a second.
constexpr float Speed = 0.05f;

}  // namespace

void CAboutPanel::OnInit() {
    mScrollRect = Need<engine::ScrollRect>("//Scroll");
    const auto text = Need<CUxButton>("//Scroll");
    text->onPress.Set(this, [this](const engine::PointerEvent*) { mAuto = false; });
    text->onRelease.Set(this, [this](const engine::PointerEvent*) { mAuto = true; });
    OnTap("Back", &CAboutPanel::OnBack);
}

void CAboutPanel::OnEnter() {
    CHUDPanel::Arrange({});
    CUxManager::Instance()->PushFlow(this);
    mScrollRect->SetVertical(1);
    mAuto = true;
}

void CAboutPanel::OnUpdateUx(float seconds) {
    if (!mAuto) return;
    const float position = mScrollRect->Vertical();
    // The whole way takes 1 / 0.05 = 20 seconds, whatever the frame rate.
    mScrollRect->SetVertical(position > 0 ? position - Speed * seconds : 1);
}

void CAboutPanel::OnBack() { CUxManager::Instance()->GoBack(); }
