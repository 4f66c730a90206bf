/*
 * Checks buffs that cast skills, or queue automatic casts, when something happens: at once, at a
 * later piece, or on a hit, a death, low health, a fury level, wounds or a stretch of time. Give
 * starts a buff on the hero, Hit or a change of health brings the event, and Casts lets the fight
 * run on and returns the receipts. Buffs that queue are read through QueuedAnimations. Reading
 * empties both receipts and queue, so an expected value covers what came since the last look.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Receipts.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/CSkillComponentData.h"
#include "data/CUserCache.h"
#include "support/Dummies.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

using enum BuffType;
using VORN::EHitType;

// In receipts the hero is 1, its pet 2, the foe 3, the other foe 4 and the far one 5.
class TriggerBuffs : public testing::Test {
protected:
    // The members, fight among them, are already built when this body runs; the skills are defined
    // before the test itself begins.
    TriggerBuffs() { DefineReceiptSkills(); }

    // With no regeneration, fury does not grow by itself and stays at what a test sets, out of
    // 1000.
    static Fighter Of(std::string name, std::string element, float x, std::string like = "") {
        return Dummy(std::move(name), {{"Elemental", element}, {"FuryMax", "1000"}, {"FuryRegen", "0"}},
                     engine::Vector3{x, 0, 0}, std::move(like));
    }

    // Gives the hero a buff, and lets it begin.
    engine::Ref<CBuffBase> Give(BuffType type, Params params) {
        const auto buff = fight.Buff("hero", type, std::move(params));
        fight.Step(2);
        return buff;
    }
    // No time passes here, so hits in a row fall into the same step unless the test steps between
    // them.
    static void Hit(CCharacter& attacker, CCharacter& victim, int damage, EHitType type = EHitType::Normal) {
        CGameUtility::ApplyDamage(&attacker, &victim,
                                  {.damage = VORN::ElementDamages::InAll(damage), .type = type});
    }
    // A receipt reads caster:skill>target, so 1:70>3 is the hero casting 70 on the foe. Several
    // are parted by a space.
    std::string Casts() {
        fight.Step(2 + CastSteps);
        return TakeReceipts();
    }
    // Empties the hero's queue of automatic casts.
    std::vector<int> QueuedAnimations() {
        std::vector<int> states;
        // Each call takes one item out, and a negative AnimState means that nothing is left.
        for (int state; (state = hero.AutoCastComponent()->GetAutoCastItem().AnimState) >= 0;)
            states.push_back(state);
        return states;
    }
    // Into its first slot, and alone there.
    void LearnTheSkill() {
        // The table of skill data must not be empty, as its first entry is taken without a check.
        hero.SkillComponentDataList.clear();
        hero.SetSkillComponent(0, *CDataManager::Instance()->ListSkillComponentData().front(), 1);
    }
    void TakeAllBuffsOff() {
        // The steps let the removal take effect before the next case begins.
        hero.ActionRemoveAllBuff();
        fight.Step(2);
    }

    // Declared before hero and foe, which are references into it. The distances decide who is in
    // range: foe at 100, other at 200, far at 600. The elements give the counts used below: two
    // Fire on the hero's side and two Ice against it.
    Skirmish fight{{Of("hero", "Fire", 0, "h2"), Of("pet", "Fire", -100)},
                   {Of("foe", "Ice", 100), Of("other", "Ice", 200), Of("far", "Poison", 600)}};
    CCharacter& hero = fight["hero"];
    CCharacter& foe = fight["foe"];
};

TEST_F(TriggerBuffs, SomeCastOnceAndLeave) {
    CUserCache::SetGameMode(VORN::EGameMode::Crusade);
    // The far one stands outside the range of 100 used below, so a cast on 5 comes from its being
    // the current target.
    hero.SetTargetEntity(&fight["far"]);
    const auto when = [](const char* flag, const char* key, const char* value) {
        return Params{{"SubSkillIDs", "7|70"}, {flag, "1"}, {key, value}};
    };
    // The current target takes one of the NTarget places: with 1 it is chosen alone, with 9 the
    // foe at 100 joins it, and with -1 nobody is chosen. Of the listed skills just 70 is cast.
    const auto among = [](const char* count) {
        return Params{{"Range", "100"}, {"ScanMode", "1"}, {"SubSkill", "7|70|71"}, {"NTarget", count}};
    };
    constexpr BuffType Conditional = ActiveSkillIsTriggerGameModeAndTeamCondition;
    // In SubSkillIDs the first number is not cast, the following ones are, and reading stops at a
    // part that is no number: 7|70|x|71 casts 70 alone. A check counts when its flag is 1; with 2
    // it is passed over. AllianceOfElement holds an element and a count, so 1|2 is met by the two
    // Fire allies and 1|3 is not, and a third part makes it fail.
    const struct {
        BuffType type;
        Params params;
        std::string casts;
    } cases[] = {
        {ActiveSkill, {{"SubSkillIDs", "7|70|71"}}, "1:70>1 1:71>1"},
        {ActiveSkill, {{"SubSkillIDs", "7|70|x|71"}}, "1:70>1"},
        {ActiveSkill, {{"SubSkillIDs", "7"}}, ""},
        {ActiveSkillFromMapConfig, {{"skillid", "7"}, {"level", "3"}}, "1:7>3"},
        {Conditional, when("IsCheckGameMode", "GameMode", "2|3"), "1:70>1"},
        {Conditional, when("IsCheckGameMode", "GameMode", "2|4"), ""},
        {Conditional, when("IsCheckGameMode", "GameMode", "x|3"), ""},
        {Conditional, {{"SubSkillIDs", "7|70"}, {"IsCheckGameMode", "2"}}, "1:70>1"},
        {Conditional, when("IsCheckTeam", "Team", "0"), "1:70>1"},
        {Conditional, when("IsCheckTeam", "Team", "1"), ""},
        {Conditional, when("IsCheckTeam", "Side", "0"), ""},
        {Conditional, when("IsCheckAllianceOfElement", "AllianceOfElement", "1|2"), "1:70>1"},
        {Conditional, when("IsCheckAllianceOfElement", "AllianceOfElement", "1|3"), ""},
        {Conditional, when("IsCheckAllianceOfElement", "AllianceOfElement", "1|2|0"), ""},
        {Conditional, when("IsCheckAllianceTotalElement", "TotalElement", "2"), "1:70>1"},
        {Conditional, when("IsCheckAllianceTotalElement", "TotalElement", "3"), ""},
        {ActiveSkillRandomWithNTarget, among("9"), "1:70>3 1:70>5"},
        {ActiveSkillRandomWithNTarget, among("1"), "1:70>5"},
        {ActiveSkillRandomWithNTarget, among("-1"), ""},
    };
    for (const auto& [type, params, casts] : cases) {
        SCOPED_TRACE(testing::PrintToString(params));
        const auto buff = Give(type, params);
        EXPECT_EQ(Casts(), casts);
        // The buff leaves whether it has cast or not.
        EXPECT_FALSE(buff);
    }
}

TEST_F(TriggerBuffs, RandomTargetsVaryAndLeaveAPlaceForTheCurrentOne) {
    std::set<std::string> outcomes;
    // Two targets are asked for and two enemies stand within 300, but no current target has been
    // set and its place stays empty, so a round makes one cast. Twenty rounds give both picks time
    // to show up.
    for (int round = 0; round < 20; ++round) {
        Give(ActiveSkillRandomWithNTarget,
             {{"Range", "300"}, {"ScanMode", "1"}, {"SubSkill", "7|70"}, {"NTarget", "2"}});
        outcomes.insert(Casts());
    }
    EXPECT_EQ(outcomes, (std::set<std::string>{"1:70>3", "1:70>4"}));
}

TEST_F(TriggerBuffs, ACastMayWaitForALaterPiece) {
    const auto buff = Give(
        ActiveSkill, {{"SubSkillIDs", "7|70"}, {"TriggerIntoPiece", "2"}, {"StringDisplay", "_ap_txtMiss"}});
    // The first piece is too early, the second one casts, and the third must not cast again.
    hero.OnTriggerIntoPiece();
    EXPECT_EQ(Casts(), "");
    hero.OnTriggerIntoPiece();
    hero.OnTriggerIntoPiece();
    // ASSERT stops the test here, because front() on an empty list would be undefined.
    ASSERT_EQ(hero.WaitingLabels().size(), 1);
    EXPECT_EQ(hero.WaitingLabels().front().value, "_ap_txtMiss");
    EXPECT_EQ(Casts(), "1:70>1");
    EXPECT_FALSE(buff);
}

TEST_F(TriggerBuffs, NormalAttacksOfTheCasterMayCast) {
    constexpr BuffType Landed = ActiveSkillByPosNormalAttackWithChance;
    constexpr BuffType LetGo = ActiveSkillByPreNormalAttackWithChance;
    // The pet is the caster although the hero carries the buff, so 70 goes to the pet itself and
    // 71 to its victim. A bare 7 casts nothing on the pet, yet the other list still works. After
    // an unreadable x the second list is dropped too: 70 is cast and 71 is not.
    const struct {
        BuffType type;
        const char *chance, *onItself;
        std::string whenLetGo, whenLanded;
    } cases[] = {
        {Landed, "100", "7|70", "", "2:70>2 2:71>4"},
        {LetGo, "100", "7|70", "2:70>2 2:71>4", ""},
        {Landed, "100", "7", "", "2:71>4"},
        {Landed, "100", "7|70|x", "", "2:70>2"},
        {Landed, "0", "7|70", "", ""},
    };
    CCharacter& pet = fight["pet"];
    for (const auto& [type, chance, onItself, whenLetGo, whenLanded] : cases) {
        Give(type, {{"Caster", "pet"},
                    {"BuffTime", "-1"},
                    {"Chance", chance},
                    {"SkillToMySelfs", onItself},
                    {"SkillToTargets", "7|71"}});
        pet.OnPreAttackTrigger(fight["other"], EHitType::Normal);
        EXPECT_EQ(Casts(), whenLetGo);
        Hit(pet, fight["other"], 1);
        // Neither the pet's skill blow nor the hero's normal one may add a cast.
        Hit(pet, fight["other"], 1, EHitType::Skill);
        Hit(hero, foe, 1);
        EXPECT_EQ(Casts(), whenLanded);
        // The buffs are endless, so without this the earlier rows would go on casting.
        TakeAllBuffsOff();
    }
}

TEST_F(TriggerBuffs, LandedAttacksCastOnceAStepWhileTheConditionsHold) {
    hero.SetTargetEntity(&foe);
    // Two conditions are on: two Ice enemies, met by foe and other, and a target whose element is
    // in the list. The x in that list is passed over, and 2 fits the foe.
    Params params{{"BuffTime", "9"},
                  {"ChanceActive", "100"},
                  {"SubSkillID", "7|70"},
                  {"IsCheckEnemiesOfElement", "1"},
                  {"EnemyCount", "2"},
                  {"EnemyElement", "2"},
                  {"IsCheckElementOfTarget", "1"},
                  {"ElementOfTarget", "x|1|2"}};
    Give(ActiveSkillByNormalAttackIsTrigger, params);
    EXPECT_EQ(Casts(), "");
    // Two hits in one step make one cast. It goes to 3, the hero's target, and not to 5, who was
    // hit.
    Hit(hero, fight["far"], 1);
    Hit(hero, fight["far"], 1);
    EXPECT_EQ(Casts(), "1:70>3");

    // One Ice enemy is left of the two needed. The pause of 10 steps lets the buff check again
    // before the next hit.
    fight["other"].SetHealth(0);
    fight.Pass(0.25s);
    Hit(hero, foe, 1);
    EXPECT_EQ(Casts(), "");

    params["BuffTime"] = "-1";
    // This type does not run with a BuffTime of -1 and leaves by itself.
    const auto neverEndless = Give(ActiveSkillByNormalAttackIsTrigger, params);
    fight.Step(4);
    EXPECT_FALSE(neverEndless);
}

TEST_F(TriggerBuffs, LandedAttacksMayAskForAlliesOrForAWeakerTarget) {
    hero.SetTargetEntity(&foe);
    // 1300 against the foe's 1000 is 30 percent more, so more than 29 holds and more than 30 does
    // not. Comparison 1 asks for less, which fails even at 0.
    hero.AddAtrributeValue("HP", 300);
    const auto allies = [](const char* count) {
        return Params{{"IsCheckAllianceOfElement", "1"}, {"AllianceCount", count}, {"AllianceElement", "1"}};
    };
    const auto health = [](const char* comparison, const char* percent) {
        return Params{{"IsCheckStatOfTarget", "1"},
                      {"DataField", "9"},
                      {"CompareOperator", comparison},
                      {"PercentToCompare", percent}};
    };
    std::pair<Params, std::string> cases[] = {
        {allies("2"), "1:70>3"}, {allies("3"), ""},      {health("2", "29"), "1:70>3"},
        {health("2", "30"), ""}, {health("1", "0"), ""},
    };
    for (auto& [params, casts] : cases) {
        params.insert({{"BuffTime", "9"}, {"ChanceActive", "100"}, {"SubSkillID", "7|70"}});
        Give(ActiveSkillByNormalAttackIsTrigger, params);
        fight.Step();
        Hit(hero, foe, 1);
        EXPECT_EQ(Casts(), casts) << testing::PrintToString(params);
        TakeAllBuffsOff();
    }
}

TEST_F(TriggerBuffs, DeathsCountForThreeSteps) {
    Give(ActiveSkillWhenEnemyDie, {{"BuffTime", "9"}, {"SubSkillIDs", "7|70"}});
    // The first death opens a window of three steps. The other dies two steps later and counts,
    // the far one dies after the third and does not, so three deaths make two casts.
    foe.SetHealth(0);
    fight.Step(2);
    fight["other"].SetHealth(0);
    fight.Step();
    fight["far"].SetHealth(0);
    EXPECT_EQ(Casts(), "1:70>1 1:70>1");

    Give(ActiveSkillWhenAllyDie, {{"BuffTime", "9"}, {"SubSkillIDs", "7|71"}});
    fight["pet"].SetHealth(0);
    // The carrier falls together with the pet. The pet's death still brings its cast, and the
    // carrier's own adds none.
    hero.SetHealth(0);
    EXPECT_EQ(Casts(), "1:71>1");
}

TEST_F(TriggerBuffs, OnlyTheCarriersOwnKillIsRewarded) {
    LearnTheSkill();
    // Waits in the queue so that the place of a later item can be seen.
    hero.AutoCastComponent()->AddAutoCastItem(VORN::EAutoCastType::Skill, 11, "");
    // Both buffs watch the same quarry and must go when it dies, whoever killed it. The wait of 3
    // seconds stays under the 5 of the second buff.
    const auto killedBy = [this](CCharacter& killer, CCharacter& quarry) {
        const std::string udid = engine::ToText(quarry.UDID());
        const auto recast =
            Give(ResetSkillWhenTargetDie, {{"skillindex", "0"}, {"targetudid", udid}, {"bufftime", "-1"}});
        const auto queued = Give(ResetAutoCastWhenTargetDie, {{"BuffTime", "5"},
                                                              {"Particle", ""},
                                                              {"TriggerTarget", udid},
                                                              {"AutoCastType", "skill"},
                                                              {"AnimState", "12"}});
        fight.Pass(3s);
        Hit(killer, quarry, 5000);
        const std::string casts = Casts();
        EXPECT_FALSE(recast || queued);
        return casts;
    };
    // The pet's kill brings nothing. The hero's casts the skill again, on 4 since 3 is dead, and
    // puts 12 in front of the waiting 11. A single 12 shows that the pet's kill queued none.
    EXPECT_EQ(killedBy(fight["pet"], fight["far"]), "");
    EXPECT_EQ(killedBy(hero, foe), "1:7>4");
    EXPECT_EQ(QueuedAnimations(), (std::vector{12, 11}));
}

TEST_F(TriggerBuffs, LowHealthCastsAndRests) {
    Give(TriggerHPPercenttoActiveSkill, {{"BuffTime", "-1"},
                                         {"CoolDown", "2"},
                                         {"TriggerOperator", "2"},
                                         {"PercentTrigger", "30"},
                                         {"SubSkillIDs", "7|70"}});
    // Exactly 30 percent of 1000 is not below 30.
    hero.SetHealth(300);
    EXPECT_EQ(Casts(), "");
    hero.SetHealth(299);
    // Taking the receipts directly keeps the clock exact. One cast falls into the first 2 seconds,
    // and the next comes after the CoolDown, in the half second that follows, because health is
    // still low. At 900 the casts stop.
    fight.Pass(2s);
    EXPECT_EQ(TakeReceipts(), "1:70>1");
    fight.Pass(0.5s);
    EXPECT_EQ(TakeReceipts(), "1:70>1");
    hero.SetHealth(900);
    fight.Pass(5s);
    EXPECT_EQ(TakeReceipts(), "");
}

TEST_F(TriggerBuffs, TheTargetsFuryMakesTheCasterCast) {
    Give(TriggerFuryPercenttoActiveSkill, {{"BuffTime", "9"},
                                           {"CoolDown", "5"},
                                           {"TriggerOperator", "5"},
                                           {"PercentTrigger", "50"},
                                           {"SkillToMySelfs", "7|70"},
                                           {"SkillToTargets", "7|71"},
                                           {"Caster", "pet"},
                                           {"Target", "foe"}});
    // The foe's fury counts and the hero's full 1000 brings nothing. 499 is under 50 percent and
    // 500 meets it. The pet then casts 70 on itself, while 71 from the other list does not appear.
    foe.SetFury(499);
    hero.SetFury(1000);
    EXPECT_EQ(Casts(), "");
    foe.SetFury(500);
    EXPECT_EQ(Casts(), "2:70>2");
}

TEST_F(TriggerBuffs, WoundsAddUpAndWhatIsOverIsDropped) {
    Give(TriggerReceiveDamagetoActiveSkill,
         {{"BuffTime", "9"}, {"DamageTrigger", "100"}, {"SkillToMySelfs", "7|70"}});
    // 40 + 40 + 30 makes 110, which casts once and sets the sum back to 0; if the 10 over were
    // kept, the following 95 would cast. The 250 after it casts once, not three times, and 99 is
    // again too little.
    const std::pair<int, std::string> wounds[] = {{40, ""}, {40, ""},        {30, "1:70>1"},
                                                  {95, ""}, {250, "1:70>1"}, {99, ""}};
    for (const auto& [damage, casts] : wounds) {
        Hit(foe, hero, damage);
        EXPECT_EQ(Casts(), casts) << damage;
    }
}

TEST_F(TriggerBuffs, TheLastStandHoldsAgainstEqualsButNotAgainstBetters) {
    const auto buff = Give(Joker_02, {{"BuffTime", "99"},
                                      {"Particles", ""},
                                      {"MinChance", "0"},
                                      {"BonusChanceByOffset", "-50"},
                                      {"SubSkillIDs", "7|70"}});
    // A blow of 5000 leaves 1 health and brings the cast.
    Hit(foe, hero, 5000);
    fight.Pass(4.9s);
    EXPECT_EQ(TakeReceipts(), "1:70>1");
    EXPECT_EQ(hero.GetHealth(), 1);

    // Against an attacker of a higher level the negative bonus leaves no chance to survive, and
    // with 1 health left a hit of 1 kills.
    fight["other"].ApplyLevelUp(11, 1);
    Hit(fight["other"], hero, 1);
    hero.AddImmortal();  // somebody else's
    EXPECT_EQ(Casts(), "");
    // The buff's end takes back no more than its own immortality, so the one added above remains
    // on the dead hero.
    EXPECT_TRUE(hero.IsDead() && hero.IsImmortal() && !buff);
}

TEST_F(TriggerBuffs, StopWatchesQueueACastOrOnlyTellOnce) {
    Give(StopWatchActivePassiveSkill, {{"AnimState", "11"}, {"WaitingTime", "3"}});
    Give(StopWatchActivePassiveNativeSkill, {{"NextSkillID", "7"}, {"WaitingTime", "1"}});
    // A wait of 3 seconds gives two items by 8.9 seconds and the third by 9.0. The first look
    // empties the queue, so the second finds one item.
    fight.Pass(8.9s);
    EXPECT_EQ(QueuedAnimations(), (std::vector{11, 11}));
    fight.Pass(0.1s);
    EXPECT_EQ(QueuedAnimations(), std::vector{11});
    const std::string log = TestLog::Text();
    const size_t told = log.find("To active passive native skill");
    // First and last occurrence are the same, so it was told once, although its wait of 1 second
    // would fit nine times.
    EXPECT_TRUE(told != std::string::npos && told == log.rfind("To active passive native skill"));

    TakeAllBuffsOff();
    // Announced before the Give that causes it. Without WaitingTime the buff queues nothing.
    ExpectError("[CBuffStopWatchActivePassiveSkill] InitBuff(). Please check: WaitingTime.");
    Give(StopWatchActivePassiveSkill, {{"AnimState", "11"}});
    fight.Pass(1s);
    EXPECT_TRUE(QueuedAnimations().empty());
}

TEST_F(TriggerBuffs, EveryFourthHitQueuesACastWhileAPetLives) {
    // The name passiveskill_2 comes out as animation 12. Eight hits at a FieldCount of 4 queue two
    // of them.
    Give(Mabu_01, {{"SkillSlot", "0"},
                   {"AnimState", "passiveskill_2"},
                   {"FieldCount", "4"},
                   {"AutoCastType", "2"},
                   {"StaticalField", "NumberOfPosNormalAttack"},
                   {"Particle", ""}});
    const auto queuedByEightHits = [this] {
        for (int hit = 0; hit < 8; ++hit) {
            Hit(hero, foe, 1);
            // Lets the buff deal with one hit before the next one lands.
            fight.Step(2);
        }
        return QueuedAnimations();
    };
    // Nothing is queued while the hero has not learned the skill.
    EXPECT_TRUE(queuedByEightHits().empty());
    LearnTheSkill();
    EXPECT_EQ(queuedByEightHits(), (std::vector{12, 12}));
    hero.AddLockPassiveSkill();
    EXPECT_TRUE(queuedByEightHits().empty());
    // Lifted again, so that the pet's death is what stops the casts next.
    hero.RemoveLockPassiveSkill(1);
    fight["pet"].SetHealth(0);
    EXPECT_TRUE(queuedByEightHits().empty());
}

TEST_F(TriggerBuffs, OfHitsSufferedOnlySweepingBlowsAreCounted) {
    LearnTheSkill();
    hero.SetSkillComponent(1, *CDataManager::Instance()->ListSkillComponentData().front(), 1);
    Give(Mabu_01, {{"SkillSlot", "0"},
                   {"AnimState", "14"},
                   {"FieldCount", "3"},
                   {"AutoCastType", "Skill"},
                   {"StaticalField", "numberofnormalattacked"},
                   {"Particle", ""}});
    Params everySecond;
    // Three numbered entries count the same hits with the same limit of 2.
    for (const std::string slot : {"1", "2", "3"}) {
        everySecond.insert({{"field_count_" + slot, "2"},
                            {"autocasttype_" + slot, "Skill"},
                            {"staticalfield_" + slot, "NumberOfNormalAttacked"},
                            {"particle_" + slot, ""}});
    }
    Give(Statistical, everySecond);
    // The four Normal hits count for nothing. Of the AoeNormal ones the second queues 11, the
    // third 14 and the fourth 11 again. Statistical has three entries, yet 11 comes once each
    // time, so just one of them queues.
    for (const EHitType type : {EHitType::Normal, EHitType::AoeNormal}) {
        for (int hit = 0; hit < 4; ++hit) {
            Hit(foe, hero, 1, type);
            fight.Step(2);
        }
    }
    EXPECT_EQ(QueuedAnimations(), (std::vector{11, 14, 11}));
}

}  // namespace
