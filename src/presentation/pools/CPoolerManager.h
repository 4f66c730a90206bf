#pragma once

#include "engine/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class CCharacter;
class CEntity;
class CPooler;

// Hands out effects, interface elements, sounds and lines, and takes them back, so that each is built only
// once. There is one pool a template; all of them end with the scene.
//
// A take answers none when the template is missing. Keep what you were given in a Ref: it reads as none once
// the object is back in its pool, and returning none does nothing.
class CPoolerManager : public engine::Component {
public:
    using Handle = engine::Ref<engine::SceneObject>;
    enum class PoolerType { PARTICLE, Ux, AUDIO3D, LINERENDERER };

    // What a battle wants to have ready before it starts.
    struct PreloadItem {
        std::string ID;
        int Number = 0;       // copies of a particle, text or line
        int Profile = 0;      // of a particle
        std::string ModelID;  // of a sound: the family of its character's model

        std::string ToString() const;
    };

    // A particle that is the body of a projectile.
    struct ProjectileFlight {
        uint16_t ProjectileTargetUDID = 0;
        int speed = 0;
        int projectileType = 0;             // 1 when it follows its target
        engine::Vector3 start{-1, -1, -1};  // at a height of -1 it starts at its attachment point
    };

    CPoolerManager();
    ~CPoolerManager() override;
    static CPoolerManager* Instance();
    static CPoolerManager* Existing();
    // Forgets the pools; their objects go with the scene.
    static void DestroyInstance();

    // Whether floating texts that are taken from now on can be seen.
    bool isShowText = true;
    // Whether any health bar can be seen.
    bool isShowBar = true;

    // Hidden, and not yet initialised. With `isForceInit` a new one, although others are free.
    engine::SceneObject* Use(std::string_view idPooler, PoolerType poolerType, bool isForceInit = false);
    // The same, by its component. None, and a line in the log, when its template has another.
    template <class Pooled>
    Pooled* Take(std::string_view idPooler, PoolerType poolerType);
    // At once, whatever its kind.
    void Return(const Handle& go);
    // None before the first take.
    CPooler* Pooler(std::string_view idPooler) const;

    // Particles: on an entity, at a place, or following an object. `owner` is whom they play for.
    engine::SceneObject* UseParticle(CEntity* entity, uint16_t particleID, uint16_t profileID, CEntity* owner,
                                     bool skipReplayRecord = false);
    engine::SceneObject* UseParticle(CEntity* entity, uint16_t particleID, uint16_t profileID, CEntity* owner,
                                     bool skipReplayRecord, const ProjectileFlight& flight);
    engine::SceneObject* UseParticle(engine::Vector3 pos, uint16_t particleID, uint16_t profileID,
                                     CEntity* owner, bool skipReplayRecord = false);
    engine::SceneObject* UseParticle(engine::SceneObject* trans, uint16_t particleID, uint16_t profileID,
                                     CEntity* owner);
    // The same with the number as a text.
    engine::SceneObject* UseParticle(CEntity* entity, std::string_view particleID, uint16_t profileID,
                                     CEntity* owner, bool skipReplayRecord = false);
    engine::SceneObject* UseParticle(engine::Vector3 pos, std::string_view particleID, uint16_t profileID,
                                     CEntity* owner, bool skipReplayRecord = false);
    engine::SceneObject* UseParticle(engine::SceneObject* trans, std::string_view particleID,
                                     uint16_t profileID, CEntity* owner);
    // Stops it and lets it fade.
    void ReturnParticle(const Handle& goParticle);
    // Stops it, and nothing more of it is seen.
    void ReturnParticleImmediate(const Handle& goParticle);
    // Releases one use; the last one stops it.
    void ReturnParticleByCount(const Handle& goParticle);
    // Stops it and puts it back at once.
    void ReturnParticleInstance(const Handle& goParticle);
    // All of them; each fades.
    void StopParticles();
    // Among those of a pool that are handed out.
    engine::SceneObject* FindParticleByUDID(uint16_t udid, std::string_view id) const;
    engine::SceneObject* FindParticle(std::string_view id) const;

    // Rows, cells and icons, from "Prefabs/Ux/".
    engine::SceneObject* UseUx(std::string_view id);
    engine::SceneObject* UseUx(engine::Vector3 pos, std::string_view id);
    // A new one, hidden.
    engine::SceneObject* CreateUx(std::string_view id);
    int CountFreeUx(std::string_view id) const;
    void ReturnUx(const Handle& go) { Return(go); }

    // A health bar, which serves until its character dies: small, plain or large by the character's scale.
    engine::SceneObject* UseUx_FilledChase(CCharacter* character, float scale);
    engine::SceneObject* UseUx_FilledChase(CCharacter* character, std::string_view id);
    engine::SceneObject* UseUx_SliderChase(CCharacter* character, std::string_view id);

    // A floating text, which goes back when its animation ends. An empty `font` is the usual one.
    engine::SceneObject* UseUx_Text(CEntity* character, std::string_view id, std::string_view value,
                                    engine::Color color, int size, std::string_view anim,
                                    std::string_view font, bool isOfSkill = false);
    engine::SceneObject* UseUx_Text(engine::Vector3 position, std::string_view id, std::string_view value,
                                    engine::Color color, int size, std::string_view anim,
                                    std::string_view font);
    engine::SceneObject* LoadUx_Text(engine::Vector3 pos, std::string_view id);

    // Lines, from "Prefabs/LineRenderers/". A `time` of 0 leaves them the lifetime of their template.
    engine::SceneObject* UseLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                         std::string_view id, float time);
    // Through points that the caller goes on changing.
    engine::SceneObject* UseLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                         std::shared_ptr<const std::vector<engine::Vector3>> nodeList,
                                         std::string_view id, float time);
    engine::SceneObject* UseLineRenderer(engine::SceneObject* start, engine::Vector3 endPos,
                                         std::string_view id, float time);
    // In the style that the line has.
    engine::SceneObject* UseFreeLineRenderer(engine::SceneObject* start, engine::SceneObject* end,
                                             std::string_view id, float time);
    engine::SceneObject* LoadLineRenderer(std::string_view id, float time);
    void ReturnLineRenderer(const Handle& go);

    // A sound source at a place or following an object. It goes back when it has fallen silent.
    engine::SceneObject* UseAudio3D(engine::Vector3 pos, std::string_view id);
    engine::SceneObject* UseAudio3D(engine::SceneObject* trans, std::string_view id);
    void ReturnAudio3D(const Handle& go) { Return(go); }

    // One batch of a list each. Call again with `beginIndex` raised by `maxObject` until the answer is false.
    bool PreloadParticles(std::span<const PreloadItem> data, int beginIndex, int maxObject);
    bool PreloadFSM(std::span<const PreloadItem> data, int beginIndex, int maxObject);
    bool PreloadSFX(std::span<const PreloadItem> data, int beginIndex, int maxObject);
    bool PreloadTexts(std::span<const PreloadItem> data, int beginIndex, int maxObject);
    bool PreloadLineRenderers(std::span<const PreloadItem> data, int beginIndex, int maxObject);

private:
    std::vector<Handle> HandedOut(std::string_view idPooler) const;
    void Refuse(engine::SceneObject& unfit);

    std::map<std::string, std::unique_ptr<CPooler>, std::less<>> m_Pooler;
};

template <class Pooled>
Pooled* CPoolerManager::Take(std::string_view idPooler, PoolerType poolerType) {
    engine::SceneObject* object = Use(idPooler, poolerType);
    Pooled* pooled = object ? object->Get<Pooled>() : nullptr;
    if (object && !pooled) Refuse(*object);
    return pooled;
}
