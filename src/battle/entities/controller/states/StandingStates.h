#pragma once

#include "battle/entities/controller/states/IState.h"

// Stands on the ground and faces its target.
class CCharacter_Idle final : public IState {
public:
    using IState::IState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;
};

// Leaves the character to whoever put it there.
class CCharacter_Action final : public IState {
public:
    using IState::IState;
};

// Plays the animation whose events cast the ultimate, and end it.
class CCharacter_UltimateSkill final : public IState {
public:
    using IState::IState;
    void EnterState() override;
    void ExitState() override;
};

// Plays the animation whose events cast the skill of a pair. Two who fuse cast theirs at once.
class CCharacter_CombinationSkill final : public IState {
public:
    using IState::IState;
    void EnterState() override;
    void ExitState() override;
};
