/*
 * Runs a pooled particle effect from attachment to return. Init finds the dummy to follow; Enabled
 * then records the plain state of the whole object tree, scales it for the entity and plays its
 * systems with the profile in use. A countdown, begun by Enabled for a single effect or by
 * StopParticle for a looping one, leads to the followers and the return. Disabled writes the
 * recorded state back, so the next use starts from the template's values.
 */
#include "presentation/pools/CPoolerObjectParticle.h"

#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/ParticleSystem.h"
#include "presentation/effects/EffectScripts.h"
#include "presentation/models/CGameUtility.Models.h"

using engine::ParticleSystem;
using engine::SceneObject;

namespace {

constexpr float RadiansPerDegree = 0.017453292f;

// An object's scale reaches all below it, so the walk ends at the first that has no system.
void Enlarge(SceneObject& object, float ratio) {
    // With a ratio of 2, a system of size 3 gets 6 and the walk goes on to its children; a child
    // without a system gets its scale doubled and passes that on to what hangs below it.
    auto* system = object.Get<ParticleSystem>();
    if (!system) return object.SetLocalScale(object.LocalScale() * ratio);
    system->startSize *= ratio;
    for (SceneObject* child : object.Children()) Enlarge(*child, ratio);
}

}  // namespace

const ParticleProfile* CPoolerObjectParticle::Profile() const {
    return ParticleInfo.ListProfile.empty() ? nullptr : &ParticleInfo.ListProfile.front();
}

void CPoolerObjectParticle::SetOwner(CEntity* owner) {
    if (!owner) return;
    mOwnerEntity = owner;
    // The number is copied, so it can still be read when the reference no longer leads to an
    // entity.
    charUDID = owner->UDID();
}

void CPoolerObjectParticle::Init() {
    CPoolerObject::Init();
    // The countdown of the last use left this false.
    isAlive = true;
    const ParticleProfile* profile = Profile();
    // This replaces whatever was followed before, so SetFollowTransform has an effect only after
    // Init.
    pTransformFollow = profile ? CGameUtility::FindDummy(Entity.Get(), profile->Dummy) : nullptr;
    if (pTransformFollow) PlaceAt(*pTransformFollow);
}

void CPoolerObjectParticle::Release() {
    CPoolerObject::Release();
    pTransformFollow = nullptr;
    mOwnerEntity = nullptr;
    charUDID = 0;
    countParticle = 0;
    mIsHidden = false;
    Owner()->SetLocalPosition({});
    Owner()->SetLocalRotation({});
}

void CPoolerObjectParticle::Enabled() {
    if (model) model->SetActive(true);
    // The quality variants are chosen once in the object's life, not at each use.
    if (!std::exchange(alreadyCheckLOD, true)) {
        ShowQualityVariants(Owner()->FindChild("Low"), Owner()->FindChild("Medium"),
                            Owner()->FindChild("High"));
    }
    // Must come before Enlarge and Play, which change the recorded values. Recorded later, a ratio
    // of 1.5 would become 2.25 at the second use.
    Remember(*Owner());
    if (Entity) Enlarge(*Owner(), Entity->ParticleScaleRatio);
    const ParticleProfile* profile = Profile();
    if (!profile) return;
    for (ParticleSystem* system : Owner()->GetAllBelow<ParticleSystem>()) Play(*system, *profile);
    if (!profile->isLoop) BeginCountDown();
}

void CPoolerObjectParticle::Disabled() {
    TakeScaleOff();
    for (const PlainPart& part : mPlainParts) {
        // Play turns and shifts only objects that have a system; the others got their scale back
        // above.
        if (!part.system) continue;
        part.system->startRotation = part.startRotation;
        part.object->SetLocalPosition(part.position);
    }
    mPlainParts.clear();
}

void CPoolerObjectParticle::Remember(SceneObject& object) {
    auto* system = object.Get<ParticleSystem>();
    mPlainParts.push_back({&object, system, object.LocalPosition(), object.LocalScale(),
                           system ? system->startSize : 0, system ? system->startRotation : 0});
    for (SceneObject* child : object.Children()) Remember(*child);
}

void CPoolerObjectParticle::TakeScaleOff() {
    // Writes stored values instead of dividing by the ratio, so it may run in StopParticle and
    // again in Disabled.
    for (const PlainPart& part : mPlainParts) {
        if (part.object) part.object->SetLocalScale(part.scale);
        if (part.system) part.system->startSize = part.startSize;
    }
}

void CPoolerObjectParticle::Play(ParticleSystem& system, const ParticleProfile& profile) {
    const SceneObject* facing = profile.isRotate && Entity ? Entity->SceneObject() : nullptr;
    // The heading is in degrees and the system takes radians: 90 becomes about 1.571.
    if (facing) system.startRotation = ToEuler(facing->Rotation()).y * RadiansPerDegree;
    // An offset of zero means that the template's own position stays.
    if (profile.OffSetPosition != engine::Vector3()) system.Owner()->SetLocalPosition(profile.OffSetPosition);
    system.visible = true;
    system.loop = profile.isLoop;
    // A lasting zone lies where it hurts.
    system.keepsPlace = profile.isLoop && !(profile.isFollow && pTransformFollow);
    system.emits = true;
    // It begins here, and only here, with all that was set above.
    system.playsByItself = false;
    system.Clear();
    system.Play();
}

void CPoolerObjectParticle::BeginCountDown() {
    particleTimer.SetCountDown(ParticleInfo.Duration);
    // From here on UpdatePoolerObject runs the timer.
    isAlive = false;
}

void CPoolerObjectParticle::UpdatePoolerObject() {
    SetPositionEntity();
    HideOnTheFallen();
    // A looping effect leaves here at each step until StopParticle begins its countdown.
    if (isAlive) return;
    particleTimer.Update(engine::Frame::FixedSeconds());
    if (!particleTimer.IsJustDone()) return;
    // The followers need the place and the owner of this effect, and Release clears both, so they
    // start before the return.
    PlayNextParticle(true);
    ReturnToPool();
}

void CPoolerObjectParticle::HideOnTheFallen() {
    const CCharacter* wearer = pTransformFollow ? CCharacter::From(Entity.Get()) : nullptr;
    const bool hides = wearer && wearer->IsDead() && Profile()->isLoop && Profile()->isFollow;
    // Goes on only when the state changes, so the systems are not written at each step.
    if (std::exchange(mIsHidden, hides) == hides) return;
    for (ParticleSystem* system : Owner()->GetAllBelow<ParticleSystem>()) system->visible = !hides;
    // After a revival the model comes back only if the effect has not been stopped meanwhile.
    if (model) model->SetActive(isAlive && !hides);
}

void CPoolerObjectParticle::SetPositionEntity() {
    if (Profile() && Profile()->isFollow && pTransformFollow) PlaceAt(*pTransformFollow);
}

void CPoolerObjectParticle::PlaceAt(const SceneObject& dummy) {
    SetPosition(dummy.Position());
    if (Profile()->isRotate) Owner()->SetRotation(dummy.Rotation());
}

void CPoolerObjectParticle::PlayNextParticle(bool delay) {
    // The followers start at this object's position, so it is brought up to date first.
    SetPositionEntity();
    if (!Profile() || Profile()->NextParticle.empty()) return;
    for (const NextParticleInfo& next : ParticleInfo.ListNextParticle) {
        // StopParticle passes false and the end of the countdown passes true, so an entry belongs
        // to one of these two moments.
        if (next.isDelay != delay) continue;
        CPoolerManager::Instance()->UseParticle(Owner()->Position(), next.ID, next.ProfileID, GetOwner());
    }
}

void CPoolerObjectParticle::StopParticle() {
    if (model) model->SetActive(false);
    PlayNextParticle(false);
    for (ParticleSystem* system : Owner()->GetAllBelow<ParticleSystem>()) {
        system->emits = false;
        system->loop = false;
    }
    TakeScaleOff();
    // The full duration starts now, which leaves the last particles time to fade: with a Duration
    // of 2 the object goes back 2 seconds after the stop.
    BeginCountDown();
}

void CPoolerObjectParticle::StopParticleImmediate() {
    StopParticle();
    // Only the picture ends at once; the object still waits for the countdown that StopParticle
    // began, and its delayed followers come then.
    for (ParticleSystem* system : Owner()->GetAllBelow<ParticleSystem>()) {
        system->Stop();
        system->visible = false;
    }
}

void CPoolerObjectParticle::SetAlphaColor(float value) {
    const auto changeAlphaColor = [value](const SceneObject* object) {
        if (auto* system = object->Get<ParticleSystem>()) system->startColor.a = value;
    };
    changeAlphaColor(Owner());
    std::ranges::for_each(Owner()->Children(), changeAlphaColor);
}

void CPoolerObjectParticle::Describe(engine::ClassTable<CPoolerObjectParticle>& table) {
    table.Field("Model", &CPoolerObjectParticle::model);
}
