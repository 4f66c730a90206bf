#pragma once

#include "engine/Clock.h"

#include <functional>

// Real time for one test, turned by hand.
class HandClock : public engine::Clock {
public:
    HandClock() { engine::SetClock(this); }
    HandClock(const HandClock&) = delete;
    ~HandClock() override { engine::SetClock(nullptr); }

    double Seconds() const override { return seconds; }
    int64_t Utc() const override { return utc; }
    void Pass(double duration) {
        seconds += duration;
        utc += static_cast<int64_t>(duration * engine::TicksPerSecond);
    }

    double seconds = 1000;
    int64_t utc = engine::FromUnixMilliseconds(1'700'000'000'000);
};

// Lets real time pass until `done`, for sockets and other threads, with a step of the test's own in between.
// False when it takes unreasonably long.
bool AwaitInRealTime(const std::function<bool()>& done, const std::function<void()>& step = nullptr);
// The same with frames of one fixed step each.
bool AdvanceUntil(const std::function<bool()>& done);
