#pragma once

#include "battle/entities/controller/states/IState.h"
#include "battle/skills/Trajectory.h"

// Shows one animation, and does nothing else.
class HeldState : public IState {
public:
    HeldState(CCharacterController& controller, VORN::EAnimState shown) : IState(controller), mShown(shown) {}
    void EnterState() override;
    void ExitState() override;

private:
    VORN::EAnimState mShown;
};

class CCharacter_Sleep final : public HeldState {
public:
    explicit CCharacter_Sleep(CCharacterController& controller)
        : HeldState(controller, VORN::EAnimState::Sleep) {}
};

class CCharacter_Freeze final : public HeldState {
public:
    explicit CCharacter_Freeze(CCharacterController& controller)
        : HeldState(controller, VORN::EAnimState::Freeze) {}
};

// Some stuns also throw their victim up, or away from who cast them.
class CCharacter_Stun final : public HeldState {
public:
    explicit CCharacter_Stun(CCharacterController& controller)
        : HeldState(controller, VORN::EAnimState::Stun) {}
    void EnterState() override;
    void UpdateState(float dt) override;

private:
    std::optional<ZAnimationPath::TrajectoryData> AnimPath() const;

    ZAnimationPath::Path mFlight;
};

// Lies still, sinks into the ground and is switched off, unless it is revived before.
class CCharacter_Die final : public IState {
public:
    using IState::IState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;

private:
    void Revive();
    void Sink(float dt);

    ZAnimationPath::Path mForce;
    std::deque<ZAnimationPath::Path> mNextForces;
};
