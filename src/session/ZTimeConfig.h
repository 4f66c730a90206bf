#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The windows of server time in which something is open. Daily and weekly ones lie in the day or week in
// which they were added, and do not move on. All moments are dates in UTC.
class ZTimeConfig {
public:
    // From where the milliseconds count: 1970, midnight, or Monday's midnight.
    enum class TimeMode { Normal, Daily, Weekly };

    // Both ends are included.
    struct TimeRange {
        bool IsAvailable() const;
        bool IsExpired() const;

        TimeMode Mode = TimeMode::Normal;
        int64_t UTCFrom = 0;
        int64_t UTCTo = 0;
    };

    // "normal", "daily" or "weekly"; none for anything else.
    static std::optional<TimeMode> ParseMode(std::string_view text);

    // These throw engine::ParseError for an end that is no number of milliseconds.
    void AddTimeRange(TimeMode mode, std::string_view from, std::string_view to);
    // An unknown mode adds nothing.
    void AddTimeRange(std::string_view mode, std::string_view from, std::string_view to);
    // "from-to"; a text of any other number of parts adds nothing.
    void AddTimeRange(TimeMode mode, std::string_view window);
    void Clear() { *this = {}; }

    const std::vector<TimeRange>& ListTimeRange() const { return mListTimeRange; }
    // A text of its owner.
    const std::string& ExtraData() const { return mExtraData; }
    void SetExtraData(std::string text) { mExtraData = std::move(text); }

    // Whether any window is open now.
    bool CheckAvailable() const;
    // Of the first window in the list that has not ended, or none.
    std::optional<int64_t> GetCurrentBeginTime() const;
    std::optional<int64_t> GetCurrentEndTime() const;
    // Of the first window in the list that has not begun, or none.
    std::optional<int64_t> GetNextBeginTime() const;
    std::optional<int64_t> GetNextEndTime() const;
    // Milliseconds until that window ends, negative afterwards; 0 when there is no such window.
    int64_t GetTimeRemaining(size_t index) const;

private:
    const TimeRange* Current() const;
    const TimeRange* Next() const;

    std::vector<TimeRange> mListTimeRange;
    std::string mExtraData;
};
