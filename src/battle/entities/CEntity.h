#pragma once

#include "battle/entities/CAction.h"
#include "battle/entities/CActionList.h"
#include "battle/entities/CStatusCounters.h"
#include "battle/entities/EEntityDataFields.h"
#include "netstate/ZObjectProperties.h"
#include "netstate/ZObjectState.h"

#include <map>
#include <memory>
#include <string>

class CCharacter;
class CEntityData;
namespace engine {
class SceneObject;
}

// Whatever takes part in a battle: a team's input, a character, a projectile, a skill. The registry creates
// it, steps it and owns it until the battle is over.
//
// Battle code asks any entity any question. The answers here are those of an entity that knows nothing of the
// matter; kinds override what concerns them.
class CEntity : public engine::Object, public CStatusCounters {
public:
    using Family = CEntity;
    using Texts = std::map<std::string, std::string>;
    using Modifier = ZNetworkLayer::ZSerializeProperties::Modifier;

    CEntity(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
            bool isRemote);
    CEntity(const CEntity&) = delete;
    CEntity& operator=(const CEntity&) = delete;
    virtual ~CEntity();

    // The registry calls these three behind the constructor, in this order. The first finds and initialises
    // the controller on the scene object; the second does what a kind needs its controller for.
    virtual void SetupConnection() {}
    virtual void SetupKind() {}
    // The order of registration is the order in messages: a kind calls the base first.
    virtual void RegisterObjectProperties();

    virtual void FixedUpdate(float dt);
    // Takes position and rotation over from the scene object.
    virtual void AutoUpdate(float dt);
    // Carries out the orders that have come since the last step. Orders given meanwhile wait for the next
    // one.
    virtual void OnNewAction(const std::vector<CAction*>& /*actions*/) {}
    virtual void OnDestroy() {}

    uint16_t UDID() const { return mUDID; }
    void SetUDID(uint16_t udid) { mUDID = udid; }
    // For CCharacter::From; none when it is of another kind.
    virtual CCharacter* AsCharacter() { return nullptr; }
    VORN::EEntityType GetEntityType() const { return mType; }
    void SetEntityType(VORN::EEntityType type) { mType = type; }
    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    // None once it is destroyed, or without one.
    engine::SceneObject* SceneObject() const { return mSceneObject.Get(); }
    void SetSceneObject(engine::SceneObject* object);
    CEntityData* GetEntityData() const { return mEntityData.get(); }

    float PositionThreshold = 5;
    float RotationThreshold = 0.3f;
    float ScaleRatio = 1;
    float ParticleScaleRatio = 1;
    bool ServerObject;          // this is the copy that decides
    bool RemoteObject;          // this copy is driven from elsewhere
    bool IsReplayMode = false;  // its values come from outside, so it leaves the scene object alone
    bool IsIgnoreReplaySnapshot = false;
    int ReplayCommandID = -1;  // the recorded command that ends with the entity

    engine::Vector3 GetPosition() const { return mPosition; }
    virtual void SetPosition(engine::Vector3 position);
    engine::Quaternion GetRotation() const { return mOrientation; }
    virtual void SetRotation(engine::Quaternion rotate);
    // In whole degrees, 0 to 359.
    int16_t GetViewAngle() const { return mViewAngle; }
    void SetViewAngle(int16_t angle) { mViewAngle.SetValue(angle); }
    VORN::ETeam GetTeam() const { return static_cast<VORN::ETeam>(mTeam.CurrentValue()); }
    virtual void SetTeam(VORN::ETeam team) { mTeam.SetValue(static_cast<uint8_t>(team)); }

    // An order for its next step: `Order(EAction::CHARACTER_MOVE, point, ETargetType::None)`. Each argument
    // is written as wide as its type. False, and an error in the log, when the pool has no record left.
    template <class... Arguments>
    bool Order(VORN::EAction opCode, Arguments... arguments) {
        CAction* action = CAction::Create(opCode);
        if (!action) return false;
        (action->Write(arguments), ...);
        AddAction(action);
        return true;
    }
    void AddAction(CAction* action) { mActionList.AddCommand(action); }
    CActionList& GetActionList() { return mActionList; }

    ZNetworkLayer::ZObjectState& GetObjectState() { return mObjectState; }
    bool RegisterObjectState(ZNetworkLayer::ZSerializeProperties& property, bool isEnable);
    void UnRegisterObjectState(ZNetworkLayer::ZSerializeProperties& property) {
        mObjectState.UnRegister(&property);
    }
    void RegisterObjectState(ZNetworkLayer::ZCollectionBase& collection) {
        mObjectState.Register(&collection);
    }
    void UnRegisterObjectState(ZNetworkLayer::ZCollectionBase& collection) {
        mObjectState.UnRegister(&collection);
    }

    // By name, for what is looked up once. A modifier is added to the property before it is returned; none
    // when there is no such property, or when it is no number.
    Modifier GetPropertyModifier(std::string_view name, bool isPercentage);
    void RemovePropertyModifier(std::string_view name, const Modifier& modifier);
    Modifier GetPropertyBaseModifier(std::string_view name, bool isPercentage);
    void RemovePropertyBaseModifier(std::string_view name, const Modifier& modifier);

    // The same by stat, without a search.
    Modifier GetPropertyModifier(VORN::EEntityDataFields field, bool isPercentage);
    void RemovePropertyModifier(VORN::EEntityDataFields field, const Modifier& modifier);
    Modifier GetPropertyBaseModifier(VORN::EEntityDataFields field, bool isPercentage);
    void RemovePropertyBaseModifier(VORN::EEntityDataFields field, const Modifier& modifier);

    // By stat, through a table. Reading Damage gives that of the entity's own element.
    // As a plain number, with all modifiers or with those of the base value; 0 without such a stat.
    float GetStat(VORN::EEntityDataFields field) const;
    float GetBaseStat(VORN::EEntityDataFields field) const;
    Value GetPropertyValue(VORN::EEntityDataFields field) const;
    Value GetPropertyBaseValue(VORN::EEntityDataFields field) const;
    void SetPropertyValue(VORN::EEntityDataFields field, const Value& value);
    void SetPropertyEnable(VORN::EEntityDataFields field, bool enable);
    void SetPropertyReadOnly(VORN::EEntityDataFields field, bool enable);
    VORN::EEntityDataFields ConvertField(VORN::EEntityDataFields field) const;
    // None when the entity has no such stat.
    ZNetworkLayer::ZSerializeProperties* FindProperty(VORN::EEntityDataFields field) const;

    virtual void ApplyDamage(CCharacter* /*attacker*/, VORN::EHitType, const VORN::DamageByElement&,
                             VORN::EApllyDamageCondition, bool /*isShowLabel*/) {}
    virtual void ApplyHeal(CEntity* /*healer*/, int /*value*/, bool /*isDisplay*/) {}
    virtual void ReduceHeal(CEntity* /*healer*/, int /*value*/, bool /*isDisplay*/) {}
    virtual void ApplyFury(float /*value*/) {}
    virtual void OnTriggerIntoPiece() {}
    virtual void OnTurnEnd() {}
    virtual void OnWallCollision(engine::Vector3 /*hitPoint*/) {}
    virtual void UpdateSinglePlayer(float /*dt*/) {}
    virtual void SetActive(bool /*value*/) {}

    // The first letter of a character's name tells what it is.
    bool IsHero() const { return mName.starts_with('h'); }
    bool IsPet() const { return mName.starts_with('p'); }
    bool IsCreep() const { return mName.starts_with('c'); }
    bool IsTower() const { return mName.starts_with('t'); }
    virtual bool IsAlive() const { return false; }
    virtual std::string GetQuestTargetID() const { return {}; }
    virtual VORN::EElemental GetElement() const { return VORN::EElemental::Physical; }

    virtual int GetHealth() const { return 0; }
    virtual float GetHealthPercentage() const { return 1; }
    virtual void SetHealth(float val);
    virtual int GetFury() const { return 0; }
    virtual float GetFuryPercentage() const { return 0; }
    virtual void SetFury(float value);
    virtual uint16_t GetShield(VORN::EElemental) const { return 0; }
    virtual float GetShieldPercentage(VORN::EElemental) const { return 1; }
    virtual void SetShield(VORN::EElemental type, uint16_t val);
    virtual float GetIAS() const { return 0; }
    virtual void SetIAS(float /*IAS*/) {}
    virtual void SetDefaultIAS();

    virtual uint16_t GetTargetUDID() const { return 0; }
    virtual void SetTargetUDID(uint16_t) {}
    virtual CEntity* GetTargetEntity() const { return nullptr; }
    virtual void SetTargetEntity(CEntity*) {}
    virtual uint16_t GetTargetUDIDFromUser() const { return 0; }
    virtual void SetTargetUDIDFromUser(uint16_t) {}
    virtual CEntity* GetTargetEntityFromUser() const { return nullptr; }
    virtual void SetTargetEntityFromUser(CEntity*) {}
    virtual engine::Vector3 GetTargetPoint() const;
    virtual void SetTargetPoint(engine::Vector3) {}
    virtual VORN::ETargetType GetTargetType() const;
    virtual void SetTargetType(VORN::ETargetType) {}
    virtual VORN::ESkillSlotType GetSkillType() const { return VORN::ESkillSlotType::INSTANT; }
    virtual void SetSkillType(VORN::ESkillSlotType) {}
    virtual bool GetAutoPlaySkill() const { return true; }
    virtual void SetAutoPlaySkill(bool value);
    virtual Texts GetStunPhysicalValue() const;
    virtual void SetStunPhysicalValue(const Texts& values);

    virtual int GetTurnToMove() const { return 0; }
    virtual void SetTurnToMove(int value);
    virtual float GetCommandSkillUIValue() const { return 0; }
    virtual void SetCommandSkillUIValue(float value);

    virtual void Serialize(ZNetworkLayer::ZMessageBuffer& msg) { mObjectState.Serialize(msg); }
    virtual void SerializeFullSync(ZNetworkLayer::ZMessageBuffer&) {}
    // False for a message that makes no sense; it changes nothing.
    virtual bool Deserialize(ZNetworkLayer::ZMessageBuffer& msg);
    virtual void DeserializeFirstTime(ZNetworkLayer::ZMessageBuffer&) {}
    virtual void OnDeserializeComplete();
    virtual void OnDeserializeFirstTimeComplete() {}
    virtual void OnDataCompomentChange();
    virtual void OnPostInit() {}

    // For inspection.
    virtual std::map<std::string, Value> GetObjectCurrentValue() const;
    virtual std::string ToString() const { return mName; }

    // The next entity is number 1 again.
    static void Reset() { sEntityCount = 0; }

protected:
    // Leaves the scene object where it is.
    void StorePosition(engine::Vector3 position) { mPosition.SetValue(position); }

    std::shared_ptr<CEntityData> mEntityData;

private:
    void CarryOutActions();

    static inline uint16_t sEntityCount = 0;

    uint16_t mUDID;  // 0 stands for no entity
    VORN::EEntityType mType;
    uint8_t mLastActionVersion = 0;
    engine::Ref<engine::SceneObject> mSceneObject;
    CActionList mActionList;
    std::vector<CAction*> mCurrentActions;
    std::string mName;

    ZNetworkLayer::ZObjectProperties<engine::Vector3> mPosition{"m_Position", {}};
    ZNetworkLayer::ZObjectProperties<engine::Quaternion> mOrientation{"m_Orientation", {}};
    ZNetworkLayer::ZObjectProperties<int16_t> mViewAngle{"ViewAngle", 0};
    ZNetworkLayer::ZObjectProperties<uint8_t> mTeam{"Team", static_cast<uint8_t>(VORN::ETeam::Neutral)};
    ZNetworkLayer::ZObjectState mObjectState;

    // The properties by stat, filled anew when others were registered.
    mutable std::array<ZNetworkLayer::ZSerializeProperties*, 256> mStats{};
    mutable uint32_t mStatsLayout = 0;
};
