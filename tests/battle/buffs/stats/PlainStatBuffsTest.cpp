/*
 * Checks the simplest stat buffs, which change one stat by points or by percent for as long as
 * they run. The first test sends a table of buffs one after another through a single fight, so
 * each must leave the hero as it found it. The second covers endless buffs, which add up, survive
 * a level-up and end with their carrier's death.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/TestSkills.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using Stat = VORN::EEntityDataFields;

class PlainStatBuffs : public testing::Test {
protected:
    Skirmish fight{{Post("hero", {})}, {Post("foe", {200, 0, 0})}};
    CCharacter& hero = fight["hero"];
};

TEST_F(PlainStatBuffs, ChangeTheirStatForTheirTime) {
    // Field names work in both spellings, and a DataField of x changes nothing here. Element 0
    // fits this hero and 1 does not; a row without Element applies too. A change of HP moves
    // current health as well: -50 brings 500 to 450.
    const struct {
        BuffType type;
        Params params;
        Stat stat;
        float change;
        int health = 0;
    } cases[] = {
        {ModifyDataStatValue, {{"DataField", "36"}, {"ModifyValue", "7"}}, Stat::SkillPower_Physical, 7},
        {ModifyDataStatValue, {{"datafield", "138"}, {"modifyvalue", "3"}}, Stat::Damage_Physical, 3},
        {ModifyDataStatValue, {{"DataField", "9"}, {"ModifyValue", "-50"}}, Stat::HP, -50, -50},
        {ModifyDataStatValue, {{"DataField", "x"}, {"ModifyValue", "7"}}, Stat::SkillPower_Physical, 0},
        {ModifyDataStatPercent, {{"DataField", "9"}, {"ModifyPercent", "20"}}, Stat::HP, 200, 200},
        {ModifyDataStatByElement,
         {{"DataField", "36"}, {"ModifyValue", "7"}, {"Element", "0"}},
         Stat::SkillPower_Physical,
         7},
        {ModifyDataStatByElement,
         {{"DataField", "36"}, {"ModifyValue", "7"}, {"Element", "1"}},
         Stat::SkillPower_Physical,
         0},
        {ModifyDataStatPercentByElement,
         {{"DataField", "36"}, {"ModifyPercent", "-25"}},
         Stat::SkillPower_Physical,
         -25},
    };
    hero.SetHealth(500);
    for (auto [type, params, stat, change, health] : cases) {
        SCOPED_TRACE(testing::PrintToString(params));
        const float before = hero.GetStat(stat);
        params["BuffTime"] = "1";
        const auto buff = fight.Buff("hero", type, params);
        // Nothing has changed after the first step. The change still stands 42 steps later and is
        // gone on the next. One step more, and health is back at 500 and the buff has left.
        fight.Step();
        EXPECT_EQ(hero.GetStat(stat), before);
        fight.Step(2 + 40);
        EXPECT_FLOAT_EQ(hero.GetStat(stat), before + change);
        EXPECT_EQ(hero.GetHealth(), 500 + health);
        fight.Step();
        EXPECT_EQ(hero.GetStat(stat), before);
        fight.Step();
        EXPECT_EQ(hero.GetHealth(), 500);
        EXPECT_FALSE(buff);
    }
}

TEST_F(PlainStatBuffs, AddUpAndOutlastALevelUpButNotTheirCarrier) {
    const Params endless{{"BuffTime", "-1"}, {"DataField", "21"}, {"ModifyValue", "10"}};
    // Read before the buffs begin, so that both gains of 10 can be seen to outlast the level-up.
    const float speed = hero.GetStat(Stat::MovementSpeed);
    fight.Buff("hero", ModifyDataStatValue, endless);
    fight.Buff("hero", ModifyDataStatValue, endless);
    fight.Pass(5s);
    hero.ApplyLevelUp(7, 2);
    EXPECT_EQ(hero.GetStat(Stat::MovementSpeed), speed + 20);
    hero.SetHealth(0);
    fight.Step();
    EXPECT_EQ(hero.GetStat(Stat::MovementSpeed), speed);
}

}  // namespace
