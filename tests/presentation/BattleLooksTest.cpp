/*
 * Checks what the player sees of a battle: health bars, rising numbers, particles, shadows and the
 * copy of the field for distortions. A test sets up a small fight, changes health or position,
 * lets some steps pass and then looks at the scene objects. The looks follow the battle with a
 * delay of a step or more, so a check right after a change would see the old picture. The last
 * tests watch the pools behind these objects and make sure that the looks do not influence the
 * fight.
 */
#include "battle/entities/CAction.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CSkill.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/world/Camera.h"
#include "engine/world/ParticleSystem.h"
#include "match/CMatchManager.h"
#include "presentation/PresentationFixture.h"
#include "presentation/effects/ScreenEffects.h"
#include "presentation/models/ZShadowManager.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "presentation/pools/CPoolerSkill.h"
#include "support/Skirmish.h"

namespace {

using engine::Image;
using engine::SceneObject;
using engine::Vector3;

class BattleLooks : public PresentationFixture {
protected:
    static inline const Fighter Hero{.name = "hero", .like = "h2", .standsStill = true};
    static inline const Fighter Creep{.name = "creep", .standsStill = true};

    // Looks at any depth below the bar. The name has to exist and carry an image, since the result
    // is used without a check.
    static Image& Part(const Handle& bar, std::string_view name) {
        return *bar->FindDescendant(name)->Get<Image>();
    }
    // To be asked while the character lives, because the dead give up their bar.
    static Handle BarOf(const CCharacter& character) { return character.FilledChase->Owner(); }
};

TEST_F(BattleLooks, ABarShowsALossAtOnceAndChasesItAfterAMoment) {
    Skirmish fight({Hero}, {Creep});
    const Handle bar = BarOf(fight["hero"]);
    // The bar first has to see the full health, so that the fall to 300 is a loss and not its
    // starting value.
    fight.Step();
    fight["hero"].SetHealth(300);
    fight.Pass(0.45s);
    EXPECT_FLOAT_EQ(Part(bar, "Fill_3").FillAmount(), 0.3f);
    // Full health is 1000, so the front part stands at 0.3 at once while the one behind it still
    // waits at 1.
    EXPECT_EQ(Part(bar, "Fill_2").FillAmount(), 1);
    EXPECT_GT(Part(bar, "Fill_1").color.a, 0) << "it flashes";
    fight.Pass(0.35s);
    // After 0.8 seconds in all the rear part is about halfway from 1 down to 0.3. The tolerance
    // leaves room for the length of a step.
    EXPECT_NEAR(Part(bar, "Fill_2").FillAmount(), 0.7f, 0.06f);

    // A gain is not chased: the rear part goes to 0.9 straight away and the flash ends.
    fight["hero"].SetHealth(900);
    fight.Step(3);
    EXPECT_FLOAT_EQ(Part(bar, "Fill_2").FillAmount(), 0.9f);
    EXPECT_EQ(Part(bar, "Fill_1").color.a, 0);
}

TEST_F(BattleLooks, ABarStandsAboveItsCharacterWhileThatIsInView) {
    Skirmish fight({Hero}, {Creep});
    const Handle bar = BarOf(fight["creep"]);
    fight.Step();
    // The bar lives in screen coordinates, so the character's place in the world is projected
    // before the two are compared.
    const Vector3 feet = CMatchManager::MainCamera()->ToScreen(fight["creep"].GetPosition());
    EXPECT_NEAR(bar->Position().x, feet.x, 30);
    EXPECT_GT(bar->Position().y, feet.y + 80);
    EXPECT_EQ(Part(bar, "Fill_3").GetSprite()->Name(), "HUD_Fill_heartRb");
    // The bar hides its background child and stays active itself, so it can notice when its
    // character comes back into view.
    const SceneObject& shown = *bar->FindChild("Background");
    EXPECT_TRUE(shown.IsActive());

    fight["creep"].SetPosition({900, 0, 0});
    fight.Step(2);
    EXPECT_FALSE(shown.IsActive());
    fight["creep"].SetPosition({});
    fight.Step(2);
    EXPECT_TRUE(shown.IsActive());
    Manager().isShowBar = false;
    fight.Step();
    EXPECT_FALSE(shown.IsActive());
}

TEST_F(BattleLooks, ABarCountsItsIconsAndForgetsTheDead) {
    Skirmish fight({Hero}, {Creep});
    const engine::Ref<CPoolerObjectUx_FilledChase> bar = fight["creep"].FilledChase;
    // The bar gets plain pointers. The sprites are held one by one, so they stay where they are
    // when the vector grows.
    std::vector<std::unique_ptr<engine::Sprite>> icons;
    for (uint8_t id = 0; id < 5; ++id) {
        bar->AddStatusIcon(icons.emplace_back(engine::MakeSprite(engine::ToText(id), "red")).get(), id);
    }
    // Icon 0 is now counted twice. Removing it by its sprite takes off one count, so the row stays
    // as it is.
    bar->AddStatusIcon(icons[0].get(), 0);
    bar->RemoveStatusIcon(icons[0].get());
    EXPECT_EQ(Part(bar->Owner(), "Icon_3").GetSprite(), icons[3].get());
    // Removing by id drops the icon whatever its count, and the others move up: the fourth place
    // now shows icon 4. The type is spelt out because a bare 0 would also pass for a null sprite.
    bar->RemoveStatusIcon(uint8_t{0});
    EXPECT_EQ(Part(bar->Owner(), "Icon_3").GetSprite(), icons[4].get());

    fight["creep"].SetHealth(0);
    fight.Step(2);
    EXPECT_FALSE(fight["creep"].FilledChase);
    // The dead creep's bar is back in the pool and goes to the hero. It has to come without the
    // icons of its last owner.
    ASSERT_EQ(Manager().UseUx_FilledChase(&fight["hero"], bar->IDPooler), bar->Owner());
    EXPECT_FALSE(bar->Owner()->FindDescendant("Icon_0")->IsActive());
    // A late death of the former owner must not take the bar from the hero.
    fight["creep"].OnKilled.Raise(nullptr);
    EXPECT_TRUE(bar->Owner()->IsActive());
}

TEST_F(BattleLooks, TheSliderBarShowsHealthToo) {
    Skirmish fight({Hero}, {Creep});
    const Handle bar = Manager().UseUx_SliderChase(&fight["creep"], "SliderChase");
    fight["creep"].SetHealth(250);
    fight.Step(2);
    EXPECT_FLOAT_EQ(Part(bar, "Fill").FillAmount(), 0.25f);
    // The part behind has not begun to follow after two steps, so it still shows the full health.
    EXPECT_EQ(Part(bar, "SliderChasePre").FillAmount(), 1);
}

TEST_F(BattleLooks, ATextRisesAndGoesBackWhateverItsAnimation) {
    Skirmish fight({Hero}, {Creep});
    // The animation "Unknown" does not exist. The text must still rise and return to the pool, and
    // the leading ^ is shown as a flame.
    const Handle text = Manager().UseUx_Text(&fight["hero"], "Text", "^50", {}, 42, "Unknown", "Text_White");
    const SceneObject& words = *text->FindChild("Text");
    EXPECT_EQ(words.Get<engine::Label>()->Text(), "🔥50");
    const float start = words.Position().y;
    // With texts switched off a text is still handed out, but its words stay hidden. It must find
    // its way back to the pool just the same.
    Manager().isShowText = false;
    const Handle unseen = Manager().UseUx_Text(&fight["hero"], "Text", "1", {}, 42, "Text_Default", "");

    fight.Pass(0.5s);
    EXPECT_GT(words.Position().y, start + 20);
    EXPECT_FALSE(unseen->FindChild("Text")->IsActive());
    fight.Pass(1s);
    // A handle turns false once its object is returned, so both texts are back after 1.5 seconds.
    EXPECT_FALSE(text || unseen);
}

TEST_F(BattleLooks, ATrifleIsSmallAndNeverCoversWhatMatters) {
    // His foe's blows do 10 each. They count, however little they are to a giant, and to those who only wait
    // far away to join the battle.
    const Fighter guest{.name = "guest",
                        .stats = {{"Damage_Physical", "1000"}},
                        .position = Vector3{-99999, 99999, -99999},
                        .standsStill = true};
    Skirmish fight({Hero, guest}, {{.name = "giant", .stats = {{"HP", "1000000"}}, .standsStill = true}});
    const auto show = [&](const char* value) {
        return Manager().UseUx_Text(&fight["giant"], "Text", value, {}, 40, "Text_Default", "Text_White");
    };
    // Both numbers appear over the giant at the same moment, the small one first. The size follows
    // the damage, 2 against 10, and the small one then gives way.
    const Handle tick = show("^2"), blow = show("^10");
    const auto sizeOf = [](const Handle& text) {
        return text->FindChild("Text")->Get<engine::Label>()->Style().size;
    };
    EXPECT_LT(sizeOf(tick), sizeOf(blow));
    const auto isSeen = [](const Handle& text) { return text->Get<engine::CanvasGroup>()->opacity > 0; };
    fight.Step(2);
    EXPECT_TRUE(isSeen(blow));
    EXPECT_FALSE(isSeen(tick));
}

// A strong fire's ticks do as much as the blows of a pet.
TEST_F(BattleLooks, AFiresTicksAreSmallButAWeakBlowIsNot) {
    Skirmish fight({Hero}, {{.name = "giant", .stats = {{"HP", "1000000"}}, .standsStill = true}});
    const auto sizeOf = [&](VORN::EHitType type, int damage) {
        // Texts of earlier hits are sent back first, so the active one found below belongs to this
        // blow.
        CPoolerObjectUx_Text::ReturnAll();
        fight["giant"].ApplyDamage(&fight["hero"], type, {{VORN::EElemental::Physical, damage}},
                                   VORN::EApllyDamageCondition::isAccuracy, true);
        fight.Pass(0.3s);
        for (const SceneObject* text : engine::Scene::Find("Canvas")->FindDescendant("Pooler")->Children()) {
            if (text->IsActive() && text->Name() == "Text")
                return text->FindChild("Text")->Get<engine::Label>()->Style().size;
        }
        // No text was found. The check that the plain blow is larger than 0 keeps this from
        // passing as a small size.
        return 0.0f;
    };
    const float blow = sizeOf(VORN::EHitType::Normal, 4);
    EXPECT_GT(blow, 0);
    // The same 4 is drawn small as a tick and large as a blow. At 8 the tick is no trifle any more
    // and gets the full size.
    EXPECT_LT(sizeOf(VORN::EHitType::AoeSkill, 4), blow);
    EXPECT_EQ(sizeOf(VORN::EHitType::AoeSkill, 8), blow);
}

TEST_F(BattleLooks, TheFallenWearNothing) {
    Skirmish fight({Hero}, {Creep});
    const Handle glow = Manager().UseParticle(&fight["creep"], 130, 0, nullptr);
    const auto shows = [&] { return engine::ParticleSystem::Nearest(*glow)->Strength() > 0; };
    // The glow goes out with the health and comes back with it, so it was hidden and not returned
    // to the pool.
    for (const int health : {1000, 0, 500}) {
        fight["creep"].SetHealth(static_cast<float>(health));
        fight.Step(2);
        EXPECT_EQ(shows(), health > 0) << health;
    }
    // Nor does the last of it flare up when its time is over.
    fight["creep"].SetHealth(0);
    fight.Step(2);
    // The particle is returned while its bearer is dead. What is left of it must stay invisible
    // instead of being shown once more as it fades.
    Manager().ReturnParticle(glow);
    fight.Step(2);
    EXPECT_FALSE(engine::ParticleSystem::Nearest(*glow)->visible);
}

TEST_F(BattleLooks, BlobsLieUnderTheLivingAndOnlyUnderCreepsInRealLight) {
    ZShadowManager* shadows = SceneObject::Create("Shadows")->Add<ZShadowManager>();
    Skirmish fight({Hero}, {Creep});
    fight.Step(2);
    const SceneObject* heroBlob = engine::Scene::Find("ZShadow/h2");
    const SceneObject* creepBlob = engine::Scene::Find("ZShadow/c1");
    ASSERT_TRUE(heroBlob && creepBlob);
    EXPECT_TRUE(heroBlob->IsActive());
    EXPECT_LT(Distance(heroBlob->Position(), fight["hero"].GetPosition()), 1);

    // At high quality the hero no longer needs a blob, but the creep keeps its own until it dies.
    shadows->m_CurrentQuality = EShadowQuality::High;
    fight.Step(2);
    EXPECT_FALSE(heroBlob->IsActive());
    EXPECT_TRUE(creepBlob->IsActive());
    fight["creep"].SetHealth(0);
    fight.Step(2);
    EXPECT_FALSE(creepBlob->IsActive());
}

TEST_F(BattleLooks, TheFieldIsCopiedOnlyWhileAnEffectDistortsIt) {
    ZAutoQualitySetting::GetInstance()->setQuality(5);
    Skirmish fight({Hero}, {Creep});
    // The start of a fight is left out of the count, so that what follows is the steady state.
    fight.Step(60);
    const auto* copy = engine::Scene::Find("RenderTextureCamera")->Get<engine::Camera>();
    const auto copiesInASecond = [&] {
        int copies = 0;
        // Forty steps make one second. The camera is looked at after each of them, because it is
        // switched on just for the steps in which it copies.
        for (int step = 0; step < 40; ++step) {
            fight.Step();
            copies += copy->IsEnabled();
        }
        return copies;
    };
    EXPECT_EQ(copiesInASecond(), 0);
    SceneObject* haze = SceneObject::Create("Haze");
    haze->Add<CRequirePostEffect>();
    // A copy in every second step gives 20. The one to spare covers where the counting happens to
    // begin.
    EXPECT_NEAR(copiesInASecond(), 20, 1);
    haze->SetActive(false);
    EXPECT_EQ(copiesInASecond(), 0);
}

TEST_F(BattleLooks, TheSkillPoolGrowsByTenAndRefusesASecondReturn) {
    Skirmish fight({Hero}, {Creep});
    CPoolerSkill& pool = *CPoolerSkill::GetInstance();
    // A skill for a target position takes nothing from the pool, unlike the instances below.
    pool.SpawnSkill(1, 1, 1, 2, VORN::EAction::SKILL_SPAWN_TARGETPOSITION);
    EXPECT_TRUE(pool.Pooler().UsingCollection().empty());
    // Ten fit into the first block, so the eleventh cast makes the pool grow to 20 and gets item
    // 10.
    for (int cast = 0; cast < 11; ++cast) pool.SpawnSkill(1, 1, 1, 2, VORN::EAction::SKILL_SPAWN_INSTANCE);
    EXPECT_EQ(pool.Pooler().UsingCollection().back(), pool.Pooler().Item(10));

    pool.Return(pool.Pooler().Item(0));
    // The second return of the same item is ignored. Otherwise it would be free twice, and two
    // skills could be given the same object.
    pool.Return(pool.Pooler().Item(0));
    EXPECT_EQ(pool.Pooler().Count(), 20);
    // Item 0 is free again but does not come first: item 11, the next one not yet used, is handed
    // out before it.
    EXPECT_EQ(pool.Get(), pool.Pooler().Item(11));
}

// Counts the given objects and everything below them. Inactive objects count too, so what rests in
// a pool is included.
size_t CountObjects(std::span<SceneObject* const> objects) {
    size_t count = objects.size();
    for (const SceneObject* object : objects) count += CountObjects(object->Children());
    return count;
}

TEST_F(BattleLooks, PoolsStopGrowingInALongFight) {
    const std::map<std::string, std::string> sturdy{{"HP", "60000"}};
    Skirmish fight({{"h2", sturdy}, {"h8", sturdy}, {"h18", sturdy}}, {{"c3", sturdy}, {"c6", sturdy}});
    // The first minute fills the pools to what this fight needs. The second must then get along
    // with nearly the same number of objects.
    fight.Pass(60s);
    const size_t objects = CountObjects(engine::Scene::Roots());
    fight.Pass(60s);
    // Without this the test would also pass if the fighters had stopped hitting each other.
    EXPECT_GT(fight.HealthLost("c3") + fight.HealthLost("c6"), 5000);
    // A rare crowd of numbers may still add one or two.
    EXPECT_LE(CountObjects(engine::Scene::Roots()), objects + 4);
}

TEST_F(BattleLooks, TheQualityNeverChangesAFight) {
    const auto outcomeAt = [](int quality) {
        // The quality is set before the fight is built, so it holds from the first step.
        ZAutoQualitySetting::GetInstance()->setQuality(quality);
        Skirmish fight({{"h2"}, {"h8"}, {"h18"}}, {{"c3"}, {"c5"}, {"c6"}});
        EXPECT_TRUE(fight.FightToTheEnd());
        // The steps and the health left must match exactly. One draw of chance or one hit that
        // depended on the looks would let the two fights drift apart.
        return std::tuple(fight.StepsTaken(), fight.Health("h2"), fight.Health("h8"), fight.Health("h18"));
    };
    EXPECT_EQ(outcomeAt(0), outcomeAt(5));
}

}  // namespace
