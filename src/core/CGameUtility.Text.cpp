/*
 * Converts between texts and the numbers, vectors, times and names they stand for. The list
 * readers share Numbers, which needs each part to be readable, and the vector readers share
 * Components, which needs only the leading ones. Both report failure as nullopt rather than a
 * partial result. The rest are small independent helpers for display, for comparing names and for
 * picking digits out of numbers.
 */
#include "core/CGameUtility.Text.h"

#include "core/ZTextHelper.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Text.h"

namespace CGameUtility {

namespace {

// The first minute of the second hour is still shown without hours, as "60:59".
constexpr int LongestWithoutHours = 3659;

// A single part that cannot be parsed as Number discards the whole list, so a caller does not get
// numbers at shifted positions.
template <class Number>
std::optional<std::vector<Number>> Numbers(std::string_view content, char splitChar) {
    std::vector<Number> numbers;
    for (const std::string_view part : engine::Split(content, splitChar)) {
        const std::optional<Number> number = engine::ParseNumber<Number>(part);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

// The first numbers of a text; what follows them does not matter.
template <size_t Count>
std::optional<std::array<float, Count>> Components(std::string_view content, char splitChar) {
    const std::vector<std::string_view> parts = engine::Split(content, splitChar);
    // This check makes `parts[i]` valid below. Read as three components, "1,2,3,4" gives 1, 2 and
    // 3, while "1,2" gives none.
    if (parts.size() < Count) return std::nullopt;
    std::array<float, Count> components;
    for (size_t i = 0; i < Count; ++i) {
        const std::optional<float> number = engine::ParseNumber<float>(parts[i]);
        if (!number) return std::nullopt;
        components[i] = *number;
    }
    return components;
}

// Letters compare by their 16-bit units, which puts those above U+FFFF before the last ones below it.
int UnitOrder(char c) {
    const auto byte = static_cast<uint8_t>(c);
    // In UTF-8 the lead bytes 0xEE and 0xEF begin U+E000 to U+FFFF, and 0xF0 to 0xF4 begin what
    // lies above. In UTF-16 the latter are written with surrogates from 0xD800 on, which sort
    // before 0xE000. Raising the two bytes to 0xFE and 0xFF gives that same order.
    return byte == 0xEE || byte == 0xEF ? byte + 0x10 : byte;
}

}  // namespace

std::string ConvertTime(int seconds, bool formatHour) {
    // Negative times show as zero. Without formatHour, 3600 gives "60:00" and 3660 gives
    // "01:01:00".
    seconds = std::max(seconds, 0);
    if (!formatHour && seconds <= LongestWithoutHours)
        return engine::Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
    return engine::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string ConvertNumber(int value) {
    // Single digits go around the pattern, whose two zeros ask for at least two digits.
    return value < 10 ? std::to_string(value) : engine::Format("{0:0,0}", value);
}

int ConvertPromotion(float percent) {
    const std::string text = engine::ToText(percent);
    // By the digits of "0.75", which no rounding can spoil.
    const auto digit = [&](size_t at) { return at < text.size() ? text[at] - '0' : 0; };
    // Position 1 is the decimal point and is skipped; positions behind the end count as 0. "0.75"
    // gives 100 - 0 - 70 - 5 = 25, "0.5" gives 50 and "1" gives 0.
    return 100 - 100 * digit(0) - 10 * digit(2) - digit(3);
}

std::string ConvertName(std::string_view name) {
    const std::vector<std::string_view> parts = engine::Split(name, ':');
    // Without a colon the name is returned whole; of several parts only the second is kept.
    return std::string(parts.size() > 1 ? parts[1] : name);
}

std::optional<engine::Vector2> ConvertStringToVector2(std::string_view content, char splitChar) {
    const auto numbers = Components<2>(content, splitChar);
    if (!numbers) return std::nullopt;
    return engine::Vector2{(*numbers)[0], (*numbers)[1]};
}

std::optional<engine::Vector3> ConvertStringToVector3(std::string_view content, char splitChar) {
    const auto numbers = Components<3>(content, splitChar);
    if (!numbers) return std::nullopt;
    return engine::Vector3{(*numbers)[0], (*numbers)[1], (*numbers)[2]};
}

std::optional<std::vector<engine::Vector3>> ConvertStringToArrayVector3(std::string_view content,
                                                                        char splitChar1, char splitChar2) {
    std::vector<engine::Vector3> vectors;
    for (const std::string_view item : engine::Split(content, splitChar1)) {
        const std::optional<engine::Vector3> vector = ConvertStringToVector3(item, splitChar2);
        // One unreadable vector discards those already read.
        if (!vector) return std::nullopt;
        vectors.push_back(*vector);
    }
    return vectors;
}

std::optional<std::vector<uint8_t>> ConvertStringToArrayByte(std::string_view content, char splitChar) {
    return Numbers<uint8_t>(content, splitChar);
}

std::optional<std::vector<int>> ConvertStringToArrayInt(std::string_view content, char splitChar) {
    return Numbers<int>(content, splitChar);
}

std::optional<std::vector<uint16_t>> ConvertStringToArrayUShort(std::string_view content, char splitChar) {
    return Numbers<uint16_t>(content, splitChar);
}

std::string ConvertArrayStringToString(std::span<const std::string> content, char mergeChar) {
    return ZCore::ZTextHelper::JoinString(content, mergeChar);
}

std::string ConvertArrayIntToString(std::span<const int> content, char mergeChar) {
    return ZCore::ZTextHelper::JoinString(content, mergeChar);
}

std::vector<std::string> ConvertListObjectToArrayString(std::span<const Value> list) {
    std::vector<std::string> texts;
    for (const Value& value : list) texts.push_back(value.Text());
    return texts;
}

int CompareName(std::string_view name1, std::string_view name2) {
    const std::string a = engine::ToLower(name1), b = engine::ToLower(name2);
    // Lowering the case first makes names that differ only in case equal. The comparison runs byte
    // by byte through UnitOrder, and a name that is the beginning of the other comes first.
    const auto order = std::lexicographical_compare_three_way(
        a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return UnitOrder(x) <=> UnitOrder(y); });
    if (order == 0) return 0;
    return order < 0 ? -1 : 1;
}

float Round(float value, int level) {
    float factor = 1;
    for (int i = 0; i < level; ++i) factor *= 10;
    // `trunc` cuts towards zero: 1.239 at level 2 becomes 123.9, then 123, then 1.23. A level of 0
    // or less leaves the factor at 1 and keeps the whole number.
    return std::trunc(value * factor) / factor;
}

int GetNumberValueAtPosition(int originValue, int pos) {
    // Taken before the next check, so that 0 has a digit at place 1.
    if (originValue <= 9 && pos == 1) return originValue;
    if (originValue < 1 || pos < 1) return -1;
    for (; pos > 1; --pos) {
        // The number has run out of digits before the place was reached. For 4725, place 3 goes
        // through 472 to 47 and gives 7, while place 5 gets down to 4 and gives -1.
        if (originValue < 10) return -1;
        originValue /= 10;
    }
    return originValue % 10;
}

int SetNumberValueAtPosition(int, int, int) { return 0; }

int64_t ConvertDateTimeToUnixTime(int64_t datetime) {
    // The whole division drops any part of a second.
    return (datetime - engine::UnixEpoch) / engine::TicksPerSecond;
}

int64_t ConvertUnixTimeToDateTime(double unixtime) {
    // The fraction of `unixtime` survives to the millisecond, so a trip there and back through
    // ConvertDateTimeToUnixTime loses it.
    return engine::FromUnixMilliseconds(engine::Round<int64_t>(unixtime * 1000));
}

}  // namespace CGameUtility
