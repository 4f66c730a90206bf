#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. Nothing here looks at the locale.
namespace engine {

// How text takes capitals into account when it is compared.
enum class Case { Exact, Ignore };

bool Equal(std::string_view a, std::string_view b, Case letters);
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
std::string_view Trim(std::string_view text);
// Keeps empty pieces: "7|70|" has three.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> pieces, std::string_view separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view by);

// Lengths that players see count 16-bit units.
int Length16(std::string_view text);
// The first `units` of them, never half a character.
std::string_view Cut16(std::string_view text, int units);

// Text that players or servers wrote, shown literally by labels that read colour markup.
std::string Plain(std::string_view text);

// Numbers as the game writes them: '.' for decimals, at most seven significant digits, "True" and "False".
std::string ToText(bool value);
std::string ToText(float value);
std::string ToText(double value);
std::string ToText(int64_t value);
std::string ToText(uint64_t value);
template <std::integral Int>
std::string ToText(Int value) {
    if constexpr (std::is_signed_v<Int>) return ToText(static_cast<int64_t>(value));
    return ToText(static_cast<uint64_t>(value));
}
// The shortest text that reads back as the same value.
std::string ToExactText(float value);
std::string ToExactText(double value);

// The whole text as a number that fits its type, or none. Blanks around it and a leading plus are accepted.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text);
// "true" and "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

// A value for Format, made from any number or text.
class FormatValue {
public:
    template <std::integral Int>
    FormatValue(Int value) : mKind(Kind::Integer), mInteger(static_cast<int64_t>(value)) {}
    FormatValue(bool value) : mKind(Kind::Text), mText(value ? "True" : "False") {}
    FormatValue(double value) : mKind(Kind::Number), mNumber(value) {}
    FormatValue(std::string_view value) : mKind(Kind::Text), mText(value) {}
    FormatValue(const std::string& value) : mKind(Kind::Text), mText(value) {}
    FormatValue(const char* value) : mKind(Kind::Text), mText(value) {}

    // `style` is what stands behind the colon: "D2", "0.0##", "0,0", or nothing.
    std::string Text(std::string_view style) const;

private:
    enum class Kind { Integer, Number, Text };

    Kind mKind;
    int64_t mInteger = 0;
    double mNumber = 0;
    std::string_view mText;
};

// Fills a pattern of the language tables: "{0}", "{0:D2}", "{0:0.0##}", "{0:0,0}"; "{{" is a brace. A
// place without a value, or one that is written wrongly, stays as it is.
std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values);
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
    if constexpr (sizeof...(values) == 0) {
        return FormatValues(pattern, {});
    } else {
        const FormatValue all[] = {values...};
        return FormatValues(pattern, all);
    }
}

}  // namespace engine
