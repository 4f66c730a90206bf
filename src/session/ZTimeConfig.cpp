/*
 * Windows become absolute UTC dates when they are added, and each question compares them afresh
 * with the server's time in the same form. Current and Next walk the list in the order of adding
 * and stop at the first match, so windows have to be added earliest first if the answer is to be
 * the nearest one. The getters turn a missing window into an empty optional.
 */
#include "session/ZTimeConfig.h"

#include "core/ZSystem.h"
#include "model/Reading.h"
#include "session/ZTimeManager.h"

using ZTimeManager::GetServerTimeNowAsDateTime;

namespace {

using TimeMode = ZTimeConfig::TimeMode;

// Daily with "3600000" gives one o'clock UTC of the day of adding, while Normal with the same text
// gives one o'clock on 1 January 1970.
int64_t DateOf(TimeMode mode, std::string_view text) {
    const auto milliseconds = Reading::Number<int64_t>(text);
    if (mode == TimeMode::Weekly) return ZCore::ZSystem::MillisecondsSinceBeginWeekInUTC(milliseconds);
    if (mode == TimeMode::Daily) return ZCore::ZSystem::MillisecondsSinceBeginDayInUTC(milliseconds);
    return ZCore::ZSystem::FromMillisecondsSinceUnixEpoch(milliseconds);
}

std::optional<int64_t> BeginOf(const ZTimeConfig::TimeRange* window) {
    return window ? std::optional(window->UTCFrom) : std::nullopt;
}

std::optional<int64_t> EndOf(const ZTimeConfig::TimeRange* window) {
    return window ? std::optional(window->UTCTo) : std::nullopt;
}

}  // namespace

bool ZTimeConfig::TimeRange::IsAvailable() const {
    return GetServerTimeNowAsDateTime() >= UTCFrom && !IsExpired();
}

bool ZTimeConfig::TimeRange::IsExpired() const { return GetServerTimeNowAsDateTime() > UTCTo; }

std::optional<TimeMode> ZTimeConfig::ParseMode(std::string_view text) {
    if (text == "normal") return TimeMode::Normal;
    if (text == "daily") return TimeMode::Daily;
    if (text == "weekly") return TimeMode::Weekly;
    return std::nullopt;
}

void ZTimeConfig::AddTimeRange(TimeMode mode, std::string_view from, std::string_view to) {
    // Both ends are read before the list grows, so a faulty one throws and leaves the list as it
    // was.
    mListTimeRange.push_back({mode, DateOf(mode, from), DateOf(mode, to)});
}

void ZTimeConfig::AddTimeRange(std::string_view mode, std::string_view from, std::string_view to) {
    if (const std::optional<TimeMode> known = ParseMode(mode)) AddTimeRange(*known, from, to);
}

void ZTimeConfig::AddTimeRange(TimeMode mode, std::string_view window) {
    const std::vector<std::string_view> ends = engine::Split(window, '-');
    if (ends.size() == 2) AddTimeRange(mode, ends[0], ends[1]);
}

bool ZTimeConfig::CheckAvailable() const {
    return std::ranges::any_of(mListTimeRange, &TimeRange::IsAvailable);
}

// A window that has yet to begin counts as well: with 10 to 20 and 30 to 40, at 25 this gives the
// second, although CheckAvailable is false.
const ZTimeConfig::TimeRange* ZTimeConfig::Current() const {
    for (const TimeRange& window : mListTimeRange) {
        if (!window.IsExpired()) return &window;
    }
    return nullptr;
}

const ZTimeConfig::TimeRange* ZTimeConfig::Next() const {
    for (const TimeRange& window : mListTimeRange) {
        // Strictly later, because a window that begins at this very moment is already open.
        if (window.UTCFrom > GetServerTimeNowAsDateTime()) return &window;
    }
    return nullptr;
}

std::optional<int64_t> ZTimeConfig::GetCurrentBeginTime() const { return BeginOf(Current()); }
std::optional<int64_t> ZTimeConfig::GetCurrentEndTime() const { return EndOf(Current()); }
std::optional<int64_t> ZTimeConfig::GetNextBeginTime() const { return BeginOf(Next()); }
std::optional<int64_t> ZTimeConfig::GetNextEndTime() const { return EndOf(Next()); }

int64_t ZTimeConfig::GetTimeRemaining(size_t index) const {
    if (index >= mListTimeRange.size()) return 0;
    // UTCTo is a date, so it has to go back to Unix milliseconds before the subtraction: an end at
    // 5000 and a time of 7000 give -2000.
    return engine::ToUnixMilliseconds(mListTimeRange[index].UTCTo) - ZTimeManager::GetServerTimeNow();
}
