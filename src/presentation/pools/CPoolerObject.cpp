/*
 * Numbers pooled objects and ties each use to its owner object. Init takes the next number from
 * one shared counter, Show activates the owner, ReturnToPool hands it to the manager, and Release
 * drops the entity and logic number.
 */
#include "presentation/pools/CPoolerObject.h"

#include "engine/Singleton.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"

namespace {

struct PooledNumbers : engine::Singleton<PooledNumbers> {
    uint16_t last = 0;
};

}  // namespace

// The counter is 16 bits wide: after 65535 it wraps to 0, the value of an object not yet numbered.
uint16_t CPoolerObject::NextUDID() { return ++PooledNumbers::Instance()->last; }

void CPoolerObject::ResetUDIDs() { PooledNumbers::Drop(); }

void CPoolerObject::Init() { mUDID = NextUDID(); }

void CPoolerObject::Release() {
    Entity = nullptr;
    LogicUDID = 0;
}

void CPoolerObject::SetPosition(engine::Vector3 pos) { Owner()->SetPosition(pos); }

void CPoolerObject::SetPosition2D(engine::Vector3 pos) {
    if (const engine::Camera* eye = SceneCamera()) SetPosition(eye->ToScreen(pos));
}

engine::SceneObject* CPoolerObject::Show() {
    Owner()->SetActive(true);
    return Owner();
}

void CPoolerObject::ReturnToPool() {
    if (CPoolerManager* pools = CPoolerManager::Existing()) pools->Return(Owner());
}

engine::Camera* CPoolerObject::SceneCamera() {
    // Every number that rises asks for it.
    static engine::Ref<engine::Camera> camera;
    // One reference serves all pooled objects; the search by name runs only while it is empty.
    if (camera) return camera.Get();
    if (const engine::SceneObject* object = engine::Scene::Find("Main Camera")) {
        camera = object->Get<engine::Camera>();
    }
    return camera.Get();
}
