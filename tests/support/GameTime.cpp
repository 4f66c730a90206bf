/*
 * Polls a condition for at most two minutes of the steady clock, which a HandClock doesn't turn,
 * so the limit holds even while the game's time stands still.
 */
#include "support/GameTime.h"

#include "engine/Frame.h"

#include <chrono>
#include <thread>

bool AwaitInRealTime(const std::function<bool()>& done, const std::function<void()>& step) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        if (step) step();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}

bool AdvanceUntil(const std::function<bool()>& done) {
    return AwaitInRealTime(done, [] { engine::Frame::Advance(engine::Frame::FixedSeconds()); });
}
