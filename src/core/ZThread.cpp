/*
 * Each job gets a thread of its own and a Worker record in one list. The thread runs the actions,
 * stores an error and at last sets `done`; Update later joins it and logs that error. The list has
 * no lock, so DoJob, Update and IsBusy must be called from the same thread.
 */
#include "core/ZThread.h"

#include "core/ZLog.h"
#include "engine/Singleton.h"

#include <atomic>
#include <list>
#include <thread>

namespace ZCore::ZThread {

namespace {

struct Worker {
    std::string error;
    // The one field that is read while the thread still runs; `error` is read from outside only
    // after the join.
    std::atomic<bool> done = false;
    std::thread thread;

    void Run(const Action& job, const Action& callback, const Action& failed) {
        Try([&] {
            job();
            if (callback) callback();
        });
        // An error in `failed` itself replaces the first message.
        if (!error.empty() && failed) Try(failed);
        done = true;
    }

private:
    // An exception that left the thread's function would end the whole program.
    void Try(const Action& action) {
        try {
            action();
        } catch (const std::exception& exception) {
            error = std::string("A job failed: ") + exception.what();
        } catch (...) {
            error = "A job failed";
        }
    }
};

class Workers : public engine::Singleton<Workers> {
public:
    ~Workers() {
        for (Worker& worker : mWorkers) Finish(worker);
    }

    void Start(Action job, Action callback, Action failed) {
        // The thread keeps a reference to its worker, so the container must not move elements when
        // it grows or shrinks; a list does not.
        Worker& worker = mWorkers.emplace_back();
        worker.thread = std::thread([&worker, job = std::move(job), callback = std::move(callback),
                                     failed = std::move(failed)] { worker.Run(job, callback, failed); });
    }

    void FinishThoseDone() {
        std::erase_if(mWorkers, [](Worker& worker) {
            if (!worker.done) return false;
            Finish(worker);
            return true;
        });
    }

    bool IsBusy() const {
        return std::ranges::any_of(mWorkers, [](const Worker& worker) { return !worker.done; });
    }

private:
    static void Finish(Worker& worker) {
        // Needed before the worker goes: destroying a thread that is still joinable ends the
        // program.
        worker.thread.join();
        if (!worker.error.empty()) ZLog::Log(ZLog::LOG_EXCEPTION, "[ZThread] " + worker.error);
    }

    std::list<Worker> mWorkers;
};

}  // namespace

void DoJob(Action doJob, Action callback, Action failed) {
    Workers::Instance()->Start(std::move(doJob), std::move(callback), std::move(failed));
}

void Update() {
    if (Workers* workers = Workers::Existing()) workers->FinishThoseDone();
}

bool IsBusy() {
    const Workers* workers = Workers::Existing();
    return workers && workers->IsBusy();
}

}  // namespace ZCore::ZThread
