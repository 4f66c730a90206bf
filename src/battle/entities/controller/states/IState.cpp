/*
 * Holds what the states share: showing an animation together with its events, ending both, casting
 * a waiting skill and turning towards a point. States reach the animation events through the
 * controller, and a controller without an event controller simply schedules none.
 */
#include "battle/entities/controller/states/IState.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/CAnimEventController.h"
#include "battle/entities/controller/CCharacterController.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;
using VORN::EAnimState;

// The character and the owner are dereferenced at once, so the controller must have both before it
// makes its states.
IState::IState(CCharacterController& controller)
    : mController(controller), mCharacter(*controller.GetCharacterEntity()), mModel(*controller.Owner()) {}

void IState::Play(EAnimState state, int pause) {
    mController.SetAnimState(state);
    ScheduleEvents(state, pause);
}

void IState::ScheduleEvents(EAnimState state, int pause, engine::Callback<> onBeginNewCircle) {
    if (CAnimEventController* events = mController.AnimEventController()) {
        // Events are asked for by the enumerator's name, so renaming an enumerator changes which
        // ones are found.
        events->EnterState(engine::EnumName(state), pause, nullptr, std::move(onBeginNewCircle));
    }
}

void IState::Stop(EAnimState state) {
    ClearEvents();
    mController.ExitState(state);
}

void IState::ClearEvents() {
    if (CAnimEventController* events = mController.AnimEventController()) events->ClearEvents();
}

void IState::CastUninterruptibleSkill() {
    if (mCharacter.GetSkillType() != VORN::ESkillSlotType::INSTANT_NOT_INTERRUPT) return;
    mCharacter.ActiveSkillIndex(VORN::UltimateSlot);
    // Clearing the type keeps the next update from casting the skill again.
    mCharacter.SetSkillType(VORN::ESkillSlotType::None);
    mCharacter.SetFury(0);
}

void IState::RotateToTarget(Vector3 aim, float dt) {
    constexpr float RadiansPerSecond = 8;
    const Vector3 position = mModel.Position(), forward = mModel.Forward();
    // The height comes from the model's own forward vector, so a higher or lower aim does not tilt
    // it.
    const Facing now{{aim.x - position.x, forward.y, aim.z - position.z}, mModel.LocalRotation()};
    // Opponents stand still for most of their fight.
    if (mSettled == now) return;
    // At 8 radians a second, a step of 0.02 seconds turns it by at most 0.16 radians.
    const Vector3 turned = engine::TurnTowards(forward, now.wanted, RadiansPerSecond * dt);
    if (turned != Vector3()) mModel.SetRotation(engine::Quaternion::LookAlong(turned));
    // Settled only when the step left the rotation exactly as it was. Once the aim, the model's
    // place or its rotation changes, the comparison above fails and turning resumes.
    if (mModel.LocalRotation() == now.rotation) mSettled = now;
}
