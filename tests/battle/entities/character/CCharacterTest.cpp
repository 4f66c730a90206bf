/*
 * Checks how a character takes in damage, healing, fury, statuses, orders and particles, in a
 * fight between a hero and a creep who do nothing by themselves. The tests change a character
 * directly or send it a hit, let the fight take some steps and compare the numbers. Hits, heals
 * and fury are only requests until a step settles them, so the number of steps between request and
 * check matters. Events are gathered as words in one string, which shows both whether they were
 * raised and in which order.
 */
#include "battle/buffs/BuffTypes.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/fsm/CStateInfo.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/skills/CSkillComponentData.h"
#include "support/Dummies.h"

namespace {

using namespace VORN;

// The hero "knight" against the creep "ogre", who both only stand there.
class CharacterTest : public testing::Test {
protected:
    // The events of the swing are raised inside the call, but the victim's health changes only in
    // a later step, so step the fight before reading it.
    static void Strike(CCharacter& attacker, CCharacter& victim, int damage,
                       EHitType type = EHitType::Normal) {
        CGameUtility::ApplyDamage(&attacker, &victim,
                                  {ElementDamages::In(EElemental::Physical, damage), type});
    }
    // Writes the name down whenever the event is raised, whatever its arguments. Listeners on both
    // fighters share one string, so their order can be compared as a whole.
    template <class... Args>
    void Listen(engine::Event<Args...>& event, const char* name) {
        event.Add(&knight,
                  [this, name](Args...) { mHeard += (mHeard.empty() ? "" : " ") + std::string(name); });
    }
    // Empties the string as it hands it over, so the next check sees only what came later.
    std::string Heard() { return std::exchange(mHeard, ""); }

    Skirmish fight{
        {DummyHero("knight", {{"FuryMax", "100"},
                              {"FuryRegen", "3"},
                              {"FuryChargeForEveryAttack", "10"},
                              {"FuryChargeForEveryPercentHPLost", "40"},
                              {"FuryChargeForEveryLastHit", "25"},
                              {"FuryRegenOnNewPiece", "15"},
                              {"HPRegenOnNewPiece", "0.2"}})},
        {Dummy(
            "ogre",
            {{"FuryMax", "100"}, {"FuryChargeForEveryAttack", "10"}, {"FuryRegen", "0"}, {"HPRegen", "7.9"}},
            {}, "c1")}};
    CCharacter& knight = fight["knight"];
    CCharacter& ogre = fight["ogre"];
    // This is the block the knight has at the start. After SetCharacterData, ask GetCharacterData
    // again.
    CCharacterData& knightStats = *knight.GetCharacterData();

private:
    std::string mHeard;
};

TEST_F(CharacterTest, KeepsTheOrderOfItsPropertiesWithANewStatBlock) {
    knight.SetCharacterData(knightStats.Clone());
    const auto properties = knight.GetObjectState().Properties();
    ASSERT_EQ(properties.size(), 147u);
    // Places count from 0, so 146 is the last of the 147. A property added or moved in the middle
    // shifts those behind it and fails here.
    const std::pair<size_t, const char*> places[] = {{4, "TargetUDID"},
                                                     {8, "Health"},
                                                     {13, "SetAnimCount"},
                                                     {52, "HypnotizeValue"},
                                                     {53, "Fury"},
                                                     {64, "FsmState"},
                                                     {65, "BodyRadius"},
                                                     {74, "Damage_Physical"},
                                                     {104, "SkillPower_Physical"},
                                                     {137, "ResistancePower"},
                                                     {146, "Shield_Light"}};
    for (const auto& [index, name] : places) EXPECT_EQ(properties[index]->Name(), name);

    // The modifier is a share of the base: 1000 * (1 + 0.5) = 1500, while the base stays 1000.
    // Reading it from the cloned block shows that modifiers reach a block that was put in later.
    knight.GetPropertyModifier(EEntityDataFields::HP, true)->SetValue(0.5f);
    EXPECT_EQ(knight.GetCharacterData()->GetHP(), 1500);
    EXPECT_EQ(knight.GetStat(EEntityDataFields::HP), 1500);
    EXPECT_EQ(knight.GetBaseStat(EEntityDataFields::HP), 1000);
}

TEST_F(CharacterTest, TakesOverTargetStateAndDeathFromAMessage) {
    ogre.SetTargetUDID(knight.UDID());
    ogre.DirtySetHealth(0);
    const std::vector<CStateInfo>& states = ogre.CharController()->GetStateList();
    const auto dying = std::ranges::find(states, ZFSM::Name("Die"), &CStateInfo::StateName);
    // A state is set by its index in the controller's list, hence the distance from the beginning.
    ogre.SetFSMState(static_cast<uint8_t>(dying - states.begin()));
    // Listening starts after the values are set, so the words come from OnDeserializeComplete
    // alone.
    Listen(ogre.OnSwitchTarget, "target");
    Listen(ogre.OnKilled, "died");
    ogre.OnDeserializeComplete();
    EXPECT_EQ(Heard(), "target died");
    EXPECT_TRUE(ogre.CharController()->IsState("Die"));
}

TEST_F(CharacterTest, TellsOfAHitAndOfDeathInOrder) {
    Listen(knight.OnPosAttack, "swung");
    Listen(knight.OnDamaged, "dealt");
    Listen(knight.OnKill, "killed");
    Listen(ogre.OnReceiveDamage, "hurt");
    Listen(ogre.OnAttacked, "attacked");
    Listen(ogre.OnHPChange, "health");
    Listen(ogre.OnKilled, "died");

    knightStats.SetDamagePower(EElemental::Ice, 1);
    // With ice power added, physical and ice damage each bring a "dealt" and a "hurt", while the
    // swing and the attack are told once for the whole hit.
    CGameUtility::ApplyDamage(&knight, &ogre, {.damage = ElementDamages::InAll(10)});
    EXPECT_EQ(Heard(), "swung dealt hurt dealt hurt attacked");
    // Ignored physical damage still counts as an attack on the ogre; only "dealt" and "hurt" are
    // left out.
    ogre.AddIgnorePhysicDamageCount();
    Strike(knight, ogre, 10);
    EXPECT_EQ(Heard(), "swung attacked");
    ogre.RemoveIgnorePhysicDamageCount(1);
    // Once a special attacker is named, a hit by somebody else ends with the swing. The UDID that
    // is 7 higher is simply not the knight's.
    ogre.AddSpecialAttacker(knight.UDID() + 7);
    Strike(knight, ogre, 10);
    EXPECT_EQ(Heard(), "swung");
    ogre.AddSpecialAttacker(knight.UDID());
    // The knight is admitted now, but an evasion chance of 1 stops the normal blow.
    ogre.GetCharacterData()->SetChanceEvasion(1);
    Strike(knight, ogre, 10);
    EXPECT_EQ(Heard(), "swung");

    // A skill hit lands in spite of certain evasion. Health, death and the kill are told in the
    // steps that follow.
    Strike(knight, ogre, 5000, EHitType::Skill);
    fight.Step(3);
    EXPECT_EQ(Heard(), "swung dealt hurt attacked health died killed");
    // 10 physical + 10 ice + 5000 = 5020; the ignored and evaded blows add nothing here, yet blows
    // without damage are among the 3 normal attacks.
    EXPECT_EQ(knight.StatisticalComponent()->TotalDamage, 5020);
    EXPECT_EQ(knight.StatisticalComponent()->NumberOfPosNormalAttack, 3);
}

TEST_F(CharacterTest, TakesDamageFirstAndHealsThen) {
    // An immortal keeps 1 health out of the 5000 damage, and the heal then makes it 31. Healing
    // first would be lost at the full 1000 and leave 1.
    knight.AddImmortal();
    Strike(ogre, knight, 5000);
    knight.ApplyHeal(&knight, 30, false);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 31);

    // The lock postpones a heal instead of dropping it. When it is released, the waiting 5000 is
    // cut off at the maximum of 1000.
    knight.AddLockHpRegen();
    knight.ApplyHeal(&knight, 5000, false);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 31);
    knight.RemoveLockHpRegen(1);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 1000) << "the heal has waited";
}

TEST_F(CharacterTest, RegeneratesOnceASecondBesideWhatThatStepBrings) {
    ogre.SetHealth(500);
    ASSERT_TRUE(fight.PassUntil([&] { return ogre.GetHealth() == 507; }, 1s));
    // A second has 40 steps, so the step after these 39 brings the next regeneration together with
    // the heal and the fury.
    fight.Step(39);
    ogre.ApplyHeal(&ogre, 40, false);
    knight.ApplyFury(10);
    fight.Step();
    // 507 + 40 + 7 = 554: the fraction of 7.9 is dropped each time, as carrying it over would give
    // 555. The knight's fury is 3 + 10 + 3 = 16.
    EXPECT_EQ(ogre.GetHealth(), 554);
    EXPECT_EQ(knight.GetFury(), 16);
}

TEST_F(CharacterTest, StealsLifeAsOftenAsItHitsCritically) {
    knight.SetHealth(500);
    knightStats.SetLifeStealPower(0.1f);
    Strike(knight, ogre, 200);
    knightStats.SetChanceCritical(1);
    knightStats.SetCriticalPower(EElemental::Physical, 1);
    // The critical chance is 1 by now, but a skill hit steals no life, and neither did the plain
    // blow before it.
    Strike(knight, ogre, 200, EHitType::Skill);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 500);
    // A critical normal blow gives back a tenth of 200, so 500 becomes 520.
    Strike(knight, ogre, 200);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 520);
}

TEST_F(CharacterTest, OnlyHeroesGainFuryByFighting) {
    Listen(knight.OnFuryFull, "full");
    Strike(knight, ogre, 1, EHitType::Combo);
    Strike(knight, ogre, 1, EHitType::Skill);
    // The combo hit brings 10 and the skill hit nothing. Losing 250 of 1000 health is a quarter,
    // and a quarter of 40 brings the other 10. The ogre stays at 0 although its stats name a
    // charge for attacks.
    Strike(ogre, knight, 250);
    fight.Step();
    EXPECT_EQ(knight.GetFury(), 10 + 10);
    EXPECT_EQ(ogre.GetFury(), 0);

    // While this count is held, neither the blow nor two seconds of regeneration add fury, so 20
    // is still there when it is released. The killing hit then brings the 25 for a last hit.
    knight.AddIgnoreRegenFuryCount();
    Strike(knight, ogre, 1);
    fight.Pass(2s);
    knight.RemoveIgnoreRegenFuryCount(1);
    Strike(knight, ogre, 5000, EHitType::Skill);
    fight.Step(2);
    EXPECT_EQ(knight.GetFury(), 20 + 25);

    EXPECT_EQ(Heard(), "");
    // Fury stops at its maximum of 100, and only reaching it raises the event.
    knight.ApplyFury(500);
    fight.Step();
    EXPECT_EQ(knight.GetFury(), 100);
    EXPECT_EQ(Heard(), "full");
}

TEST_F(CharacterTest, RestsBetweenPiecesUnlessItIsDead) {
    knight.SetHealth(500);
    knight.SetTargetEntity(&ogre);
    ogre.SetHealth(0);
    // The end of a piece clears the target and requests the rest: 0.2 * 1000 = 200 health and 15
    // fury, which the next step pays out. The dead ogre gets nothing.
    knight.OnTriggerEndPiece();
    ogre.OnTriggerEndPiece();
    EXPECT_EQ(knight.GetTargetEntity(), nullptr);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 700);
    EXPECT_EQ(knight.GetFury(), 15);
    EXPECT_EQ(ogre.GetHealth(), 0);
}

TEST_F(CharacterTest, WhatReachesTheDeadIsNotTakenOffTheirRevival) {
    // The buff adds 100 percent, so health goes from 1000 to 2000. It would last 60 s, but death
    // ends it early.
    fight.Buff("knight", BuffType::ModifyDataStatPercent,
               {{"DataField", "9"}, {"ModifyPercent", "100"}, {"BuffTime", "60"}});
    fight.Pass(0.5s);
    ASSERT_EQ(knight.GetHealth(), 2000);
    knight.SetHealth(0);
    fight.Pass(0.5s);
    // Both requests reach a dead knight and must be dropped. Kept until the revival, they would
    // show up as 850 health and 50 fury.
    knight.ApplyHeal(&ogre, 50, false);
    knight.ApplyFury(50);
    fight.Step();

    knight.SetHealth(800);
    knight.SetRevival(true);
    fight.Step();
    EXPECT_EQ(knight.GetHealth(), 800) << "his greater health has ended with him";
    EXPECT_EQ(knight.GetFury(), 0);
}

TEST_F(CharacterTest, StatusesStackAndImmunityEndsThem) {
    // Each accepted stun returns 1, which makes 2 in sum; a refused one returns 0.
    EXPECT_EQ(knight.AddStun() + knight.AddStun(), 2);
    knight.RemoveStun(1);
    EXPECT_TRUE(knight.IsStun());
    // Immunity also wipes the stun that was still left, so the knight is free after the immunity
    // has gone.
    knight.ImmuneStun();
    EXPECT_EQ(knight.AddStun(), 0);
    knight.RemoveImmuneStun();
    EXPECT_FALSE(knight.IsStun());
    // Removing more than there is must not push the count below zero, or the next stun would have
    // no effect.
    knight.RemoveStun(5);
    knight.AddStun();
    EXPECT_TRUE(knight.IsStun());

    knight.AddMark(2);
    knight.AddMark(1);
    // Marks are held by number: removing 2 leaves 1 in place, and 7 is refused.
    knight.RemoveMark(2);
    EXPECT_TRUE(knight.IsMark(1));
    EXPECT_EQ(knight.AddMark(7), 0);
    EXPECT_FALSE(knight.IsMark());
    EXPECT_TRUE(knight.AddHypnotize(5));
    EXPECT_FALSE(knight.AddHypnotize(5));

    Listen(knight.OnUnlockActiveSkill, "unlocked");
    // Cleaning without a lock raises no "unlocked". Of the two removals, the first still reports
    // "locked" because one lock remains.
    knight.CleanLockActiveSkill();
    Listen(knight.OnLockActiveSkill, "locked");
    knight.AddLockActiveSkill();
    knight.AddLockActiveSkill();
    knight.RemoveLockActiveSkill(1);
    knight.RemoveLockActiveSkill(1);
    EXPECT_EQ(Heard(), "locked locked locked unlocked");
}

TEST_F(CharacterTest, ThePlayersOrdersHaveTheLastWord) {
    CSkillComponentData ultimate;
    ultimate.SkillID = 10200;
    ultimate.SkillType = ESkillSlotType::POINT;
    ultimate.CancelBy = "Stun,Move";
    knight.SetSkillComponent(0, ultimate, 1);
    knight.SetFury(100);
    knight.Order(EAction::CHARACTER_INPUT_SELECT_TARGET, ogre.UDID(), ETargetType::ENEMY);
    knight.Order(EAction::CHARACTER_INPUT_PLAY_SKILL, ESkillSlotType::None);
    // This order comes last and names another target, yet the one with INPUT in its name wins. The
    // skill uses up the 100 fury.
    knight.Order(EAction::CHARACTER_SELECT_TARGET, knight.UDID(), ETargetType::ALLY);
    knight.FixedUpdate(Skirmish::StepSeconds);
    EXPECT_EQ(knight.GetTargetEntity(), &ogre);
    EXPECT_EQ(knight.GetSkillType(), ESkillSlotType::POINT);
    EXPECT_EQ(knight.GetFury(), 0);

    knight.ActiveSkillIndex(4);
    EXPECT_EQ(knight.SkillData(), nullptr) << "no such slot";
    // The failed choice of slot 4 left no skill, so slot 0 is chosen again to give the walk
    // something to cancel.
    knight.ActiveSkillIndex(0);
    knight.Order(EAction::CHARACTER_INPUT_MOVE, engine::Vector3{1, 2, 3}, ETargetType::None);
    knight.Order(EAction::CHARACTER_MOVE, engine::Vector3{9, 9, 9}, ETargetType::ENEMY);
    knight.FixedUpdate(Skirmish::StepSeconds);
    EXPECT_EQ(knight.GetTargetPoint(), (engine::Vector3{1, 2, 3}));
    EXPECT_EQ(knight.GetSkillType(), ESkillSlotType::None) << "walking cancels this skill";
}

TEST_F(CharacterTest, WearsAParticleOnceForAllWhoWantIt) {
    // The ring under a hero, which plays until it is stopped.
    constexpr uint16_t Ring = 1;
    const uint16_t first = knight.ActionSpawnParticle(Ring, 0, &ogre);
    // The same particle in the same place is not spawned twice: the second request raises the
    // count of the first to 2, and its own UDID leads to nothing.
    const uint16_t second = knight.ActionSpawnParticle(Ring, 0, nullptr);
    fight.Step();
    EXPECT_EQ(CCharacter::GetParticleCount(knight.GetParticleByUDID(first)), 2);
    EXPECT_EQ(knight.GetParticleByUDID(second), nullptr);
    // Removing by profile takes back one of the two claims, so the ring stays. The removal by UDID
    // takes the last one and ends it.
    knight.ActionRemoveParticle(Ring, 0);
    fight.Step();
    EXPECT_TRUE(knight.IsParticleExists(Ring, 0));
    knight.ActionRemoveParticle(first);
    fight.Step();
    EXPECT_EQ(knight.GetParticleByIDProfile(Ring, 0), nullptr);
}

TEST_F(CharacterTest, ShowsItsLabelsOneAfterTheOther) {
    fight.Pass(1s);
    for (int blow = 0; blow < 3; ++blow) Strike(knight, ogre, 10);
    fight.Step();
    // One of the three labels is shown at once and two wait. The next still waits after 10 steps
    // and is out after 12.
    EXPECT_EQ(ogre.WaitingLabels().size(), 2u);
    fight.Step(9);
    EXPECT_EQ(ogre.WaitingLabels().size(), 2u);
    fight.Step(2);
    EXPECT_EQ(ogre.WaitingLabels().size(), 1u);
}

}  // namespace
