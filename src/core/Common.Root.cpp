/*
 * Finds or creates one named scene object and keeps it in a static reference, which is filled
 * again whenever it is found empty.
 */
#include "core/Common.Root.h"

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace ZClientV2::Common {

engine::SceneObject* GetRootNode() {
    static engine::Ref<engine::SceneObject> rootNode;
    if (!rootNode) rootNode = engine::Scene::Find("ZClientV2");
    if (!rootNode) {
        rootNode = engine::SceneObject::Create("ZClientV2");
        rootNode->SurviveSceneLoads();
    }
    return rootNode.Get();
}

}  // namespace ZClientV2::Common
