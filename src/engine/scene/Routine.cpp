/*
 * Runs coroutines on behalf of components. Start resumes a routine at once up to its first wait,
 * Run asks the waits again with the time passed, and ended entries are removed only there.
 */
#include "engine/scene/Routine.h"

#include "engine/Guard.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"

#include <list>

namespace engine {

namespace {

struct Running {
    Ref<const Component> owner;
    Routine routine;
    bool resumed = false;  // on the stack: it must outlive its own stopping
    bool ended = false;
};

std::list<Running>& RunningRoutines() {
    static std::list<Running> running;
    return running;
}

void ResumeRoutine(Running& running, float seconds) {
    if (running.ended || running.resumed) return;
    running.ended = !running.owner;
    if (running.ended) return;
    running.resumed = true;
    // Stays true if the call is cut short before it assigns, so such a routine is not resumed
    // again.
    bool ended = true;
    Guarded(running.owner->Owner()->Name(), [&] { ended = running.routine.Resume(seconds); });
    running.resumed = false;
    running.ended |= ended;
}

}  // namespace

bool Routine::Resume(float seconds) {
    if (!mHandle || mHandle.done()) return true;
    const std::function<bool(float)>& wait = mHandle.promise().wait;
    if (wait && !wait(seconds)) return false;
    // Cleared first, so that a wait that is over is not asked again.
    mHandle.promise().wait = nullptr;
    mHandle.resume();
    return mHandle.done();
}

Wait Seconds(float seconds) {
    // Seconds(1) with steps of 0.4 is over at the third, when -0.2 is left.
    return {[left = seconds](float passed) mutable { return (left -= passed) <= 0; }};
}

void Routines::Start(Component* owner, Routine routine) {
    // A list keeps this reference valid even if the routine starts others while it runs.
    ResumeRoutine(RunningRoutines().emplace_back(Running{owner, std::move(routine)}), 0);
}

void Routines::StopAll(const Component* owner) {
    // Only marks them, since one may be stopping itself from within its own body.
    for (Running& running : RunningRoutines()) running.ended |= running.owner == owner;
}

void Routines::Run(float seconds) {
    std::list<Running>& all = RunningRoutines();
    // Those that start meanwhile have just run to their first wait.
    const size_t count = all.size();
    auto running = all.begin();
    for (size_t i = 0; i < count; ++i, ++running) ResumeRoutine(*running, seconds);
    all.remove_if([](const Running& one) { return one.ended && !one.resumed; });
}

void Routines::Clear() { RunningRoutines().clear(); }

}  // namespace engine
