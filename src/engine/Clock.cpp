/*
 * Reads the clock in use and converts between ticks, local time and calendar dates. Whatever asks
 * for the time here goes through clockInUse, which SetClock can swap. Ticks carry no zone: ToLocal
 * and ToUtc shift the count itself, while ToDate and ToTicks take it as it stands.
 */
#include "engine/Clock.h"

#include <chrono>
#include <ctime>

namespace engine {

namespace {

namespace chrono = std::chrono;

constexpr int64_t TicksPerMillisecond = TicksPerSecond / 1000;
constexpr int64_t TicksPerDay = 24 * 3600 * TicksPerSecond;
constexpr int64_t EpochDays = UnixEpoch / TicksPerDay;

class DeviceClock : public Clock {
public:
    double Seconds() const override {
        // The steady clock does not jump when the device's date is set.
        return chrono::duration<double>(chrono::steady_clock::now().time_since_epoch()).count();
    }
    int64_t Utc() const override {
        using Ticks = chrono::duration<int64_t, std::ratio<1, TicksPerSecond>>;
        return UnixEpoch +
               chrono::duration_cast<Ticks>(chrono::system_clock::now().time_since_epoch()).count();
    }
};

const DeviceClock deviceClock;
const Clock* clockInUse = &deviceClock;
double startSeconds = deviceClock.Seconds();

int64_t LocalOffset(int64_t utc) {
    const std::time_t seconds = (utc - UnixEpoch) / TicksPerSecond;
    std::tm local{};
    // The offset counts seconds east of UTC and includes summer time; when the lookup fails, local
    // time equals UTC.
    return localtime_r(&seconds, &local) ? local.tm_gmtoff * TicksPerSecond : 0;
}

}  // namespace

void SetClock(const Clock* clock) {
    clockInUse = clock ? clock : &deviceClock;
    // Each clock counts from a moment of its own, so the start is taken anew, and
    // SecondsSinceStart begins at 0 again.
    startSeconds = clockInUse->Seconds();
}

double SecondsSinceStart() { return clockInUse->Seconds() - startSeconds; }
int64_t UtcNow() { return clockInUse->Utc(); }
int64_t LocalNow() { return ToLocal(UtcNow()); }
int64_t ToLocal(int64_t utc) { return utc == 0 ? 0 : utc + LocalOffset(utc); }
// Of an hour that the clocks repeat in autumn, the first is meant.
int64_t ToUtc(int64_t local) {
    if (local == 0) return 0;
    // The offset of a day earlier is tried first, and kept if it leads back to the same local
    // time. At noon on the day when +2 becomes +1 it gives 10:00 UTC, which is 11:00 local, so the
    // offset of a day later is used: 11:00 UTC.
    const int64_t utc = local - LocalOffset(local - TicksPerDay);
    return ToLocal(utc) == local ? utc : local - LocalOffset(local + TicksPerDay);
}

Date ToDate(int64_t ticks) {
    const int64_t days = ticks / TicksPerDay;
    const chrono::sys_days day{chrono::days(days - EpochDays)};
    const chrono::year_month_day date(day);
    const auto inDay = static_cast<int>(ticks % TicksPerDay / TicksPerMillisecond);
    const chrono::sys_days newYear(date.year() / chrono::January / 1);
    return {.year = static_cast<int>(date.year()),
            .month = static_cast<int>(static_cast<unsigned>(date.month())),
            .day = static_cast<int>(static_cast<unsigned>(date.day())),
            .hour = inDay / 3'600'000,
            .minute = inDay / 60'000 % 60,
            .second = inDay / 1000 % 60,
            .millisecond = inDay % 1000,
            .weekday = static_cast<int>(chrono::weekday(day).c_encoding()),
            .dayOfYear = static_cast<int>((day - newYear).count()) + 1};
}

int64_t ToTicks(const Date& date) {
    // A day past the month's end runs on into the next month; ReadDay in DateText.cpp relies on
    // that.
    const chrono::sys_days day(chrono::year(date.year) / static_cast<unsigned>(date.month) /
                               static_cast<unsigned>(date.day));
    const int64_t milliseconds =
        ((date.hour * 60LL + date.minute) * 60 + date.second) * 1000 + date.millisecond;
    return (day.time_since_epoch().count() + EpochDays) * TicksPerDay + milliseconds * TicksPerMillisecond;
}

int64_t FromUnixMilliseconds(int64_t milliseconds) {
    constexpr int64_t Earliest = -UnixEpoch / TicksPerMillisecond;
    constexpr int64_t Latest = 253'402'300'799'999;  // the end of the year 9999
    // Clamping comes before the multiplication, which could overflow otherwise.
    return UnixEpoch + std::clamp(milliseconds, Earliest, Latest) * TicksPerMillisecond;
}

}  // namespace engine
