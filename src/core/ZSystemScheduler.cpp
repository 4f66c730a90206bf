/*
 * Jobs wait in one shared list with an absolute fire time, and Update walks it from the front,
 * firing and removing those whose time is past. Callbacks run inside that walk and may change the
 * list.
 */
#include "core/ZSystemScheduler.h"

#include "engine/Clock.h"
#include "engine/Singleton.h"

namespace ZCore::ZSystemScheduler {

namespace {

struct Jobs : engine::Singleton<Jobs> {
    std::vector<std::shared_ptr<const DelayJob>> sJobList;
};

auto& JobList() { return Jobs::Instance()->sJobList; }

}  // namespace

DelayJob::DelayJob(double fireTime, engine::Callback<const Value&> callback, Value arg)
    : Callback(std::move(callback)), FireTime(fireTime), Arg(std::move(arg)) {}

bool DelayJob::Update() const {
    if (!(engine::SecondsSinceStart() > FireTime)) return false;
    DoJob();
    return true;
}

void SetTimeOut(float delayInSec, engine::Callback<const Value&> callback, Value arg) {
    if (delayInSec < 0) return;
    const double fireTime = engine::SecondsSinceStart() + delayInSec;
    JobList().push_back(std::make_shared<DelayJob>(fireTime, std::move(callback), std::move(arg)));
}

void Update() {
    // Callbacks add jobs, and may clear them all.
    for (size_t at = 0; at < JobList().size();) {
        // This copy keeps the job alive while its callback runs, even when the callback clears the
        // list.
        const std::shared_ptr<const DelayJob> job = JobList()[at];
        if (job->Update()) {
            // Erases by pointer, as the callback may have emptied the list.
            std::erase(JobList(), job);
        } else {
            ++at;
        }
    }
}

void ClearAll() { JobList().clear(); }

}  // namespace ZCore::ZSystemScheduler
