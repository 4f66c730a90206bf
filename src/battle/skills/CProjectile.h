#pragma once

#include "battle/entities/CEntity.h"
#include "battle/skills/SkillTypes.h"

class CProjectileController;
enum class EDummyType : uint8_t;
namespace ZAnimationPath {
class ITrajectoryPath;
}

// Carries one shot at a time, and waits in the projectile pool between them. A spawn action tells it who
// shoots what at whom; its controller flies it.
class CProjectile final : public CEntity {
public:
    CProjectile(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
                bool isRemote);
    ~CProjectile() override;

    void SetupConnection() override;
    void RegisterObjectProperties() override;
    void OnNewAction(const std::vector<CAction*>& actions) override;
    // Its position is where the rules have it, in whole units, and not where it is shown.
    void AutoUpdate(float dt) override;
    void SetActive(bool value) override;
    std::map<std::string, Value> GetObjectCurrentValue() const override;

    // None once the scene object is gone.
    CProjectileController* Controller() const { return mController.Get(); }
    VORN::EProjectileState GetProjectileLifeCircle() const;
    // Tells one flight from the next.
    uint32_t FlightNumber() const { return mFlightNumber; }
    // Forgets shooter, target and trajectory, and waits for the next flight.
    void ReturnToPool();

    uint16_t GetOwnerID() const { return mOwnerUDID; }
    void SetOwnerID(uint16_t udid) { mOwnerUDID.SetValue(udid); }
    CEntity* GetOwnerEntity() const;
    uint16_t GetTargetUDID() const override { return mTargetUDID; }
    void SetTargetUDID(uint16_t udid) override { mTargetUDID.SetValue(udid); }
    CEntity* GetTargetEntity() const override;
    engine::Vector3 GetTargetPoint() const override { return mTargetPos; }
    void SetTargetPoint(engine::Vector3 point) override { mTargetPos.SetValue(point); }
    // Where that point of the shooter's model is.
    engine::Vector3 GetDummyPosition(EDummyType dummy) const;

    uint16_t GetProjectileConfigID() const { return mProjectileID; }
    VORN::EHitType GetHitType() const { return static_cast<VORN::EHitType>(mHitType.CurrentValue()); }
    int GetDamage(VORN::EElemental element) const;

    // None unless it flies along one.
    ZAnimationPath::ITrajectoryPath* AnimationPath() const { return mAnimationPath.get(); }
    bool IsInAnimationPathMode() const { return mAnimationPath != nullptr; }
    // Without a trajectory these two are errors.
    bool IsAnimationPathComplete() const;
    float GetAnimationPathProgress() const;
    ZAnimationPath::ETrajectoryType GetPathAnimationType() const;
    engine::Vector3 GetPathAnimationBegin() const { return mBegin; }
    engine::Vector3 GetPathAnimationEnd() const { return mEnd; }
    float GetPathAnimationDuration() const { return mDuration; }
    float GetPathAnimationHeight() const { return mHeight; }

private:
    template <class T>
    using Property = ZNetworkLayer::ZObjectProperties<T>;

    bool Spawn(CAction& action);
    void StartAnimationPath();
    bool NeedAnimationPath() const;

    Property<uint16_t> mOwnerUDID{"OwnerUDID", 0};
    Property<uint16_t> mTargetUDID{"TargetUDID", 0};
    Property<uint16_t> mProjectileID{"ProjectileConfigID", 0};
    Property<int32_t> mDamages[VORN::ElementCount]{
        {"DamagePhysical", 0}, {"DamageFire", 0},     {"DamageIce", 0},    {"DamageLightning", 0},
        {"DamagePoison", 0},   {"DamageDarkness", 0}, {"DamageArcane", 0}, {"DamageLight", 0}};
    Property<uint8_t> mHitType{"HitType", 0};
    Property<engine::Vector3> mTargetPos{"TargetPos", {}};
    Property<uint8_t> mAnimationPathType{"AnimationPathType", 0};
    Property<engine::Vector3> mBegin{"Begin", {}};
    Property<engine::Vector3> mEnd{"End", {}};
    Property<float> mDuration{"Duration", 0};
    Property<float> mHeight{"Height", 0};

    std::unique_ptr<ZAnimationPath::ITrajectoryPath> mAnimationPath;
    engine::Ref<CProjectileController> mController;
    uint32_t mFlightNumber = 0;
};
