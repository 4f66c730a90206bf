/*
 * Builds a character from its components, binds its data and drives it step by step. FixedUpdate
 * leads to LogicProcess, which updates buffs, then health, then fury, and last the statistics and
 * automatic casts. The components gather damage and gains between steps; UpdateHealth and
 * UpdateFury turn them into new values and store them through SetHealth and SetFury. Character
 * data arrives through SetCharacterData, and methods that need it check mData or are reached only
 * after such a check.
 */
#include "battle/entities/character/CCharacter.h"

#include "battle/buffs/CBuffManager.h"
#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CDamageComponent.h"
#include "battle/entities/character/CFuryCompoment.h"
#include "battle/entities/character/CHealthCompoment.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/skills/CAutoCastCompoment.h"
#include "battle/skills/CCommandSkillCompoment.h"
#include "battle/skills/CSkillComponentData.h"
#include "core/ZLog.h"
#include "engine/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Collider.h"
#include "match/CMatchManager.h"

using namespace VORN;

namespace {

constexpr float LeastIAS = -100;
constexpr float MostIAS = 400;

}  // namespace

CCharacter::CCharacter(EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
                       bool isRemote, uint16_t index)
    : CGameCharacter(type, std::move(name), sceneObject, isServer, isRemote),
      DebugText(std::to_string(UDID())),
      mIndex(index),
      mDamageComponent(std::make_unique<CDamageComponent>(*this)),
      mHealthComponent(std::make_unique<CHealthCompoment>(*this)),
      mFuryComponent(std::make_unique<CFuryCompoment>(*this)),
      mBuffManager(std::make_unique<CBuffManager>(*this)),
      mAutoCastComponent(std::make_unique<CAutoCastCompoment>(this)),
      mStatisticalComponent(std::make_unique<CStatisticalCompoment>(*this)),
      mCommandSkillComponent(std::make_unique<CCommandSkillCompoment>(*this)) {
    // Gives each counter its type before RegisterObjectProperties can ask for it.
    CreateStatuses();
}

// Its buffs go after some of its parts, and must not find it any more.
CCharacter::~CCharacter() { Expire(); }

void CCharacter::SetupConnection() {
    mController = SceneObject() ? SceneObject()->Get<CCharacterController>() : nullptr;
    if (!mController) return;
    // The controller gets its entity before Init runs, so Init can already use it.
    mController->SetEntity(this);
    mController->Init();
}

void CCharacter::RegisterObjectProperties() {
    CGameCharacter::RegisterObjectProperties();
    RegisterObjectState(mTargetUDID, true);
    RegisterObjectState(mTargetUDIDFromUser, true);
    RegisterObjectState(mTargetPos, true);
    RegisterObjectState(mTargetType, true);
    RegisterObjectState(mHealth, true);
    RegisterObjectState(mSkillTargetPos, true);
    RegisterObjectState(mIAS, true);
    RegisterObjectState(mSkillType, true);
    RegisterObjectState(mSkillLevel, true);
    // Properties of the character data are not among these; SetCharacterData registers them, as
    // they change with the data.
    RegisterStatuses();
    RegisterObjectState(mFury, true);
    RegisterObjectState(mAutoPlaySkill, false);
    RegisterObjectState(mIsBoostingMovement, false);
    for (auto& shield : mShields) RegisterObjectState(shield, false);
    RegisterObjectState(mFSMState, true);
}

void CCharacter::SetCharacterData(std::shared_ptr<CCharacterData> charData) {
    if (!charData) return;
    if (mData) {
        // Must come before mEntityData is replaced: that may free the old data, and the registered
        // properties belong to it.
        for (auto* property : mData->ReplicatedProperties()) UnRegisterObjectState(*property);
    }
    // A plain pointer for quick access. It is taken before the move empties charData, and
    // mEntityData keeps the object alive.
    mData = charData.get();
    mEntityData = std::move(charData);
    OnNewCharacterData();
    RegisterObjectData();
}

void CCharacter::RegisterObjectData() {
    for (auto* property : mData->ReplicatedProperties()) RegisterObjectState(*property, false);
}

void CCharacter::OnNewCharacterData() {
    // New data or a successful level-up therefore refills health and shields. The fraction is
    // dropped, so 100.7 HP starts at 100.
    SetHealth(std::trunc(mData->GetHP()));
    for (const EElemental element : Elements)
        SetShield(element, engine::Saturate<uint16_t>(mData->GetShield(element)));
    if (mController) mController->LoadData();
}

void CCharacter::ApplyLevelUp(int level, int star) {
    // mHasLevel lets the first call through even if it brings the values that the fields already
    // hold.
    if (mHasLevel && level == mLevel && star == mStar) return;
    mHasLevel = true;
    mLevel = level;
    mStar = star;
    // Level and star are kept even without data, but the refill needs data, a bonus entry for the
    // star and a level-up that succeeds.
    if (mData && mData->GetLevelBonusData(star) && mData->ApplyLevelup(level, star)) OnNewCharacterData();
}

void CCharacter::AddAtrributeValue(std::string_view entityDataField, float value) {
    // An unknown field name is only logged and changes nothing.
    if (const Modifier modifier = GetPropertyModifier(entityDataField, false)) {
        modifier->SetValue(value);
    } else {
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "[ApplyBonusAttributes] Attribute not found {0}",
                         entityDataField);
    }
}

void CCharacter::SetScale(float scale, float particleScale) {
    ParticleScaleRatio = particleScale;
    engine::SceneObject* model = SceneObject();
    if (!model) return;
    // Multiplies the present scale, so two calls with 2 make the model four times as large.
    model->SetLocalScale(model->LocalScale() * scale);
    auto* collider = model->Get<engine::Collider>();
    if (collider && collider->shape == engine::Collider::Shape::Capsule && scale != 0)
        collider->radius /= scale;
}

void CCharacter::SetActive(bool value) {
    if (engine::SceneObject* model = SceneObject()) model->SetActive(value);
}

CInputController* CCharacter::InputController() {
    // Looked up on first use and then kept. While none is found, each call tries again.
    if (!mInputController) {
        const CInput* hand = CEntityManager::Instance()->FindInputEntityByTeam(GetTeam());
        if (hand) mInputController = hand->GetInputController();
    }
    return mInputController.Get();
}

void CCharacter::SetInputController(CInputController* controller) { mInputController = controller; }

void CCharacter::FixedUpdate(float dt) {
    CGameCharacter::FixedUpdate(dt);
    LogicProcess(dt);
}

void CCharacter::LogicProcess(float dt) {
    // Comes first and runs for the dead too, so whatever buffs do to health or fury is counted in
    // this same step.
    mBuffManager->UpdateListBuff(dt);
    if (IsDead() || !mData) {
        // A shot may land after its archer has died, and buffs must not see it in every step from then on.
        mStatisticalComponent->LateUpdate();
        // What they still lose or gain would wait for them, and come off a revival.
        mDamageComponent->Reset();
        mHealthComponent->TotalHPHeal = 0;
        mFuryComponent->TotalFurryHeal = 0;
        return;
    }
    UpdateHealth(dt);
    UpdateFury(dt);
    mStatisticalComponent->LateUpdate();
    mAutoCastComponent->LateUpdate();
}

void CCharacter::UpdateHealth(float dt) {
    const int full = engine::Round(mData->GetHP());
    const int64_t wounded = DamageCalculationStep();
    const int64_t regained = HealthRegenStep(dt);
    // Regained health is added after the wounds have stopped at their floor: with 100 health, 120
    // damage and 5 regained, the character ends at 5. The sum is made in 64 bits so that large
    // values cannot overflow before the cap.
    SetHealth(static_cast<float>(std::min<int64_t>(wounded + regained, full)));
}

int CCharacter::DamageCalculationStep() {
    // With 30 health and 50 damage the result is 0, or 1 for an immortal character.
    return std::max(GetHealth() - mDamageComponent->Calculate(), IsImmortal() ? 1 : 0);
}

// Under the lock the component is not asked at all, so Calculate does not run in that step.
int CCharacter::HealthRegenStep(float dt) { return IsLockHpRegen() ? 0 : mHealthComponent->Calculate(dt); }

void CCharacter::UpdateFury(float dt) {
    // Fury stands still outside play, while health goes on being updated.
    if (!CMatchManager::IsPlaying()) return;
    const int full = engine::Round(mData->GetFury());
    const int64_t gain = engine::Round(FuryRegenStep(dt));
    RefreshCommandGauge();
    // Added in 64 bits and then capped, as for health.
    SetFury(static_cast<float>(std::min<int64_t>(gain + GetFury(), full)));
}

float CCharacter::FuryRegenStep(float dt) { return mFuryComponent->Calculate(dt); }

// Clears the traces of the finished piece for dead and living alike; only the living then recover
// and charge fury.
void CCharacter::OnTriggerEndPiece() {
    OnEndPiece.Raise();
    mStatisticalComponent->Reset();
    mAutoCastComponent->Clear();
    SetTargetType(ETargetType::None);
    SetTargetEntity(nullptr);
    SetSkillType(ESkillSlotType::None);
    // Done before the HP is read below, so that any change the removal makes to it is taken into
    // account.
    ActionRemoveNonePassiveBuffs();
    if (IsDead() || !mData) return;

    const float full = mData->GetHP();
    // The regeneration is a share of full health: 0.1 of 1000 added to 450 gives 550. The sum is
    // capped at full and loses its fraction.
    const float rested = mData->GetHPRegenOnNewPiece() * full + static_cast<float>(GetHealth());
    SetHealth(std::trunc(std::min(rested, full)));
    OnFuryChargeOnNewPiece();
}

void CCharacter::OnEndMatch() {
    // The dead keep their pose instead of being set back to Idle.
    if (IsDead()) return;
    ActionRemoveNonePassiveBuffs();
    if (mController) mController->SetAnimState(EAnimState::Idle, CCharacterController::KeepSpeed);
}

void CCharacter::OnDestroy() {
    CGameCharacter::OnDestroy();
    // Comes after the base class, so that anything it raises can still reach the listeners.
    ClearEvents();
}

void CCharacter::OnDeserializeComplete() {
    CGameCharacter::OnDeserializeComplete();
    // The received UDID is already in the property. Setting it again tells the controller and
    // raises OnSwitchTarget if the entity is known here.
    SetTargetUDID(GetTargetUDID());
    SetTargetType(GetTargetType());
    if (mController) mController->SetFSMState(GetFSMState());
    // A character that arrives dead never went through SetHealth, so the trigger is called here,
    // with the character itself in place of a killer.
    if (IsDead()) OnKilledTrigger(this);
}

void CCharacter::SetIAS(float /*unused*/) {
    // The argument plays no part: the present value is read and brought back within the limits, so
    // 450 becomes 400 and -120 becomes -100.
    const float increase = GetIAS();
    if (increase > MostIAS) mIAS.SetValue(MostIAS);
    if (increase < LeastIAS) mIAS.SetValue(LeastIAS);
}

EElemental CCharacter::GetElement() const { return mData ? mData->GetElemental() : EElemental::Physical; }

std::string CCharacter::GetQuestTargetID() const { return mData ? mData->GetID() : ""; }

std::map<std::string, Value> CCharacter::GetObjectCurrentValue() const {
    std::string skills;
    for (const SkillSlot& slot : SkillComponentDataList) {
        // Empty slots are written as null to keep the positions readable, as in 101:3,null,205:1,
        // with a comma after the last entry too.
        skills += slot ? engine::Format("{0}:{1},", slot->SkillID, slot->GetSkillLevel()) : "null,";
    }
    std::map<std::string, Value> values = CGameCharacter::GetObjectCurrentValue();
    values["S_NormalHitCount"] = mStatisticalComponent->NumberOfPosNormalAttack;
    values["Buff"] = mBuffManager->ToString();
    values["LEVEL"] = mLevel;
    values["STAR"] = mStar;
    values["SKLEVEL"] = skills;
    // The key is absent while the character has no data.
    if (mData) values["HPRegen"] = mData->GetHPRegen();
    return values;
}

std::string CCharacter::ToString() const { return Name() + " " + std::to_string(UDID()); }
