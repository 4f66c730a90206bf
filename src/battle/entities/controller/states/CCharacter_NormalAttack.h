#pragma once

#include "battle/entities/controller/states/IState.h"

class CallBackItem;

// Swings at its target: after a first delay one animation follows the other, with a rest between them. The
// blow itself is an event of the animation.
class CCharacter_NormalAttack final : public IState {
public:
    using IState::IState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;

private:
    void BeginNewAttack();
    void SwitchAttack();
    void UpdateAttackSpeed();
    float AttackSpeed() const;
    bool KeepsItsFacing() const;

    std::shared_ptr<CallBackItem> mFirstAttack;
    VORN::EAnimState mCurrentAnimState = VORN::EAnimState::NormalAttack_1;
};
