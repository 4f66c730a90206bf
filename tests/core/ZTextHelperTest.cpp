/*
 * Covers the text helpers of ZTextHelper and CGameUtility and the calendar functions of ZSystem.
 * Tables of inputs and results fix the formats of times, numbers and names, the expansion of
 * macros in braces, and the parsing of lists, where a malformed entry refuses the whole list. The
 * calendar test sets the clock by hand, so its results do not depend on the day it is run.
 */
#include "core/CGameUtility.Text.h"
#include "core/ZSystem.h"
#include "core/ZTextHelper.h"
#include "support/GameTime.h"

namespace {

using namespace ZCore::ZTextHelper;

TEST(ZTextHelper, FormatsCountdowns) {
    EXPECT_EQ(FormatDisplayTime((59 * 60 + 59) * 1000), "59:59");
    EXPECT_EQ(FormatDisplayTime(3600 * 1000), "01:00:00");
    // Hours go on past 24 and are not turned into days.
    EXPECT_EQ(FormatDisplayTime((48 * 60 + 5) * 60 * 1000), "48:05:00");
    // Milliseconds are cut, not rounded: 5999 is still five seconds. The false argument shows the
    // hours even when they are zero.
    EXPECT_EQ(FormatDisplayTime(5999, false), "00:00:05");
    EXPECT_EQ(FormatDisplayTime(-5000), "00:-05");
}

TEST(ZTextHelper, ExpandsMacros) {
    const std::map<std::string, Value> macros = {
        {"dmg", 120}, {"a", ""}, {"b", 2}, {"nested", "<{b}>"}, {"", "none"}};
    // A replacement is searched for macros again, so "{nested}" ends as "<2>". Names are
    // case-sensitive and reach to the first closing brace, which makes "x{b" one unknown name.
    // Without a closing brace the text stays as it is.
    const struct {
        const char *input, *text;
    } cases[] = {
        {"Deal {dmg} damage, {dmg} again", "Deal 120 damage, 120 again"},
        {"{a}{b}", "2"},
        {"{nested}!", "<2>!"},
        {"{DMG} {x{b}", "[missing] [missing]"},
        {"an open {dmg", "an open {dmg"},
        {"{} and {}", "none and none"},
        {"at the end {}", "at the end {}"},
    };
    for (const auto& [input, text] : cases) EXPECT_EQ(ExpandStringMacro(input, macros), text);

    // The first character is not looked at again, but what follows it is, however short the text has become.
    const auto textOf = [](std::string_view name) {
        return name == "first" ? "{x}" : name == "x" ? "" : "1";
    };
    EXPECT_EQ(ExpandMacros("{first}{x}a{n}!", textOf, 1), "a1!");
}

TEST(ZTextHelper, EndsWhateverPlayersWrite) {
    // These macros bring themselves back, and `grow` doubles each time, so the expansion ends only
    // if it has a limit of its own. The test asks for an end and a bounded size, not for a certain
    // text.
    const std::map<std::string, Value> macros = {
        {"self", "{self}"}, {"grow", "{grow}{grow}"}, {"long", std::string(10'000, 'x') + "{grow}{long}"}};
    for (const char* input : {"{self} ", "{grow} ", "{long}{self}{grow} ", "{{{{}}}} "}) {
        EXPECT_LT(ExpandStringMacro(input, macros).size(), 100'000u) << input;
    }
    const std::string braces(500'000, '{');
    // Everything from the first opening brace to the first closing one is a single unknown name.
    // At this length, a search that started over at each brace would take billions of steps.
    EXPECT_EQ(ExpandStringMacro(braces + "}" + braces, macros), "[missing]" + braces);
    const std::string closing(500'000, '}');
    // Only the first closing brace belongs to the name; the other 499,999 remain as plain text.
    EXPECT_EQ(ExpandStringMacro(braces + closing, macros), "[missing]" + closing.substr(1));
}

TEST(ZTextHelper, CutsSplitsAndJoins) {
    // The three dots count toward the limit, so 6 leaves room for three letters.
    EXPECT_EQ(FormatMaxLength("abcdefgh", 6), "abc...");
    EXPECT_EQ(FormatMaxLength("abcdefgh", 3), "...");
    // The text takes 10 bytes in UTF-8 and still fits into 4, so the limit is not counted in
    // bytes.
    EXPECT_EQ(FormatMaxLength("小雨\U0001F525", 4), "小雨\U0001F525");
    std::string type, id;
    EXPECT_TRUE(SplitCredential("fb:1234", type, id));
    EXPECT_EQ(type + "/" + id, "fb/1234");
    EXPECT_FALSE(SplitCredential("a:b:c", type, id));
    // With more than one colon the text is not split: the type is emptied and the id receives the
    // whole input.
    EXPECT_EQ(type + "/" + id, "/a:b:c");
    EXPECT_EQ(JoinString(std::vector{1, -2, 3}, '|'), "1|-2|3");
    EXPECT_EQ(JoinString(std::vector<std::string>(), '|'), "");
    // The list is in byte order, where capitals come before small letters, as the binary search
    // needs.
    const std::vector<std::string> sorted = {"B", "a", "c"};
    EXPECT_EQ(Binarysearch(sorted, "c"), 2);
    EXPECT_EQ(Binarysearch(sorted, "b"), -1);
}

TEST(GameTexts, ShowTimesNumbersAndNames) {
    using namespace CGameUtility;
    // Without forced hours, minutes run up to 60: 3659 s is "60:59", and only 3660 s, or 61
    // minutes, brings in the hours. Negative times show as zero.
    const struct {
        int seconds;
        bool hours;
        const char* text;
    } times[] = {{0, false, "00:00"},       {59, false, "00:59"},   {3659, false, "60:59"},
                 {3660, false, "01:01:00"}, {59, true, "00:00:59"}, {360000, false, "100:00:00"},
                 {-5, true, "00:00:00"}};
    for (const auto& [seconds, hours, text] : times) EXPECT_EQ(ConvertTime(seconds, hours), text);
    // Thousands are grouped in the positive number only; -1000 keeps its plain form.
    EXPECT_EQ(ConvertNumber(9) + ConvertNumber(10) + ConvertNumber(1234567) + ConvertNumber(-1000),
              "9101,234,567-1000");
    EXPECT_EQ(ConvertPromotion(0.75f), 25);
    EXPECT_EQ(ConvertPromotion(0.7f), 30);
    // The share of the price still to pay becomes a rounded discount: 1 - 0.125 is 87.5 percent,
    // shown as 88.
    EXPECT_EQ(ConvertPromotion(0.125f), 88);
    EXPECT_EQ(ConvertPromotion(1), 0);
    // Of several parts the second is taken, while a name without a colon stays whole.
    EXPECT_EQ(ConvertName("a:b:c") + ConvertName("d") + ConvertName(""), "bd");
    EXPECT_EQ(CompareName("abc", "ABD"), -1);
    EXPECT_EQ(CompareName("ab", "abc"), -1);
    EXPECT_EQ(CompareName("Ábc", "áB"), 1);
    EXPECT_EQ(CompareName("Ab", "aB"), 0);
    // The order follows UTF-16 units: the first character begins with 0xD83D, which is below
    // 0xFF21 although its code point is higher.
    EXPECT_EQ(CompareName("\U0001F525", "\uFF21"), -1);
    EXPECT_EQ(Round(1.239f, 2), 1.23f);
    // Digits beyond the second are cut toward zero, for negative numbers as well.
    EXPECT_EQ(Round(-1.239f, 2), -1.23f);
    // Positions count from the right, beginning with 1, so position 2 of 1234 is 3. A position
    // outside the number gives -1.
    EXPECT_EQ(GetNumberValueAtPosition(1234, 2), 3);
    EXPECT_EQ(GetNumberValueAtPosition(1234, 5), -1);
    EXPECT_EQ(GetNumberValueAtPosition(7, 1), 7);
    EXPECT_EQ(GetNumberValueAtPosition(7, 0), -1);
}

TEST(GameTexts, ReadListsOrNothing) {
    using namespace CGameUtility;
    // Fields beyond the third are ignored, whereas too few are refused.
    EXPECT_EQ(ConvertStringToVector3("1 -2.5 3 9", ' '), (engine::Vector3{1, -2.5f, 3}));
    EXPECT_EQ(ConvertStringToVector3("1 2", ' '), std::nullopt);
    // Two separators in a row enclose an empty field, which is not a number.
    EXPECT_EQ(ConvertStringToVector2("1  2", ' '), std::nullopt);
    EXPECT_EQ(ConvertStringToArrayVector3("1 2 3|4 5 6", '|', ' '),
              (std::vector<engine::Vector3>{{1, 2, 3}, {4, 5, 6}}));
    EXPECT_EQ(ConvertStringToArrayInt("1|2|-3", '|'), (std::vector{1, 2, -3}));
    EXPECT_EQ(ConvertStringToArrayInt("1|", '|'), std::nullopt);
    EXPECT_EQ(ConvertStringToArrayByte("1|256", '|'), std::nullopt);
    EXPECT_EQ(
        ConvertArrayStringToString(ConvertListObjectToArrayString(std::vector<Value>{1, "x", 0.5f}), '|'),
        "1|x|0.5");
}

TEST(ZSystem, KnowsDaysAndWeeksInUtc) {
    using namespace ZCore::ZSystem;
    HandClock sunday;
    // One minute before midnight on a Sunday is the last minute of a week that began on Monday, 2
    // March.
    sunday.utc = engine::ToTicks({.year = 2026, .month = 3, .day = 8, .hour = 23, .minute = 59});
    constexpr int64_t Hour = 3'600'000;
    EXPECT_EQ(StartOfWeek(DayOfWeek::Monday), engine::ToTicks({.year = 2026, .month = 3, .day = 2}));
    EXPECT_EQ(StartOfWeek(DayOfWeek::Sunday), engine::ToTicks({.year = 2026, .month = 3, .day = 8}));
    EXPECT_EQ(MillisecondsSinceBeginWeekInUTC(Hour),
              engine::ToTicks({.year = 2026, .month = 3, .day = 2, .hour = 1}));
    EXPECT_EQ(MillisecondsSinceBeginDayInUTC(Hour),
              engine::ToTicks({.year = 2026, .month = 3, .day = 8, .hour = 1}));
    EXPECT_TRUE(IsTimeOfDayInRange(0, 24 * Hour));
    // 23:59 would lie between 22:00 and 02:00, but a range whose end comes before its start is not
    // taken across midnight.
    EXPECT_FALSE(IsTimeOfDayInRange(22 * Hour, 2 * Hour));
    EXPECT_EQ(GetUnixLocalTime(), 1773014340000);
    EXPECT_EQ(GetDeviceUniqueID(), "1773014340000");
    EXPECT_EQ(FromMillisecondsSinceUnixEpoch(1773014340000), sunday.utc);
    EXPECT_EQ(ConvertDateTimeToUnixTime(sunday.utc), 1773014340000);
    // The local time is converted back to UTC, so the result is the same in every time zone.
    EXPECT_EQ(ConvertDateLocalTimeToUnixTime(engine::LocalNow()), 1773014340000);
    // The CGameUtility versions count in seconds, those of ZSystem in milliseconds.
    EXPECT_EQ(CGameUtility::ConvertDateTimeToUnixTime(sunday.utc), 1773014340);
    EXPECT_EQ(CGameUtility::ConvertUnixTimeToDateTime(1773014340.0), sunday.utc);
}

}  // namespace
