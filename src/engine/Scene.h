#pragma once

#include "engine/Callback.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneObject;

// The tree of all objects.
class Scene {
public:
    // Finishes the present scene, its destroyed steps included, and builds the one of that name from
    // "Scenes/". Objects that survive scene loads stay. False, and an empty scene, when there is none.
    static bool Load(std::string_view name);
    // The same at the end of a later frame, when the scene's content has been read.
    static void LoadAsync(std::string_view name, Callback<bool> done = nullptr);
    // The name of the scene that was loaded last.
    static const std::string& Name();

    // Objects without a parent.
    static std::span<SceneObject* const> Roots();
    // In the whole scene, hidden objects included; a path may follow: "Canvas/HUD".
    static SceneObject* Find(std::string_view path);
    static SceneObject* FindTagged(std::string_view tag);
    static std::vector<SceneObject*> FindAllTagged(std::string_view tag);

    // Calls an operation by its name on the first component of the object that offers it, with a text or
    // none. For clip events and native code. False, and a line in the log, when nobody offers it.
    static bool Send(std::string_view object, std::string_view operation, std::string_view argument = "");
    static bool Send(SceneObject& object, std::string_view operation, std::string_view argument = "");

    // Destroys everything at once, survivors too.
    static void Clear();

private:
    friend class Frame;
    static void FinishLoads();
};

}  // namespace engine
