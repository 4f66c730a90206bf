/*
 * Works out times from the engine's UTC clock and finds the device's network address. Dates are
 * counts of ticks, while offsets and Unix times are in milliseconds, so they are scaled on the
 * way. The starts of days and weeks come from cutting a date down to its midnight.
 */
#include "core/ZSystem.h"

#include "engine/Numbers.h"

#include <netdb.h>
#include <unistd.h>

namespace ZCore::ZSystem {

namespace {

constexpr int64_t TicksPerMillisecond = engine::TicksPerSecond / 1000;
constexpr int64_t TicksPerDay = 86'400 * engine::TicksPerSecond;

// Holds for dates from the start of the count on; a negative one would be moved up to the next
// midnight.
int64_t Midnight(int64_t date) { return date - date % TicksPerDay; }

}  // namespace

int64_t GetUnixLocalTime() { return engine::ToUnixMilliseconds(engine::UtcNow()); }
int64_t FromMillisecondsSinceUnixEpoch(int64_t milliseconds) {
    return engine::FromUnixMilliseconds(milliseconds);
}
int64_t ConvertDateTimeToUnixTime(int64_t date) { return engine::ToUnixMilliseconds(date); }
int64_t ConvertDateLocalTimeToUnixTime(int64_t date) {
    return engine::ToUnixMilliseconds(engine::ToUtc(date));
}

int64_t MillisecondsSinceBeginDayInUTC(int64_t msOffset) {
    return Midnight(engine::UtcNow()) + msOffset * TicksPerMillisecond;
}

int64_t MillisecondsSinceBeginWeekInUTC(int64_t msOffset) {
    return StartOfWeek(DayOfWeek::Monday) + msOffset * TicksPerMillisecond;
}

int64_t StartOfWeek(DayOfWeek startOfWeek) {
    const int64_t now = engine::UtcNow();
    // The 7 keeps the difference from going negative: weekday 0 with a week that starts on 1 gives
    // 6 days back, and the starting day itself gives 0.
    const int days = (engine::ToDate(now).weekday - static_cast<int>(startOfWeek) + 7) % 7;
    return Midnight(now) - days * TicksPerDay;
}

bool IsTimeOfDayInRange(int64_t msBegin, int64_t msEnd) {
    const int64_t ofDay = engine::UtcNow() % TicksPerDay;
    // Both ends belong to the range, and msBegin must not lie after msEnd, as the range does not
    // wrap around midnight.
    return ofDay >= msBegin * TicksPerMillisecond && ofDay <= msEnd * TicksPerMillisecond;
}

int64_t RealtimeSinceStartup() {
    return engine::Truncate<int64_t>(static_cast<float>(engine::SecondsSinceStart()) * 1000.0f);
}

std::string GetDeviceUniqueID() { return std::to_string(GetUnixLocalTime()); }

std::string GetIPAddress() {
    // Zeroed, with the last byte held back below, so the name ends in a null even when it is cut
    // short.
    char host[256] = {};
    addrinfo wanted{};
    // Without a socket type, getaddrinfo may list the same address once for each type.
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* addresses = nullptr;
    if (gethostname(host, sizeof host - 1) != 0 || getaddrinfo(host, nullptr, &wanted, &addresses) != 0)
        return "";
    char text[NI_MAXHOST] = {};
    for (const addrinfo* address = addresses; address; address = address->ai_next) {
        // Each pass writes over the text, so the last address of the list is the one returned.
        getnameinfo(address->ai_addr, address->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    }
    freeaddrinfo(addresses);
    return text;
}

}  // namespace ZCore::ZSystem
