/*
 * Runs through named states over time. Play makes a state current, resets its clock and performs
 * its actions; from then on Run steps each active animator, which raises the events whose time has
 * come, begins new rounds of a loop or plays the following state. Actions and events can reenter
 * Play or end the object, so the code checks after each of them that the same state is still
 * current.
 */
#include "engine/scene/Animator.h"

#include "engine/Guard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/CanvasGroup.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

std::vector<Ref<Animator>>& Animators() {
    static std::vector<Ref<Animator>> animators;
    return animators;
}

void Fade(SceneObject& object, float from, float to, const Animator& animator, float seconds) {
    auto* group = object.GetOrAdd<CanvasGroup>();
    group->opacity = from;
    // The clock is chosen by the animator's object, not by the one that fades, so the fade keeps
    // pace with the state that began it.
    Tween::Start(*group, "opacity", from, to, [group](float opacity) { group->opacity = opacity; },
                 {.seconds = seconds, .realTime = animator.Owner()->Rect() != nullptr});
}

// What has faded out is still there, but clear.
void Unfade(SceneObject& object) {
    auto* group = object.Get<CanvasGroup>();
    if (!group) return;
    Tween::StopAll(*group);
    group->opacity = 1;
}

void Act(const AnimatorAction& action, const Animator& animator, float seconds) {
    SceneObject* object =
        action.object.empty() ? animator.Owner() : animator.Owner()->FindPath(action.object);
    if (!object) return;
    switch (action.kind) {
        case AnimatorAction::Kind::Show: object->SetActive(true); return Unfade(*object);
        case AnimatorAction::Kind::Hide: return object->SetActive(false);
        case AnimatorAction::Kind::FadeIn:
            object->SetActive(true);
            return Fade(*object, 0, 1, animator, seconds);
        case AnimatorAction::Kind::FadeOut: return Fade(*object, 1, 0, animator, seconds);
    }
}

}  // namespace

void Animator::SetStates(std::vector<AnimatorState> states) {
    mStates = std::move(states);
    // It points into the list that was just replaced, so it is cleared before anything can read
    // it.
    mCurrent = nullptr;
    mState.clear();
    if (IsActiveNow() && !mStates.empty()) Play(mStates.front().name);
}

void Animator::Created() { Animators().push_back(this); }

void Animator::Enabled() {
    // The mark is used up here, so it spares only one start of the first state.
    if (!std::exchange(mIsHeld, false) && !mStates.empty()) Play(mStates.front().name);
}

// Only switching off the component itself holds the state. When its object is hidden, IsEnabled()
// is still true, so the next showing begins with the first state.
void Animator::Disabled() { mIsHeld = !IsEnabled() && mCurrent; }

void Animator::Continue(std::string_view state) {
    if (mState != state) Play(state);
}

float Animator::NormalizedTime() const {
    if (!mCurrent || mCurrent->seconds <= 0) return 1;
    return mTime / mCurrent->seconds;
}

void Animator::SetFloat(std::string_view parameter, float value) {
    for (const AnimatorState& state : mStates) {
        for (const AnimatorRule& rule : state.rules) {
            // Values are compared exactly, and the first state in the list with a fitting rule
            // wins, even if it is already current.
            if (rule.parameter == parameter && rule.value == value) return Continue(state.name);
        }
    }
}

const AnimatorState* Animator::Find(std::string_view state) const {
    const auto found = std::find_if(mStates.begin(), mStates.end(),
                                    [&](const AnimatorState& one) { return one.name == state; });
    return found == mStates.end() ? nullptr : &*found;
}

void Animator::Play(std::string_view state) {
    mState = std::string(state);  // the text may be our own
    mCurrent = Find(mState);
    // Reset before the actions run, since one of them may call Play again.
    mTime = 0;
    BeginRound();
}

void Animator::BeginRound() {
    if (!mCurrent || !Owner()) return;
    const AnimatorState* entered = mCurrent;
    for (const AnimatorAction& action : entered->actions) {
        Act(action, *this, entered->seconds);
        if (mCurrent != entered) return;  // what was shown plays another state
    }
}

void Animator::RaiseEvents(float from, float to) {
    const AnimatorState* raising = mCurrent;
    for (const AnimatorEvent& event : raising->events) {
        // The end is excluded: after a step from 0 to 0.5, an event at 0.5 waits for the next
        // step, which starts there. So none is raised twice.
        if (event.second < from || event.second >= to) continue;
        // An operation may play another state, or end the object.
        const Ref<Animator> self = this;
        Scene::Call(*Owner(), event.operation, event.argument);
        if (!self || mCurrent != raising) return;
    }
}

void Animator::Step(float seconds) {
    if (!mCurrent || seconds * speed <= 0) return;
    const AnimatorState* playing = mCurrent;
    const float before = mTime, length = playing->seconds;
    mTime += seconds * speed;
    const bool goesRound = playing->loops && length > 0;
    // Testing before > 0 gives a state of no length one step, in which its events at 0 are raised.
    const bool isOver = !goesRound && before > 0 && before >= length;
    if (isOver && playing->next.empty()) return;
    const Ref<Animator> self = this;
    // The handle is tested first, because mCurrent may not be read once the animator is gone.
    const auto goesOn = [&] { return self && mCurrent == playing; };
    if (goesRound) {
        // One long step can cover several rounds. With a length of 2, going from 1.5 to 4.5 raises
        // the events from 1.5 to 2, begins round 1 and raises all of its events, then begins round
        // 2 and raises those before 0.5.
        for (float round = std::floor(before / length); round * length < mTime && goesOn(); ++round) {
            const float begin = round * length;
            if (round > 0 && begin >= before) BeginRound();  // Play has begun the first
            if (goesOn()) RaiseEvents(std::max(before - begin, 0.0f), std::min(mTime - begin, length));
        }
        return;
    }
    // The last event may stand at the very end of its state.
    if (!isOver) RaiseEvents(before, mTime >= length ? std::nextafter(length, length + 1) : mTime);
    // Play starts the clock at 0, so time beyond the end is not carried over to the next state.
    if (goesOn() && mTime >= length && !playing->next.empty()) Play(playing->next);
}

void Animator::Run(float seconds, float realSeconds) {
    std::vector<Ref<Animator>>& all = Animators();
    bool someAreGone = false;
    // Goes by index up to the old count: a step may create animators, which can move the vector's
    // contents. The new ones get their first step in the next run.
    for (size_t i = 0, count = all.size(); i < count; ++i) {
        Animator* animator = all[i].Get();
        someAreGone |= !animator;
        if (!animator || !animator->IsActiveNow()) continue;
        Guarded(animator->Owner()->Name(),
                [&] { animator->Step(animator->Owner()->Rect() ? realSeconds : seconds); });
    }
    // Empty handles go only after the loop, so that no index shifts during it.
    if (someAreGone) std::erase(all, nullptr);
}

bool IsAnimationDone(const SceneObject* object, std::string_view state) {
    const Animator* animator = object ? object->Get<Animator>() : nullptr;
    return !animator || animator->IsDone(state);
}

}  // namespace engine
