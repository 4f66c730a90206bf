/*
 * Shows the banner's task with a deadline on the notice board, borrowing its task, countdown and
 * claim. SetData must come first, since Refresh does nothing without it.
 */
#include "ui/screens/events/CUxEventRetention1.h"

#include "data/CLanguageManager.h"
#include "model/tasks/ZTask.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/screens/events/CUxMainMenuEventRetention1.h"
#include "ui/screens/journal/Quests.h"

void CUxEventRetention1::SetData(CUxMainMenuEventRetention1& event) {
    mEvent = &event;
    Quests::ShowWhatFits(Need("Rewards"), Quests::ListPromised(*event.GetTask()->Info()));
    OnTap("Claim", [this] {
        if (mEvent) mEvent->OnClaimRewardClick();
    });
}

// The banner stands still while the board hides it.
void CUxEventRetention1::Refresh() {
    if (!mEvent) return;
    // Comes before the reads below, because it renews the text that GetTimeCountdown returns. When
    // the time runs out it also has the banner refilled.
    mEvent->UpdateCountdown();
    const bool isClaimed = mEvent->GetTask()->Status == ZTask::REWARD_TAG;
    SetText("CountDown",
            isClaimed ? CLanguageManager::LoadKey("_event_received") : mEvent->GetTimeCountdown());
    Need<CUxButton>("Claim")->SetUsable(mEvent->IsInTimeCountdown() && mEvent->GetTask()->IsQuestDone());
}
