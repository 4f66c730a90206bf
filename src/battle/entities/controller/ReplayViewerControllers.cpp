/*
 * Lets models follow their entities step by step instead of jumping to them. All three controllers
 * can glide after the position and rotation of their entity; only a projectile that SetData has
 * given a target flies at that target instead, at a speed of its own. ReplayInterpolation sets how
 * far a glide goes, and SetupPath_Deprecated can derive it from a distance and a duration.
 */
#include "battle/entities/controller/ReplayViewerControllers.h"

#include "battle/entities/CEntity.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "match/CGameplayConfig.h"
#include "presentation/models/CDummyMapping.h"
#include "tables/CDataManager.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// Degrees a second.
constexpr float TurningSpeed = 200, TurningSpeedOfReplay = 500;

void Glide(SceneObject& model, const CEntity* entity, float distance, float degrees) {
    if (!entity) return;
    model.SetPosition(MoveTowards(model.Position(), entity->GetPosition(), distance));
    model.SetRotation(TurnTowards(model.Rotation(), entity->GetRotation(), degrees));
}

// Falls back to the model when it carries no dummy mapping, and gives null without a target or a
// model. SetupPath_Deprecated compares the result with the model to notice the fallback.
SceneObject* Aim(const CEntity* target) {
    SceneObject* model = target ? target->SceneObject() : nullptr;
    const auto* mapping = model ? model->Get<CDummyMapping>() : nullptr;
    return mapping ? mapping->GetDummy(EDummyType::ProjectileInput) : model;
}

}  // namespace

CReplayViewerCharacterController::CReplayViewerCharacterController() {
    // A field that is absent or does not parse as a number leaves the member's present value in
    // force.
    const auto config = CDataManager::Instance()->GameplayConfig();
    const auto adjust = config ? config->GetField("DEFAULT_INTERPOLATE_ADJUST") : std::nullopt;
    if (adjust)
        DEFAULT_INTERPOLATE_ADJUST = engine::ParseNumber<float>(*adjust).value_or(DEFAULT_INTERPOLATE_ADJUST);
}

void CReplayViewerCharacterController::FrameStep(float seconds) {
    Glide(*Owner(), GetEntity(), ReplayInterpolation * DEFAULT_INTERPOLATE_ADJUST * seconds,
          TurningSpeed * seconds);
}

void CReplayViewerProjectileController::SetData(const CEntity* target, int speed) {
    mTarget = Aim(target);
    mSpeed = speed;
}

void CReplayViewerProjectileController::Update(float seconds) {
    SceneObject& model = *Owner();
    // ReplayInterpolation is the distance of one call here, with no factor of seconds, whereas
    // CReplayViewerCharacterController multiplies it by the seconds.
    if (!mTarget) return Glide(model, GetEntity(), ReplayInterpolation, TurningSpeedOfReplay * seconds);
    const Vector3 goal = mTarget->Position();
    model.SetPosition(MoveTowards(model.Position(), goal, static_cast<float>(mSpeed) * seconds));
    model.LookAt(goal);
}

void CReplayViewerProjectileController::SetupPath_Deprecated(const CEntity* target, float duration,
                                                             int profileID, int idTranjectory) {
    // Both are 1 but belong to different arguments: Straight is compared with idTranjectory,
    // ToTheFeet with profileID.
    constexpr int Straight = 1, ToTheFeet = 1;
    engine::LogError("SetupPath_Deprecated");
    if (idTranjectory == Straight || !target || duration <= 0) return;
    const CEntity* flying = GetEntity();
    const Vector3 start = flying ? flying->GetPosition() : Owner()->Position();
    const SceneObject* aim = Aim(target);
    if (profileID != ToTheFeet && (!aim || aim == target->SceneObject())) return;
    const Vector3 goal = profileID == ToTheFeet ? target->GetPosition() : aim->Position();
    // The part of the way that falls to one fixed step: 10 units in 0.5 seconds, at steps of 0.02,
    // make 0.4 a step, and 25 such steps cover the 10. The check above keeps the duration from
    // being zero.
    ReplayInterpolation = engine::Frame::FixedSeconds() * Distance(start, goal) / duration;
}

void CReplayViewerProjectileControllerMP::FrameStep(float seconds) {
    Glide(*Owner(), GetEntity(), ReplayInterpolation, TurningSpeed * seconds);
}
