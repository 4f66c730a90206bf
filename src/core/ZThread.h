#pragma once

#include <functional>

// Work beside the main thread. Leaving the game waits for it.
namespace ZCore::ZThread {

using Action = std::function<void()>;

// Runs the job and then the callback on a new thread. When one of them throws, `failed` runs there instead,
// so that whoever waits for the end learns of it. All must own their data.
void DoJob(Action doJob, Action callback = nullptr, Action failed = nullptr);
// Logs what has failed; the hub calls it once a frame.
void Update();
// Whether a job is still running.
bool IsBusy();

}  // namespace ZCore::ZThread
