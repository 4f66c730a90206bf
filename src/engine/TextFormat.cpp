/*
 * Fills the places of a pattern with values and writes numbers in the style that a place asks for.
 * FormatValues copies the text between braces and gives each place to FillPlace, which picks the
 * value by its index and calls FormatValue::Text with the rest. That chooses between whole-number
 * padding, a digit style and plain ToText. Values of text are only viewed, so their strings must
 * live until the call is over.
 */
#include "engine/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// What a style such as "0,0.0##" asks for.
struct DigitStyle {
    int leastWhole = 0;
    int leastFraction = 0;
    int mostFraction = 0;
    bool thousands = false;
};

// Reads the style from left to right; the first point switches from whole places to decimals. A
// sign that has no meaning at its place refuses the whole style, and the number is then written
// plainly.
std::optional<DigitStyle> ReadDigitStyle(std::string_view style) {
    DigitStyle read;
    bool fraction = false;
    for (const char sign : style) {
        if (sign == '.' && !fraction) {
            fraction = true;
        } else if (sign == ',' && !fraction) {
            read.thousands = true;
        } else if ((sign == '0' || sign == '#') && fraction) {
            ++read.mostFraction;
            // A 0 makes the places before it show as well: "0.0##" shows one to three decimals,
            // "0.#0" always two.
            if (sign == '0') read.leastFraction = read.mostFraction;
        } else if (sign == '0' || sign == '#') {
            // Behind the first 0 every place is one that always shows.
            if (sign == '0' || read.leastWhole > 0) ++read.leastWhole;
        } else {
            return std::nullopt;
        }
    }
    return read;
}

std::string WithThousands(std::string digits) {
    // Working from the right keeps the positions still to come valid: "1234567" becomes "1234,567"
    // and then "1,234,567".
    for (int at = static_cast<int>(digits.size()) - 3; at > 0; at -= 3)
        digits.insert(static_cast<size_t>(at), ",");
    return digits;
}

std::string ApplyDigitStyle(double value, const DigitStyle& style) {
    char digits[400];
    // At most 309 whole digits, a point and 30 decimals fit into the buffer.
    const int fraction = std::min(style.mostFraction, 30);
    const auto end =
        std::to_chars(digits, digits + sizeof digits, std::abs(value), std::chars_format::fixed, fraction)
            .ptr;
    std::string whole(digits, end);
    std::string rest;
    if (const size_t point = whole.find('.'); point != whole.npos) {
        rest = whole.substr(point + 1);
        whole.resize(point);
    }
    while (static_cast<int>(rest.size()) > style.leastFraction && rest.back() == '0') rest.pop_back();
    // A lone zero is not shown unless the style asks for it: 0.5 is ".5" with "#.#" and "0.5" with
    // "0.#".
    if (whole == "0") whole.clear();
    if (static_cast<int>(whole.size()) < style.leastWhole) {
        whole.insert(0, static_cast<size_t>(style.leastWhole) - whole.size(), '0');
    }
    if (style.thousands) whole = WithThousands(whole);
    // Looks at the finished digits, commas included, so that a value rounded to nothing has no
    // minus: -0.04 with "0.0" gives "0.0".
    const bool zero = (whole + rest).find_first_not_of("0,") == std::string::npos;
    return (value < 0 && !zero ? "-" : "") + whole + (rest.empty() ? "" : "." + rest);
}

// "D2": at least so many digits.
std::string ApplyLeastDigits(int64_t value, std::string_view digits) {
    std::string text = ToText(value);
    // 1 for the minus, which does not count as a digit and stays in front of the zeros: -5 with
    // "D2" gives "-05".
    const size_t sign = value < 0;
    // A missing or unreadable count adds no zeros, and a large one is held to 99.
    const auto least = static_cast<size_t>(std::clamp(ParseNumber<int>(digits).value_or(0), 0, 99));
    if (text.size() - sign < least) text.insert(sign, least - (text.size() - sign), '0');
    return text;
}

// What a place such as "0:D2" shows; none when it names no value.
std::optional<std::string> FillPlace(std::string_view place, std::span<const FormatValue> values) {
    const size_t colon = std::min(place.find(':'), place.size());
    // An unsigned index refuses "-1"; names and empty places fail here as well.
    const std::optional<uint16_t> index = ParseNumber<uint16_t>(place.substr(0, colon));
    if (!index || *index >= values.size()) return std::nullopt;
    // Without a colon, colon + 1 would lie beyond the end and substr would throw; the limit gives
    // an empty style instead.
    return values[*index].Text(place.substr(std::min(colon + 1, place.size())));
}

}  // namespace

std::string FormatValue::Text(std::string_view style) const {
    if (mKind == Kind::Text) return std::string(mText);
    if (mKind == Kind::Integer && !style.empty() && (style[0] == 'D' || style[0] == 'd')) {
        return ApplyLeastDigits(mInteger, style.substr(1));
    }
    const double number = mKind == Kind::Integer ? static_cast<double>(mInteger) : mNumber;
    const std::optional<DigitStyle> digits = style.empty() ? std::nullopt : ReadDigitStyle(style);
    if (digits && std::isfinite(number)) return ApplyDigitStyle(number, *digits);
    // Whole numbers without a usable style are written from the integer itself, as a double could
    // not hold each large one exactly.
    return mKind == Kind::Integer ? ToText(mInteger) : ToText(number);
}

std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values) {
    std::string out;
    out.reserve(pattern.size() + 16);
    while (!pattern.empty()) {
        const size_t brace = pattern.find_first_of("{}");
        out += pattern.substr(0, brace);
        if (brace == pattern.npos) break;
        pattern.remove_prefix(brace);
        // A doubled brace of either kind stands for one.
        if (pattern.size() > 1 && pattern[1] == pattern[0]) {
            out += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const size_t end = pattern[0] == '{' ? pattern.find('}') : pattern.npos;
        const std::optional<std::string> filled =
            end == pattern.npos ? std::nullopt : FillPlace(pattern.substr(1, end - 1), values);
        // When nothing fills the place, only its brace is copied and the search goes on right
        // behind it. Later places still count: "{a {0}" with 5 gives "{a 5".
        out += filled ? *filled : std::string(1, pattern[0]);
        pattern.remove_prefix(filled ? end + 1 : 1);
    }
    return out;
}

}  // namespace engine
