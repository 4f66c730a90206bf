/*
 * Formats, expands, splits, joins and searches texts. The expansion is the involved part:
 * ExpandMacros picks the next name and asks for its text, ReplaceMacro puts that text in
 * everywhere at once, and the search starts over on the result until nothing is left or a limit is
 * met.
 */
#include "core/ZTextHelper.h"

#include "engine/Text.h"

#include <algorithm>

namespace ZCore::ZTextHelper {

namespace {

// Both limits bound ExpandMacros. A text that holds its own name would go on for ever, and one
// that holds it twice, such as "{a}{a}" for a, would double in every round.
constexpr int MostReplacements = 256;
constexpr size_t MostGrowth = 1 << 16;

// Every "{name}" replaced by a value; none when the text would become longer than `most`.
std::optional<std::string> ReplaceMacro(std::string_view text, std::string_view name, std::string_view value,
                                        size_t most) {
    std::string replaced;
    // Names hold no closing brace, so one look at each closing brace finds them all.
    for (size_t close; (close = text.find('}')) != text.npos; text.remove_prefix(close + 1)) {
        std::string_view before = text.substr(0, close);
        // With the name x and the value 1, "a{x}b" is seen as "a{x" before the brace; the two
        // characters "{x" are cut, "a1" is appended and "b" remains. Other closing braces are
        // copied as they are.
        const bool isMacro =
            before.ends_with(name) && before.substr(0, before.size() - name.size()).ends_with('{');
        if (isMacro) before.remove_suffix(name.size() + 1);
        replaced.append(before).append(isMacro ? value : "}");
        if (replaced.size() > most) return std::nullopt;
    }
    return replaced.append(text);
}

}  // namespace

std::string FormatDisplayTime(int64_t milliseconds, bool isAutoShort) {
    // Parts of a second are dropped: 59,999 ms show as "00:59". Hours do not wrap at 24.
    const int64_t seconds = milliseconds / 1000;
    const int64_t hours = seconds / 3600;
    if (isAutoShort && hours < 1) return engine::Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
    return engine::Format("{0:D2}:{1:D2}:{2:D2}", hours, seconds / 60 % 60, seconds % 60);
}

std::string ExpandMacros(std::string_view input, const MacroText& textOf, size_t restart) {
    std::string text(input);
    size_t open = text.find('{');
    for (int replacements = 0; replacements < MostReplacements && open != text.npos; ++replacements) {
        const size_t close = text.find('}', open);
        if (close == text.npos) break;
        const std::string name = text.substr(open + 1, close - open - 1);
        // Reckoned before the replacement, because `close` is a place in the old text.
        const bool isLast = close + 1 == text.size();
        if (isLast && name.empty()) break;
        std::optional<std::string> replaced =
            ReplaceMacro(text, name, textOf(name).value_or("[missing]"), input.size() + MostGrowth);
        // Too long: the text of the round before stands, with its remaining macros unexpanded.
        if (!replaced) break;
        text = std::move(*replaced);
        if (isLast) break;
        open = text.find('{', restart);
    }
    return text;
}

std::string ExpandStringMacro(std::string_view input, const std::map<std::string, Value>& macro) {
    return ExpandMacros(input, [&](std::string_view name) {
        const auto found = macro.find(std::string(name));
        return found == macro.end() ? std::nullopt : std::optional(found->second.Text());
    });
}

std::string FormatMaxLength(std::string_view input, int maxLength) {
    if (engine::Length16(input) <= maxLength) return std::string(input);
    // Three units are kept back for the dots: with a limit of 10, "Hello world!" becomes "Hello
    // w...".
    return std::string(engine::Cut16(input, std::max(maxLength - 3, 0))) + "...";
}

bool SplitCredential(std::string_view input, std::string& creType, std::string& id) {
    const std::vector<std::string_view> parts = engine::Split(input, ':');
    // "a:b:c" has three parts, so all of it becomes the id. `input` must not view `creType`, which
    // is written before the id is read.
    const bool isPair = parts.size() == 2;
    creType = isPair ? parts[0] : "";
    id = isPair ? parts[1] : input;
    return isPair;
}

std::string JoinString(std::span<const std::string> data, char seperator) {
    return engine::Join(data, std::string_view(&seperator, 1));
}

std::string JoinString(std::span<const int> data, char seperator) {
    std::vector<std::string> texts;
    for (const int number : data) texts.push_back(std::to_string(number));
    return JoinString(texts, seperator);
}

int Binarysearch(std::span<const std::string> data, std::string_view searchElement) {
    // Gives the first element not below the text, hence the test for equality: "b" in {"a", "c"}
    // lands on "c" and answers -1. Of duplicates, the first is found.
    const auto found = std::lower_bound(data.begin(), data.end(), searchElement);
    return found != data.end() && *found == searchElement ? static_cast<int>(found - data.begin()) : -1;
}

}  // namespace ZCore::ZTextHelper
