/*
 * Shows one task with a deadline on the banner, counts its time down and claims its reward. Init
 * hands over the task and the banner, and UpdateCountdown then keeps in mIsInTimeCountdown whether
 * time is left. When it runs out, or a claim succeeds, the banner is asked to fill its slots anew,
 * which can bring Init and Show back into play.
 */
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

// In milliseconds, and negative once the deadline has passed. A date that cannot be read gives 0,
// which callers treat as ended.
int64_t CUxMainMenuEventRetention1::TimeLeft(const ZTask& task) {
    const std::optional<int64_t> end = engine::ParseLocalDate(task.TimeToLive);
    return end ? ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(*end) - ZTimeManager::GetServerTimeNow() : 0;
}

void CUxMainMenuEventRetention1::Init(std::shared_ptr<ZTask> task, CUxEventSwitcher& banner) {
    Task = std::move(task);
    mEventSwitchManager = &banner;
    mIsInTimeCountdown = true;
    OnTap("ButtonClaim", &CUxMainMenuEventRetention1::OnClaimRewardClick);
}

void CUxMainMenuEventRetention1::Refresh() {
    const ZTaskInfo& row = *Task->Info();
    SetText("Title", row.Title());
    SetText("Description", row.Description());
    const std::vector<RewardEntry> rewards = Quests::ListPromised(row);
    const std::vector<CUxSampleItem*> cells = Need("GridReward")->GetAllBelow<CUxSampleItem>();
    // The cells are reused, so those of an earlier, longer list must be switched off first.
    for (CUxSampleItem* cell : cells) cell->Owner()->SetActive(false);
    for (size_t index = 0; index < rewards.size(); ++index) {
        const size_t place = _AdjustIndex(index, rewards.size());
        // The board has no room for more than the cells of its template.
        if (place >= cells.size()) return;
        cells[place]->Owner()->SetActive(true);
        cells[place]->SetData(rewards[index]);
    }
}

// Five or six rewards leave the fourth cell empty: with five, indices 0 to 2 stay and 3 and 4 move
// to 4 and 5, so the rows hold three and two.
size_t CUxMainMenuEventRetention1::_AdjustIndex(size_t index, size_t count) {
    constexpr size_t LastOfRow = 3;
    const bool hasShortRow = count == 5 || count == 6;
    return hasShortRow && index >= LastOfRow ? index + 1 : index;
}

void CUxMainMenuEventRetention1::UpdateCountdown() {
    if (!Task) return;
    const auto countdown = Need<engine::Label>("CountdownTime");
    const int64_t left = TimeLeft(*Task);
    // The exchange yields the old flag and stores the new one before the banner refreshes, so a
    // call that comes back in here does not ask for it again.
    const bool wasRunning = std::exchange(mIsInTimeCountdown, left > 0);
    if (!mIsInTimeCountdown) {
        countdown->SetText("00:00:00");
        Show(false);
        // Once: the notice board goes on asking while it shows this task.
        if (wasRunning && mEventSwitchManager) mEventSwitchManager->Refresh();
        return;
    }
    countdown->SetText(CGameUtility::ConvertTime(engine::Saturate<int>(left / 1000), false));
    countdown.Show(!Task->IsQuestDone());
    Need("ButtonClaim").Show(Task->IsQuestDone());
}

void CUxMainMenuEventRetention1::Show(bool value) {
    if (value && Task) {
        Refresh();
        UpdateCountdown();
    }
    // Reads the flag after UpdateCountdown has renewed it, so a task that has just ended stays
    // hidden even when asked to show.
    UxPart::Show(value && mIsInTimeCountdown);
}

std::string CUxMainMenuEventRetention1::GetTimeCountdown() const {
    return Need<engine::Label>("CountdownTime")->Text();
}

void CUxMainMenuEventRetention1::OnClaimRewardClick() {
    if (!Task) return;
    // The callback holds its own pointer to the task, because the banner may have put another one
    // into Task before the answer comes.
    Quests::Claim(*Task,
                  Await<bool>([this, task = Task](bool success) { OnClaimRewardComplete(*task, success); }));
}

void CUxMainMenuEventRetention1::OnClaimRewardComplete(const ZTask& task, bool success) {
    if (!success) return Quests::ShowClaimFailure();
    const std::shared_ptr<ZReward> reward = Quests::ShowClaimed(task);
    if (reward && reward->Energy > 0) CAnalyticTrackingMethod::SendEnergyInGetQuestReward(*reward, task._ID);
    if (mEventSwitchManager) mEventSwitchManager->Refresh();
}
