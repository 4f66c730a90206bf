#include "engine/scene/Routine.h"

#include "engine/Guard.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routines.h"

#include <list>
#include <string>

namespace engine {

namespace {

struct Running {
    Ref<const Component> owner;
    std::string name;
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
    bool ended = true;
    Guarded("routine " + running.name, [&] { ended = running.routine.Resume(seconds); });
    running.resumed = false;
    running.ended |= ended;
}

void StopRoutines(const Component* owner, const std::string_view* name) {
    for (Running& running : RunningRoutines()) {
        if (running.owner == owner && (!name || running.name == *name)) running.ended = true;
    }
}

}  // namespace

bool Routine::Resume(float seconds) {
    if (!mHandle || mHandle.done()) return true;
    const std::function<bool(float)>& wait = mHandle.promise().wait;
    if (wait && !wait(seconds)) return false;
    mHandle.promise().wait = nullptr;
    mHandle.resume();
    return mHandle.done();
}

Wait Seconds(float seconds) {
    return {[left = seconds](float passed) mutable { return (left -= passed) <= 0; }};
}

void Routines::Start(Component* owner, Routine routine, std::string_view name) {
    Running& running = RunningRoutines().emplace_back(Running{owner, std::string(name), std::move(routine)});
    ResumeRoutine(running, 0);
}

void Routines::Stop(const Component* owner, std::string_view name) { StopRoutines(owner, &name); }

void Routines::StopAll(const Component* owner) { StopRoutines(owner, nullptr); }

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
