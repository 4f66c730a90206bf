#pragma once

#include "ui/framework/UxView.h"

class CUxEventSwitcher;
class ZTask;

// A task with a deadline, laid over the main menu's banner: its reward, and the time left or a button that
// claims it. After the claim, and when the time is over, it has the banner filled anew.
class CUxMainMenuEventRetention1 : public UxPart {
public:
    using UxPart::UxPart;

    // Milliseconds until a task ends, by the server's clock; 0 for one without a deadline.
    static int64_t TimeLeft(const ZTask& task);

    void Init(std::shared_ptr<ZTask> task, CUxEventSwitcher& banner);
    void Refresh();
    void UpdateCountdown();
    // Drawn anew, in the language of the moment. A task that is over stays hidden.
    void Show(bool value);
    void OnClaimRewardClick();

    // None before Init.
    const std::shared_ptr<ZTask>& GetTask() const { return Task; }
    std::string GetTimeCountdown() const;
    bool IsInTimeCountdown() const { return mIsInTimeCountdown; }

private:
    // The first cell for a thing, among so many: five or six lie in two rows of three.
    static size_t _AdjustIndex(size_t index, size_t count);
    void OnClaimRewardComplete(const ZTask& task, bool success);

    std::shared_ptr<ZTask> Task;
    engine::Bound<CUxEventSwitcher> mEventSwitchManager;
    bool mIsInTimeCountdown = false;
};
