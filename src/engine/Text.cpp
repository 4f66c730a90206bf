#include "engine/Text.h"

#include <utf8proc.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

bool Blank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

// The character that begins at `at`, and the number of its bytes. A damaged byte counts as one character.
int32_t CharacterAt(std::string_view text, size_t at, size_t& bytes) {
    utf8proc_int32_t character = 0;
    const auto* begin = reinterpret_cast<const utf8proc_uint8_t*>(text.data() + at);
    const utf8proc_ssize_t read =
        utf8proc_iterate(begin, static_cast<utf8proc_ssize_t>(text.size() - at), &character);
    bytes = read > 0 ? static_cast<size_t>(read) : 1;
    return read > 0 ? character : -1;
}

std::string MapLetters(std::string_view text, utf8proc_int32_t (*map)(utf8proc_int32_t)) {
    std::string mapped;
    mapped.reserve(text.size());
    for (size_t at = 0, bytes = 0; at < text.size(); at += bytes) {
        const int32_t character = CharacterAt(text, at, bytes);
        if (character < 0) {
            mapped += text[at];
            continue;
        }
        utf8proc_uint8_t encoded[4];
        const utf8proc_ssize_t length = utf8proc_encode_char(map(character), encoded);
        mapped.append(reinterpret_cast<const char*>(encoded), static_cast<size_t>(length));
    }
    return mapped;
}

// Writes a number without an exponent, whatever its size.
template <class Float>
std::string PlainDigits(Float value) {
    char digits[400];
    const auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr;
    return std::string(digits, end);
}

std::string SevenDigits(double value) {
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
    char digits[64];
    const auto end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, 7).ptr;
    const std::string_view text(digits, static_cast<size_t>(end - digits));
    if (text.find('e') == text.npos) return text == "-0" ? "0" : std::string(text);
    // Very large or small: the same seven digits, written out.
    double rounded = 0;
    std::from_chars(digits, end, rounded);
    return PlainDigits(rounded);
}

}  // namespace

bool Equal(std::string_view a, std::string_view b, Case letters) {
    if (letters == Case::Exact) return a == b;
    const auto small = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [&](char x, char y) { return small(x) == small(y); });
}

std::string ToUpper(std::string_view text) { return MapLetters(text, utf8proc_toupper); }

std::string ToLower(std::string_view text) { return MapLetters(text, utf8proc_tolower); }

std::string_view Trim(std::string_view text) {
    while (!text.empty() && Blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && Blank(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
        pieces.push_back(text.substr(0, end));
    }
    pieces.push_back(text);
    return pieces;
}

std::string Join(std::span<const std::string> pieces, std::string_view separator) {
    std::string joined;
    for (const std::string& piece : pieces) {
        if (&piece != pieces.data()) joined += separator;
        joined += piece;
    }
    return joined;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view by) {
    std::string replaced;
    for (size_t at; !what.empty() && (at = text.find(what)) != text.npos;
         text.remove_prefix(at + what.size())) {
        replaced.append(text.substr(0, at)).append(by);
    }
    return replaced.append(text);
}

int Length16(std::string_view text) {
    int units = 0;
    for (size_t at = 0, bytes = 0; at < text.size(); at += bytes) {
        units += CharacterAt(text, at, bytes) > 0xFFFF ? 2 : 1;
    }
    return units;
}

std::string_view Cut16(std::string_view text, int units) {
    size_t at = 0;
    for (size_t bytes = 0; at < text.size(); at += bytes) {
        units -= CharacterAt(text, at, bytes) > 0xFFFF ? 2 : 1;
        if (units < 0) break;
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
    return std::isfinite(value) ? PlainDigits(value) : SevenDigits(value);
}
std::string ToExactText(double value) {
    return std::isfinite(value) ? PlainDigits(value) : SevenDigits(value);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return std::nullopt;
    if (!std::isfinite(number)) return std::nullopt;
    return number;
}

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
