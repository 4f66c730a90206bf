#pragma once

#include "engine/Enum.h"

#include <span>
#include <string>
#include <string_view>

namespace engine {
class Animator;
class Asset;
class SceneObject;
struct AnimatorState;
}  // namespace engine

// Finding and grouping scene objects. None in gives none out.
namespace CGameUtility {

// Depth first, never `go` itself.
engine::SceneObject* FindObject(const engine::SceneObject* go, std::string_view name);
engine::SceneObject* FindObjectStartWith(const engine::SceneObject* go, std::string_view name);
// Among the direct children.
engine::SceneObject* FindObjectChild(const engine::SceneObject* root, std::string_view name);
// The same by the beginning of its name.
engine::SceneObject* FindObjectChild(const engine::SceneObject* root, std::string_view contain,
                                     engine::Case comparison);

// Puts an object below the one of that name, which is created when it is missing.
void OrganizeHierarchy(std::string_view rootName, engine::SceneObject* go);
// Puts it into a group of its own kind below the root: "Entity.Character".
void OrganizeHierarchyInGroup(std::string_view rootName, const std::string& group, engine::SceneObject* go);
template <class EntityType>
requires std::is_enum_v<EntityType>
void OrganizeHierarchy(std::string_view rootName, EntityType type, engine::SceneObject* go) {
    OrganizeHierarchyInGroup(rootName, "Entity." + engine::EnumName(type), go);
}

// A missing animator counts as playing, and as done.
bool IsAnimationPlaying(const engine::Animator* animator, std::string_view animName);
bool CheckAnimationDone(const engine::Animator* animator, std::string_view animName);
// Lets the state of one clip play another, for this animator only, which starts anew.
void SetCurrentAnimation(engine::Animator* animator, std::string_view oldClip,
                         const engine::AnimatorState& newClip);

engine::Asset* GetSpriteInMultipleSprite(std::span<engine::Asset* const> sprites,
                                         std::string_view spriteName);

}  // namespace CGameUtility
