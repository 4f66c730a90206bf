/*
 * Checks the conversions between text and values: patterns, numbers, enums and JSON records. Most
 * cases sit at an edge, such as a range limit, a rounding tie, a malformed text or a character
 * outside the basic plane. Parsers answer bad input with an empty optional or an error text, while
 * numeric conversions clamp to the range of their target. The JSON tests fill the same record
 * several times, so values from an earlier read matter to the later checks.
 */
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Numbers.h"
#include "engine/Text.h"

#include <boost/json.hpp>

namespace {

using namespace engine;

TEST(Text, FormatsPatternsOfTheLanguageTables) {
    // The first member holds what Format returned, not the pattern itself. A placeholder without
    // an argument stays as written, and braces inside an inserted value are not expanded again.
    // Floats are shown with seven significant digits, so 16777216 becomes 16777220 and 0.1f + 0.2f
    // becomes 0.3.
    const struct {
        std::string pattern, text;
    } cases[] = {
        {Format("{0} of {1}", 3, "many"), "3 of many"},
        {Format("{0:D2}:{1:D2}", 7, 12), "07:12"},
        {Format("{0:0.0##} {0:0.00}", 1.5f), "1.5 1.50"},
        {Format("{0:0,0} {1:0,0}", 1234567, 7), "1,234,567 07"},
        {Format("{0:0.0##}", -0.00001), "0.0"},
        {Format("{1} {x} {0", 1), "{1} {x} {0"},
        {Format("{{0}} {0}", true), "{0} True"},
        {Format("{0}", "{0}"), "{0}"},
        {Format("{0}", 16777216.0f), "16777220"},
        {Format("{0}", 0.1f + 0.2f), "0.3"},
    };
    for (const auto& [pattern, text] : cases) EXPECT_EQ(pattern, text);
}

TEST(Text, ReadsNumbersWhole) {
    EXPECT_EQ(ParseNumber<float>("nan"), std::nullopt);
    EXPECT_EQ(ParseNumber<double>("-inf"), std::nullopt);
    // Spaces around the number and one plus sign are accepted, and 65535 is the highest value of
    // the type.
    EXPECT_EQ(ParseNumber<uint16_t>(" +65535 "), 65535);
    // The whole text must be a number in range: a fraction, a trailing letter or 65536 gives
    // nothing, not a shortened or wrapped value.
    for (const char* bad : {"", " ", "12.5", "-1", "65536", "1x", "+-1"}) {
        EXPECT_EQ(ParseNumber<uint16_t>(bad), std::nullopt) << bad;
    }
    EXPECT_EQ(ParseNumber<float>("1E+10"), 1e10f);
}

TEST(Text, CountsAsPlayersSeeIt) {
    EXPECT_EQ(ToUpper("Đấu trường"), "ĐẤU TRƯỜNG");
    // Counted in UTF-16 units: 3 + 1 + 2 + 1, and 2 for the last character, which needs a
    // surrogate pair.
    EXPECT_EQ(Length16("Đấu 小雨 \U0001F525"), 9);
    // A cut at 3 would split the pair, so the whole character is left out.
    EXPECT_EQ(Cut16("小雨\U0001F525", 3), "小雨");
    // The trailing separator yields a third, empty part.
    EXPECT_EQ(Split("7|70|", '|').size(), 3u);
}

TEST(Numbers, SaturateInsteadOfOverflowing) {
    EXPECT_EQ(ToDate(FromUnixMilliseconds(INT64_MAX)).year, 9999);
    EXPECT_EQ(FromUnixMilliseconds(INT64_MIN), 0);
    // Ties go to the even neighbour, so 2.5 falls to 2 while 3.5 rises to 4.
    EXPECT_EQ(Round(2.5), 2);
    EXPECT_EQ(Round(3.5), 4);
    EXPECT_EQ(Truncate(-2.9), -2);
    EXPECT_EQ(Floor(-2.1), -3);
    EXPECT_EQ(Truncate<uint8_t>(300.0), 255);
    EXPECT_EQ(Truncate<int64_t>(1e300), std::numeric_limits<int64_t>::max());
    // Not a number has no nearest limit and becomes 0.
    EXPECT_EQ(Truncate(std::nan("")), 0);
    EXPECT_EQ((Saturate<uint16_t>(-5)), 0);
}

enum class Rarity { Common, Rare };
BOOST_DESCRIBE_ENUM(Rarity, Common, Rare)

TEST(Enum, ReadsNamesAndTheirNumbers) {
    EXPECT_EQ(ParseEnum<Rarity>("Rare"), Rarity::Rare);
    EXPECT_EQ(ParseEnum<Rarity>("rare"), std::nullopt);
    EXPECT_EQ(ParseEnum<Rarity>("rare", Case::Ignore), Rarity::Rare);
    // The text of a number is accepted too, but only if an enumerator has that value: 1 is Rare
    // and 7 is nothing.
    EXPECT_EQ(ParseEnum<Rarity>("1"), Rarity::Rare);
    EXPECT_EQ(ParseEnum<Rarity>("7"), std::nullopt);
    EXPECT_EQ(EnumName(Rarity::Rare), "Rare");
}

struct Row {
    std::string id;
    // A default other than 0 shows whether a missing key leaves the member alone.
    int level = 7;
    float factor = 0;
    Rarity rarity = Rarity::Common;
    std::vector<int> costs;
};

TEST(Json, FillsARecordFromItsTable) {
    static const JsonField<Row> Fields[] = {{"_ID", &Row::id, Presence::Required},
                                            {"Level", &Row::level},
                                            {"Rarity", &Row::rarity},
                                            {"Costs", &Row::costs},
                                            {"Factor", &Row::factor}};
    Row row;
    // Gives an empty text on success. The row is captured by reference and not cleared between
    // calls.
    const auto read = [&](std::string_view text) {
        const std::optional<ParseError> error = ReadRecord(*ParseJson(text), row, Fields);
        return error ? error->text : "";
    };
    // Values are converted where they fit: 12 becomes a text, "1" and 2.0 become whole numbers,
    // and the enum name ignores case.
    EXPECT_EQ(read(R"({"_ID": 12, "Rarity": "rare", "Costs": ["1", 2.0], "Factor": "0.5"})"), "");
    EXPECT_EQ(row.id, "12");
    EXPECT_EQ(row.level, 7);
    EXPECT_EQ(row.rarity, Rarity::Rare);
    EXPECT_EQ(row.costs, (std::vector{1, 2}));
    EXPECT_EQ(row.factor, 0.5f);
    EXPECT_EQ(read(R"({"Level": 3})"), "_ID is missing");
    EXPECT_EQ(read(R"({"_ID": "b", "Level": 3.5, "Factor": 9})"), "Level: not a value of its kind: 3.5");
    EXPECT_EQ(row.id, "b");
    // Fields are read in the order of the table and reading stops at the first fault. The id was
    // therefore replaced, while Factor, listed after Level, keeps its 0.5 from the first read.
    EXPECT_EQ(row.factor, 0.5f);
}

struct Bag {
    std::map<int, std::string> names;
    std::vector<Bag> inner;
    int weight = 0;

    // The size must match the number of rows in the definition below.
    static const JsonField<Bag> Fields[3];
    std::optional<ParseError> LoadJSON(const Json& from) { return ReadRecord(from, *this, Fields); }
};
const JsonField<Bag> Bag::Fields[] = {
    {"names", &Bag::names}, {"inner", &Bag::inner}, {"weight", &Bag::weight}};

TEST(Json, FillsRecordsInRecords) {
    Bag bag;
    EXPECT_FALSE(bag.LoadJSON(*ParseShared(R"({"inner": [{"names": {"7": "rope"}}, {"weight": "3"}]})")));
    ASSERT_EQ(bag.inner.size(), 2u);
    EXPECT_EQ(bag.inner[0].names[7], "rope");
    EXPECT_EQ(bag.inner[1].weight, 3);

    const SharedJson spoilt = ParseShared(R"({"inner": [{"weight": "heavy"}], "weight": 5})");
    // Each level puts its key in front, so the message shows the path to the bad value.
    EXPECT_EQ(bag.LoadJSON(*spoilt)->text, "inner: weight: not a value of its kind: heavy");
    EXPECT_EQ(bag.weight, 0);
    // Unlike ReadRecord, this goes on after a fault and collects the errors: weight is set now,
    // and the faulty inner keeps its two earlier bags.
    EXPECT_EQ(ReadEachKey(*spoilt, bag, Bag::Fields).size(), 1u);
    EXPECT_EQ(bag.weight, 5);
    EXPECT_EQ(bag.inner.size(), 2u);
}

TEST(Json, WritesWhatItRead) {
    // The keys are not in alphabetical order and the big number is 2^53 + 1, which a double cannot
    // hold, so a reader that sorts or goes through double would change the text.
    const std::string text =
        R"({"b":1,"a":[true,null,"Đ\n"],"big":9007199254740993,"whole":3,"small":0.0000001})";
    EXPECT_EQ(WriteJson(*ParseJson(text)), text);
    // Fractions without a fractional part are written as whole numbers.
    EXPECT_EQ(WriteJson(*ParseJson("[3.0, 1e3] // end", nullptr, JsonComments::Allow)), "[3,1000]");
    std::string why;
    EXPECT_EQ(ParseJson("{\n\"a\": }", &why), std::nullopt);
    EXPECT_NE(why.find("line 2"), why.npos) << why;
    EXPECT_EQ(ParseJson(std::string(1000, '[')), std::nullopt);
}

}  // namespace
