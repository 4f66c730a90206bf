#pragma once

#include "core/Value.h"
#include "engine/Callback.h"

// Runs callbacks after some real seconds. The hub advances it once a frame; battles use CJobScheduler.
namespace ZCore::ZSystemScheduler {

struct DelayJob {
    engine::Callback<const Value&> Callback;
    double FireTime = 0;  // in seconds since the game started
    Value Arg;

    DelayJob(double fireTime, engine::Callback<const Value&> callback, Value arg = {});
    // Fires when its time has passed, and tells whether it did.
    bool Update() const;
    void DoJob() const { Callback(Arg); }
};

// A negative delay is ignored.
void SetTimeOut(float delayInSec, engine::Callback<const Value&> callback, Value arg = {});
// Fires what is due, in the order in which it was scheduled.
void Update();
void ClearAll();

}  // namespace ZCore::ZSystemScheduler
