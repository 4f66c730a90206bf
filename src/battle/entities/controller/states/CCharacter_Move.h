#pragma once

#include "battle/entities/controller/states/IState.h"
#include "core/ZTimer.h"

#include <optional>
#include <vector>

class CEntity;

// What the states on foot share: they run, and steer around their allies.
class WalkingState : public IState {
public:
    using IState::IState;
    void ExitState() override;

protected:
    // One step towards a point. Near the end of the way, `distanceLeft`, allies are no longer avoided.
    void MoveOnServer(engine::Vector3 destination, float distanceLeft, float dt);
    // Its movement speed, with the boost that the player's order gives.
    float Speed() const;

private:
    void MoveForward(engine::Vector3 destination);
    void Seperation();
    void PerformMove(float dt);

    engine::Quaternion mHeading;
    engine::Vector3 mSteering;  // as seen along the heading while it is worked out, then in the world
    float mReduceSpeed = 1;     // below 1 behind an ally
};

// Walks to its target or its target point, along the way that the path finder gives it.
class CCharacter_Move final : public WalkingState {
public:
    using WalkingState::WalkingState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;

private:
    const CEntity* Pursued() const;
    void RefreshPath(engine::Vector3 goal, float dt);
    void PassReachedWayPoints(float dt);
    void SettleForNearestNode();

    // The next one first.
    std::shared_ptr<std::vector<engine::Vector3>> mWayPoints =
        std::make_shared<std::vector<engine::Vector3>>();
    ZCore::ZTimer mRemainTimePathFind;
    engine::Vector3 mAskedPoint;  // the target point at the last request
};

// Walks to a free spot as far from its target as it is now, so that attackers spread around their victim.
class CCharacter_AdjustPosition final : public WalkingState {
public:
    using WalkingState::WalkingState;
    void EnterState() override;
    void UpdateState(float dt) override;
    void ExitState() override;

private:
    engine::Vector3 CalculateSafePos() const;
    std::optional<engine::Vector3> FreeOf(std::initializer_list<engine::Vector3> spots) const;
};
