/*
 * Checks small scripts that sit on effects: choosing layers, hiding by distance, scrolling,
 * turning and showing a count. Each test builds a bare object, adds the script and then drives it
 * by passing time, by switching the object off and on, or by calling it directly.
 */
#include "engine/drawing/Material.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "engine/world/Camera.h"
#include "engine/world/Skin.h"
#include "presentation/PresentationFixture.h"
#include "presentation/effects/CItemDropEvent.h"
#include "presentation/effects/EffectScripts.h"

namespace {

using engine::SceneObject;
using EffectScripts = PresentationFixture;

TEST_F(EffectScripts, ChooseTheLayersOfAnEffectOnce) {
    SceneObject* effect = SceneObject::Create("Effect");
    for (const char* layer : {"Low", "Medium", "High"}) SceneObject::Create(layer, effect);
    effect->Add<CEffectQualitySelected>();
    // The quality changes after the script was added, and the object is switched off and on before
    // the layers are looked at.
    ZAutoQualitySetting::GetInstance()->setQuality(5);
    effect->SetActive(false);
    effect->SetActive(true);
    EXPECT_TRUE(effect->FindChild("Medium")->IsActive());
    EXPECT_FALSE(effect->FindChild("High")->IsActive());
}

TEST_F(EffectScripts, HideWhatIsFarFromTheCamera) {
    SceneObject* eye = SceneObject::Create("Eye");
    eye->SetTag("MainCamera");
    eye->Add<engine::Camera>();
    SceneObject* effect = SceneObject::Create("Effect");
    SceneObject* member = SceneObject::Create("Leaves", SceneObject::Create("Level1", effect));
    auto* controller = effect->Add<ZEffectController>();
    // One step passes before the first direct update, so the new objects have lived through a
    // frame.
    Pass(StepSeconds);
    // The limit lies between 440 and 450. The far case comes first, so the second also shows that
    // a hidden member is brought back.
    for (const auto& [distance, isShown] : {std::pair(450.0f, false), std::pair(440.0f, true)}) {
        member->SetPosition({0, 0, distance});
        controller->UpdateEffect();
        EXPECT_EQ(member->IsActive(), isShown);
    }
}

TEST_F(EffectScripts, ScrollATextureOfTheirOwnRoundAndRound) {
    const engine::Ref<engine::Material> shared = engine::Material::Create("Water");
    auto* skin = SceneObject::Create("River")->Add<engine::Skin>();
    skin->material = shared;
    skin->Owner()->Add<UVTextureScrolling>();
    Pass(10.5f);
    // One round a second makes 10.5 rounds, of which the offset keeps only the 0.5. The shared
    // material must stay at 0, as others may be drawn with it.
    EXPECT_NEAR(skin->material->TextureOffset("_MainTex").x, 0.5f, 0.01f);
    EXPECT_EQ(shared->TextureOffset("_MainTex").x, 0);
}

TEST_F(EffectScripts, TurnAnEffectByThirdsOfACircle) {
    SceneObject* effect = SceneObject::Create("Effect");
    effect->Add<RandomRotation>();
    std::set<int> facings;
    for (int use = 0; use < 60; ++use) {
        effect->SetActive(false);
        effect->SetActive(true);
        // Rounding removes float noise, and the rest brings negative angles into range: -120
        // becomes 240.
        facings.insert((engine::Round(ToEuler(effect->Rotation()).y) + 360) % 360);
    }
    // With equal chances, 60 uses miss one of the three facings less than once in a billion runs.
    EXPECT_THAT(facings, testing::ElementsAre(0, 120, 240));
}

TEST_F(EffectScripts, ShowADropsCountWhenItsAnimationSays) {
    SceneObject* icon = SceneObject::Create("Icon");
    icon->Add<engine::Rectangle>();
    auto* number = icon->Add<engine::Label>();
    auto* drop = icon->Add<CItemDropEvent>();
    drop->SetCounter(12);
    drop->SetItemCounterUI(number);
    EXPECT_EQ(number->Text(), "");
    // The event is called by its name, as an animation would do it. Until then the label stays
    // empty, though count and label are both set.
    engine::Scene::Call(*icon, "OnCounterChange");
    EXPECT_EQ(number->Text(), "12");
}

}  // namespace
