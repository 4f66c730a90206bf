#pragma once

#include <cstdint>

// Real time. Dates are counts of 100 ns since the beginning of year 1; 0 means none.
namespace engine {

constexpr int64_t TicksPerSecond = 10'000'000;
// The first moment of 1970.
constexpr int64_t UnixEpoch = 621'355'968'000'000'000;

// Where time comes from. A test sets its own and turns it by hand.
class Clock {
public:
    virtual ~Clock() = default;
    // Runs on evenly from some moment before the game started.
    virtual double Seconds() const = 0;
    // The device's date in UTC.
    virtual int64_t Utc() const = 0;
};

// None sets the device's clock again. The clock must outlive its use.
void SetClock(const Clock* clock);

// Real seconds since the game started.
double SecondsSinceStart();
int64_t UtcNow();
int64_t LocalNow();
// By the rules of the device's time zone at that date.
int64_t ToLocal(int64_t utc);
int64_t ToUtc(int64_t local);

inline int64_t ToUnixMilliseconds(int64_t utc) { return (utc - UnixEpoch) / 10'000; }
// Stays within the years 1 to 9999.
int64_t FromUnixMilliseconds(int64_t milliseconds);

struct Date {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0, millisecond = 0;
    int weekday = 1;    // 0 is Sunday
    int dayOfYear = 1;  // 1 is the first of January
};

Date ToDate(int64_t ticks);
int64_t ToTicks(const Date& date);

}  // namespace engine
