/*
 * Tests two buffs that join heroes: a combination skill that stops the battle for a cut scene, and
 * a fusion that stands in for its carrier. Each fixture defines the receipt skills before it
 * teaches the combination; a test then presses or transforms and lets time pass. Battle phase,
 * camera, sky and fusion lists are global state outside the fight object. The buffs are ended
 * early as well as on time, and must leave the battle or the hero as before.
 */
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/Receipts.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/CGameUtility.Battle.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "engine/world/SkyBox.h"
#include "match/CMatchManager.h"
#include "support/Dummies.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

using engine::Vector3;

// Its combination skill leaves the receipt 7.
void TeachCombination(CCharacter& hero) {
    // front() needs a list that is not empty, so DefineReceiptSkills has to come first.
    hero.SetSkillComponent(VORN::CombinationSlot, *CDataManager::Instance()->ListSkillComponentData().front(),
                           1);
}

class Combination : public testing::Test, public engine::Object {
protected:
    Combination() {
        DefineReceiptSkills();
        for (CCharacter* hero : {&alpha, &beta}) {
            TeachCombination(*hero);
            hero->SetFury(1000);
        }
        fight.Step(3);
    }

    static bool ShowsTheBattle() {
        return CMatchManager::MainCamera()->IsEnabled() && !engine::SkyBox() &&
               CGameUtility::isUpdateActionPhase;
    }
    void Press() { alpha.OnPressCombinationTrigger(false); }

    Skirmish fight{{Dummy("h8", {{"SkillID", "0"}}), Dummy("h7", {{"SkillID", "0"}})}, {Dummy("foe")}};
    CCharacter& alpha = fight["h8"];
    CCharacter& beta = fight["h7"];
    // As a member initializer this runs before the constructor's body, so the buff is there before
    // the heroes have the skill or the fury.
    const engine::Ref<CBuffBase> buff = fight.Buff("h8", BuffType::ActiveCombinationSkill,
                                                   {{"BuffTime", "10"},
                                                    {"CutSceneTime", "2"},
                                                    {"HeroAlpha", "h8"},
                                                    {"HeroBeta", "h7"},
                                                    {"CutSceneID", "Thunderpeal"},
                                                    {"SkyBoxID", "Storm"}});
};

TEST_F(Combination, HoldsTheBattleForItsCutSceneAndThenOrdersBoth) {
    int refreshed = 0;
    for (CCharacter* hero : {&alpha, &beta})
        hero->OnFuryNotFull.Add(this, [&refreshed](uint16_t) { ++refreshed; });
    Press();
    // CutSceneTime 2 is 80 steps of 0.025 seconds, so this stops one step before the end.
    fight.Step(79);
    EXPECT_FALSE(CGameUtility::isUpdateActionPhase || CMatchManager::MainCamera()->IsEnabled());
    EXPECT_TRUE(engine::SkyBox());
    EXPECT_EQ(std::ranges::count(engine::Camera::Active(), false, &engine::Camera::interface), 1);
    // The battle phase resumes in this step, but the heroes' refresh comes only in the next.
    fight.Step();
    EXPECT_TRUE(CGameUtility::isUpdateActionPhase);
    EXPECT_EQ(refreshed, 0);
    fight.Step();
    EXPECT_TRUE(ShowsTheBattle());
    EXPECT_GE(refreshed, 2);
}

TEST_F(Combination, NeedsBothAliveAndFull) {
    beta.SetFury(999);
    // A press opens the cut scene at once, so a refusal shows without a step.
    Press();
    EXPECT_TRUE(ShowsTheBattle());
    beta.SetFury(1000);
    beta.SetHealth(0);
    Press();
    EXPECT_TRUE(ShowsTheBattle());
}

TEST_F(Combination, TheBattleGoesOnWhenItStopsInItsCutScene) {
    // With 9 of its 10 seconds gone, the buff runs out halfway through the 2-second cut scene and
    // has to clear away the clone and give back camera, sky and phase.
    fight.Pass(9s);
    Press();
    EXPECT_TRUE(engine::Scene::Find("Thunderpeal(Clone)"));
    fight.Pass(1.1s);
    EXPECT_TRUE(ShowsTheBattle());
    EXPECT_FALSE(buff || engine::Scene::Find("Thunderpeal(Clone)"));
}

class Fusion : public testing::Test {
protected:
    Fusion() {
        DefineReceiptSkills();
        TeachCombination(kettle);
        kettle.AddConfineCount();
        CEntityManager::Instance()->OwnerFusions = {&kettle};
        // Both sides have an h28, and the carrier must get the one of its own side.
        CEntityManager::Instance()->EnemyFusions = {&fight["h28#2"]};
    }

    void Transform(const char* fusion) {
        fight.Buff("hero", BuffType::TransformFusion,
                   {{"BuffTime", "3"}, {"Fusion", fusion}, {"Particle", "120-0"}});
        fight.Pass(1s);
    }
    static bool StandsIn(const CCharacter& character) {
        return !character.IsConfine() && character.GetPosition() == Place;
    }
    static bool IsParked(const CCharacter& character) {
        return character.IsConfine() && character.GetPosition().x > 9000;
    }

    static constexpr Vector3 Place{-50, 0, 30};
    Skirmish fight{{DummyHero("hero", {}, Place), Dummy("h28", {{"HP", "500"}}, Vector3{99999, 0, 99999})},
                   {Dummy("h28")}};
    CCharacter& hero = fight["hero"];
    CCharacter& kettle = fight["h28"];
};

TEST_F(Fusion, TakesTheCarriersPlaceForItsTimeOrUntilItIsWornDown) {
    kettle.SetHealth(10);
    Transform("h28");
    EXPECT_TRUE(IsParked(hero) && StandsIn(kettle));
    // It enters with its full HP of 500, not the 10 it was left with.
    EXPECT_EQ(kettle.GetHealth(), 500);
    EXPECT_EQ(TakeReceipts(), "2:7>3");
    // The carrier must come back to its own place, not to where the fusion was moved.
    fight.Place("h28", {200, 0, 0});
    fight.Pass(3s);  // its entrance is in slow motion
    EXPECT_TRUE(StandsIn(hero) && IsParked(kettle));

    Transform("h28");
    // Damage of 60000 leaves 1 health, and being worn down to that ends the fusion well before its
    // 3 seconds.
    kettle.ApplyDamage(&fight["h28#2"], VORN::EHitType::Skill, {{VORN::EElemental::Fire, 60000}}, {}, false);
    fight.Pass(0.2s);
    EXPECT_EQ(kettle.GetHealth(), 1);
    EXPECT_TRUE(StandsIn(hero) && IsParked(kettle));
}

TEST_F(Fusion, WithoutOneTheCarrierOnlyLeaves) {
    Transform("");
    EXPECT_TRUE(IsParked(hero) && IsParked(kettle));
    fight.Pass(2.2s);
    EXPECT_TRUE(StandsIn(hero));

    // Stopped before the fight takes a step, the buff must not leave the hero away or the fusion
    // on the field.
    fight.Buff("hero", BuffType::TransformFusion, {{"BuffTime", "3"}, {"Fusion", "h28"}})->Stop();
    fight.Step(3);
    EXPECT_TRUE(StandsIn(hero) && IsParked(kettle));
}

}  // namespace
