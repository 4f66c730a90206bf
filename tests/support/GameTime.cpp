#include "support/GameTime.h"

#include "engine/Frame.h"

#include <chrono>
#include <thread>

bool AdvanceUntil(const std::function<bool()>& done) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        engine::Frame::Advance(engine::Frame::FixedSeconds());
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}
