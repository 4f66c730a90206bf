#pragma once

#include "presentation/pools/CPoolerManager.h"

namespace engine {
class TemplateAsset;
}

// The objects that were built from one template. Each is either free, and hidden below the free root, or
// handed out. The pool grows when none is free, and never destroys one.
class CPooler {
public:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;

    CPooler(std::string id, CPoolerManager::PoolerType type);

    // A new object; none without a template.
    engine::SceneObject* Create();
    // The free one that came back first, else a new one.
    engine::SceneObject* Use();
    // Ends its use, and every handle to it.
    void Return(engine::SceneObject& objectOfPool);

    const std::string& IDPooler() const { return m_IDPooler; }
    // Those that somebody destroyed are not among them.
    Objects PoolerFree() const;
    Objects PoolerOccupied() const;

private:
    const engine::TemplateAsset* Template();
    // Makes one of the two roots, or takes over the one that an earlier pool of the interface has left.
    engine::SceneObject* MakeRoot(engine::SceneObject& kindRoot, const char* suffix, Objects& objects) const;
    void HandOut(engine::SceneObject& object);

    std::string m_IDPooler;
    CPoolerManager::PoolerType mType;
    engine::Ref<engine::TemplateAsset> mTemplateObject;
    Objects m_PoolerFree, m_PoolerOccupied;
    engine::Ref<engine::SceneObject> m_RootPoolerFree, m_RootPoolerOccupied;
};
