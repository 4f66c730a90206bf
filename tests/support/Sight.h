#pragma once

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

// What is on the screen, as a player finds it.
namespace Sight {

// The visible objects that have this name or show this text, those of the screen in front first. Names with
// '/' between them lead through any descendants: "Friends/Lan/Send".
std::vector<engine::SceneObject*> Find(std::string_view what);
// Every component of that class that is switched on, wherever it is.
template <class Component>
std::vector<Component*> AllShown() {
    std::vector<Component*> shown;
    for (const engine::SceneObject* root : engine::Scene::Roots())
        std::ranges::copy_if(root->GetAllBelow<Component>(), std::back_inserter(shown),
                             &Component::IsActiveNow);
    return shown;
}
// The texts at and below an object, without markup, with a blank between them.
std::string TextOf(const engine::SceneObject& object);
// What stands on the screen in place of a text: a language key, or a place that was not filled. "" without
// one.
std::string UntranslatedText();
// On the canvas.
engine::Vector2 MiddleOf(const engine::SceneObject& object);
// Whether a finger there would reach it, or the button that it belongs to.
bool IsReachable(const engine::SceneObject& object);
// "MainMenuPanel", "MainMenuPanel+RewardPopup"; the scene's name when there is no panel.
std::string ScreenName();
// That name, and every text and button, a line each.
std::string Describe();

}  // namespace Sight
