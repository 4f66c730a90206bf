/*
 * Checks what debuffs do to their carrier: the statuses and locks they set, the stats they change,
 * the icons and particles they show, the health they cost, and that this is undone afterwards. The
 * table Kinds holds the expected effect of each kind, and two tests run through it, one letting
 * the debuff last its time, the other stopping it by chance, immunity or cleansing. The remaining
 * tests look at what sets single kinds apart. They count in steps of 0.025 s, and a debuff takes
 * hold about three steps after it is given.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Receipts.h"
#include "battle/buffs/Trials.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/world/Skin.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "support/Dummies.h"
#include "support/TestLog.h"

#include <gtest/gtest.h>

namespace {

using enum VORN::EStatus;
using VORN::EDebuff;
using VORN::EStatus;
using Stat = VORN::EEntityDataFields;
using Statuses = std::set<EStatus>;

// What every debuff may read: one second, cast by the foe, and a tick of 10.
const Params Usual{{"BuffTime", "1"}, {"Particles", "130-0"}, {"ParticleSignal", "130-0"},
                   {"Caster", "foe"}, {"UseDamageMode", "0"}, {"Percent", "0"},
                   {"Damage", "10"}};

// Asking for each status there is, not just the expected ones, makes a lock that nobody reckoned
// with fail the comparison.
Statuses StatusesOf(const CCharacter& character) {
    Statuses statuses;
    for (int index = 0; index < static_cast<int>(Count); ++index) {
        const auto status = static_cast<EStatus>(index);
        if (character.HasStatus(status)) statuses.insert(status);
    }
    return statuses;
}

// Reads the icons off the bar itself, in the order of its slots. Slots not in use are inactive and
// skipped, and the sprite's name gives the kind: "Status_Stun" becomes EDebuff::Stun.
std::vector<EDebuff> IconsOf(const CCharacter& character) {
    std::vector<EDebuff> icons;
    const engine::SceneObject& bar = *character.FilledChase->Owner();
    for (const engine::Image* slot : bar.FindChild("Grid")->GetAllBelow<engine::Image>()) {
        if (!slot->Owner()->IsActive()) continue;
        const std::string kind = engine::Replace(slot->GetSprite()->Name(), "Status_", "");
        icons.push_back(engine::ParseEnum<EDebuff>(kind).value());
    }
    return icons;
}

class Debuffs : public testing::Test {
protected:
    // The tests compare just these stats. A debuff that alters another one goes unnoticed until it
    // is added here.
    static constexpr Stat Watched[] = {Stat::MovementSpeed,   Stat::AttackSpeed,     Stat::ResistancePower,
                                       Stat::Resistance_Fire, Stat::Damage_Physical, Stat::Damage_Fire,
                                       Stat::Chance_Accuracy, Stat::Chance_Evasion};

    std::map<Stat, float> HerosStats() const {
        std::map<Stat, float> stats;
        for (const Stat stat : Watched) stats[stat] = hero.GetStat(stat);
        return stats;
    }

    Skirmish fight{
        {Dummy("hero",
               {{"Elemental", "Fire"},
                {"MovementSpeed", "100"},
                {"AttackSpeed", "100"},
                {"ResistancePower", "10"},
                {"ResistanceFactor", "0"},
                {"Resistance_Fire", "10"},
                {"Damage_Fire", "50"},
                {"Chance_Evasion", "0.1"}},
               engine::Vector3{0, 0, 0}),
         Dummy("near", {}, engine::Vector3{0, 0, 100}), Dummy("far", {}, engine::Vector3{0, 0, -200})},
        {Dummy("foe", {}, engine::Vector3{60, 0, 0})}};
    // These two have to be declared after the fight, since members are initialised in that order
    // and both refer to fighters inside it.
    CCharacter& hero = fight["hero"];
    CCharacter& foe = fight["foe"];
};

// What one kind does to the hero of the fixture in its one second. The locks come on top of the
// status, the stats list just those that differ from the healthy hero, and the damage is the
// total.
struct Kind {
    BuffType type;
    EStatus status;
    Statuses locks;
    EDebuff icon;
    std::map<Stat, float> stats = {};
    int damage = 0;
};
const Statuses Helpless{LockInput, LockActiveSkill, LockPassiveSkill, LockMove, LockAttack, LockEvation};
const Statuses Entangled{LockInput,  LockActiveSkill, LockPassiveSkill, LockMove,
                         LockAttack, LockEvation,     LockHpRegen};
const Kind Kinds[] = {
    {BuffType::DeBuff_Stun, Stun, Helpless, EDebuff::Stun},
    {BuffType::DeBuff_KnockUp, Stun, Helpless, EDebuff::Stun},
    {BuffType::DeBuff_KnockBack, Stun, Helpless, EDebuff::Stun},
    {BuffType::DeBuff_Entangle, Stun, Entangled, EDebuff::Entangle},
    {BuffType::DeBuff_Freeze, Freeze, Helpless, EDebuff::Freeze, {{Stat::ResistancePower, 13}}},
    {BuffType::DeBuff_Sleep, Sleep, Helpless, EDebuff::Sleep},
    {BuffType::DeBuff_Disarm, Disarm, {LockActiveSkill, LockPassiveSkill, LockAttack}, EDebuff::Disarm},
    {BuffType::DeBuff_Tie, Tie, {LockMove}, EDebuff::Tie},
    {BuffType::DeBuff_Silent, Silent, {LockActiveSkill, LockPassiveSkill}, EDebuff::Silent},
    {BuffType::DeBuff_Cursed, Cursed, {LockNativeSkill}, EDebuff::Cursed},
    {BuffType::DeBuff_Charm,
     Charm,
     {LockInput, LockActiveSkill},
     EDebuff::Charm,
     {{Stat::MovementSpeed, 80}}},
    {BuffType::DeBuff_Burning,
     Burning,
     {},
     EDebuff::Burning,
     {{Stat::ResistancePower, 8}, {Stat::Resistance_Fire, 8}},
     20},
    {BuffType::DeBuff_Poison, Poison, {LockHpRegen}, EDebuff::Posion, {}, 20},
    {BuffType::DeBuff_Poison_ActiveSkillIfEnemyDie, Poison, {LockHpRegen}, EDebuff::Posion, {}, 20},
    {BuffType::DeBuff_Chill,
     Chill,
     {},
     EDebuff::Chill,
     {{Stat::MovementSpeed, 80}, {Stat::AttackSpeed, 80}, {Stat::Chance_Evasion, -0.4f}}},
    {BuffType::DeBuff_Slow, Slow, {}, EDebuff::Slow, {{Stat::MovementSpeed, 50}, {Stat::AttackSpeed, 50}}},
    {BuffType::DeBuff_Weaken, Weaken, {LockCritical}, EDebuff::Weaken, {{Stat::Damage_Fire, 40}}},
    {BuffType::DeBuff_Blind, Blind, {}, EDebuff::Blind, {{Stat::Chance_Accuracy, 0.2f}}},
};

TEST_F(Debuffs, EachKindAfflictsForItsTimeAndLeavesNothing) {
    const std::map<Stat, float> sound = HerosStats();
    // The binding is a copy, so the sets can be filled up below without touching the table.
    for (auto [type, status, statuses, icon, stats, damage] : Kinds) {
        SCOPED_TRACE(static_cast<int>(type));
        hero.SetHealth(1000);
        fight.Buff("hero", type, Usual);
        // Three steps until it takes hold and forty for its second: this is the last moment at
        // which everything must still be there.
        fight.Step(3 + 40);
        statuses.insert(status);
        // insert leaves existing keys alone, so the kind's own values stay and the others are
        // expected to be as before.
        stats.insert(sound.begin(), sound.end());
        EXPECT_EQ(StatusesOf(hero), statuses);
        for (const auto& [stat, value] : HerosStats())
            EXPECT_NEAR(value, stats[stat], 1e-4f) << engine::EnumName(stat);
        EXPECT_EQ(IconsOf(hero), std::vector{icon});
        EXPECT_TRUE(hero.IsParticleExists(130, 0));

        fight.Step();
        EXPECT_EQ(StatusesOf(hero), Statuses());
        EXPECT_EQ(HerosStats(), sound);
        // The icon and the particle go a step later than the status.
        fight.Step();
        EXPECT_TRUE(IconsOf(hero).empty() && !hero.IsParticleExists(130, 0));
        EXPECT_EQ(fight.HealthLost("hero"), damage);
    }
}

TEST_F(Debuffs, EachKindCanBeShruggedOffRefusedAndCleansed) {
    // With 99 s to run, none of the three can end by its time while the test looks.
    const Params endless = Usual + Params{{"BuffTime", "99"}};
    for (const Kind& kind : Kinds) {
        SCOPED_TRACE(static_cast<int>(kind.type));
        const auto shruggedOff =
            fight.Buff("hero", kind.type, endless + Params{{"Chance", "0"}, {"MinChance", "0"}});
        fight.Step(2);
        EXPECT_EQ(StatusesOf(hero), Statuses());

        // The immunity has to last until the refused debuff is gone, and be lifted before the next
        // one, which is meant to take hold.
        hero.SetImmune(kind.status, true);
        const auto refused = fight.Buff("hero", kind.type, endless);
        fight.Step(3);
        EXPECT_EQ(StatusesOf(hero), Statuses());
        fight.Step(3);
        hero.SetImmune(kind.status, false);

        const auto cleansed = fight.Buff("hero", kind.type, endless);
        // One step short of the first tick at 0.5 s, which is twenty steps, so even burning and
        // poison must not have cost any health.
        fight.Step(3 + 19);
        hero.CleanStatus(kind.status);
        fight.Step(3);
        EXPECT_FALSE(shruggedOff || refused || cleansed);
        EXPECT_EQ(StatusesOf(hero), Statuses());
        EXPECT_EQ(fight.HealthLost("hero"), 0);
    }
}

TEST_F(Debuffs, TheLongerOfTwoHoldsUntilDeathEndsIt) {
    fight.Buff("hero", BuffType::DeBuff_Stun, Usual);
    // A time of -1 does not run out. When the first stun ends after a second, it must not take
    // away the status and locks that this one still needs.
    fight.Buff("hero", BuffType::DeBuff_Stun, Usual + Params{{"BuffTime", "-1"}});
    fight.Pass(5s);
    EXPECT_TRUE(hero.IsStun() && hero.IsLockMove());
    hero.SetHealth(0);
    fight.Step();
    EXPECT_EQ(StatusesOf(hero), Statuses());
}

TEST_F(Debuffs, KnocksThrowTheirCarrierAndLastASecondAtLeast) {
    const Params brief = Usual + Params{{"BuffTime", "0.2"}};
    fight.Buff("hero", BuffType::DeBuff_KnockUp, brief);
    // The 0.2 s asked for are over, yet the hero is still in the air.
    fight.Pass(0.6s);
    EXPECT_GT(hero.GetPosition().y, 40);
    fight.Pass(1s);

    fight.Place("hero", {0, 0, 0});
    fight.Buff("hero", BuffType::DeBuff_KnockBack, brief);
    fight.Pass(1s);
    EXPECT_TRUE(hero.IsStun());
    // The foe stands at x = 60, so being thrown 20 away from it leads to x = -20.
    EXPECT_LT(Distance(hero.GetPosition(), {-20, 0, 0}), 0.1f);
}

TEST_F(Debuffs, AStunMayHideTheFigureAndASleeperLosesCount) {
    const auto& skin = *hero.SceneObject()->GetBelow<engine::Skin>();
    hero.StatisticalComponent()->NumberOfPosNormalAttack = 3;
    fight.Buff("hero", BuffType::DeBuff_Stun, Usual + Params{{"IsHideMeshRender", "1"}});
    fight.Buff("hero", BuffType::DeBuff_Sleep, Usual);
    // Because of the steps before it takes hold, a stun of one second still lasts when one second
    // has passed.
    fight.Pass(1s);
    EXPECT_FALSE(skin.IsActiveNow());
    EXPECT_EQ(hero.StatisticalComponent()->NumberOfPosNormalAttack, 0);
    fight.Pass(1s);
    EXPECT_TRUE(skin.IsActiveNow());
}

TEST(Charm, TurnsAFighterAgainstItsOwnSideForItsTime) {
    // The charmed one is the only fighter here that acts. Near has just 10 health, so that it dies
    // early and the charm has to find a second victim on its own side.
    Skirmish fight({{.name = "charmed", .position = engine::Vector3{0, 0, 0}},
                    Dummy("near", {{"HP", "10"}}, engine::Vector3{0, 0, 60}),
                    Dummy("far", {}, engine::Vector3{0, 0, -120})},
                   {Dummy("foe", {}, engine::Vector3{200, 0, 0})});
    fight.Buff("charmed", BuffType::DeBuff_Charm, Usual + Params{{"BuffTime", "8"}});
    fight.Pass(8s);
    EXPECT_TRUE(fight["near"].IsDead());
    EXPECT_GT(fight.HealthLost("far"), 0);
    EXPECT_EQ(fight.HealthLost("foe"), 0);
    // With the charm over, the same fighter has to turn to the foe.
    fight.Pass(6s);
    EXPECT_GT(fight.HealthLost("foe"), 0);
}

TEST_F(Debuffs, ATickIsWorkedOutOnceAndNeedsACaster) {
    fight.Buff("hero", BuffType::DeBuff_Poison,
               Usual + Params{{"BuffTime", "3"}, {"UseDamageMode", "1"}, {"Percent", "200"}});
    // Still a step before the first tick, but the amount is already settled, so what happens to
    // the foe from here on must not matter.
    fight.Step(3 + 19);
    EXPECT_EQ(fight.HealthLost("hero"), 0);
    // Worked out afresh, a tick would now be 10 + 2 * 510 instead of 10 + 2 * 10. The foe's death
    // must not stop the six ticks in 3 s either.
    foe.AddAtrributeValue("Damage_Physical", 500);
    foe.SetHealth(0);
    fight.Pass(5s);
    EXPECT_EQ(fight.HealthLost("hero"), 6 * (10 + 2 * 10));

    ExpectError("CasterID = 99 is null");
    fight.Buff("near", BuffType::DeBuff_Burning, Usual + Params{{"Caster", "99"}});
    fight.Pass(2s);
    EXPECT_EQ(fight.HealthLost("near"), 0);
    // The missing caster is reported once, not again with each tick.
    EXPECT_EQ(TestLog::Errors().size(), 1);
}

TEST_F(Debuffs, APoisonMayMakeTheDyingCast) {
    DefineReceiptSkills();
    // The first tick kills. Of the listed skills, 70 and 71 leave a receipt; the 7 and the x give
    // none, and do not keep what follows from being cast.
    const Params deadly = Usual + Params{{"Damage", "5000"}, {"SubSkillIDs", "7|70|x|71"}};
    fight.Buff("hero", BuffType::DeBuff_Poison_ActiveSkillIfEnemyDie, deadly);
    fight.Buff("near", BuffType::DeBuff_Poison_ActiveSkillIfEnemyDie, deadly + Params{{"Damage", "1"}});
    fight.Pass(2s);
    // Near has outlived its poison, which ended after a second, so this death must not make it
    // cast.
    fight["near"].SetHealth(0);
    fight.Step(CastSteps);
    EXPECT_EQ(TakeReceipts(), "1:70>1 1:71>1");
}

TEST_F(Debuffs, AMarkReplacesTheLastAndAWebSlows) {
    const auto first = fight.Buff("hero", BuffType::DeBuff_Mark,
                                  Usual + Params{{"MarkID", "1"}, {"BuffTime", "9"}, {"LevelOffset", "0"}});
    fight.Step(4);
    EXPECT_TRUE(hero.IsMark(1));
    EXPECT_EQ(IconsOf(hero), std::vector{EDebuff::TessaroMark});
    // The first mark leaves the speed alone; the second takes a fifth off both speeds and locks
    // evasion.
    EXPECT_EQ(hero.GetStat(Stat::MovementSpeed), 100);

    fight.Buff("hero", BuffType::DeBuff_Mark, Usual + Params{{"MarkID", "2"}});
    // The first mark had 9 s to run and still has to be gone: a new mark ends it.
    fight.Step(6);
    EXPECT_FALSE(first);
    EXPECT_TRUE(hero.IsMark(2) && hero.IsLockEvation());
    EXPECT_EQ(IconsOf(hero), std::vector{EDebuff::SpiderWeb});
    EXPECT_EQ(hero.GetStat(Stat::MovementSpeed), 80);
    EXPECT_EQ(hero.GetStat(Stat::AttackSpeed), 80);
    fight.Pass(1s);
    EXPECT_EQ(StatusesOf(hero), Statuses());
    EXPECT_EQ(hero.GetStat(Stat::MovementSpeed), 100);
}

TEST_F(Debuffs, AMarkOnAnEnemyRaisesAStatForOneSpell) {
    const Params watch{{"BuffTime", "-1"},
                       {"DataField", "9"},
                       {"ModifyValue", "500"},
                       {"MarkID", "2"},
                       {"ModifyParticle", "130-1"}};
    fight.Buff("hero", BuffType::ModifyDataStatTriggerMark, watch);
    // Field 138 shows up as fire damage, 50 to 55, as field 9 above does as health, 1000 to 1500.
    // Both buffs watch for mark 2.
    fight.Buff("hero", BuffType::ModifyDataStatTriggerMark,
               watch + Params{{"DataField", "138"}, {"ModifyValue", "5"}});
    const struct {
        int mark, health;
        float damage;
    } spells[] = {{1, 1000, 50}, {2, 1500, 55}, {0, 1000, 50}, {2, 1000, 50}};
    for (const auto [mark, health, damage] : spells) {
        foe.AddMark(mark);
        fight.Pass(0.6s);
        EXPECT_EQ(hero.GetStat(Stat::HP), health);
        // Health follows its maximum both ways, up by 500 and down again.
        EXPECT_EQ(hero.GetHealth(), health);
        EXPECT_EQ(hero.GetStat(Stat::Damage_Fire), damage);
    }
}

}  // namespace
