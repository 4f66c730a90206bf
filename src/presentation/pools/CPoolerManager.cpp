/*
 * Maps each id to its pool and passes takes and returns on to it. Pools come into being with the
 * first take of their id, and the kind given then stays. An object finds its way back through the
 * id in its CPoolerObject.
 */
#include "presentation/pools/CPoolerManager.h"

#include "engine/Log.h"
#include "presentation/pools/CPooler.h"
#include "presentation/pools/CPoolerObject.h"

using engine::SceneObject;

namespace {

engine::Ref<CPoolerManager> instance;

}  // namespace

CPoolerManager::CPoolerManager() = default;
CPoolerManager::~CPoolerManager() = default;

// Creates the manager on demand; Existing never does.
CPoolerManager* CPoolerManager::Instance() {
    if (!instance) instance = SceneObject::Create("PoolerManager")->Add<CPoolerManager>();
    return instance.Get();
}

CPoolerManager* CPoolerManager::Existing() { return instance.Get(); }

void CPoolerManager::DestroyInstance() {
    instance = nullptr;
    CPoolerObject::ResetUDIDs();
}

SceneObject* CPoolerManager::Use(std::string_view idPooler, PoolerType poolerType, bool isForceInit) {
    CPooler* pool = Pooler(idPooler);
    if (!pool) {
        const std::string id(idPooler);
        pool = m_Pooler.emplace(id, std::make_unique<CPooler>(id, poolerType)).first->second.get();
        // A new pool normally has nothing free, so its Use builds an object anyway. A Ux pool that
        // took over old objects can lend one of those.
        isForceInit = false;
    }
    SceneObject* object = isForceInit ? pool->Create() : pool->Use();
    if (object) object->SetActive(false);
    return object;
}

void CPoolerManager::Refuse(SceneObject& unfit) {
    engine::LogError("[CPoolerManager] " + unfit.Name() + " is not of the kind that was asked for");
    // Without this the object would stay occupied with nobody holding it.
    Return(&unfit);
}

// An empty handle, an object without the component and an unknown id are all ignored.
void CPoolerManager::Return(const Handle& go) {
    const CPoolerObject* pooled = go ? go->Get<CPoolerObject>() : nullptr;
    if (CPooler* pool = pooled ? Pooler(pooled->IDPooler) : nullptr) pool->Return(*go);
}

CPooler* CPoolerManager::Pooler(std::string_view idPooler) const {
    const auto found = m_Pooler.find(idPooler);
    return found == m_Pooler.end() ? nullptr : found->second.get();
}

std::vector<CPoolerManager::Handle> CPoolerManager::HandedOut(std::string_view idPooler) const {
    const CPooler* pool = Pooler(idPooler);
    return pool ? pool->PoolerOccupied() : CPooler::Objects();
}
