#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CRandomNumber.h"

#include <gtest/gtest.h>

// A battle replays from its seed only while every buff draws exactly as often as it always did.
namespace {

using enum BuffType;

constexpr int Seed = 77;

int Draw() { return CRandomNumber::Range(0, CRandomNumber::RANDOM_MAX); }

// Since the generator was seeded; -1 for more than any of these buffs needs.
int DrawsMade() {
    constexpr int Most = 100;
    const int next = Draw();
    CRandomNumber::SetRandomSeed(Seed);
    for (int draws = 0; draws < Most; ++draws) {
        if (Draw() == next) return draws;
    }
    return -1;
}

TEST(BuffDraws, EachTypeDrawsAsOftenAsItsRuleSays) {
    // Without a sub-skill, which would make draws of its own.
    const Params usual =
        Hits(1) + Enemies(500) + Params{{"BuffTime", "2"},      {"IntervalTime", "0.5"}, {"Particles", ""},
                                        {"ParticleAOEs", ""},   {"SubSkill", ""},        {"NTarget", "2"},
                                        {"ProjectileID", "103"}};
    const Params never{{"Chance", "0"},       {"MinChance", "0"},        {"ChancePercent", "0"},
                       {"ChanceActive", "0"}, {"SkillToMySelfs", "1|1"}, {"SkillToTargets", "1|1"},
                       {"SubSkillID", "1|1"}};
    const struct {
        BuffType type;
        Params params;
        int draws;
    } cases[] = {
        {DeBuff_Slow, {}, 1},
        {DeBuff_Slow, never, 1},
        {DeBuff_Slow, {{"LevelOffset", "0"}}, 0},
        {DeBuff_Burning, {}, 1},
        {DeBuff_Mark, {{"MarkID", "2"}}, 0},
        {Buff_ApplyDamageAOEByTime, {}, 0},
        // One for each of the two attacks; of those that look once a step, one for both.
        {ActiveSkillByPosNormalAttackWithChance, never, 2},
        {ActiveSkillByPreNormalAttackWithChance, never, 0},
        {ActiveSkillByNormalAttackIsTrigger, never, 1},
        {ApplyDamageAOEByPosNormalAttack, never, 1},
        // Two for each of the three enemies, but none for the one with whom a chain starts.
        {ActiveSkillRandomWithNTarget, {}, 6},
        {ChannelingActiveSkillRandomWithNTarget, {}, 6},
        {ApplyDamageAOEWithProjectile, {}, 6},
        {DurationActiveSkillRandomWithNTarget, {{"Target", "ahead"}, {"NTarget", "1"}}, 4},
        // One for each tick that finds somebody.
        {ChannelingActiveSkillRandom, {}, 4},
        {ChannelingActiveSkillRandom, Enemies(10), 0},
        {ChannelingApplyDamageAOERandomWithAOE, {{"RangeToApplyDamage", "50"}}, 4},
    };
    for (const auto& [type, params, draws] : cases) {
        TrialGround ground;
        CRandomNumber::SetRandomSeed(Seed);
        ground.Buff("hero", type, usual + params);
        ground.Step(10);
        ground.Land("hero", "ahead");
        ground.Land("hero", "right");
        ground.Pass(3s);
        EXPECT_EQ(DrawsMade(), draws) << "type " << static_cast<int>(type);
    }
}

}  // namespace
