/*
 * Reads a date text from front to back with a small reader and turns it into UTC ticks. Each
 * reader method consumes what it accepts from `rest`, so the order of calls is the grammar: day,
 * optional time, optional zone, then nothing more.
 */
#include "core/DateText.h"

#include "engine/Clock.h"
#include "engine/Text.h"

namespace ZCore {

namespace {

// Takes a text apart from its front.
struct Reader {
    // One of these signs, if it comes next.
    bool Skip(std::string_view signs) {
        if (rest.empty() || signs.find(rest.front()) == signs.npos) return false;
        rest.remove_prefix(1);
        return true;
    }

    std::string_view Digits(size_t most) {
        // When only digits are left the search gives npos, and `most` then sets the limit.
        const std::string_view digits = rest.substr(0, std::min(most, rest.find_first_not_of("0123456789")));
        rest.remove_prefix(digits.size());
        return digits;
    }

    bool Number(int& into, size_t mostDigits, int lowest, int highest) {
        // A missing number becomes -1, which lies below each `lowest` used here.
        into = engine::ParseNumber<int>(Digits(mostDigits)).value_or(-1);
        return into >= lowest && into <= highest;
    }

    bool Day(engine::Date& date) {
        return Number(date.year, 4, 1, 9999) && Skip("-/") && Number(date.month, 2, 1, 12) && Skip("-/") &&
               Number(date.day, 2, 1, 31);
    }

    bool Time(engine::Date& date) {
        if (!Number(date.hour, 2, 0, 23) || !Skip(":") || !Number(date.minute, 2, 0, 59)) return false;
        if (Skip(":") && !Number(date.second, 2, 0, 59)) return false;
        if (!Skip(".")) return true;
        // Padding and cutting give three digits: ".25" becomes 250 and ".1239" becomes 123.
        const std::string thousandths = (std::string(Digits(rest.size())) + "000").substr(0, 3);
        date.millisecond = engine::ParseNumber<int>(thousandths).value_or(0);
        return true;
    }

    bool Zone(int& minutesAhead) {
        Skip(" ");
        if (rest.empty() || Skip("Z")) return true;
        // The sign is read before Skip consumes it. "+07", "+0700" and "+07:00" all give 420
        // minutes.
        const int sign = rest.starts_with('-') ? -1 : 1;
        int hours = 0, minutes = 0;
        if (!Skip("+-") || !Number(hours, 2, 0, 14)) return false;
        Skip(":");
        if (!rest.empty() && !Number(minutes, 2, 0, 59)) return false;
        minutesAhead = sign * (hours * 60 + minutes);
        return true;
    }

    std::string_view rest;
};

}  // namespace

std::optional<int64_t> ParseDate(std::string_view text) {
    Reader reader{engine::Trim(text)};
    engine::Date date;
    int minutesAhead = 0;
    // A "T" or a space after the day commits the text to a time.
    if (!reader.Day(date) || (reader.Skip("T ") && !reader.Time(date))) return std::nullopt;
    if (!reader.Zone(minutesAhead) || !reader.rest.empty()) return std::nullopt;
    const int64_t ticks = engine::ToTicks(date);
    // February has no thirtieth.
    if (engine::ToDate(ticks).day != date.day) return std::nullopt;
    // Local time ahead of UTC is moved back: 18:30 at +07:00 becomes 11:30.
    return ticks - minutesAhead * 60 * engine::TicksPerSecond;
}

}  // namespace ZCore
