/*
 * Holds the networked state of a shot and passes its flight to the CProjectileController on the
 * same scene object. OnNewAction hands spawn actions to Spawn, which unpacks the payload into the
 * properties, builds a trajectory if the action asks for one, and launches the controller.
 * AutoUpdate then copies the controller's position and the scene object's rotation back into the
 * entity. ReturnToPool ends the flight, and the same object serves the next one. Whether
 * mAnimationPath is set is what decides between path mode and normal mode.
 */
#include "battle/skills/CProjectile.h"

#include "battle/entities/CEntityManager.h"
#include "battle/skills/CProjectileController.h"
#include "battle/skills/ProjectileInfo.h"
#include "core/ZMathHelper.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerProjectile.h"

using VORN::EAction;
using ZAnimationPath::ZTrajectoryPathFactory;
namespace ZMathHelper = ZCore::ZMathHelper;

CProjectile::CProjectile(VORN::EEntityType type, std::string name, engine::SceneObject* sceneObject,
                         bool isServer, bool isRemote)
    : CEntity(type, std::move(name), sceneObject, isServer, isRemote) {}

// Defined here because the header only forward-declares ITrajectoryPath, and unique_ptr needs the
// full type to delete it.
CProjectile::~CProjectile() = default;

void CProjectile::SetupConnection() {
    // Without a scene object or controller the projectile stays inert: OnNewAction and AutoUpdate
    // return early, and its state reads as End.
    mController = SceneObject() ? SceneObject()->Get<CProjectileController>() : nullptr;
    if (!mController) return;
    mController->SetEntity(this);
    mController->Init();
}

void CProjectile::RegisterObjectProperties() {
    CEntity::RegisterObjectProperties();
    const auto add = [this](auto&... properties) { (RegisterObjectState(properties, true), ...); };
    add(mOwnerUDID, mTargetUDID, mProjectileID);
    // Registered in array order, which is also the order in which Spawn reads the damages and the
    // index by which GetDamage finds them.
    for (Property<int32_t>& damage : mDamages) add(damage);
    add(mHitType, mTargetPos, mAnimationPathType, mBegin, mEnd, mDuration, mHeight);
}

void CProjectile::OnNewAction(const std::vector<CAction*>& actions) {
    if (!mController) return;
    for (CAction* action : actions) {
        const bool isSpawn = action->OpCode == EAction::PROJECTILE_SPAWN ||
                             action->OpCode == EAction::PROJECTILE_SPAWN_ANIMATION_PATH;
        // Actions that are no spawn are passed over. A failed spawn sends the projectile back to
        // the pool and drops the remaining actions.
        if (!isSpawn || Spawn(*action)) continue;
        engine::LogError("Projectile ID not found " + engine::ToText(GetProjectileConfigID()));
        ReturnToPool();
        return;
    }
}

// The payload has no field names, so the reads must keep this order: projectile ID, owner, target,
// begin and end for the path kind only, one damage per element, hit type, dummy. Leaving out or
// moving one shifts all that follow.
bool CProjectile::Spawn(CAction& action) {
    // Reading starts at the front, even if the action has been read before.
    action.Offset = 0;
    mProjectileID.SetValue(action.ReadUInt16());
    // Fails before owner, target and damages are read. The ID is already stored, so the error in
    // OnNewAction can name it.
    if (!mController->RefreshInfo()) return false;
    mOwnerUDID.SetValue(action.ReadUInt16());
    mTargetUDID.SetValue(action.ReadUInt16());

    // The previous flight's trajectory is given up for both kinds of spawn, as a normal shot that
    // kept one would count as being in path mode.
    ZTrajectoryPathFactory::Instance()->Return(mAnimationPath);
    if (action.OpCode == EAction::PROJECTILE_SPAWN_ANIMATION_PATH) {
        mBegin.SetValue(action.ReadVector3());
        mEnd.SetValue(action.ReadVector3());
        StartAnimationPath();
    }
    for (Property<int32_t>& damage : mDamages) damage.SetValue(action.ReadInt32());
    mHitType.SetValue(action.ReadByte());
    mController->SetDummyOutput(static_cast<EDummyType>(action.ReadUInt16()));

    const CEntity* owner = GetOwnerEntity();
    const engine::Vector3 shooter = owner ? owner->GetPosition() : engine::Vector3();
    // A path shot starts at the path's own beginning, any other at its owner, or at the origin
    // when the owner is not found.
    mController->Launch(mAnimationPath ? GetPathAnimationBegin() : shooter);
    return true;
}

void CProjectile::StartAnimationPath() {
    const ProjectileInfo& info = *mController->GetProjectileInfo();
    mAnimationPathType.SetValue(static_cast<uint8_t>(info.tranjectoryType));
    // Duration and height are stored first, because Create takes them from the properties below.
    mDuration.SetValue(info.GetDuration(mBegin, mEnd));
    mHeight.SetValue(info.trajectoryHeight);
    mAnimationPath =
        ZTrajectoryPathFactory::Instance()->Create(info.tranjectoryType, {mBegin, mEnd, mDuration, mHeight});
}

void CProjectile::ReturnToPool() {
    ZTrajectoryPathFactory::Instance()->Return(mAnimationPath);
    SetOwnerID(0);
    SetTargetUDID(0);
    SetActive(false);
    // Whoever remembers a projectile together with this number can tell that the object has since
    // ended that flight.
    ++mFlightNumber;
    // The pool can be gone already, in which case the projectile is only switched off.
    if (CPoolerProjectile* pool = CPoolerProjectile::Instance()) pool->Return(this);
}

// In its pool it does not move.
void CProjectile::AutoUpdate(float /*dt*/) {
    const engine::SceneObject* object = SceneObject();
    if (!object || !object->IsActiveInHierarchy() || !mController || IsReplayMode) return;
    const engine::Vector3 position = ZMathHelper::Round(mController->GetLogicPosition());
    // Compared after rounding, so a move too small to change the rounded position writes nothing.
    // The rotation below has a threshold for the same purpose.
    if (position != GetPosition()) StorePosition(position);
    if (!ZMathHelper::IsEqualQuaternion(object->Rotation(), GetRotation(), RotationThreshold)) {
        SetRotation(ZMathHelper::FixedMath(object->Rotation()));
    }
}

void CProjectile::SetActive(bool value) {
    if (mController) mController->SetActive(value);
}

std::map<std::string, Value> CProjectile::GetObjectCurrentValue() const {
    std::map<std::string, Value> values = CEntity::GetObjectCurrentValue();
    values["Mode"] = IsInAnimationPathMode() ? "PathAnimation" : "Normal";
    return values;
}

VORN::EProjectileState CProjectile::GetProjectileLifeCircle() const {
    return mController ? mController->GetState() : VORN::EProjectileState::End;
}

CEntity* CProjectile::GetOwnerEntity() const {
    return CEntityManager::Instance()->FindEntityByUDID(mOwnerUDID);
}

CEntity* CProjectile::GetTargetEntity() const {
    return CEntityManager::Instance()->FindEntityByUDID(mTargetUDID);
}

engine::Vector3 CProjectile::GetDummyPosition(EDummyType dummy) const {
    const CEntity* owner = GetOwnerEntity();
    return owner ? CGameUtility::GetDummyPosition(owner, dummy) : GetPosition();
}

int CProjectile::GetDamage(VORN::EElemental element) const {
    // The element is the array index, so one that is no element must be caught before the lookup.
    return VORN::IsElement(element) ? mDamages[static_cast<size_t>(element)].CurrentValue() : 0;
}

ZAnimationPath::ETrajectoryType CProjectile::GetPathAnimationType() const {
    return static_cast<ZAnimationPath::ETrajectoryType>(mAnimationPathType.CurrentValue());
}

bool CProjectile::IsAnimationPathComplete() const {
    // NeedAnimationPath comes first: without a trajectory it logs the error and returns false, and
    // the null pointer is not followed.
    return NeedAnimationPath() && mAnimationPath->IsComplete();
}

float CProjectile::GetAnimationPathProgress() const {
    return NeedAnimationPath() ? mAnimationPath->GetProgress() : 0;
}

bool CProjectile::NeedAnimationPath() const {
    if (!mAnimationPath) engine::LogError("Projectile not in AnimationPath Mode");
    return IsInAnimationPathMode();
}
