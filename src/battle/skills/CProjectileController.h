#pragma once

#include "battle/entities/IVornFixupdate.h"
#include "battle/entities/ZEntityControllerInterface.h"
#include "battle/skills/Trajectory.h"
#include "engine/scene/Component.h"

class CCharacter;
class CProjectile;
struct ProjectileInfo;
enum class EDummyType : uint8_t;

// Flies a projectile from its spawn to its arrival, deals its damage there and returns it to the pool.
//
// One that follows is shown chasing its target, but arrives when a straight line to where the target stood at
// the start is run through. One with a trajectory is where the trajectory is.
class CProjectileController : public engine::Component,
                              public IVornFixupdate,
                              public ZEntityControllerInterface {
public:
    // The entity calls these two once, when it is created.
    void SetEntity(CEntity* entity) final;
    void Init();
    CEntity* GetEntity() const final;

    void ManualFixupdate() override;
    bool IsActive() const final;
    void SetActive(bool active);
    void EnableAnimator(bool /*enable*/) final {}
    VORN::EProjectileState GetState() const { return mState; }
    void SetState(VORN::EProjectileState state) { mState = state; }
    // Shows it, and starts a flight that knows nothing of the last.
    void Launch(engine::Vector3 from);
    // The point of the shooter's model at which the flight begins.
    void SetDummyOutput(EDummyType dummy) { mDummyOutput = dummy; }

    // Looks up what kind of projectile it flies; false when there is no such kind.
    bool RefreshInfo();
    const ProjectileInfo* GetProjectileInfo() const { return mInfo; }
    VORN::EProjectileFlyType GetFlyType() const;
    bool IsAnimationPathMode() const { return GetFlyType() == VORN::EProjectileFlyType::AnimationPath; }
    engine::Vector3 GetLogicPosition() const { return mLogicPosition; }

protected:
    virtual void UpdateStateStart();

private:
    bool PlaceAtShooter();
    bool StartChase();
    void ShowParticles();
    // These tell whether the flight goes on.
    bool UpdateStateFlying();
    bool UpdateStateFlyLogic(float dt);
    void UpdateStateFlyVisualize(float dt);
    void UpdateStateEnd();
    void ApplyDamage();
    void ForgetFlight();

    engine::Ref<CProjectile> mProjectile;
    engine::Ref<CCharacter> mHunter;  // who shot it
    engine::Ref<CCharacter> mTarget;
    VORN::EProjectileState mState = VORN::EProjectileState::Idle;
    const ProjectileInfo* mInfo = nullptr;
    EDummyType mDummyOutput{};
    engine::Vector3 mLogicPosition;
    ZAnimationPath::Path mLogicPath;  // of one that follows
    engine::Ref<engine::SceneObject> mChased;
    engine::Ref<engine::SceneObject> mParticle;
    engine::Ref<engine::SceneObject> mTargetParticle;
};
