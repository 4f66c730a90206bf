#pragma once

#include "battle/entities/controller/ControllerTypes.h"
#include "engine/Callback.h"
#include "engine/Math.h"

#include <optional>

class CCharacter;
class CCharacterController;
namespace engine {
class SceneObject;
}

// What a character does while its machine is in one state. The object lives as long as the controller.
class IState : public engine::Object {
public:
    explicit IState(CCharacterController& controller);
    virtual ~IState() = default;

    virtual void EnterState() {}
    // The first one comes in the step after entering.
    virtual void UpdateState(float /*dt*/) {}
    virtual void ExitState() {}

protected:
    // Shows an animation and schedules its events.
    void Play(VORN::EAnimState state, int pause = 0);
    void ScheduleEvents(VORN::EAnimState state, int pause, engine::Callback<> onBeginNewCircle = nullptr);
    // Cancels what is left of its events, and takes its particles off.
    void Stop(VORN::EAnimState state);
    void ClearEvents();

    // An ultimate that needs no animation of its own is cast in passing.
    void CastUninterruptibleSkill();
    // One step of turning towards a point.
    void RotateToTarget(engine::Vector3 aim, float dt);

    CCharacterController& mController;
    CCharacter& mCharacter;
    // States move this; the character's own position follows in its next step.
    engine::SceneObject& mModel;

private:
    struct Facing {
        engine::Vector3 wanted;
        engine::Quaternion rotation;
        bool operator==(const Facing&) const = default;
    };
    std::optional<Facing> mSettled;  // in which turning any further changed nothing
};
