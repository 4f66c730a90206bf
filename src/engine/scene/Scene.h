#pragma once

#include "engine/Event.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneObject;

// A scene that is being read. Done once it stands.
class SceneRequest {
public:
    bool Done() const { return mDone; }

private:
    friend class Scene;
    bool mDone = false;
};

// The tree of all objects.
class Scene {
public:
    // Finishes the present scene, its destroyed steps included, and builds the one of that name from
    // "Scenes/". Objects that survive scene loads stay. False, and an empty scene, when there is none.
    static bool Load(std::string_view name);
    // The same at the begin of a later frame, when the scene's content has been read.
    static std::shared_ptr<const SceneRequest> LoadAsync(std::string_view name);
    // Raised whenever a scene has been built.
    static Event<>& OnLoad();
    // The name of the scene that was loaded last.
    static const std::string& Name();

    // Objects without a parent.
    static std::span<SceneObject* const> Roots();
    // In the whole scene, hidden objects included; a path may follow: "Canvas/HUD".
    static SceneObject* Find(std::string_view path);
    static SceneObject* FindTagged(std::string_view tag);
    static std::vector<SceneObject*> FindAllTagged(std::string_view tag);

    // Calls an operation by its name on the first component of the object that offers it, with a text or
    // none. The log tells when nobody does.
    static void Call(SceneObject& object, std::string_view operation, std::string_view argument = "");
    // The same for the device's own code, from any thread: when the next frame begins, by the object's name.
    static void Send(std::string object, std::string operation, std::string argument = "");

    // Destroys everything at once, survivors too.
    static void Clear();

private:
    friend class Frame;
    static void DeliverMessages();
    static void FinishLoads();
};

}  // namespace engine
