/*
 * Takes one projectile through a flight, handling one state per fixed update. Launch arms it,
 * Start finds shooter and target and puts the object in place, Flying goes on until a path is
 * complete, and End deals the damage, clears the flight and hands the entity back. A follower's
 * arrival is timed by a straight path built here, which runs apart from what is shown; in path
 * mode the entity's own path both times the arrival and moves the object. RefreshInfo has to find
 * the configuration before the updates do anything.
 */
#include "battle/skills/CProjectileController.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/rules/CGameUtility.Damage.h"
#include "battle/rules/CGameUtility.Effects.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/CProjectile.h"
#include "battle/skills/ProjectileInfo.h"
#include "core/CGameUtility.Battle.h"
#include "core/ZMathHelper.h"
#include "engine/Frame.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayManager.h"
#include "presentation/effects/ZParticleUtility.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerManager.h"

using VORN::EProjectileState;
using ZAnimationPath::ETrajectoryType;
using ZAnimationPath::ZTrajectoryPathFactory;

namespace {

// How a replay is to show the flight.
int KindForReplay(const ProjectileInfo& info) {
    constexpr int BySnapshots = 0, Chasing = 1, Straight = 2;
    // Following is asked first, so a chaser counts as Chasing even if its trajectory type is
    // Linear.
    if (info.type == VORN::EProjectileFlyType::Follow) return Chasing;
    return info.tranjectoryType == ETrajectoryType::Linear ? Straight : BySnapshots;
}

}  // namespace

void CProjectileController::SetEntity(CEntity* entity) { mProjectile = dynamic_cast<CProjectile*>(entity); }

CEntity* CProjectileController::GetEntity() const { return mProjectile.Get(); }

void CProjectileController::Init() {
    Owner()->Add<CDummyMapping>();
    SetActive(false);
    CMatchManager::AddController(this);
}

bool CProjectileController::IsActive() const { return IsActiveNow(); }

void CProjectileController::SetActive(bool active) { Owner()->SetActive(active); }

bool CProjectileController::RefreshInfo() {
    mInfo = mProjectile ? ZParticleUtility::GetInfoProjectile(mProjectile->GetProjectileConfigID()) : nullptr;
    return mInfo != nullptr;
}

VORN::EProjectileFlyType CProjectileController::GetFlyType() const {
    // Without a configuration it counts as a follower, so IsAnimationPathMode is false.
    return mInfo ? mInfo->type : VORN::EProjectileFlyType::Follow;
}

// A projectile without mInfo is skipped by ManualFixupdate and stays in Start until RefreshInfo
// has succeeded.
void CProjectileController::Launch(engine::Vector3 from) {
    ForgetFlight();
    mLogicPosition = from;
    mState = EProjectileState::Start;
    SetActive(true);
}

void CProjectileController::ManualFixupdate() {
    if (!CGameUtility::isUpdateActionPhase || CMatchManager::IsTutorial() || !mProjectile || !mInfo) return;
    // When the match stops, the flight ends in this same update, because the switch reads the
    // changed state. ApplyDamage checks IsPlaying itself and then deals nothing.
    if (mState == EProjectileState::Flying && !CMatchManager::IsPlaying()) mState = EProjectileState::End;
    switch (mState) {
        case EProjectileState::Idle: break;
        case EProjectileState::Start:
            UpdateStateStart();
            // Flying follows even when UpdateStateStart gave up early. A follower then has no
            // mLogicPath, so the next update finds nothing to fly and moves on to End, which
            // returns it to the pool.
            mState = EProjectileState::Flying;
            break;
        case EProjectileState::Flying:
            if (!UpdateStateFlying()) mState = EProjectileState::End;
            break;
        case EProjectileState::End: UpdateStateEnd(); break;
    }
}

void CProjectileController::UpdateStateStart() {
    mTarget = TargetOf(*mProjectile);
    mHunter = CCharacter::From(mProjectile->GetOwnerEntity());
    if (!PlaceAtShooter()) return;
    if (IsAnimationPathMode()) {
        Owner()->SetPosition(mProjectile->GetPathAnimationBegin());
    } else if (!StartChase()) {
        return;
    }
    ShowParticles();
}

bool CProjectileController::PlaceAtShooter() {
    const engine::SceneObject* output =
        mHunter ? CGameUtility::FindDummy(mHunter.Get(), mDummyOutput) : nullptr;
    if (!output) return false;
    Owner()->SetPosition(output->Position());
    Owner()->SetRotation(output->Rotation());
    CReplayManager::Instance()->ForceUpdateEntityInfo(mProjectile.Get());
    return true;
}

bool CProjectileController::StartChase() {
    mChased = mTarget ? CGameUtility::FindDummy(mTarget.Get(), EDummyType::ProjectileInput) : nullptr;
    if (!mChased) return false;
    const engine::Vector3 begin = mHunter->GetPosition(), end = mTarget->GetPosition();
    // The time is fixed by where both characters stand now, not by their dummies. With 12 units
    // between them and a speed of 8 it is 12 / 8 = 1.5 seconds, however far the target runs
    // meanwhile.
    const float speed = static_cast<float>(mInfo->speed);
    // Without a speed it would never arrive, so it does at once.
    const float duration = speed > 0 ? ZCore::ZMathHelper::Distance(begin, end) / speed : 0;
    mLogicPath = ZTrajectoryPathFactory::Instance()->Create(ETrajectoryType::Linear, {begin, end, duration});
    return true;
}

void CProjectileController::ShowParticles() {
    CPoolerManager* pools = CPoolerManager::Instance();
    if (const std::optional<ParticleRef> body = ParticleRef::Parse(mInfo->particle)) {
        mParticle = pools->UseParticle(mProjectile.Get(), body->id, body->profile, mHunter.Get(), false,
                                       {mProjectile->GetTargetUDID(), mInfo->speed, KindForReplay(*mInfo)});
    }
    if (const std::optional<ParticleRef> mark = ParticleRef::Parse(mInfo->targetparticle)) {
        const engine::Vector3 aim = mTarget ? mTarget->GetPosition() : mProjectile->GetPathAnimationEnd();
        mTargetParticle = pools->UseParticle(aim, mark->id, mark->profile, mHunter.Get());
    }
}

bool CProjectileController::UpdateStateFlying() {
    const float dt = engine::Frame::FixedSeconds();
    UpdateStateFlyVisualize(dt);
    return UpdateStateFlyLogic(dt);
}

void CProjectileController::UpdateStateFlyVisualize(float dt) {
    if (!mChased) return;
    const engine::Vector3 goal = mChased->Position();
    Owner()->SetPosition(
        engine::MoveTowards(Owner()->Position(), goal, static_cast<float>(mInfo->speed) * dt));
    Owner()->LookAt(goal);
}

bool CProjectileController::UpdateStateFlyLogic(float dt) {
    ZAnimationPath::ITrajectoryPath* path =
        IsAnimationPathMode() ? mProjectile->AnimationPath() : mLogicPath.get();
    // Completion is asked before the step, so the last calculated position stands until the next
    // update reports the end.
    if (!path || path->IsComplete()) return false;
    mLogicPosition = path->Calculate(dt);
    if (IsAnimationPathMode()) Owner()->SetPosition(mLogicPosition);
    return true;
}

void CProjectileController::UpdateStateEnd() {
    CReplayManager* replay = CReplayManager::Instance();
    replay->OnUpdateDeadTimeForSpawnParticles(mProjectile->ReplayCommandID);
    replay->ForceUpdateEntityInfo(mProjectile.Get());
    mProjectile->ReplayCommandID = -1;

    SetActive(false);
    // ForgetFlight has to come after the damage and the sound, since it empties mHunter and
    // mTarget. ReturnToPool comes last, because the entity may serve another flight from then on.
    ApplyDamage();
    if (!IsAnimationPathMode() && mHunter) CGameUtility::PlaySoundAt(Owner()->Position(), mInfo->soundFX);
    ForgetFlight();
    mProjectile->ReturnToPool();
}

void CProjectileController::ApplyDamage() {
    VORN::Hit hit{.type = mProjectile->GetHitType()};
    for (const VORN::EElemental element : VORN::Elements)
        hit.damage[element] = mProjectile->GetDamage(element);
    const bool hurts = std::ranges::any_of(hit.damage, [](int damage) { return damage > 0; });
    const CCharacterData* shooter = mHunter ? mHunter->GetCharacterData() : nullptr;
    if (!hurts || !shooter || !CMatchManager::IsPlaying()) return;

    hit.flags = CGameUtility::DrawFlags(*shooter);
    if (hit.type == VORN::EHitType::AoeNormal || hit.type == VORN::EHitType::AoeCombol) {
        // The area is centred on the shown object, not on mLogicPosition, and does not depend on
        // mTarget, so it strikes even when the target has died on the way. A single hit needs the
        // target alive.
        CGameUtility::ApplyDamageAOE(mHunter.Get(), {}, Owner()->Position(), VORN::EScanMode::AllEnemyAlive,
                                     shooter->GetAoeRange(), hit);
    } else if (mTarget && mTarget->IsAlive()) {
        CGameUtility::ApplyDamage(mHunter.Get(), mTarget.Get(), hit);
    }
}

void CProjectileController::ForgetFlight() {
    for (engine::Ref<engine::SceneObject>* particle : {&mParticle, &mTargetParticle}) {
        // The exchange empties the member, so when Launch calls this again after End, no particle
        // is given back twice.
        if (*particle) CPoolerManager::Instance()->ReturnParticle(std::exchange(*particle, nullptr));
    }
    ZTrajectoryPathFactory::Instance()->Return(mLogicPath);
    mHunter = mTarget = nullptr;
    mChased = nullptr;
}
