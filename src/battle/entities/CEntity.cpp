/*
 * The common part of battle entities: their replicated properties, their orders and their tie to a
 * scene object. In each step FixedUpdate passes on changed stats, carries out waiting orders and
 * then copies the object's place into the properties. SetPosition, SetRotation and a received
 * message go the other way, from properties to object. Stats are reached by name through
 * mObjectState or by field through a table that FindProperty keeps up to date.
 */
#include "battle/entities/CEntity.h"

#include "battle/entities/CAction.h"
#include "battle/entities/CEntityData.h"
#include "battle/rules/CGameUtility.Attributes.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "match/CVORN.h"

using ZNetworkLayer::ZSerializeProperties;

namespace {

using FloatProperty = ZNetworkLayer::ZObjectProperties<float>;

// The type is checked before the cast, since static_cast would not notice a property of another
// type.
const FloatProperty* AsFloat(const ZSerializeProperties* property) {
    if (!property || property->GetObjectType() != ValueType::Float) return nullptr;
    return static_cast<const FloatProperty*>(property);
}

// The member pointer decides whether the modifier acts on the current or the base value. The
// caller keeps the result, as it needs it to remove the modifier again.
CEntity::Modifier AddNewModifier(ZSerializeProperties* property, bool isPercentage,
                                 bool (ZSerializeProperties::*add)(const CEntity::Modifier&)) {
    CEntity::Modifier modifier = property ? property->CreateModifier(isPercentage) : nullptr;
    if (modifier) (property->*add)(modifier);
    return modifier;
}

}  // namespace

// The count is raised before it is used, so the first entity gets 1 and 0 stays free for "no
// entity".
CEntity::CEntity(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject, bool isServer,
                 bool isRemote)
    : ServerObject(isServer),
      RemoteObject(isRemote),
      mUDID(++sEntityCount),
      mType(type),
      mSceneObject(sceneObject),
      mName(std::move(name)) {
    // It tells properties the time and packs positions.
    CVORN::Instance();
    engine::ResetWithSingletons(Reset);
}

// Orders still waiting go back to the pool through the destructor of mActionList.
CEntity::~CEntity() = default;

void CEntity::SetSceneObject(engine::SceneObject* object) { mSceneObject = object; }

// When the state refuses the property, its enabled flag is left as it was.
bool CEntity::RegisterObjectState(ZSerializeProperties& property, bool isEnable) {
    if (!mObjectState.Register(&property)) return false;
    property.SetEnable(isEnable);
    return true;
}

// Clearing comes first, so anything a kind registers before it calls this would be lost.
void CEntity::RegisterObjectProperties() {
    mObjectState.Clear();
    RegisterObjectState(mPosition, true);
    RegisterObjectState(mOrientation, true);
    RegisterObjectState(mViewAngle, true);
    RegisterObjectState(mTeam, true);
}

// AutoUpdate comes last so that it picks up what the orders did to the scene object in the same
// step.
void CEntity::FixedUpdate(float dt) {
    if (mEntityData && mEntityData->HasChange()) {
        // A listener may replace the stat block.
        const std::shared_ptr<CEntityData> data = mEntityData;
        data->FixedUpdate();
    }
    if (mActionList.Version != mLastActionVersion) CarryOutActions();
    AutoUpdate(dt);
}

// The version is noted and the list swapped out before the handler runs. If the handler gives a
// new order, it lands in the emptied list and raises the version, say from 7 to 8, which the next
// step sees as different from the noted 7.
void CEntity::CarryOutActions() {
    mLastActionVersion = mActionList.Version;
    mCurrentActions.swap(mActionList.Commands);
    OnNewAction(mCurrentActions);
    // The records are free from here on, so OnNewAction must not keep pointers to them.
    for (CAction* action : mCurrentActions) CAction::Return(action);
    mCurrentActions.clear();
}

void CEntity::AutoUpdate(float /*dt*/) {
    const engine::SceneObject* object = SceneObject();
    if (!object || IsReplayMode) return;
    const engine::Vector3 position = object->Position();
    // Only a real difference is written, so that tiny deviations do not count as changes of the
    // property.
    if (!engine::Close(position, mPosition.CurrentValue())) mPosition.SetValue(position);
    const engine::Quaternion rotation = object->Rotation();
    // An unchanged rotation also leaves the view angle alone, so one set through SetViewAngle
    // lasts until the object turns.
    if (engine::Close(rotation, mOrientation.CurrentValue())) return;
    mOrientation.SetValue(rotation);
    // A whole degree may come back from its rotation as a hair less.
    constexpr float Hair = 0.001f;
    // 89.9995 gives 90 instead of 89, and 359.9995 gives 360, which the remainder turns into 0.
    mViewAngle.SetValue(static_cast<int16_t>(engine::Floor(engine::ToEuler(rotation).y + Hair) % 360));
}

// The property takes the value in replay mode as well; only the scene object is spared.
void CEntity::SetPosition(engine::Vector3 position) {
    mPosition.SetValue(position);
    if (engine::SceneObject* object = SceneObject(); object && !IsReplayMode) object->SetPosition(position);
}

void CEntity::SetRotation(engine::Quaternion rotate) {
    mOrientation.SetValue(rotate);
    if (engine::SceneObject* object = SceneObject(); object && !IsReplayMode)
        object->SetRotation(mOrientation);
}

CEntity::Modifier CEntity::GetPropertyModifier(std::string_view name, bool isPercentage) {
    return AddNewModifier(mObjectState.FindProperty(name), isPercentage, &ZSerializeProperties::AddModifier);
}

void CEntity::RemovePropertyModifier(std::string_view name, const Modifier& modifier) {
    if (ZSerializeProperties* property = mObjectState.FindProperty(name)) property->RemoveModifier(modifier);
}

// The counterpart is RemovePropertyBaseModifier, not RemovePropertyModifier.
CEntity::Modifier CEntity::GetPropertyBaseModifier(std::string_view name, bool isPercentage) {
    return AddNewModifier(mObjectState.FindProperty(name), isPercentage,
                          &ZSerializeProperties::AddBaseModifier);
}

void CEntity::RemovePropertyBaseModifier(std::string_view name, const Modifier& modifier) {
    if (ZSerializeProperties* property = mObjectState.FindProperty(name))
        property->RemoveBaseModifier(modifier);
}

// The field is taken as it stands. Unlike in GetStat, Damage is not exchanged here for that of the
// element.
CEntity::Modifier CEntity::GetPropertyModifier(VORN::EEntityDataFields field, bool isPercentage) {
    return AddNewModifier(FindProperty(field), isPercentage, &ZSerializeProperties::AddModifier);
}

void CEntity::RemovePropertyModifier(VORN::EEntityDataFields field, const Modifier& modifier) {
    if (ZSerializeProperties* property = FindProperty(field)) property->RemoveModifier(modifier);
}

CEntity::Modifier CEntity::GetPropertyBaseModifier(VORN::EEntityDataFields field, bool isPercentage) {
    return AddNewModifier(FindProperty(field), isPercentage, &ZSerializeProperties::AddBaseModifier);
}

void CEntity::RemovePropertyBaseModifier(VORN::EEntityDataFields field, const Modifier& modifier) {
    if (ZSerializeProperties* property = FindProperty(field)) property->RemoveBaseModifier(modifier);
}

// Rebuilds the table only when the layout version shows that registrations have changed; otherwise
// this is one array access. The table is mutable because const readers fill it too.
ZSerializeProperties* CEntity::FindProperty(VORN::EEntityDataFields field) const {
    if (mStatsLayout != mObjectState.LayoutVersion()) {
        mStatsLayout = mObjectState.LayoutVersion();
        mStats = {};
        for (ZSerializeProperties* property : mObjectState.Properties()) {
            const auto stat = engine::ParseEnum<VORN::EEntityDataFields>(property->Name());
            // Properties whose names are no stat, as a kind may well have, are left out of the
            // table.
            if (!stat) continue;
            auto& place = mStats[static_cast<size_t>(*stat)];
            // Of several properties with the same name, the one registered first counts.
            if (!place) place = property;
        }
    }
    return mStats[static_cast<size_t>(field)];
}

VORN::EEntityDataFields CEntity::ConvertField(VORN::EEntityDataFields field) const {
    return field == VORN::EEntityDataFields::Damage ? CGameUtility::ConverDataField(field, GetElement())
                                                    : field;
}

// A stat that is not stored as float also reads as 0 here; GetPropertyValue returns it whatever
// its type.
float CEntity::GetStat(VORN::EEntityDataFields field) const {
    const FloatProperty* stat = AsFloat(FindProperty(ConvertField(field)));
    return stat ? stat->CurrentValue() : 0;
}

float CEntity::GetBaseStat(VORN::EEntityDataFields field) const {
    const FloatProperty* stat = AsFloat(FindProperty(ConvertField(field)));
    return stat ? stat->CurrentBaseValue() : 0;
}

Value CEntity::GetPropertyValue(VORN::EEntityDataFields field) const {
    const ZSerializeProperties* property = FindProperty(ConvertField(field));
    return property ? property->GetObjectValue() : Value();
}

Value CEntity::GetPropertyBaseValue(VORN::EEntityDataFields field) const {
    const ZSerializeProperties* property = FindProperty(ConvertField(field));
    return property ? property->GetObjectBaseValue() : Value();
}

// Writes go to the field exactly as named; ConvertField serves the reading methods.
void CEntity::SetPropertyValue(VORN::EEntityDataFields field, const Value& value) {
    if (ZSerializeProperties* property = FindProperty(field)) property->SetObjectValue(value, false);
}

void CEntity::SetPropertyEnable(VORN::EEntityDataFields field, bool enable) {
    if (ZSerializeProperties* property = FindProperty(field)) property->SetEnable(enable);
}

void CEntity::SetPropertyReadOnly(VORN::EEntityDataFields field, bool enable) {
    if (ZSerializeProperties* property = FindProperty(field)) property->SetReadOnly(enable);
}

bool CEntity::Deserialize(ZNetworkLayer::ZMessageBuffer& msg) {
    if (!mObjectState.Deserialize(msg, true)) return false;
    OnDeserializeComplete();
    return true;
}

// Without this the next AutoUpdate would find the object at its old place and write that over the
// received position. IsAlive is false in the base class, so the object of a kind that does not
// override it is not moved here.
void CEntity::OnDeserializeComplete() {
    if (engine::SceneObject* object = SceneObject(); object && IsAlive()) object->SetPosition(mPosition);
}

std::map<std::string, Value> CEntity::GetObjectCurrentValue() const {
    return mObjectState.GetObjectCurrentValue();
}
