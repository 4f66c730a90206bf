#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Animator;
class InputField;
}  // namespace engine
class CUxScrollView;
class ZChatInfo;

// The talk of the whole server: its last lines, and a field to answer. Some texts are commands.
class CChatPopup : public CUxBase {
public:
    // At the end. None changes nothing.
    void AddChatLine(ZChatInfo* info);

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override;
    bool OnInvisible() override;
    void OnBack() override { Close(); }

private:
    void OnClickSend();
    void Say(const std::string& text);
    void _RefreshTime();

    engine::Bound<CUxScrollView> mBoard;
    engine::Bound<engine::InputField> mChatField;
    engine::Bound<engine::Animator> mAnimator;
    ZCore::ZTimer mTimerCountdown;
};
