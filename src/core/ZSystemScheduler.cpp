#include "core/ZSystemScheduler.h"

#include "engine/Clock.h"

namespace ZCore::ZSystemScheduler {

namespace {

std::vector<std::shared_ptr<const DelayJob>> sJobList;

}  // namespace

bool DelayJob::Update() const {
    if (!(engine::SecondsSinceStart() > FireTime)) return false;
    DoJob();
    return true;
}

void SetTimeOut(float delayInSec, engine::Callback<const Value&> callback, Value arg) {
    if (delayInSec < 0) return;
    const double fireTime = engine::SecondsSinceStart() + delayInSec;
    sJobList.push_back(std::make_shared<DelayJob>(DelayJob{std::move(callback), fireTime, std::move(arg)}));
}

void Update() {
    // Callbacks add jobs, and may clear them all.
    for (size_t at = 0; at < sJobList.size();) {
        const std::shared_ptr<const DelayJob> job = sJobList[at];
        if (!job->Update()) {
            ++at;
        } else {
            std::erase(sJobList, job);
        }
    }
}

void ClearAll() { sJobList.clear(); }

}  // namespace ZCore::ZSystemScheduler
