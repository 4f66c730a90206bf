#pragma once

#include "core/ZTimer.h"
#include "ui/framework/CUxBase.h"

namespace engine {
class Animator;
class Image;
class Label;
}  // namespace engine

// A toast with an icon and a line, which comes, stays a while and goes. Toasts have a queue of their own.
class CNotificationPopup : public CUxBase {
public:
    // A general picture; "" is that of a task.
    void SetNotificationIcon(std::string_view name);
    void SetNotificationContent(std::string text);
    // Counted from when it has appeared.
    void SetNotificationTime(float seconds) { mCountdown = seconds; }
    void SetActiveNotification(bool show);
    void HidePopup() { Close(); }

protected:
    void OnInit() override;
    void OnEnter() override;
    bool OnVisible() override;
    void OnUpdateUx(float seconds) override;
    void OnExit() override { SetActiveNotification(false); }
    bool OnInvisible() override;

private:
    bool HasPlayed(std::string_view state) const;

    engine::Bound<engine::Image> mIcon;
    engine::Bound<engine::Label> mContent;
    engine::Bound<engine::Animator> mAnimator;
    ZCore::ZTimer mTimer;
    float mCountdown = 1;
};
