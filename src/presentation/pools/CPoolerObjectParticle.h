#pragma once

#include "core/ZTimer.h"
#include "presentation/effects/ParticleInfo.h"
#include "presentation/pools/CPoolerObject.h"

namespace engine {
class ParticleSystem;
}

// An effect. One that does not loop goes back after its duration; one that loops, that long after it was
// stopped.
class CPoolerObjectParticle : public CPoolerObject {
public:
    // Its configuration, with only the profile in use.
    ::ParticleInfo ParticleInfo;
    // False while its life is counted down.
    bool isAlive = true;
    // The number of its owner.
    uint16_t charUDID = 0;
    // For those who share one effect among several causes.
    int countParticle = 0;

    // None when the particle has no such profile.
    const ParticleProfile* Profile() const;
    // For whom it plays, which need not be the entity that it is attached to.
    CEntity* GetOwner() const { return mOwnerEntity.Get(); }
    // None changes nothing.
    void SetOwner(CEntity* owner);
    void SetFollowTransform(engine::SceneObject* trans) { pTransformFollow = trans; }

    void AddCount() { ++countParticle; }
    void RemoveCount() { --countParticle; }
    int GetCount() const { return countParticle; }

    void Init() override;
    void UpdatePoolerObject() override;
    void Release() override;
    // Moves it to what it follows.
    void SetPositionEntity();
    // Sends out no more; what flies flies on.
    void StopParticle();
    void StopParticleImmediate();
    // Those of its chain that wait for its end, or the others.
    void PlayNextParticle(bool delay);
    // Of its own system and those of its children.
    void SetAlphaColor(float value);

    static void Describe(engine::ClassTable<CPoolerObjectParticle>& table);

protected:
    void Enabled() override;
    void Disabled() override;

private:
    // One of its objects, as it was before the entity and the profile changed it.
    struct PlainPart {
        engine::Ref<engine::SceneObject> object;
        engine::Ref<engine::ParticleSystem> system;
        engine::Vector3 position, scale;
        float startSize, startRotation;
    };

    void Remember(engine::SceneObject& object);
    void PlaceAt(const engine::SceneObject& dummy);
    void Play(engine::ParticleSystem& system, const ParticleProfile& profile);
    void TakeScaleOff();
    void BeginCountDown();
    // Nobody wears anything after his fall. Who is revived has it back.
    void HideOnTheFallen();

    // A part that is shown until the effect is stopped.
    engine::Ref<engine::SceneObject> model;
    engine::Ref<engine::SceneObject> pTransformFollow;
    engine::Ref<CEntity> mOwnerEntity;
    ZCore::ZTimer particleTimer;
    bool alreadyCheckLOD = false;
    bool mIsHidden = false;  // because its wearer has fallen
    std::vector<PlainPart> mPlainParts;
};
