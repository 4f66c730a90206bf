/*
 * Runs the replay controllers in small time steps and checks where they leave a model. One helper
 * puts a controller on an entity's own model, moves the entity away and lets the frame clock drive
 * the controller. The chase test calls Update by hand instead, on an arrow that follows a second
 * entity.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/ReplayViewerControllers.h"
#include "battle/skills/CProjectile.h"
#include "engine/Frame.h"
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;

// Where a model has got to, after each tenth of a second, on its way to an entity 2 units off.
template <typename Controller>
std::vector<float> Way(CEntity& entity, float interpolation, int frames) {
    SceneObject* model = entity.SceneObject();
    auto& controller = *model->Add<Controller>();
    entity.IsReplayMode = true;
    controller.SetEntity(&entity);
    controller.ReplayInterpolation = interpolation;
    entity.SetPosition({2, 0, 0});
    std::vector<float> way;
    for (int frame = 0; frame < frames; ++frame) {
        engine::Frame::Advance(0.1f);
        // Rounding to hundredths lets ElementsAre compare floats for equality, as 64 / 100 gives
        // the same float as the literal 0.64f.
        way.push_back(std::round(model->Position().x * 100) / 100);
    }
    return way;
}

TEST(ReplayViewerControllers, BringModelsToTheirEntitiesAndNoFarther) {
    using enum VORN::EEntityType;
    CCharacter hero(Character, "hero", SceneObject::Create("Hero"), false, true, 0);
    // A fourth step of 0.64 would end at 2.56, so the 2 there shows that the model stops at its
    // entity.
    EXPECT_THAT(Way<CReplayViewerCharacterController>(hero, 5, 5), ElementsAre(0.64f, 1.28f, 1.92f, 2, 2));
    CProjectile arrow(Projectile, "arrow", SceneObject::Create("Arrow"), false, true);
    EXPECT_THAT(Way<CReplayViewerProjectileController>(arrow, 0.8f, 3), ElementsAre(0.8f, 1.6f, 2));
    CProjectile bolt(Projectile, "bolt", SceneObject::Create("Bolt"), false, true);
    EXPECT_THAT(Way<CReplayViewerProjectileControllerMP>(bolt, 0.8f, 3), ElementsAre(0.8f, 1.6f, 2));
}

TEST(ReplayViewerControllers, AProjectileChasesItsTargetUntilItIsToldOtherwise) {
    SceneObject* prey = SceneObject::Create("Prey");
    CEntity target(VORN::EEntityType::Character, "prey", prey, false, true);
    SceneObject* arrow = SceneObject::Create("Arrow");
    auto& controller = *arrow->Add<CReplayViewerProjectileController>();

    controller.SetData(&target, 10);
    prey->SetPosition({0, 0, 3});
    controller.Update(0.1f);
    EXPECT_EQ(arrow->Position(), (Vector3{0, 0, 1}));
    // The prey is now level with the arrow in z, so the next step of 10 × 0.1 = 1 unit runs along
    // x alone and turns the arrow that way.
    prey->SetPosition({3, 0, 1});
    controller.Update(0.1f);
    EXPECT_EQ(arrow->Position(), (Vector3{1, 0, 1}));
    EXPECT_NEAR(arrow->Forward().x, 1, 0.001f);
    controller.StopChase();
    controller.Update(0.1f);
    EXPECT_EQ(arrow->Position(), (Vector3{1, 0, 1}));
}

}  // namespace
