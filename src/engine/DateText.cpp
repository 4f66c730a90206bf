/*
 * Reads a date from text and gives it as local ticks. A Cursor moves through the text while
 * ReadDay, ReadTime and ReadZone each take their part, in that order, and anything left over
 * refuses the whole. A text without a zone already means local time; one with a zone goes through
 * UTC.
 */
#include "engine/DateText.h"

#include "engine/Clock.h"
#include "engine/Text.h"

namespace engine {

namespace {

constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
constexpr int NoNumber = -1;

// Takes a text apart from the left.
class Cursor {
public:
    explicit Cursor(std::string_view text) : mRest(Trim(text)) {}

    bool AtEnd() const { return mRest.empty(); }
    // Leaves the text alone when the word does not come next, so alternatives can be tried in
    // turn.
    bool Take(std::string_view word) {
        if (!mRest.starts_with(word)) return false;
        mRest.remove_prefix(word.size());
        return true;
    }
    std::string_view Digits(size_t most = std::string_view::npos) {
        const std::string_view digits =
            mRest.substr(0, std::min(most, mRest.find_first_not_of("0123456789")));
        mRest.remove_prefix(digits.size());
        return digits;
    }
    int Number(size_t mostDigits) { return ParseNumber<int>(Digits(mostDigits)).value_or(NoNumber); }

private:
    std::string_view mRest;
};

bool ReadDay(Cursor& in, Date& date) {
    const auto next = [&in] { return in.Take("-") || in.Take("/") ? in.Number(4) : NoNumber; };
    const int first = in.Number(4);
    const int second = next();
    const int third = next();
    // 2024-3-5 starts with the year, while 3/5/2024 is read as month, day, year.
    const bool yearFirst = first > 12;
    date = yearFirst ? Date{first, second, third} : Date{third, first, second};
    if (date.year < 1 || date.month < 1 || date.month > 12 || date.day < 1 || date.day > 31) return false;
    return ToDate(ToTicks(date)).day == date.day;  // the month has that day
}

bool ReadTime(Cursor& in, Date& date) {
    date.hour = in.Number(2);
    date.minute = in.Take(":") ? in.Number(2) : NoNumber;
    if (in.Take(":")) date.second = in.Number(2);
    // Padding and cutting give three digits: .5 becomes 500, and .1234567 becomes 123.
    if (in.Take(".")) date.millisecond = *ParseNumber<int>((std::string(in.Digits()) + "000").substr(0, 3));
    if (date.hour < 0 || date.hour > 23) return false;
    // 12 AM becomes 0, and 12 PM stays 12.
    if (in.Take(" AM")) date.hour %= 12;
    if (in.Take(" PM")) date.hour = date.hour % 12 + 12;
    return date.minute >= 0 && date.minute < 60 && date.second >= 0 && date.second < 60;
}

// The minutes by which the zone is ahead of UTC.
std::optional<int> ReadZone(Cursor& in) {
    in.Take(" ");
    if (in.Take("Z") || in.Take("UTC") || in.Take("GMT")) return 0;
    const bool isBehind = in.Take("-");
    if (!isBehind && !in.Take("+")) return std::nullopt;
    const int hours = in.Number(2);
    // The colon may be missing, and so may the minutes: +05:30, +0530 and +5 are all read.
    in.Take(":");
    const int minutes = in.AtEnd() ? 0 : in.Number(2);
    if (hours == NoNumber || minutes == NoNumber) return std::nullopt;
    return (hours * 60 + minutes) * (isBehind ? -1 : 1);
}

}  // namespace

std::optional<int64_t> ParseLocalDate(std::string_view text) {
    Cursor in(text);
    Date date;
    if (!ReadDay(in, date)) return std::nullopt;
    if ((in.Take("T") || in.Take(" ")) && !ReadTime(in, date)) return std::nullopt;
    if (in.AtEnd()) return ToTicks(date);
    const std::optional<int> ahead = ReadZone(in);
    if (!ahead || !in.AtEnd()) return std::nullopt;
    // 12:00+02:00 is 10:00 UTC, which then gets the device's own offset.
    return ToLocal(ToTicks(date) - *ahead * TicksPerMinute);
}

}  // namespace engine
