/*
 * Looks up scene objects by name, hangs them below named parents and adjusts the states of
 * animators. The searches walk the children of the object they are given, while the two grouping
 * functions look for their parent by name in the scene and create it when it is missing. Objects
 * are moved with their world placement kept.
 */
#include "core/CGameUtility.Scene.h"

#include "engine/assets/Asset.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace CGameUtility {

engine::SceneObject* FindObject(const engine::SceneObject* go, std::string_view name) {
    return go ? go->FindDescendant(name) : nullptr;
}

engine::SceneObject* FindObjectStartWith(const engine::SceneObject* go, std::string_view name) {
    if (!go) return nullptr;
    for (engine::SceneObject* child : go->Children()) {
        if (child->Name().starts_with(name)) return child;
        // The whole subtree of a child is searched before its next sibling, so a deep match under
        // the first child wins over a direct match further on.
        if (engine::SceneObject* found = FindObjectStartWith(child, name)) return found;
    }
    return nullptr;
}

engine::SceneObject* FindObjectChild(const engine::SceneObject* root, std::string_view name) {
    return root ? root->FindChild(name) : nullptr;
}

engine::SceneObject* FindObjectChild(const engine::SceneObject* root, std::string_view contain,
                                     engine::Case comparison) {
    if (!root) return nullptr;
    for (engine::SceneObject* child : root->Children()) {
        // `substr` stops at the end of a shorter name, which then differs in length from `contain`
        // and does not match.
        if (engine::Equal(std::string_view(child->Name()).substr(0, contain.size()), contain, comparison)) {
            return child;
        }
    }
    return nullptr;
}

void OrganizeHierarchy(std::string_view rootName, engine::SceneObject* go) {
    engine::SceneObject* root = engine::Scene::Find(rootName);
    // The root is created even when `go` is null.
    if (!root) root = engine::SceneObject::Create(std::string(rootName));
    if (go) go->SetParent(root, engine::Keep::World);
}

void OrganizeHierarchyInGroup(std::string_view rootName, const std::string& group, engine::SceneObject* go) {
    // The group is searched by its name alone, so an existing one is used wherever it hangs.
    // `rootName` matters only when the group has to be created.
    engine::SceneObject* parent = engine::Scene::Find(group);
    if (!parent) parent = engine::SceneObject::Create(group, engine::Scene::Find(rootName));
    if (go) go->SetParent(parent, engine::Keep::World);
}

bool IsAnimationPlaying(const engine::Animator* animator, std::string_view animName) {
    return !animator || animator->State() == animName;
}

bool CheckAnimationDone(const engine::Animator* animator, std::string_view animName) {
    return !animator || animator->IsDone(animName);
}

void SetCurrentAnimation(engine::Animator* animator, std::string_view oldClip,
                         const engine::AnimatorState& newClip) {
    if (!animator) return;
    std::vector<engine::AnimatorState> states = animator->States();
    for (engine::AnimatorState& state : states) {
        if (state.name != oldClip) continue;
        // The state keeps its name and takes over the rest, so code that asks for `oldClip` still
        // finds it. The edit is made on a copy of the list, which has to be handed back through
        // SetStates to take effect.
        state.seconds = newClip.seconds;
        state.loops = newClip.loops;
        state.actions = newClip.actions;
        state.events = newClip.events;
    }
    animator->SetStates(std::move(states));
}

engine::Asset* GetSpriteInMultipleSprite(std::span<engine::Asset* const> sprites,
                                         std::string_view spriteName) {
    const auto found = std::find_if(sprites.begin(), sprites.end(), [&](const engine::Asset* sprite) {
        // Empty entries in the list are passed over.
        return sprite && sprite->Name() == spriteName;
    });
    return found == sprites.end() ? nullptr : *found;
}

}  // namespace CGameUtility
