/*
 * Reads windows that recur daily and tests them against the server's clock, by which it also
 * measures elapsed time.
 */
#include "model/modes/ModeTimes.h"

#include "engine/Clock.h"
#include "model/Reading.h"
#include "session/ZTimeConfig.h"
#include "session/ZTimeManager.h"

ZTimeConfig ReadDailyHours(const engine::Json& list, int64_t latestEnd) {
    ZTimeConfig hours;
    for (const std::string& window : Reading::Value<std::vector<std::string>>(list)) {
        const std::vector<std::string_view> ends = engine::Split(window, '-');
        if (ends.size() != 2) continue;
        const int64_t from = Reading::Number<int64_t>(ends[0]);
        const int64_t to = std::min(Reading::Number<int64_t>(ends[1]), latestEnd);
        hours.AddTimeRange(ZTimeConfig::TimeMode::Daily, engine::ToText(from), engine::ToText(to));
    }
    return hours;
}

bool IsOpenAtThisHour(const ZTimeConfig& hours) {
    constexpr int64_t Day = 24 * 60 * 60 * engine::TicksPerSecond;
    const int64_t now = ZTimeManager::GetServerTimeNowAsDateTime();
    return std::ranges::any_of(hours.ListTimeRange(), [now](const ZTimeConfig::TimeRange& window) {
        // The remainder of a negative number is negative in C++, so a day is added and the
        // remainder taken again. For a window from 9:00, at 8:00 the first remainder is -1 hour
        // and the final one 23 hours, which is beyond a window of two.
        const int64_t sinceItOpened = ((now - window.UTCFrom) % Day + Day) % Day;
        return sinceItOpened <= window.UTCTo - window.UTCFrom;
    });
}

int64_t MillisecondsSince(int64_t time) {
    // A negative time counts as 0.
    return ZTimeManager::GetServerTimeNow() - std::max<int64_t>(time, 0);
}
