#pragma once

#include "battle/entities/IVornFixupdate.h"
#include "battle/entities/ZEntityControllerInterface.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "battle/entities/fsm/IFSMEditorInterface.h"
#include "battle/rules/ParticleRef.h"
#include "core/Value.h"
#include "core/ZTimer.h"
#include "engine/Callback.h"
#include "engine/scene/Component.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CAnimEventController;
class CCharacter;
class CCharacterData;
class CCharacterFSM;
class CDummyMapping;
class CFSMSystem;
class CNpcController;
class CRadaComponent;
namespace engine {
class Animator;
class Skin;
}  // namespace engine
namespace PathFindBoard {
struct BoardItem;
}

// On the model of every character: makes it act. It steps the character's state machine and its AI, answers
// the machine's conditions, and does what the events of its animations ask for.
class CCharacterController : public engine::Component,
                             public IVornFixupdate,
                             public ZEntityControllerInterface,
                             public IFSMEditorInterface {
public:
    // For SetAnimState.
    static constexpr float KeepSpeed = -1;
    // Who is this near to a point has reached it.
    static constexpr float ArrivalDistance = 5;

    CCharacterController();
    ~CCharacterController() override;

    // The character calls these three: the first two when it meets its model, the last with each stat block.
    void SetEntity(CEntity* entity) final;
    void Init();
    void LoadData();
    // Casts the passive skills of this slot and of those behind it.
    void InitPassiveSkill(int start);

    void ManualFixupdate() override;
    bool IsActive() const final;
    void EnableAnimator(bool enable) final;

    CEntity* GetEntity() const final;
    CCharacter* GetCharacterEntity() const { return mCharacter.Get(); }
    CCharacterData* Data() const;

    // The parts of the model, and those that Init adds. A model may lack an animator and a skin.
    engine::Animator* CharAnimator() const { return mAnimator.Get(); }
    engine::Skin* MeshRender();
    CRadaComponent* RadaComponent() const { return mRadar.get(); }
    CAnimEventController* AnimEventController() const { return mAnimEvents.Get(); }
    CNpcController* NpcController() const { return mNpcController.Get(); }
    CDummyMapping* DummyMapping() const { return mDummyMapping.Get(); }

    // What the AI remembers: under "LastTarget" whatever the character last set as its target or target type.
    std::map<std::string, Value>& Memories() { return mMemories; }
    // The living characters around it, as of the last half second.
    const std::vector<CCharacter*>& ObstacleEntity() const { return mObstacles; }

    const std::vector<CStateInfo>& GetStateList() const final;
    const std::vector<CTransitionInfo>& GetTransitionList() const final;
    const CStateInfo* GetCurrentState() const final;
    bool IsState(std::string_view name) const;
    // By its position in the graph.
    void SetFSMState(uint8_t index);

    // While something has locked the animation, only Die gets through.
    void SetAnimState(VORN::EAnimState state, float speed = KeepSpeed);
    VORN::EAnimState GetAnimState() const { return mAnimState; }
    void SetAnimSkillPassive2(int value);
    // Takes off the particles that events have attached for the length of that animation.
    void ExitState(VORN::EAnimState state);
    // What an event of that name does; nothing for an unknown name. It reads CJobScheduler::Args.
    engine::Callback<> GetAnimationCallback(std::string_view name);
    static bool IsAnimationEvent(std::string_view name);

    engine::Vector3 AdjustPosition;  // the free spot that the state of this name walks to
    bool isRotate = true;            // a normal attack turns to its target
    bool CanBreakAnim = true;        // the running animation may be interrupted
    bool DoReachTargetWP = false;    // it has arrived where the player sent it; the touch input clears it

    // The conditions of the state machine. Those that are not const also tidy up what they find: a dead
    // target, a skill that cannot be cast, the last few units of a walk.
    bool IsBreakAnim() const { return CanBreakAnim; }
    bool IsOnDie() const;
    bool IsOnIsPlayUltimateSkill();
    bool IsOnCancelUltimateSkill() const;
    bool IsOnIsPlayCombinationSkill();
    bool IsOnCancelCombinationSkill();
    bool IsConfine() const;
    bool IsCancelConfine() const;
    bool IsStun() const;
    bool IsSleep() const;
    bool IsFreeze() const;
    bool IsCancelStun() const;
    bool IsCancelSleep() const;
    bool IsCancelFreeze() const;
    bool IsTargetEnemy() const;
    bool IsTargetAlly() const;
    bool IsTargetNull() const;
    bool IsReachTargetPoint();
    bool IsCanAttack();
    bool IsCanMove();
    bool IsTargetOutOfRange();
    bool IsTargetOutOfSight();
    bool IsLostTarget();
    bool IsInFightingZone() const;
    bool IsPosValid();
    bool IsBreakAdjustPosition() const;

protected:
    // The last step of Init: takes an item on the path-finding board.
    virtual void OnInitComplete();
    void Destroyed() override;
    uint8_t StateIndex() const;

private:
    friend class AnimationEventHandlers;

    void AddCollider();
    void RefreshObstacles(float dt);
    void UpdateBoardItem();
    bool MayEnter(std::string_view state) const;
    bool DropOrderIfMuted();
    bool MayCast();
    bool IsTargetBeyond(float reach);
    bool SettleOn(engine::Vector3 point);
    void ForgetTarget();

    engine::Ref<CCharacter> mCharacter;
    engine::Ref<engine::Animator> mAnimator;
    engine::Ref<engine::Skin> mMeshRender;
    engine::Ref<CAnimEventController> mAnimEvents;
    engine::Ref<CNpcController> mNpcController;
    engine::Ref<CDummyMapping> mDummyMapping;
    std::unique_ptr<CCharacterFSM> mBehavior;
    std::unique_ptr<CFSMSystem> mMachine;
    std::unique_ptr<CRadaComponent> mRadar;
    std::shared_ptr<PathFindBoard::BoardItem> mBoardItem;

    ZCore::ZTimer mObstacleTimer;
    std::vector<CCharacter*> mObstacles;
    std::map<std::string, Value> mMemories;
    VORN::EAnimState mAnimState = VORN::EAnimState::Idle;
    std::map<VORN::EAnimState, std::vector<ParticleRef>> dicParticleOfState;
};

// The controller of a real-time battle: without particles of its own and without a place on the board. The
// server's side publishes the state of its machine.
class CCharacterControllerMP final : public CCharacterController {
public:
    void ManualFixupdate() override;

private:
    void OnInitComplete() override;
    void ManualFixupdateServer();
};
