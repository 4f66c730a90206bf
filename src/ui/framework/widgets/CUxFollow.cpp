/*
 * Puts the owner where its target is, frame by frame: an interface target gives its position
 * directly, while a world target is projected through MainCamera to a viewport point and from
 * there through UICamera into the interface.
 */
#include "ui/framework/widgets/CUxFollow.h"

#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "engine/world/Crowd.h"

namespace {

// Smaller moves are not followed.
constexpr float LeastMove = 2;

// Also false for an unset reference; FrameStep then leaves the owner where it was.
bool IsShown(const engine::Ref<engine::SceneObject>& object) {
    return object && object->IsActiveInHierarchy();
}

}  // namespace

void CUxFollow::FrameStep(float) {
    if (Type == TypeFollow::TypeUI && IsShown(ObjectUI)) Owner()->SetPosition(ObjectUI->Position());
    if (Type == TypeFollow::Type3D && IsShown(Oject3D) && MainCamera && UICamera) FollowInWorld();
}

void CUxFollow::FollowInWorld() {
    const engine::Vector3 target = engine::Crowd::Shown(Oject3D->Position());
    const bool targetRests = Distance(target, lastTargetPos) < LeastMove;
    if (targetRests && Distance(MainCamera->Owner()->Position(), lastUICameraPos) < LeastMove) return;
    Owner()->SetPosition(UICamera->FromViewport(MainCamera->ToViewport(target)));
    lastTargetPos = target;
    lastUICameraPos = UICamera->Owner()->Position();
}
