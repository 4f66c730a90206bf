/*
 * Runs a character's animation events as repeating jobs of the job scheduler. On creation it
 * fetches the configuration for its object's name and fills in the clip lengths. EnterState picks
 * a state and registers one job for each event that the character controller has a handler for.
 * UpdateEvents retimes those jobs when the speed changes, and ClearEvents takes them out of the
 * scheduler.
 */
#include "battle/entities/controller/CAnimEventController.h"

#include "battle/entities/controller/CAnimStateConfig.h"
#include "battle/entities/controller/CCharacterController.h"
#include "core/CJobScheduler.h"
#include "engine/Numbers.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "tables/CDataManager.h"

void CAnimEventController::Created() {
    mCharacterController = Owner()->Get<CCharacterController>();
    LoadStateAnimData();
}

void CAnimEventController::LoadStateAnimData() {
    CDataManager& tables = *CDataManager::Instance();
    mListStateAnimEvent = tables.GetAnimStateConfig(Owner()->Name());
    if (!mListStateAnimEvent) return;
    for (CAnimStateConfig& state : *mListStateAnimEvent) {
        // Written into the list that controllers of the same name share, so the length changes for
        // them too.
        state.Length = tables.GetCharacterAnimationLength(state.ClipName);
    }
}

void CAnimEventController::EnterState(std::string_view stateName, int pause,
                                      engine::Callback<> onCompleteCircle,
                                      engine::Callback<> onBeginNewCircle) {
    if (!mListStateAnimEvent || !mCharacterController) return;
    const auto found = std::ranges::find(*mListStateAnimEvent, stateName, &CAnimStateConfig::StateName);
    // The jobs of the state before are left as they are, as they are when there is no
    // configuration.
    if (found == mListStateAnimEvent->end()) return;
    // Points into the shared vector, which therefore must not grow or shrink while a state is in
    // use.
    mCurStateAnim = &*found;
    AddEvents(pause, onCompleteCircle, onBeginNewCircle);
}

void CAnimEventController::AddEvents(int pause, const engine::Callback<>& onCompleteCircle,
                                     const engine::Callback<>& onBeginNewCircle) {
    // This only forgets the jobs, it does not unregister them. Without ClearEvents beforehand the
    // old ones would run on with no handle left to stop them.
    mListCurCallBackItem.clear();
    for (const CAnimStateConfig::Event& event : mCurStateAnim->Events) {
        const engine::Callback<> handler = mCharacterController->GetAnimationCallback(event.Function);
        if (!handler) continue;
        const auto [total, delay] = TimingAt(event.NormalizedTime);
        const auto item =
            CJobScheduler::Instance()->RegisterCallback(total, delay, handler, true, event.Args);
        item->UpdateCircleOffset(pause);
        // Both callbacks are added to every job, so a state with two scheduled events holds them
        // twice.
        if (onCompleteCircle) item->OnCompleteCircle.Add(this, onCompleteCircle);
        if (onBeginNewCircle) item->OnBeginNewCircle.Add(this, onBeginNewCircle);
        mListCurCallBackItem.push_back({item, event.NormalizedTime});
    }
}

// A clip of 1.5 seconds at speed 2 gives a round of 750 milliseconds, and an event at 0.5 comes
// after 375. A missing animator counts as speed 1. Speed 0 is raised to SlowestSpeed, which avoids
// a division by zero and makes the round about a hundred times as long.
CAnimEventController::Timing CAnimEventController::TimingAt(float normalizedTime) const {
    const engine::Animator* animator = mCharacterController->CharAnimator();
    const float speed = std::max(animator ? animator->speed : 1, SlowestSpeed);
    const int total = engine::Truncate(mCurStateAnim->Length * (1 / speed) * 1000);
    return {total, engine::Truncate(static_cast<float>(total) * normalizedTime)};
}

void CAnimEventController::UpdateEvents(int pause) {
    for (const auto& [item, normalizedTime] : mListCurCallBackItem) {
        // Worked out from the normalized time again, not from the last delay, so repeated changes
        // of speed pile up no rounding errors.
        const auto [total, delay] = TimingAt(normalizedTime);
        item->UpdateCircleOffset(pause);
        item->Edit(total, delay);
    }
}

void CAnimEventController::ClearEvents() {
    // Existing and not Instance, because this also runs on destruction, when the scheduler may be
    // gone already.
    CJobScheduler* scheduler = CJobScheduler::Existing();
    if (!scheduler) return;
    for (const Scheduled& scheduled : mListCurCallBackItem) scheduler->UnRegisterCallback(scheduled.item);
}
