/*
 * Sets up the parts of a character's model and steps them through the battle. The calls build on
 * one another: SetEntity gives the character, Init builds the behavior, the radar and the added
 * components, and LoadData fills them from the stat block. Then ManualFixupdate runs the radar,
 * the state machine, the obstacle scan, the AI and the board item in that order, so that later
 * ones see what earlier ones found in the same step. The animation state set on the way is shared:
 * it drives the animator, the replay record and the claim on the path-finding board.
 */
#include "battle/entities/controller/CCharacterController.h"

#include "battle/control/ai/CNpcController.h"
#include "battle/control/paths/PathFindBoard.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/entities/controller/CAnimEventController.h"
#include "battle/entities/controller/CCharacterFSM.h"
#include "battle/entities/controller/CRadaComponent.h"
#include "battle/entities/fsm/CFSMSystem.h"
#include "battle/entities/fsm/CStateInfo.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/CGameUtility.Battle.h"
#include "core/ZLog.h"
#include "engine/Frame.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Collider.h"
#include "engine/world/ParticleSystem.h"
#include "engine/world/Skin.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayManager.h"
#include "presentation/models/CDummyMapping.h"

using VORN::EAnimState;
using VORN::EScanMode;

namespace {

constexpr uint16_t RadarRange = 1000;
constexpr float ObstacleInterval = 0.5f;
// What a finger can hit. A hero is wider than he looks, so that he is easy to take hold of.
constexpr float HeroColliderRadius = 45;
constexpr float ColliderRadius = 15;
constexpr float ColliderHeight = 120;
constexpr engine::Vector3 ColliderCenter{0, 35, 0};
constexpr int BoardItemSize = 20;
constexpr int BoardItemPriority = 1;

}  // namespace

// The machine exists from the start, though without a context, so the questions about states and
// transitions have something to ask before Init.
CCharacterController::CCharacterController() : mMachine(std::make_unique<CFSMSystem>(nullptr, nullptr)) {}
CCharacterController::~CCharacterController() = default;

void CCharacterController::SetEntity(CEntity* entity) { mCharacter = CCharacter::From(entity); }
CEntity* CCharacterController::GetEntity() const { return mCharacter.Get(); }
CCharacterData* CCharacterController::Data() const {
    return mCharacter ? mCharacter->GetCharacterData() : nullptr;
}

void CCharacterController::Init() {
    // Without a character nothing is built, and mBehavior stays null. LoadData and ManualFixupdate
    // take that as the sign that there is nothing to do yet.
    if (!mCharacter) return;
    engine::SceneObject& model = *Owner();
    mBehavior = std::make_unique<CCharacterFSM>(*this);
    mMachine->SetContext(mBehavior.get(), mBehavior.get());

    mAnimator = model.Get<engine::Animator>();
    AddCollider();
    mAnimEvents = model.Add<CAnimEventController>();
    mNpcController = model.Add<CNpcController>();
    mDummyMapping = model.Add<CDummyMapping>();
    model.SetLayer(BattleLayers::Character);

    mRadar = std::make_unique<CRadaComponent>(&model);
    mRadar->DetectedRange = RadarRange;
    mRadar->ScanMode = mRadar->QueryMode = EScanMode::AllAlive;
    mObstacleTimer.SetCountDown(ObstacleInterval);
    // The key exists from the beginning, with an empty value.
    mMemories = {{"LastTarget", Value()}};

    CMatchManager::AddController(this);
    // Stands last because it is virtual and an override may work on the finished model.
    OnInitComplete();
}

void CCharacterController::AddCollider() {
    auto* collider = Owner()->Add<engine::Collider>();
    collider->shape = engine::Collider::Shape::Capsule;
    collider->radius = mCharacter->IsHero() ? HeroColliderRadius : ColliderRadius;
    collider->height = ColliderHeight;
    collider->center = ColliderCenter;
    collider->followsCrowd = true;
}

// The real-time controller overrides this and takes no item, which is why the users of mBoardItem
// check it for null.
void CCharacterController::OnInitComplete() { mBoardItem = PathFindBoard::CreadBoardItem(); }

void CCharacterController::Destroyed() { PathFindBoard::RemoveBoardItem(mBoardItem); }

void CCharacterController::LoadData() {
    if (!mBehavior || !Data()) return;
    // Only now is the character sure to know its side.
    mRadar->CurrentTeam = mCharacter->GetTeam();
    // The graph belongs to the stat block, so a new block loads its graph into the same machine.
    mMachine->Load(Data()->GetFSM());
    if (mNpcController) mNpcController->Init(*mCharacter);
    if (mBoardItem) {
        mBoardItem->Size = BoardItemSize;
        mBoardItem->Priority = BoardItemPriority;
        mBoardItem->OwnerObject = mCharacter->UDID();
    }
}

void CCharacterController::InitPassiveSkill(int start) {
    // The size is taken as a signed number, like the index. With 4 slots, a start of 2 looks at
    // slots 2 and 3, and a start of 4 at none.
    for (int index = start; index < std::ssize(mCharacter->SkillComponentDataList); ++index) {
        if (!mCharacter->IsSkillActive(index)) continue;
        const CSkillComponentData& slot = *mCharacter->GetSkillSlot(index);
        if (slot.SkillType != VORN::ESkillSlotType::PASSIVE) continue;
        mCharacter->ActiveSkillID(slot.SkillID, slot.GetSkillLevel());
        ZCore::ZLog::Log(ZCore::ZLog::LOG_FUNCTION, "{0} -> Passive {1}", mCharacter->UDID(), slot.SkillID);
    }
}

void CCharacterController::ManualFixupdate() {
    // Nobody walks away from under the hand of a lesson.
    const bool isHeld = !CGameUtility::isUpdateActionPhase || CMatchManager::IsTutorial();
    // Must come before the return below, or the animation would run on while the character is
    // held.
    EnableAnimator(!isHeld);
    if (isHeld || !mCharacter || !mBehavior) return;

    const float dt = engine::Frame::FixedSeconds();
    // The radar goes before the machine, whose condition IsInFightingZone asks it.
    mRadar->Update(dt);
    mMachine->Update(dt);
    RefreshObstacles(dt);
    if (mNpcController && CMatchManager::IsPlaying()) mNpcController->ManualFixupdate();
    mCharacter->UpdateLabelDisplay(dt);
    UpdateBoardItem();
}

void CCharacterController::RefreshObstacles(float dt) {
    using enum VORN::ECharacterType;
    mObstacleTimer.Update(dt);
    // The timer is not wound up again here, so a character still without its ServerObject scans in
    // the first step after it gets one.
    if (!mCharacter->ServerObject || !mObstacleTimer.IsDone()) return;
    mObstacleTimer.SetCountDown(ObstacleInterval);
    // RadaComponent hands the radar out to others, so the mode is set anew before the query.
    mRadar->QueryMode = EScanMode::AllAlive;
    mRadar->Query(mObstacles, std::array{Barrack, Creep, Hero, Tower});
}

// Whoever runs has a claim on the place that it runs to.
void CCharacterController::UpdateBoardItem() {
    if (!mBoardItem) return;
    const bool isRunning = mAnimState == EAnimState::Run;
    mBoardItem->Enable = isRunning && IsActive();
    // When the run ends, the last place stays in the item, but the item is disabled.
    if (isRunning) mBoardItem->Pos = mCharacter->GetTargetPoint();
}

bool CCharacterController::IsActive() const { return IsActiveNow(); }

engine::Skin* CCharacterController::MeshRender() {
    // Looked up at the first call and then kept. For a model without a skin the search is repeated
    // at the next call.
    if (!mMeshRender) mMeshRender = engine::Skin::Of(*Owner());
    return mMeshRender.Get();
}

const std::vector<CStateInfo>& CCharacterController::GetStateList() const { return mMachine->GetStateList(); }

const std::vector<CTransitionInfo>& CCharacterController::GetTransitionList() const {
    return mMachine->GetTransitionList();
}

const CStateInfo* CCharacterController::GetCurrentState() const { return mMachine->GetCurrentState(); }

bool CCharacterController::IsState(std::string_view name) const {
    const CStateInfo* state = GetCurrentState();
    // Before there is a current state the answer is no for any name, so MayEnter lets everything
    // pass.
    return state && state->StateName.Text() == name;
}

uint8_t CCharacterController::StateIndex() const { return mMachine->GetStateIndex(); }
void CCharacterController::SetFSMState(uint8_t index) { mMachine->SetStateIndex(index); }

void CCharacterController::EnableAnimator(bool enable) {
    if (mAnimator) mAnimator->SetEnabled(enable);
}

void CCharacterController::SetAnimState(EAnimState state, float speed) {
    if (!mAnimator || !mCharacter) return;
    // A refused request leaves mAnimState as it was and is not recorded either.
    if (state != EAnimState::Die && mCharacter->IsSetAnim()) return;
    mAnimState = state;
    mAnimator->SetInteger("State", static_cast<int>(state));
    if (speed != KeepSpeed) mAnimator->speed = speed;
    if (CReplayManager* recorder = CReplayManager::Existing()) {
        // Records the animator's own speed and not the argument, which may be KeepSpeed, that is
        // -1, and no speed at all.
        recorder->OnPlayAnimation(mCharacter.Get(), static_cast<int>(state), mAnimator->speed);
    }
}

void CCharacterController::SetAnimSkillPassive2(int value) {
    if (mAnimator) mAnimator->SetFloat("Skill 2", static_cast<float>(value));
}

void CCharacterController::ExitState(EAnimState state) {
    // The list is taken out of the map before the particles are removed, so a second call for the
    // same animation finds nothing to remove twice.
    const auto attached = dicParticleOfState.extract(state);
    if (!attached) return;
    for (const ParticleRef particle : attached.mapped()) {
        mCharacter->ActionRemoveParticle(particle.id, particle.profile);
    }
}

void CCharacterControllerMP::OnInitComplete() {
    // Does not call the base method, and so mBoardItem stays null and UpdateBoardItem returns at
    // once.
    for (auto* particles : Owner()->GetAllBelow<engine::ParticleSystem>()) particles->Destroy();
}

void CCharacterControllerMP::ManualFixupdate() {
    // The step comes first, so that the index published after it is that of the state the machine
    // has just reached.
    CCharacterController::ManualFixupdate();
    if (!CMatchManager::IsMPClient()) ManualFixupdateServer();
}

void CCharacterControllerMP::ManualFixupdateServer() {
    if (CCharacter* character = GetCharacterEntity()) character->SetFSMState(StateIndex());
}
