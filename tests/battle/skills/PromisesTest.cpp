// Every shipped skill is cast in a real fight, and does what its description says, with those figures.
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CSkillComponentData.h"
#include "battle/skills/Stage.h"
#include "battle/skills/TestSkills.h"
#include "engine/Numbers.h"
#include "tables/CDataManager.h"

namespace {

using enum VORN::EEntityDataFields;
using VORN::EElemental;
using Is = VORN::EStatus;

// Each entry pairs a skill with the check of its text. keep is a plain function pointer, so the
// lambdas in the tables can capture nothing: all they know comes from the stage, which is built
// anew for each entry.
struct Promise {
    uint32_t skillID;
    void (*keep)(Stage& stage);
};

// Share of health that counts as low here. GuardsWhenLow shows that 0.31 is still too much, so the
// skills it covers set in somewhere from there down to 0.25.
constexpr float Low = 0.25f;

// The percent is a whole figure, not a fraction: Raised(50, 20) is 60.
float Raised(float base, float percent) { return base * (1 + percent / 100); }

// What several skills promise alike.

template <Is status>
void Afflicts(Stage& stage) {
    // The empty list is part of the promise: the skill leaves a status and deals no damage of its
    // own.
    stage.Holds("foe", status, stage["buff.BuffTime"]).Hits("foe", {});
}

template <Is status>
void HitsAndAfflicts(Stage& stage) {
    // Pairs in the list are a count and a figure, so this is one hit with the power of "hit". The
    // duration comes from the skill's own figures, so new figures in the tables need no change
    // here.
    stage.Holds("foe", status, stage["buff.BuffTime"]).Hits("foe", {{1, stage.Power("hit")}});
}

template <Is status>
void UltimateOnOne(Stage& stage) {
    HitsAndAfflicts<status>(stage.Ultimate());
    // Without this a skill that struck its neighbours too would still pass.
    stage.Hits("second", {});
}

template <Is status>
void UltimateOnTwo(Stage& stage) {
    HitsAndAfflicts<status>(stage.Ultimate());
    // The second enemy is tried for the status alone, and the far one marks where the reach ends.
    // A change to the damage of the second would go unnoticed here.
    stage.Holds("second", status, stage["buff.BuffTime"]).Hits("far", {});
}

template <Is status>
void GuardsWhenLow(Stage& stage) {
    // Checked before the deeper wound, so a guard that is up from the start, or comes too early,
    // fails.
    EXPECT_FALSE(stage.Wound("me", 0.31f).Who("me").HasStatus(status));
    stage.Wound("me", Low).Holds("me", status, stage["buff.BuffTime"]);
}

// base is the stat as it stands without the skill. It is an int, so a stat with a fraction, such
// as an attack speed of 1.2, cannot be given here and calls Has itself.
template <VORN::EEntityDataFields stat, int base>
void Raises(Stage& stage) {
    stage.Has("me", stat, Raised(base, stage["buff.ModifyPercent"]));
}

// A gem raises its stat by as many percent as the level of the stage, and no figure of the skill
// is read. At level 30 a base of 50 would become 65.
template <VORN::EEntityDataFields stat, int base>
void GemRaises(Stage& stage) {
    stage.Has("me", stat, Raised(base, Stage::Level));
}

void HealsTheWeakest(Stage& stage) {
    // Both are hurt, the ally more, so the heal has to choose. With the caster unhurt, a skill
    // that heals just anybody in need would pass as well.
    stage.Wound("me", 0.6f).Wound("ally", 0.5f).Heals("ally", stage.Power("heal"));
}

void ShieldsTheAlly(Stage& stage) {
    const CCharacter& ally = stage.Who("ally");
    // Waits on the Arcane shield alone, and the loop below then finds out whether the other
    // elements came with it.
    stage.Until([&] { return ally.GetShield(EElemental::Arcane) > 0; }, "a shield").Rest();
    using enum VORN::EElemental;
    for (const EElemental element : {Fire, Ice, Lightning, Poison, Arcane})
        EXPECT_EQ(ally.GetShield(element), stage["shield"]);
    // The end is pinned from both sides: 0.3 before the time is up the shield stands, and 0.5
    // later, 0.2 past the end, it is gone. For a time of 5 that means looks at 4.7 and 5.2. Fire
    // stands for all five elements here.
    EXPECT_GT(stage.Pass(stage["shield.bufftime"] - 0.3f).Who("ally").GetShield(Fire), 0);
    EXPECT_EQ(stage.Pass(0.5f).Who("ally").GetShield(Fire), 0);
}

void LeavesTheField(Stage& stage, uint32_t skillID) {
    // The skill is cast by its number, and the status is looked for on the caster, not on an
    // enemy.
    stage.Cast(skillID).Holds("me", Is::Confine, stage["buff.BuffTime"]);
}

// Needs the immunity to be at work already, so callers cast or wait first.
void ShrugsOffControl(Stage& stage, std::initializer_list<Is> statuses) {
    for (const Is status : statuses) {
        // The status is given directly and read back with no time passing, so one that merely ran
        // out quickly cannot look like immunity.
        stage.Who("me").AddStatus(status);
        EXPECT_FALSE(stage.Who("me").HasStatus(status));
    }
}

// Checks the size of each hit but only returns their number, which the caller has to compare. It
// lets no time pass either, so callers wait for the last hit beforehand. An enemy that was not hit
// simply adds nothing.
size_t HitsOnAll(Stage& stage, float each) {
    size_t count = 0;
    for (const char* enemy : {"foe", "second", "far"}) {
        // Damage is a whole number and the power a fraction, hence the leeway of 1.
        for (const int damage : stage.SkillHits(enemy)) EXPECT_NEAR(damage, each, 1);
        count += stage.SkillHits(enemy).size();
    }
    return count;
}

// clang-format off
const Promise Tankers[] = {
    {10200, UltimateOnTwo<Is::Stun>},
    {10201, [](Stage& stage) { Raises<ResistancePower, 50>(stage.Has("me", ResistancePower, 50).Wound("me", 0.49f)); }},
    {10202, [](Stage& stage) { stage.Strike("me").Hits("foe", {{1, stage["buff.Damage"]}}); }},
    {10203, [](Stage& stage) { stage.Strike("me").Wound("me", Low).Strike("me").Heals("me", stage["buff.Health"] - 10); }},
    {10500, [](Stage& stage) { ShieldsTheAlly(stage.Ultimate()); }},
    {10501, Afflicts<Is::Chill>},
    {10502, [](Stage& stage) { stage.Wound("me", Low).Holds("me", Is::IgnoreDamageFire, stage["buff.Duration"]); }},
    {10503, [](Stage& stage) { stage.Wound("me", 0.5f).Wound("far", 0).Heals("me", stage["buff.heal"]); }},
    {10700, [](Stage& stage) {
        // Comes to 0.78. The 55 has to be a float, as whole numbers would divide to 0 and nothing
        // would fade.
        constexpr float Faded = 1 - 55.0f / 250;
        // Both strikes have to fall between the cast and its hit, for each adds the bonus once.
        // With a toll of 100 and a bonus of 20 the hit is (100 + 40) * 0.78, about 109.
        stage.Ultimate().Strike("me").Strike("me");
        stage.Hits("foe", {{1, (stage.Power("toll") + 2 * stage.Power("buff.BonusPercent")) * Faded}});
    }},
    {10701, Afflicts<Is::Stun>},
    {10702, [](Stage& stage) { stage.Wound("ally", 0).Has("me", ResistancePower, 50 + stage["buff.ModifyValue"]); }},
    {10703, [](Stage& stage) { ShrugsOffControl(stage.Has("me", ResistancePower, Raised(50, stage["buff2.ModifyPercent"])), {Is::Stun}); }},
    {10704, [](Stage& stage) { stage.Cast(10704).Holds("far", Is::Stun, stage["buff.BuffTime"]); }},
    {11000, [](Stage& stage) { stage.Ultimate().Hits("second", {{10, stage["tick"]}}).Hits("far", {}); }},
    {11001, Afflicts<Is::Weaken>},
    {11002, [](Stage& stage) {
        // One point short of the trigger, and a second later there is still no poison. The plain
        // strike on the next line then sets it off.
        EXPECT_FALSE(stage.Strike("me", engine::Round(stage["when.DamageTrigger"]) - 1).Pass(1).Who("foe").IsPoison());
        stage.Strike("me").Hits("second", {{10, stage.Power("buff.Percent")}});
    }},
    {11003, GuardsWhenLow<Is::Immortal>},
};

// The base stats stand here as bare numbers: 80 is the damage of an element before the skill adds
// to it, and 1 the attack speed. Whoever changes the fighters of the stage has to change them here
// too.
const Promise DamageDealers[] = {
    {10100, [](Stage& stage) { stage.Ultimate().Hits("second", {{8, stage.Power("buff.Percent")}}).Hits("far", {}); }},
    {10101, [](Stage& stage) { stage.Holds("foe", Is::Burning, stage["buff.BuffTime"]).Hits("foe", {{10, stage.Power("buff.Percent")}}); }},
    {10102, [](Stage& stage) { stage.Wound("me", 0.7f).Has("me", Damage_Fire, 80 + 3 * stage["buff.ModifyValue"]); }},
    {10103, [](Stage& stage) {
        // The bonus must be seen before the ally falls. Otherwise the 80 on the next line would
        // also fit a skill that never gave any.
        Raises<Damage_Fire, 80>(stage);
        stage.Wound("ally", 0).Has("me", Damage_Fire, 80);
    }},
    {10104, [](Stage& stage) { LeavesTheField(stage, 10104); }},
    {10600, [](Stage& stage) {
        // All wounds come before the cast. The far enemy keeps so little health that the cast has
        // to kill it, and the hit checked below is the one on the next target.
        stage.Wound("far", 0.01f).Wound("second", 0.5f).Wound("me", 0.9f).Ultimate().Pass(1);
        EXPECT_TRUE(stage.Who("far").IsDead());
        EXPECT_EQ(stage.Who("me").GetTargetEntity(), &stage.Who("second"));
        // The bonus is rounded before it is multiplied: 1.4 adds 10, not 14.
        stage.Hits("second", {{1, stage.Power("buff.Percent") + 10 * std::round(stage.Power("buff.BonusPercent"))}});
    }},
    {10601, [](Stage& stage) { stage.Has("me", Damage_Poison, 80).Wound("foe", Low).Has("me", Damage_Poison, 80 + stage["buff.ModifyValue"]); }},
    {10602, [](Stage& stage) { EXPECT_NEAR(stage.Pass(3).NormalHits("foe").back(), Raised(80, stage["buff.PercentOfStat"]), 1); }},
    {10603, GuardsWhenLow<Is::Ignore>},
    {11100, [](Stage& stage) { HitsAndAfflicts<Is::Mark>(stage.Ultimate().Has("me", AttackSpeed, 1.2f).Has("second", AttackSpeed, 0.8f)); }},
    {11101, [](Stage& stage) { stage.Hits("second", {{1, stage.Power("buff.Percent")}}); }},
    {11102, Raises<Damage_Arcane, 80>},
    {11103, Afflicts<Is::Disarm>},
    {11800, [](Stage& stage) { stage.Ultimate().Hits("foe", {{1, stage.Power("hit")}}).Hits("second", {{1, stage.Power("hit")}}).Hits("far", {}); }},
    {11801, [](Stage& stage) { stage.Hits("second", {{1, stage.Power("buff.Percent")}}).Hits("far", {{1, stage.Power("buff.Percent")}}).Hits("foe", {}); }},
    {11802, [](Stage& stage) { stage.Has("me", AttackSpeed, 1).Wound("far", Low).Has("me", AttackSpeed, Raised(1, stage["faster"])); }},
    {11803, [](Stage& stage) { stage.Wound("far", 0).Wound("second", 0).Has("me", Damage_Lightning, 80 + 2 * stage["buff.ModifyValue"]); }},
    {12804, [](Stage& stage) { stage.Cast(12804).Hits("far", {{4, stage.Power("buff.Percent")}}); }},
};

// Rows with HitsOnAll compare the sum over all three enemies, so they do not say who was hit how
// often. Their counts are unsigned to match what it returns.
const Promise Nukers[] = {
    {10300, [](Stage& stage) { stage.Ultimate().Hits("second", {{1, stage.Power("hit")}, {4, stage["tick"]}}).Hits("far", {}); }},
    {10301, Afflicts<Is::Freeze>},
    {10302, Raises<SkillPower_Physical, 110>},
    {10303, [](Stage& stage) { stage.HasFury("me", stage["fury"]); }},
    {10800, [](Stage& stage) { EXPECT_EQ(HitsOnAll(stage.Ultimate().Pass(2), stage.Power("hit")), stage["own.NTarget"]); }},
    {10801, [](Stage& stage) { EXPECT_EQ(HitsOnAll(stage.Hits("far", {{1, stage.Power("spark")}}), stage.Power("spark")), stage["buff.NTarget"]); }},
    {10802, Afflicts<Is::Silent>},
    {10803, [](Stage& stage) { Raises<Damage_Lightning, 55>(stage.Has("ally", Damage_Physical, 10)); }},
    {10804, [](Stage& stage) { EXPECT_EQ(HitsOnAll(stage.Cast(10804).Pass(3), stage.Power("bolt")), 8u); }},
    {10900, [](Stage& stage) {
        // The foe falls after the cast, while its poison is on it, and the wait is long enough for
        // the ticks of both poisons to reach the second enemy.
        stage.Ultimate().Wound("foe", 0).Pass(6);
        const std::vector<int> hits = stage.SkillHits("second");
        // The direct hit comes first. at() throws if there was none, where an index would read
        // past the end.
        EXPECT_NEAR(hits.at(0), stage.Power("hit"), 1);
        // Just the ten ticks of its own poison have this figure. The ten that come from the foe
        // differ, or the count would be 20.
        EXPECT_EQ(std::ranges::count(hits, engine::Round(stage.Power("buff.Percent"))), 10);
        EXPECT_EQ(hits.size(), 1u + 10 + 10) << "the poison of the fallen foe comes on top";
    }},
    {10901, Afflicts<Is::Slow>},
    {10902, [](Stage& stage) {
        // Fury has to be there before any can be lost.
        stage.Who("foe").SetFury(500);
        // The figure is added with its sign: -50 would leave 450.
        stage.HasFury("foe", 500 + stage["buff.FuryLostPerSecond"]);
    }},
    {10903, [](Stage& stage) { Afflicts<Is::Cursed>(stage.Has("foe", SkillPower_Physical, Raised(100, stage["buff2.ModifyPercent"]))); }},
    {12600, [](Stage& stage) { stage.Ultimate().Hits("second", {{1, stage.Power("hit")}, {10, stage["tick"]}}).Hits("far", {}); }},
    {12601, [](Stage& stage) { EXPECT_EQ(HitsOnAll(stage.Hits("far", {{1, stage.Power("icicle")}}), stage.Power("icicle")), 3u); }},
    {12602, [](Stage& stage) { stage.Ultimate().Holds("ally", Is::IgnoreDamageFire, stage["buff.BuffTime"]); }},
    {12603, [](Stage& stage) { EXPECT_EQ(stage.Who("me").GetHealth(), 750 + stage["buff.ModifyValue"]); }},
    {12604, [](Stage& stage) { LeavesTheField(stage, 12604); }},
};

const Promise Supporters[] = {
    {10400, UltimateOnTwo<Is::Sleep>},
    {10401, Afflicts<Is::Charm>},
    {10402, Afflicts<Is::Blind>},
    {10403, [](Stage& stage) { stage.Wound("ally", 0.5f).HasFury("ally", stage["fury"]); }},
    {11200, [](Stage& stage) {
        // The argument is worked out first, so the ultimate is cast and the ally's speed checked
        // before the caster's own resistance. The two use different figures, own.ModifyPercent and
        // buff.ModifyPercent.
        Raises<ResistancePower, 20>(stage.Ultimate().Has("ally", AttackSpeed, Raised(1, stage["own.ModifyPercent"])));
    }},
    {11201, [](Stage& stage) { stage.Wound("me", 0.5f).Heals("me", stage["buff.HealValue"]); }},
    {11202, Afflicts<Is::Stun>},
    {11203, [](Stage& stage) { stage.HasFury("ally", stage["fury"]).HasFury("me", stage["fury"]); }},
    {11300, [](Stage& stage) { stage.Wound("ally", 0.5f).Ultimate().Heals("ally", 5 * stage["own.HealHP"]); }},
    {11301, HealsTheWeakest},
    {11302, Raises<SkillPower_Physical, 90>},
    {11303, [](Stage& stage) { stage.Strike("ally", 2 * Stage::FullHealth).Heals("ally", Stage::FullHealth * stage["raised"] / 100); }},
    {11400, [](Stage& stage) {
        // Blinded before the cast, or the last check of this entry would hold without any cure.
        stage.Who("ally").AddStatus(Is::Blind);
        // Five rounds, each with a share of power and a fixed part: 8 and 4 would heal 60.
        stage.Wound("ally", 0.5f).Ultimate().Heals("ally", 5 * (stage.Power("buff2.Percent") + stage["buff2.HealValue"]));
        EXPECT_FALSE(stage.Who("ally").IsBlind());
    }},
    {11401, [](Stage& stage) { ShieldsTheAlly(stage.Wound("ally", 0.5f)); }},
    {11402, Afflicts<Is::Tie>},
    {11403, HealsTheWeakest},
};

const Promise Pets[] = {
    {20100, HitsAndAfflicts<Is::Stun>},
    {20200, [](Stage& stage) { stage.Hits("foe", {{5, stage["tick"]}}); }},
    {20300, [](Stage& stage) {
        // The strikes must follow the prick, since they are what the foe is to pay for.
        stage.Until([&] { return !stage.SkillHits("foe").empty(); }, "the prick").Rest().Pass(0.3f).Strike("me").Strike("me");
        stage.Hits("foe", {{1, stage.Power("hit")}});
        // Two strikes make twice the percent, and it shows in the foe's last normal hit. The line
        // above makes sure that the skill itself still counts just one.
        EXPECT_NEAR(stage.NormalHits("foe").back(), 2 * stage.Power("buff.Percent"), 1);
    }},
    {20400, HealsTheWeakest},
};

// Some rows look at the caster rather than at its victims: 30700 has to die of its own skill, and
// under 30900 a strike of 99 takes 1, then the full 99 again three seconds later.
const Promise Enemies[] = {
    {30200, [](Stage& stage) { stage.Wound("ally", 0.5f).Ultimate().Heals("ally", stage.Power("heal")); }},
    {30300, UltimateOnOne<Is::Stun>},
    {30400, [](Stage& stage) { stage.Ultimate().Has("me", AttackSpeed, 1.2f); }},
    {30500, [](Stage& stage) { stage.Ultimate().Hits("far", {{1, stage.Power("hit")}}); }},
    {30510, [](Stage& stage) {
        constexpr uint16_t Sign = 236;
        // Looks anew at each call, so the same test serves for the waits on both the start and the
        // end.
        const auto isMarked = [&] { return stage.Who("far").IsParticleExists(Sign, 0); };
        stage.Cast(30510).Pass(1);
        EXPECT_FALSE(isMarked()) << "no shot is near";
        stage.Who("me").SetFury(500);
        // The order matters: waiting for the end first would succeed at once, as there is no sign
        // yet.
        stage.Cast(30510).Until(isMarked, "a sign").Until(std::not_fn(isMarked), "its end");
    }},
    {30700, [](Stage& stage) { EXPECT_TRUE(stage.Ultimate().Hits("second", {{1, stage.Power("buff2.Percent")}}).Who("me").IsDead()); }},
    {30800, [](Stage& stage) { stage.Ultimate().Hits("second", {{1, stage["buff.PoisonDamage"]}}).Holds("me", Is::Ignore, 3); }},
    {30900, [](Stage& stage) { EXPECT_THAT(stage.Ultimate().Strike("me", 99).Pass(3).Strike("me", 99).NormalHits("me"), testing::ElementsAre(1, 99)); }},
    {31000, UltimateOnOne<Is::Silent>},
    {31100, UltimateOnTwo<Is::Stun>},
    {31200, [](Stage& stage) { stage.Ultimate().Hits("second", {{3, stage.Power("own.Percent")}}); }},
    {40100, [](Stage& stage) { stage.Ultimate().Hits("foe", {{1, stage.Power("hit")}, {10, stage.Power("buff.Percent")}}); }},
    {31300, [](Stage& stage) { ShrugsOffControl(stage.Ultimate().Hits("second", {{10, stage["tick"]}}), {Is::Stun, Is::Freeze, Is::Sleep, Is::Charm}); }},
    {31302, [](Stage& stage) { stage.Strike("me", 1480).Hits("second", {{1, 80 * (1 + 0.02f * Stage::Level)}}); }},
    {31400, [](Stage& stage) { stage.Ultimate().Pass(2).Hits("foe", {}).Hits("foe", {{1, stage.Power("buff.Percent")}}); }},
    {31401, [](Stage& stage) { stage.Cast(31401).Hits("far", {{1, stage.Power("hit")}}); }},
    {31405, [](Stage& stage) { stage.Cast(31405); }},  // its millstones roll in the battle of the guild's boss
    {31411, [](Stage& stage) { Raises<SkillPower_Physical, 80>(stage.Cast(31411)); }},
    {12000, [](Stage& stage) { ShrugsOffControl(stage.Ultimate().Holds("far", Is::Blind, 3).Hits("far", {{1, stage.Power("hit")}}), {Is::Stun}); }},
    {12001, [](Stage& stage) { Raises<AttackSpeed, 1>(stage.Cast(12001)); }},
};

// Chances are percents in the tables and fractions in the stats, so 15 is expected as 0.15. Fury
// per second is taken as it is.
const Promise Abilities[] = {
    {100001, GemRaises<Damage_Fire, 50>},
    {100002, GemRaises<ResistancePower, 50>},
    {100003, GemRaises<AttackSpeed, 1>},
    {100004, GemRaises<HP, 1500>},
    {100005, GemRaises<SkillPower_Physical, 60>},
    {200001, [](Stage& stage) { stage.Has("me", Chance_Critical, stage["chance"] / 100); }},
    {200002, [](Stage& stage) { stage.Has("me", Chance_Evasion, stage["chance"] / 100); }},
    {200003, [](Stage& stage) { stage.Has("me", FuryRegen, stage["ModifyValue"]); }},
};
// clang-format on

TEST(ShippedSkills, KeepTheirPromises) {
    constexpr uint32_t FirstFate = 300000;  // they are tried with their teams, and habits with their elites
    // Gathered over all tables, because one entry can cast other skills than the one it is listed
    // under.
    std::set<uint32_t> cast;
    // A new table has to be added here, or its entries are never run.
    const std::span<const Promise> groups[] = {Tankers, DamageDealers, Nukers,   Supporters,
                                               Pets,    Enemies,       Abilities};
    for (const std::span<const Promise> group : groups) {
        for (const auto& [skillID, keep] : group) {
            // The checks sit in shared helpers, so without the number a failure would not tell
            // which skill broke its promise.
            SCOPED_TRACE(skillID);
            Stage stage(skillID);
            keep(stage);
            // begin and end come from two calls, so SkillsCast has to return a reference to one
            // container, not a copy.
            cast.insert(stage.SkillsCast().begin(), stage.SkillsCast().end());
        }
    }
    // The other way round: a skill added to the tables without an entry above fails here.
    for (const auto& skill : CDataManager::Instance()->ListSkillComponentData()) {
        const bool isTriedElsewhere = skill->SkillID > FirstFate || IsHabit(skill->SkillID);
        EXPECT_TRUE(isTriedElsewhere || cast.contains(skill->SkillID)) << skill->SkillID << " was never cast";
    }
}

// Many passive skills end with a fall.
TEST(ShippedSkills, KeepTheirPromisesToWhoeverIsRevived) {
    const std::set<uint32_t> exceptions{10203,   // the fall has set it off, so it rests
                                        12603};  // it gives health, and that is for the reviver to give
    // Only heroes are revived, so pets, enemies and abilities stay out.
    const std::span<const Promise> heroes[] = {Tankers, DamageDealers, Nukers, Supporters};
    for (const std::span<const Promise> group : heroes) {
        for (const auto& [skillID, keep] : group) {
            if (exceptions.contains(skillID)) continue;
            SCOPED_TRACE(skillID);
            Stage stage(skillID);
            // The same promise as above, kept by someone who has fallen once. It fails for a
            // passive skill that does not start again.
            keep(stage.Revive());
        }
    }
}

}  // namespace
