/*
 * Runs a test over consecutive seeds until enough has been seen. Each round ends the last game,
 * takes a new device, plays one seed and has the log judged; the log is printed only if that round
 * added to the running test's results.
 */
#include "Soak.h"

#include "engine/Text.h"
#include "support/NewDevice.h"
#include "support/TestLog.h"

#include <fmt/format.h>

#include <chrono>
#include <cstdlib>

namespace Soak {
namespace {

const auto Start = std::chrono::steady_clock::now();

template <class Number>
Number Option(const char* variable, Number otherwise) {
    const char* text = std::getenv(variable);
    // An unset variable and one that does not parse both give the default.
    return text ? engine::ParseNumber<Number>(text).value_or(otherwise) : otherwise;
}

// Needs a running test, since current_test_info() is null outside of one.
int CountFailures() {
    return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count();
}

}  // namespace

uint32_t Seed() { return Option<uint32_t>("VORN_SEED", 1); }

bool IsTimeUp() {
    using Minutes = std::chrono::duration<float, std::ratio<60>>;
    return std::chrono::steady_clock::now() - Start > Minutes(Option<float>("VORN_MINUTES", 1));
}

void ForEachSeed(const std::function<void(uint32_t seed)>& play, const std::function<bool()>& isEnough) {
    uint32_t seed = Seed();
    // At least one seed is played, however short the time. Once it is up, a single failure ends
    // the run even if isEnough still says no; before that, failures do not stop it.
    do {
        // Beforehand, because a crash would not tell it.
        fmt::print(stderr, "seed {}\n", seed);
        const int failures = CountFailures();
        EndGame();
        TakeNewDevice(seed);
        play(seed++);
        TestLog::Judge();
        if (CountFailures() > failures) std::fputs(TestLog::Text().c_str(), stderr);
        TestLog::Begin();
    } while (!IsTimeUp() || !(isEnough() || CountFailures() > 0));
}

}  // namespace Soak
