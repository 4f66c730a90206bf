#pragma once

#include "battle/control/paths/CMoveToTargetBehavior.h"
#include "battle/entities/controller/states/CCharacter_Move.h"

// Another way to walk to the target point: exactly along the path, which claims its end on the board. No
// graph has a name for it.
class CCharacter_Move1 final : public WalkingState, public IPathFindController {
public:
    using WalkingState::WalkingState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;

    void SetPosition(engine::Vector3 position) override;
    engine::Vector3 GetPosition() const override;
    int GetObjectSize() const override;
    float GetSpeed() const override;

private:
    CMoveToTargetBehavior mWalk{*this};
    engine::Vector3 mAskedPoint;
};
