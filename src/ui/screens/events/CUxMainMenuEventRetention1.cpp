#include "ui/screens/events/CUxMainMenuEventRetention1.h"

#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "engine/DateText.h"
#include "engine/Numbers.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Label.h"
#include "model/rewards/ZReward.h"
#include "model/tasks/ZTask.h"
#include "model/tasks/ZTaskInfo.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "session/ZTimeManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/events/CUxEventSwitcher.h"
#include "ui/screens/journal/Quests.h"

using engine::Label;
using engine::Need;

int64_t CUxMainMenuEventRetention1::TimeLeft(const ZTask& task) {
    const std::optional<int64_t> end = engine::ParseLocalDate(task.TimeToLive);
    return end ? ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(*end) - ZTimeManager::GetServerTimeNow() : 0;
}

void CUxMainMenuEventRetention1::Init(std::shared_ptr<ZTask> task, CUxEventSwitcher& banner) {
    Task = std::move(task);
    mEventSwitchManager = &banner;
    mIsInTimeCountdown = false;
    Need<CUxButton>(EventRetention1, "ButtonClaim")->onClick.Set(this, [this](const engine::PointerEvent*) {
        OnClaimRewardClick();
    });
}

void CUxMainMenuEventRetention1::Refresh() {
    const ZTaskInfo& row = *Task->Info();
    Need<Label>(EventRetention1, "Title")->SetText(row.Title());
    Need<Label>(EventRetention1, "Description")->SetText(row.Description());
    Quests::ShowWhatFits(Need(EventRetention1, "GridReward"), Quests::ListPromised(row));
}

void CUxMainMenuEventRetention1::UpdateCountdown() {
    if (!Task) return;
    const auto countdown = Need<Label>(EventRetention1, "CountdownTime");
    const int64_t left = TimeLeft(*Task);
    mIsInTimeCountdown = left > 0;
    if (!mIsInTimeCountdown) {
        countdown->SetText("00:00:00");
        Show(false);
        if (mEventSwitchManager) mEventSwitchManager->Refresh();
        return;
    }
    countdown->SetText(CGameUtility::ConvertTime(engine::Saturate<int>(left / 1000), false));
    countdown.Show(!Task->IsQuestDone());
    Need(EventRetention1, "ButtonClaim").Show(Task->IsQuestDone());
}

void CUxMainMenuEventRetention1::Show(bool value) {
    if (value && Task) {
        Refresh();
        UpdateCountdown();
    }
    EventRetention1.Show(value && mIsInTimeCountdown);
}

std::string CUxMainMenuEventRetention1::GetTimeCountdown() const {
    return Need<Label>(EventRetention1, "CountdownTime")->Text();
}

void CUxMainMenuEventRetention1::OnClaimRewardClick() {
    if (!Task) return;
    Quests::Claim(*Task,
                  {this, [this, task = Task](bool success) { OnClaimRewardComplete(*task, success); }});
}

void CUxMainMenuEventRetention1::OnClaimRewardComplete(const ZTask& task, bool success) {
    if (!success) return Quests::ShowClaimFailure();
    const std::shared_ptr<ZReward> reward = Quests::ShowClaimed(task);
    if (reward && reward->Energy > 0) CAnalyticTrackingMethod::SendEnergyInGetQuestReward(*reward, task._ID);
    if (mEventSwitchManager) mEventSwitchManager->Refresh();
}
