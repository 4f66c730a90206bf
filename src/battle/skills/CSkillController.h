#pragma once

#include "battle/entities/IVornFixupdate.h"
#include "battle/entities/ZEntityControllerInterface.h"
#include "battle/rules/Params.h"
#include "battle/skills/SkillTypes.h"
#include "core/ZTimer.h"
#include "engine/Math.h"
#include "engine/scene/Component.h"

#include <deque>

class CCharacter;
class CProjectile;
class CSkill;
class CSkillFSM;

// Runs the casts of one skill entity. It turns the figures of a skill into macros, tells the skill's graph
// what happens to the cast, and returns the entity to its pool in the end. What the graph's states do is in
// actions/.
class CSkillController : public engine::Component, public IVornFixupdate, public ZEntityControllerInterface {
public:
    // What the skill entity moves with. Only one that moves with something notices who comes and goes.
    enum class EUpdateTransform : uint8_t { NoneUpdate, CharacterUpdate, ProjectileUpdate };
    static constexpr float DEFAULT_TRIGGER_INTERVAL = 0.025f;

    CSkillController();
    ~CSkillController() override;

    // The entity calls these two once, when it is created.
    void SetEntity(CEntity* entity) final;
    void Init();
    CEntity* GetEntity() const final;

    void ManualFixupdate() override;
    bool IsActive() const final;
    void SetActive(bool active);
    void EnableAnimator(bool /*enable*/) final {}
    VORN::ESkillControllerState GetState() const { return mState; }
    void SetState(VORN::ESkillControllerState state) { mState = state; }
    void SetTargetPosition(engine::Vector3 position) { mTargetPosition = position; }

    // Of the cast that runs. Caster and target may be none.
    CSkill& Skill() const { return *mSkill; }
    CCharacter* Caster() const { return mCast.owner.Get(); }
    CCharacter* Target() const { return mCast.target.Get(); }

    // By the name between the braces. None when the cast has no such macro.
    const std::string* GetMacro(std::string_view name) const;
    void UpdateMacro(std::string_view name, std::string value);
    const Params& Macros() const { return mCast.macros; }
    // A macro as a number; 0 when it is none.
    double EvaluateVariable(std::string_view name) const;

    // The first call since RestartWait sets the time; every call looks whether it is over.
    void Wait(float seconds);
    void RestartWait() { mCast.waitTimer.reset(); }
    // A wait that an event interrupts runs on meanwhile, whatever waits the event has of its own.
    void SetWaitAside() { mCast.interruptedWait = mCast.waitTimer; }
    void ResumeWait() { mCast.waitTimer = mCast.interruptedWait; }
    bool IsWaitTimeComplete() const { return mCast.isWaitTimeComplete; }

    void Follow(EUpdateTransform what) { mCast.follows = what; }
    // How often it looks who is around.
    void SetTriggerInterval(float seconds);
    // The cast's projectile from now on. A cast that rides on it exits when it arrives.
    void TakeProjectile(CProjectile& projectile, bool rides);
    void UnspawnProjectile();

    // Particles that stay until an action takes them away, by their key. They outlast the cast.
    std::map<uint32_t, engine::Ref<engine::SceneObject>> CachedParticles;

private:
    struct QueueTriggerItem {
        VORN::ESkillEntry entry;
        uint16_t udid = 0;  // of the character that came or went
    };
    // All that a cast knows. The next one begins with none of it.
    struct Cast {
        engine::Ref<CCharacter> owner;
        engine::Ref<CCharacter> target;
        Params macros;  // "{mc}", "{damage}"
        std::deque<QueueTriggerItem> triggerQueue;
        std::optional<ZCore::ZTimer> waitTimer;
        std::optional<ZCore::ZTimer> interruptedWait;
        bool isWaitTimeComplete = false;

        EUpdateTransform follows = EUpdateTransform::NoneUpdate;
        engine::Ref<CProjectile> projectile;
        uint32_t flight = 0;  // which of the projectile's flights is ours

        uint16_t size = 0;  // the radius of the trigger area
        float triggerInterval = 0;
        ZCore::ZTimer triggerTimer;
        std::vector<CCharacter*> scanned;
        std::vector<uint16_t> inside;  // in the order in which they came
    };

    void UpdateLifeCycleSkill(float dt);
    void UpdatePerform();
    void UpdateTimer(float dt);
    bool RefreshData();
    void UpdateMacroData(const SkillValues& values, const std::string& graph);
    void ResetSkill();
    void UpdateTransform();
    CProjectile* OwnProjectile() const;

    void UpdateTrigger(float dt);
    void AddSkillTrigger(VORN::ESkillEntry entry, uint16_t udid = 0);
    void AddCrossing(uint16_t udid, bool enters);

    VORN::ESkillControllerState mState = VORN::ESkillControllerState::End;
    engine::Ref<CSkill> mSkill;
    std::unique_ptr<CSkillFSM> mSkillFSM;
    engine::Vector3 mTargetPosition;
    Cast mCast;
};
