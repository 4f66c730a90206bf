/*
 * Checks how campaign nodes and the units standing in them are read from JSON text. Each case
 * parses a small document, with Loaded for a node or Unit for a unit, and compares the fields that
 * come out. Errors that the reader should report are announced with ExpectError ahead of the parse
 * that causes them, while a malformed position is expected to throw instead.
 */
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "support/Tables.h"
#include "support/TestLog.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Condition = CNodeCharacterInfo::ConditionType;

namespace {

CNodeCharacterInfo Unit(std::string_view entry) { return CNodeCharacterInfo(*engine::ParseShared(entry)); }

// A missing Type and an unknown one end differently: "{}" leaves Arena, while "Elite" matches no
// kind and falls back to Campaign.
TEST(ZNodeInfo, KindIsReadInAnyLetterCaseAndIsCampaignWhenUnknown) {
    EXPECT_EQ(Loaded<ZNodeInfo>("{}").Type, VORN::ENodeType::Arena);
    EXPECT_EQ(Loaded<ZNodeInfo>(R"({"Type": "campaign_elite"})").Type, VORN::ENodeType::Campaign_Elite);
    EXPECT_EQ(Loaded<ZNodeInfo>(R"({"Type": "Elite"})").Type, VORN::ENodeType::Campaign);
}

TEST(ZNodeInfo, ReadsItsLinksAndPreviews) {
    // Announced for the entry "x" in Constraint, which has no colon. The pairs around it, 101:3
    // and 102:2, must still be read.
    ExpectError("something wrong with constraint field");
    const ZNodeInfo node =
        Loaded<ZNodeInfo>(R"({"NodeUnlock": "7|8||9", "EliteList": "|7", "Constraint": "101:3|x|102:2",
        "NodeSideIDOrder": "|103", "NodeColor": "FF8000", "ListDescriptionCharacterID": "c1|c2",
        "ListDescriptionCharacterStar": "3|4", "ListDescriptionCharacterGrade": "null"})");
    // Reading stops at the first empty part, so "7|8||9" loses its 9 and "|7" gives an empty list.
    EXPECT_THAT(node.NodeUnlockList, ElementsAre(7, 8));
    EXPECT_THAT(node.EliteNodeIDList, IsEmpty());
    EXPECT_EQ(node.Constraint, (std::map<int, int>{{101, 3}, {102, 2}}));
    // Here an empty part counts as 0 instead of ending the list, so 103 keeps its second place.
    EXPECT_THAT(node.NodeSideIDList, ElementsAre(0, 103));
    EXPECT_EQ(node.NodeColor, engine::Color::Hex(0xFF8000));
    EXPECT_THAT(node.ListDescriptionCharacterID, ElementsAre("c1", "c2"));
    EXPECT_THAT(node.ListDescriptionCharacterStar, ElementsAre(3, 4));
    EXPECT_THAT(node.ListDescriptionCharacterGrade, IsEmpty());
}

TEST(CNodeCharacterInfo, ReadsWhoStandsWhereAndWhenItEnters) {
    const CNodeCharacterInfo unit = Unit(R"({"CharIndex": 3, "Index": 5, "ID": "c1", "Pos": "1.5 0 -2",
        "Skills": "9|9", "SkillLV": "3,2,1", "Boss": "TRUE", "EnteredTime": 5, "SummonedIndexes": "4_5|6"})");
    EXPECT_EQ(unit.Base.Index, 3);
    EXPECT_EQ(unit.Base.ID, "c1");
    EXPECT_EQ(unit.Base.Position, (engine::Vector3{1.5f, 0, -2}));
    EXPECT_THAT(unit.Base.ListSkillLevel, ElementsAre(3, 2, 1));
    EXPECT_TRUE(unit.Base.IsBoss);
    // The document's 5 is held multiplied by a thousand, as is the 10 of "timer_10" below.
    EXPECT_EQ(unit.Extra->EnteredTime, 5000);
    // Bars split the groups and underscores the indexes inside one, so "4_5|6" becomes {4, 5} and
    // {6}.
    EXPECT_THAT(unit.Extra->ListSummonedIndexes, ElementsAre(ElementsAre(4, 5), ElementsAre(6)));
    EXPECT_THROW(Unit(R"({"Pos": "1 2"})"), engine::ParseError);
}

TEST(CNodeCharacterInfo, ConditionsOfBuffs) {
    // Wraps one condition text in a unit with two buffs. The first has nothing but an ID and is
    // left out of the list, which is why at(0) below is the buff with ID 7.
    const auto buffs = [](std::string_view condition) {
        return Unit(R"({"Buffs": [{"ID": 5}, {"ID": 7, "Value": {"Damage": 20}, "Condition": ")" +
                    std::string(condition) + "\"}]}")
            .ListBuff;
    };
    // Each row gives the text, then the expected kind, whole number, fraction and string. A kind
    // fills at most one of the three values: "hp_30%" sets 0.3 and leaves the whole number 0,
    // while "hp_1000" does the reverse.
    const std::tuple<std::string_view, Condition, int, float, std::string> cases[] = {
        {"hp_1000", Condition::HP, 1000, 0, ""},
        {"hp_30%", Condition::HPPercent, 0, 0.3f, ""},
        {"timer_10", Condition::Time, 10000, 0, ""},
        {"hit_5", Condition::Hit, 5, 0, ""},
        {"appear_h1|h2", Condition::CharacterAppear, 0, 0, "h1|h2"},
        {"die", Condition::BeingKilled, 0, 0, ""},
        {"cc", Condition::BeingCrownControl, 0, 0, ""},
    };
    for (const auto& expected : cases) {
        const CNodeCharacterInfo::BuffInfo buff = buffs(std::get<0>(expected)).at(0);
        EXPECT_EQ(std::tuple(buff.ConditionFunction, buff.Condition, buff.ConditionValueInt,
                             buff.ConditionValueFloat, buff.ConditionValueString),
                  expected);
        EXPECT_EQ(buff.ID, 7);
        EXPECT_EQ(buff.Value.at("Damage"), "20");
    }
    // A condition that can't be read costs the whole buff, so a buff isn't kept with its condition
    // missing.
    for (const std::string invalid : {"hp", "time_1_2", "fly_3"}) {
        ExpectError("invalid condition \"" + invalid + "\"");
        EXPECT_THAT(buffs(invalid), IsEmpty());
    }
}

}  // namespace
