#pragma once

#include "battle/entities/character/CCharacterEvents.h"
#include "battle/entities/character/CGameCharacter.h"
#include "battle/rules/Params.h"

#include <deque>
#include <variant>

enum class BuffType : int32_t;
class CAutoCastCompoment;
class CBuffBase;
class CBuffManager;
class CCharacterController;
class CCharacterData;
class CCommandSkillCompoment;
class CDamageComponent;
class CFuryCompoment;
class CHealthCompoment;
class CInputController;
class CNodeCharacterInfo;
class CPoolerObjectParticle;
class CPoolerObjectUx_FilledChase;
class CSkillComponentData;
class CStatisticalCompoment;

// A hero, pet, creep or tower in a battle. Hits, heals and fury are collected as they come and change health
// and fury once a step, damage first. Its controller moves it; its buffs work on its stats and statuses.
class CCharacter final : public CGameCharacter, public CCharacterEvents {
public:
    using SkillSlot = std::shared_ptr<CSkillComponentData>;
    // Handed on to the skill as they are; may be none.
    using SkillParameters = std::shared_ptr<std::map<std::string, Value>>;

    // A text that waits to float up over the character.
    struct LabelDisplayItem {
        std::string id;
        std::string value;
        engine::Color color;
        int size = 0;
        std::string anim;
        std::string font;
        bool isOfSkill = false;  // or of whatever burns on
    };

    CCharacter(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
               bool isRemote, uint16_t index);
    ~CCharacter() override;
    // None for none, and for an entity of another kind.
    static CCharacter* From(CEntity* entity) { return entity ? entity->AsCharacter() : nullptr; }
    CCharacter* AsCharacter() override { return this; }

    // Setting up

    void SetupConnection() override;
    void RegisterObjectProperties() override;
    // A clone of its own, which it needs before its first step. Fills health and shields.
    void SetCharacterData(std::shared_ptr<CCharacterData> charData);
    CCharacterData* GetCharacterData() const { return mData; }
    // Fills health and shields again when a stat has grown.
    void ApplyLevelUp(int level, int star);
    int GetLevel() const { return mLevel; }
    int GetStar() const { return mStar; }
    // Adds to the property of that name, for good.
    void AddAtrributeValue(std::string_view entityDataField, float value);
    // Multiplies the size of the model; its collider stays as wide as it is.
    void SetScale(float scale, float particleScale);
    void SetActive(bool value) override;

    // Its place in its line-up, and the unit that it was built from.
    uint16_t Index() const { return mIndex; }
    void SetIndex(uint16_t index) { mIndex = index; }
    std::shared_ptr<CNodeCharacterInfo> NodeCharacterInfo;
    // The health bar over it.
    engine::Ref<CPoolerObjectUx_FilledChase> FilledChase;
    std::string DebugText;

    // Its parts

    // None once the model is destroyed.
    CCharacterController* CharController() const { return mController.Get(); }
    // The one that was set or, failing that, the one of the scene, which counts as set from then on.
    CInputController* InputController();
    void SetInputController(CInputController* controller);
    CDamageComponent* GetDamageComponent() const { return mDamageComponent.get(); }
    CHealthCompoment* GetHealthComponent() const { return mHealthComponent.get(); }
    CBuffManager* BuffManager() const { return mBuffManager.get(); }
    CAutoCastCompoment* AutoCastComponent() const { return mAutoCastComponent.get(); }
    CStatisticalCompoment* StatisticalComponent() const { return mStatisticalComponent.get(); }
    CCommandSkillCompoment* CommandSkillComponent() const { return mCommandSkillComponent.get(); }

    // The course of a battle

    void FixedUpdate(float dt) override;
    // First what the battle itself has ordered, then what the player has: the player has the last word.
    void OnNewAction(const std::vector<CAction*>& actions) override;
    void OnTriggerIntoPiece() override { OnIntoPiece.Raise(); }
    // Drops target, orders and passing buffs; the living regain health and fury.
    void OnTriggerEndPiece();
    void OnFuryChargeOnNewPiece();
    void OnEndMatch();
    void OnDestroy() override;
    void OnDeserializeComplete() override;

    // Hits and health

    // Nothing happens unless the match is playing. The rules of combat are the usual way here.
    void ApplyDamage(CCharacter* attacker, VORN::EHitType hitType, const VORN::DamageByElement& dicDamage,
                     VORN::EApllyDamageCondition applyDmgCondition, bool isShowLabel) override;
    void ApplyHeal(CEntity* healer, int value, bool isDisplay) override;
    // Takes health away past shields, resistance and immortality.
    void ReduceHeal(CEntity* healer, int value, bool isDisplay) override;
    int CountHit() const { return mCountHit; }
    // While there are any, nobody else can hurt it.
    void AddSpecialAttacker(int udid) { mSpecialAttackers.push_back(udid); }
    void RemoveSpecialAttacker(int udid);
    void ResetSpecialAttacker() { mSpecialAttackers.clear(); }

    // It has health and is shown. Who waits hidden for a later piece is neither alive nor dead.
    bool IsAlive() const override;
    bool IsDead() const { return GetHealth() < 1; }
    int GetHealth() const override { return mHealth; }
    // From 0 to 1.
    float GetHealthPercentage() const override;
    // At 0 it dies.
    void SetHealth(float value) override;
    // For replays: without limits and without events.
    void DirtySetHealth(float value);
    // The server says that it is dead.
    void MPForceDie() { OnKilledTrigger(this); }

    uint16_t GetShield(VORN::EElemental element) const override;
    // In whole multiples of the stat; 0 where that is 0.
    float GetShieldPercentage(VORN::EElemental element) const override;
    void SetShield(VORN::EElemental element, uint16_t value) override;

    // Fury

    // Both add the value with the next step: to take fury away, pass a negative one.
    void ApplyFury(float value) override;
    void ReduceFury(float value) { ApplyFury(value); }
    int GetFury() const override { return mFury; }
    float GetFuryPercentage() const override;
    bool IsFuryFull() const { return GetFuryPercentage() >= 1; }
    void SetFury(float value) override;
    void DirtySetFurry(float value);
    // The last gain, as the command gauge counts it.
    float FuryCharge = 0;

    // Statuses: see CStatusCounters

    int AddStatus(EStatus status) override;
    void RemoveStatus(EStatus status, int count) override;
    void CleanStatus(EStatus status) override;
    void SetImmune(EStatus status, bool immune) override;
    bool HasStatus(EStatus status) const override { return StatusValue(status) > 0; }
    int AddMark(int markID) override;
    void RemoveMark(int markID) override;
    bool IsMark(int markID) const override { return StatusValue(EStatus::Mark) == markID; }
    using CStatusCounters::IsMark;
    using CStatusCounters::RemoveMark;
    bool AddHypnotize(int value) override;
    // How the present stun throws it about.
    Texts GetStunPhysicalValue() const override { return mStunPhysicalValues; }
    void SetStunPhysicalValue(const Texts& values) override { mStunPhysicalValues = values; }

    // Targets and movement

    uint16_t GetTargetUDID() const override { return mTargetUDID; }
    // The controller remembers it, and OnSwitchTarget is raised; SetTargetEntity does neither.
    void SetTargetUDID(uint16_t udid) override;
    CEntity* GetTargetEntity() const override;
    void SetTargetEntity(CEntity* entity) override;
    uint16_t GetTargetUDIDFromUser() const override { return mTargetUDIDFromUser; }
    void SetTargetUDIDFromUser(uint16_t udid) override { mTargetUDIDFromUser.SetValue(udid); }
    CEntity* GetTargetEntityFromUser() const override;
    void SetTargetEntityFromUser(CEntity* entity) override;
    VORN::ETargetType GetTargetType() const override { return VORN::ETargetType{mTargetType.CurrentValue()}; }
    void SetTargetType(VORN::ETargetType type) override;
    engine::Vector3 GetTargetPoint() const override { return mTargetPos; }
    void SetTargetPoint(engine::Vector3 point) override { mTargetPos.SetValue(point); }

    // The player has sent it somewhere.
    bool GetDoReceiveMoveInput() const { return mDidReceiveMoveInput; }
    void SetDoReceivedMoveInput(bool value) { mDidReceiveMoveInput = value; }
    bool GetBoostingMovement() const { return mIsBoostingMovement; }
    void SetBoostingMovement(bool value) { mIsBoostingMovement.SetValue(value); }
    bool IsRefreshPath() const { return mIsRefreshPath; }
    void SetRefreshPath(bool value) { mIsRefreshPath = value; }
    bool IsAttackable() const { return mIsAttackable; }
    void SetAttackale(bool value) { mIsAttackable = value; }
    bool IsRevival() const { return mIsRevival; }
    void SetRevival(bool value) { mIsRevival = value; }
    uint8_t GetFSMState() const { return mFSMState; }
    void SetFSMState(uint8_t state) { mFSMState.SetValue(state); }

    // The increase of its attack speed, in percent. Only modifiers change it: setting it just brings it back
    // between -100 and 400.
    float GetIAS() const override { return mIAS; }
    void SetIAS(float unused) override;
    void SetDefaultIAS() override { mIAS.SetValue(0); }

    // Skills

    // The kind of skill that it is ordered to cast.
    VORN::ESkillSlotType GetSkillType() const override {
        return VORN::ESkillSlotType{mSkillType.CurrentValue()};
    }
    void SetSkillType(VORN::ESkillSlotType type) override { mSkillType.SetValue(static_cast<uint8_t>(type)); }
    bool GetAutoPlaySkill() const override { return mAutoPlaySkill == 1; }
    void SetAutoPlaySkill(bool value) override;

    // The player's levels, by slot; to be set before the slots are.
    void SetSkillLevelData(std::vector<uint16_t> levels) { mSkillLevels = std::move(levels); }
    // None until they are set.
    const std::vector<uint16_t>* SkillLevel() const { return mSkillLevels ? &*mSkillLevels : nullptr; }
    // A slot may be empty.
    std::vector<SkillSlot> SkillComponentDataList;
    // None for an empty slot, and outside the list.
    CSkillComponentData* GetSkillSlot(int index) const;
    // Puts a copy into the slot, at the player's level or at the given one. The list grows as needed.
    void SetSkillComponent(int index, const CSkillComponentData& data);
    SkillSlot SetSkillComponent(int index, const CSkillComponentData& data, uint16_t level);
    // The slot that was cast last, and its last sub-skill.
    CSkillComponentData* SkillData() const { return mSkillData.get(); }
    CSkillComponentData* SubSkillData() const { return mSubSkillData.get(); }

    bool IsSkillActive(int index) const;
    static bool IsSkillActive(uint32_t skillID, uint16_t skillLevel) {
        return skillID != 0 && skillLevel != 0;
    }
    void ActiveSkillIndex(int index, SkillParameters parameters = nullptr);
    // A skill that it does not have yet gets a new slot at that level.
    void ActiveSkillID(uint32_t skillID, uint16_t level, SkillParameters parameters = nullptr);
    // At the level of the main skill. Without such a target, the sub-skill's selectors choose one.
    void ActiveSubSkill(uint32_t skillID, uint32_t subSkillID, uint16_t targetUDID,
                        SkillParameters parameters = nullptr);

    // Buffs

    // Keep the answer by Ref.
    CBuffBase& ActionAddBuff(BuffType buffType, SharedParams values);
    CBuffBase& ActionAddBuff(BuffType buffType, Params values);
    void ActionRemoveBuff(uint16_t buffID);
    void ActionRemoveAllBuff();
    void ActionRemoveNonePassiveBuffs();

    // Particles and labels

    // All five take effect with its next step. A particle that is there already is counted once more, and
    // keeps its own number; else the answer is the number of the new one.
    uint16_t ActionSpawnParticle(uint16_t idParticle, uint16_t idProfile, const CEntity* caster);
    // However often it was counted.
    void ActionUnspawnParticle(uint16_t particleUDID);
    void ActionUnspawnParticle(uint16_t idParticle, uint16_t idProfile);
    // Counts it once less; it goes with the last.
    void ActionRemoveParticle(uint16_t particleUDID);
    void ActionRemoveParticle(uint16_t idParticle, uint16_t idProfile);

    // Those that it wears; one that has gone back to its pool reads as none.
    const std::vector<engine::Ref<engine::SceneObject>>& Particles() const { return mParticles; }
    void AddParticle(engine::SceneObject* particle);
    void RemoveParticle(const engine::SceneObject* particle);
    engine::SceneObject* GetParticleByUDID(uint16_t udid) const;
    engine::SceneObject* GetParticleByIDProfile(uint16_t id, uint16_t idProfile) const;
    bool IsParticleExists(uint16_t particleID, uint16_t profileID) const;
    static int GetParticleCount(const engine::SceneObject* particle);

    // Labels wait in line, and the controller lets one go at a time.
    static constexpr float LABEL_DISPLAY_INTERVAL = 0.25f;
    void AddLabelDisplay(LabelDisplayItem label) { mLabels.push_back(std::move(label)); }
    void UpdateLabelDisplay(float dt);
    const std::deque<LabelDisplayItem>& WaitingLabels() const { return mLabels; }

    // Events that others may have it raise

    void OnPreAttackTrigger(CCharacter& target, VORN::EHitType hitType) {
        OnPreAttack.Raise(target, hitType);
    }
    void OnPosAttackTrigger(CCharacter& victim, VORN::EHitType hitType);
    void OnDamagedTrigger(int damage) { OnDamaged.Raise(damage); }
    void OnReceiveDamageTrigger(CCharacter& attacker, int damage, VORN::EHitType hitType);
    void OnHPChangeTrigger() { OnHPChange.Raise(); }
    void OnFuryChangeTrigger() { OnFuryChange.Raise(); }
    void OnFuryNotFullTrigger(uint16_t udid) { OnFuryNotFull.Raise(udid); }
    void OnRebornTrigger() { OnReborn.Raise(); }
    void OnPressCombinationTrigger(bool hideTutorial);
    bool IsOnFuryChangeNull() const { return !OnFuryChange.Any(); }

    // What it is

    VORN::EElemental GetElement() const override;
    std::string GetQuestTargetID() const override;
    std::map<std::string, Value> GetObjectCurrentValue() const override;
    std::string ToString() const override;

private:
    template <class T>
    using Property = ZNetworkLayer::ZObjectProperties<T>;
    static constexpr size_t StatusCount = static_cast<size_t>(EStatus::Count);

    struct Status {
        std::variant<std::monostate, Property<int32_t>, Property<float>> counter;
        bool isImmune = false;
    };

    void RegisterObjectData();
    void OnNewCharacterData();
    void LogicProcess(float dt);
    void UpdateHealth(float dt);
    int DamageCalculationStep();
    int HealthRegenStep(float dt);
    void UpdateFury(float dt);
    float FuryRegenStep(float dt);

    // Why a hit ends before it does any damage: Miss or IgnoreDamage; None when it gets through.
    VORN::EHitStatus Fend(const CCharacter& attacker, VORN::EHitType hitType,
                          VORN::EApllyDamageCondition condition) const;
    void ApplyDamageWithElemental(CCharacter& attacker, VORN::EHitType hitType, VORN::EElemental damageType,
                                  int damage, VORN::EApllyDamageCondition condition, bool isShowLabel);
    void ShowApplyDamageStatus(VORN::EHitStatus status);
    void ShowApplyDamageStatus(VORN::EHitStatus status, int damage, VORN::EElemental damageType,
                               VORN::EHitType hitType);
    // False when there is no such style.
    bool ShowLabel(std::string_view style, std::string text, bool isOfSkill = false);

    void OnKilledTrigger(CCharacter* killer);
    void OnKillTrigger(CCharacter& victim);
    void OnChangeLockActiveSkill(bool isMoreThanZero);
    void RefreshCommandGauge();

    void CreateStatuses();
    void RegisterStatuses();
    bool IsImmune(EStatus status) const { return mStatuses[static_cast<size_t>(status)].isImmune; }
    int StatusValue(EStatus status) const;
    void SetStatusValue(EStatus status, int value);

    void CarryOutParticleOrder(CAction& action);
    void CarryOutBattleOrder(CAction& action);
    void CarryOutPlayerOrder(CAction& action);
    void SpawnParticle(CAction& action);
    void UnspawnParticle(engine::SceneObject* particle);
    void ReleaseParticle(engine::SceneObject* particle);
    void MoveAsOrdered(CAction& action);
    void SelectTargetOfPlayer(uint16_t udid);
    void PlaySkillOfPlayer(VORN::ESkillSlotType type);

    void CancelSkill(const CSkillComponentData* skillData, std::string_view conditionDisable);
    // `part` is the skill itself or a sub-skill of it.
    void Cast(const CSkillComponentData& skill, const CSkillComponentData& part, uint16_t targetUDID,
              const SkillParameters& parameters);
    CEntity* SkillSelectTarget(const CSkillComponentData& skillData, uint16_t targetUDID);
    void SpawnSkill(VORN::ESkillSlotType skillType, uint32_t skillID, uint16_t skillLevel,
                    const CEntity* target, const SkillParameters& parameters);
    SkillSlot GetSkillData(uint32_t skillID, uint16_t level);

    Property<uint16_t> mTargetUDID{"TargetUDID", 0};
    Property<uint16_t> mTargetUDIDFromUser{"TargetUDIDFromUser", 0};
    Property<engine::Vector3> mTargetPos{"TargetPos", {}};
    Property<uint8_t> mTargetType{"TargetType", 0};
    Property<int32_t> mHealth{"Health", 100};
    Property<engine::Vector3> mSkillTargetPos{"SkillTargetPos", {}};
    Property<float> mIAS{"IAS", 0};
    Property<uint8_t> mSkillType{"SkillType", 0};
    Property<uint16_t> mSkillLevel{"SkillLevel", 0};
    std::array<Status, StatusCount> mStatuses;
    Property<int32_t> mFury{"Fury", 0};
    Property<uint8_t> mAutoPlaySkill{"AutoPlaySkill", 1};
    Property<bool> mIsBoostingMovement{"IsBoostingMovement", false};
    std::array<Property<uint16_t>, VORN::ElementCount> mShields{{
        {"ShieldPhysical", 0},
        {"ShieldFire", 0},
        {"ShieldIce", 0},
        {"ShieldLightning", 0},
        {"ShieldPoison", 0},
        {"ShieldDarkness", 0},
        {"ShieldArcane", 0},
        {"ShieldLight", 0},
    }};
    Property<uint8_t> mFSMState{"FsmState", 0};

    uint16_t mIndex;
    int mLevel = 1;
    int mStar = 1;
    bool mHasLevel = false;
    int mCountHit = 0;
    bool mDidReceiveMoveInput = false;
    bool mIsAttackable = true;
    bool mIsRefreshPath = true;
    bool mIsRevival = false;
    std::vector<int> mSpecialAttackers;
    Texts mStunPhysicalValues;

    std::optional<std::vector<uint16_t>> mSkillLevels;
    SkillSlot mSkillData;
    SkillSlot mSubSkillData;
    std::vector<engine::Ref<engine::SceneObject>> mParticles;
    std::deque<LabelDisplayItem> mLabels;
    float mLabelTimer = 0;

    CCharacterData* mData = nullptr;  // the entity's data, as what it is
    engine::Ref<CCharacterController> mController;
    engine::Ref<CInputController> mInputController;

    // Last, because they listen to the character from their construction on, in this order.
    std::unique_ptr<CDamageComponent> mDamageComponent;
    std::unique_ptr<CHealthCompoment> mHealthComponent;
    std::unique_ptr<CFuryCompoment> mFuryComponent;
    std::unique_ptr<CBuffManager> mBuffManager;
    std::unique_ptr<CAutoCastCompoment> mAutoCastComponent;
    std::unique_ptr<CStatisticalCompoment> mStatisticalComponent;
    std::unique_ptr<CCommandSkillCompoment> mCommandSkillComponent;
};
