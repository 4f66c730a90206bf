/*
 * Reads typed values from a table of texts through chained calls, and checks what each link leaves
 * behind. The first test follows the reader's failure state along a chain and past it; the second
 * shows that the destination's type, or an explicit template argument, decides how a text is
 * parsed.
 */
#include "battle/entities/BattleTypes.h"
#include "battle/rules/ParamReader.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/SubSkills.h"

#include <gtest/gtest.h>

namespace {

TEST(ParamReader, StopsAtTheFirstFailureAndKeepsWhatItHasRead) {
    // 70000 is above 65535, the most a uint16_t holds, so reading "Range" fails and the variable
    // keeps its 9.
    const Params params{{"bufftime", "2.5"}, {"Range", "70000"}, {"Count", "3"}};
    float seconds = 0;
    uint16_t range = 9;
    int count = 1;
    ParamReader in(params);
    // May passes over an absent key, while Need accepts whichever of several spellings is present.
    EXPECT_TRUE(in.May("Colour", count).Need({"BuffTime", "bufftime"}, seconds));
    // "Count" is in the table, yet count stays 1, because nothing after the failed "Range" is
    // read.
    EXPECT_FALSE(in.Need("Range", range).Need("Count", count));
    EXPECT_EQ(std::tuple(seconds, range, count, in.Key()), std::tuple(2.5f, 9, 1, "Range"));

    // Resume lets the chain go on, so count becomes 3. Key() then moves to the new failure, while
    // FirstBadKey() still holds the old one.
    EXPECT_FALSE(in.Resume().Need("Count", count).Need("Colour", count));
    EXPECT_EQ(std::tuple(count, in.Key(), in.FirstBadKey()), std::tuple(3, "Colour", "Range"));
}

TEST(ParamReader, TheFieldPicksTheParser) {
    const Params params{{"Two", "2"},
                        {"Wide", "257"},
                        {"Name", "ice"},
                        {"Particles", "12-1,x,13-2-9|14"},
                        {"Skills", "7|70|71|x|72"}};
    bool flag = true;
    VORN::EScanMode mode{};
    VORN::EElemental element{};
    ParticleList particles;
    SubSkills list;
    OneSubSkill<'|'> one;
    ParamReader in(params);
    in.Need("Two", flag).Need<uint16_t>("Wide", mode).Need<ByName>("Name", element);
    EXPECT_TRUE(in.Need("Particles", particles).Need("Skills", list).Need("Skills", one));
    // The text "2" is accepted for a flag but does not count as true.
    EXPECT_FALSE(flag);
    EXPECT_EQ(mode, VORN::EScanMode::AllEnemyAlive);
    EXPECT_EQ(element, VORN::EElemental::Ice);
    // The unreadable "x" is skipped, the third number of "13-2-9" is dropped, and the 14 behind
    // the bar is not taken.
    EXPECT_TRUE((particles == std::vector<ParticleRef>{{12, 1}, {13, 2}}));
    EXPECT_EQ(list.skillID, 7u);
    // Here "x" ends the list instead of being skipped, so 72 is lost.
    EXPECT_EQ(list.subSkillIDs, (std::vector<uint32_t>{70, 71}));
    EXPECT_EQ(one.subSkillIDs, std::vector<uint32_t>{70});
    // The same 257 passed above when read as uint16_t first; read straight into the enum it is
    // refused.
    EXPECT_FALSE(in.Need("Wide", mode));
}

}  // namespace
