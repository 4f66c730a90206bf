/*
 * Compares, cuts, joins and converts UTF-8 text without regard to the locale. What depends on
 * whole characters steps through the text with FirstCharacter, while searching and trimming work
 * on bytes. Functions that return a string_view point into the caller's text, which has to outlive
 * the result. Numbers are written and read with to_chars and from_chars, so the decimal sign is a
 * point everywhere.
 */
#include "engine/Text.h"

#include "engine/Utf8.h"

#include <utf8proc.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// The range from '\t' to '\r' takes in line feed, vertical tab and form feed as well.
bool IsBlank(char letter) { return letter == ' ' || (letter >= '\t' && letter <= '\r'); }

char SmallAscii(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

// UTF-16 writes a character above 0xFFFF as a pair of units.
int Units16(const Utf8Character& character) { return character.code > 0xFFFF ? 2 : 1; }

// Goes character by character, since a mapped letter may take a different number of bytes than the
// original.
std::string MapLetters(std::string_view text, utf8proc_int32_t (*map)(utf8proc_int32_t)) {
    std::string mapped;
    mapped.reserve(text.size());
    while (!text.empty()) {
        const Utf8Character character = FirstCharacter(text);
        if (character.IsDamaged()) {
            // A damaged byte is copied as it is; encoding its code would put three bytes of U+FFFD
            // in its place.
            mapped += text.front();
        } else {
            mapped += ToUtf8(static_cast<char32_t>(map(static_cast<utf8proc_int32_t>(character.code))));
        }
        text.remove_prefix(character.bytes);
    }
    return mapped;
}

// Writes a number without an exponent, whatever its size.
template <class Float>
std::string PlainDigits(Float value) {
    // Room for the longest cases: the largest double has 309 digits before the point, and the
    // smallest ones need well over 300 behind it.
    char digits[400];
    const auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr;
    return std::string(digits, end);
}

// Rounds to seven significant digits and never shows an exponent. The names for values that are
// not finite are written by hand, as to_chars has its own.
std::string SevenDigits(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char digits[64];
    const auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, 7).ptr;
    const std::string_view text(digits, static_cast<size_t>(end - digits));
    // Negative zero loses its sign.
    if (text.find('e') == text.npos) return text == "-0" ? "0" : std::string(text);
    // Very large or small: the same seven digits, written out.
    double rounded = 0;
    // Reading the rounded digits back and writing them plainly keeps the rounding: 1234567890
    // becomes "1.234568e+09" and then "1234568000".
    std::from_chars(digits, end, rounded);
    return PlainDigits(rounded);
}

}  // namespace

bool Equal(std::string_view a, std::string_view b, Case letters) {
    if (letters == Case::Exact) return a == b;
    const auto isAlike = [](char first, char second) { return SmallAscii(first) == SmallAscii(second); };
    // With both ends given, texts of different length are unequal. Only A to Z are matched with a
    // to z; an accented capital differs from its small letter.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), isAlike);
}

std::string ToUpper(std::string_view text) { return MapLetters(text, utf8proc_toupper); }

std::string ToLower(std::string_view text) { return MapLetters(text, utf8proc_tolower); }

std::string_view Trim(std::string_view text) {
    while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
        pieces.push_back(text.substr(0, end));
    }
    // What follows the last separator is a piece too, so an empty text gives one empty piece and
    // the result is never empty.
    pieces.push_back(text);
    return pieces;
}

std::string Join(std::span<const std::string> pieces, std::string_view separator) {
    std::string joined;
    for (const std::string& piece : pieces) {
        // Comparing addresses finds the first piece, which gets no separator, even when other
        // pieces have the same text.
        if (&piece != pieces.data()) joined += separator;
        joined += piece;
    }
    return joined;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view by) {
    std::string replaced;
    // An empty `what` would be found at the start forever; with this test the text comes back
    // unchanged. The search goes on behind each match and does not look at inserted text: "aaa"
    // with "aa" replaced by "b" gives "ba".
    for (size_t at; !what.empty() && (at = text.find(what)) != text.npos;
         text.remove_prefix(at + what.size())) {
        replaced.append(text.substr(0, at)).append(by);
    }
    return replaced.append(text);
}

int Length16(std::string_view text) {
    int units = 0;
    while (!text.empty()) {
        const Utf8Character character = FirstCharacter(text);
        units += Units16(character);
        text.remove_prefix(character.bytes);
    }
    return units;
}

std::string_view Cut16(std::string_view text, int units) {
    size_t at = 0;
    while (at < text.size()) {
        const Utf8Character character = FirstCharacter(text.substr(at));
        units -= Units16(character);
        // A pair that fits only by half is left out: with 2 units, "a" leaves 1, a following emoji
        // would bring it to -1, and the result is "a".
        if (units < 0) break;
        at += character.bytes;
    }
    return text.substr(0, at);
}

std::string Plain(std::string_view text) {
    // Labels show a doubled '<' as one and begin no markup with it.
    return Replace(text, "<", "<<");
}

std::string ToText(bool value) { return value ? "True" : "False"; }
std::string ToText(float value) { return SevenDigits(value); }
std::string ToText(double value) { return SevenDigits(value); }
std::string ToText(int64_t value) { return std::to_string(value); }
std::string ToText(uint64_t value) { return std::to_string(value); }
std::string ToExactText(float value) {
    // Without a given precision to_chars writes the fewest digits that restore the value in its
    // own type, which is why float must not be widened to double first.
    return std::isfinite(value) ? PlainDigits(value) : SevenDigits(value);
}
std::string ToExactText(double value) {
    return std::isfinite(value) ? PlainDigits(value) : SevenDigits(value);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    text = Trim(text);
    // from_chars takes a minus but no plus, so the plus is removed here. "+-5" keeps its plus and
    // is refused.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Anything left over refuses the text, as in "12px", and so does a value outside the type,
    // such as 300 for uint8_t.
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return std::nullopt;
    // from_chars also reads words such as "inf" and "nan" as floating-point numbers; they count as
    // none.
    if (!std::isfinite(number)) return std::nullopt;
    return number;
}

// The template's body is only in this source file, so other files link against these
// instantiations. A further number type needs its line here.
template std::optional<int8_t> ParseNumber(std::string_view);
template std::optional<uint8_t> ParseNumber(std::string_view);
template std::optional<int16_t> ParseNumber(std::string_view);
template std::optional<uint16_t> ParseNumber(std::string_view);
template std::optional<int32_t> ParseNumber(std::string_view);
template std::optional<uint32_t> ParseNumber(std::string_view);
template std::optional<int64_t> ParseNumber(std::string_view);
template std::optional<uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

std::optional<bool> ParseBool(std::string_view text) {
    text = Trim(text);
    if (Equal(text, "true", Case::Ignore)) return true;
    if (Equal(text, "false", Case::Ignore)) return false;
    return std::nullopt;
}

}  // namespace engine
