/*
 * Applies buffs to the characters within a radius and checks who gets them and with which
 * parameters. Skirmish sets up both sides at fixed places, so distance and team decide the
 * outcome.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Buffs.h"
#include "support/Dummies.h"
#include "support/TestLog.h"

namespace {

using VORN::EScanMode;

TEST(ApplyBuff, GivesAllInTheAreaTheSameParametersWithTheSkillsLevel) {
    Skirmish fight(
        {Dummy("bard", {}, {{0, 0, 0}}), Dummy("near", {}, {{100, 0, 0}}), Dummy("far", {}, {{400, 0, 0}})},
        {Dummy("foe", {}, {{0, 0, 100}})});
    const auto buffsOf = [&](const char* name) -> auto& { return fight[name].BuffManager()->Buffs(); };
    // A radius of 120 takes in near at 100 but not far at 400. The foe is also at 100 and is left
    // out by its side alone.
    CGameUtility::ApplyBuffAOE(&fight["bard"], {}, {}, EScanMode::AllAllianceAlive, 120, 3, 4,
                               {{"BuffTime", "5"}});
    ASSERT_EQ(buffsOf("bard").size(), 1u);
    ASSERT_EQ(buffsOf("near").size(), 1u);
    EXPECT_TRUE(buffsOf("far").empty());
    EXPECT_TRUE(buffsOf("foe").empty());
    EXPECT_EQ(buffsOf("near")[0]->Values(), (Params{{"SkillLevel", "3"}, {"BuffTime", "5"}}));
    // The same address: the buffs share one set of parameters, so changing it for one would change
    // it for the other.
    EXPECT_EQ(&buffsOf("near")[0]->Values(), &buffsOf("bard")[0]->Values());

    // The foe is 100 away from a radius of 10, so there is no target to draw.
    ExpectError("Why is target null?");
    CGameUtility::ApplyBuffAOERandom(&fight["bard"], {}, {}, EScanMode::AllEnemyAlive, 10, 3, 4, {});
}

}  // namespace
