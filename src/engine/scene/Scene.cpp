/*
 * Builds, searches and addresses the one scene tree that SceneWorld holds, through static
 * functions over file-local state. A load destroys the old scene first, then resolves the template
 * below "Scenes/", builds it and raises OnLoad. LoadAsync and Send only put entries into queues,
 * which FinishLoads and DeliverMessages empty later. The message queue has a lock because Send may
 * be called from any thread; the other state has none.
 */
#include "engine/scene/Scene.h"

#include "engine/Log.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneWorld.h"
#include "engine/templates/Template.h"

#include <mutex>

namespace engine {

namespace {

std::string sceneName;

struct PendingScene {
    std::string name;
    std::shared_ptr<AssetRequest> content;
    std::shared_ptr<SceneRequest> request;
};
std::vector<PendingScene> pendingScenes;

struct Message {
    std::string object, operation, argument;
};
std::mutex messagesLock;
std::vector<Message> messages;

// Empties the queue in one go under the lock. Receivers then run without it, so they may call Send
// themselves; such messages wait for the next delivery.
std::vector<Message> TakeMessages() {
    const std::lock_guard lock(messagesLock);
    return std::exchange(messages, {});
}

// Depth first, a parent before its children. The first true ends the walk on every level. The
// spans show the live lists, so a visitor must not move or destroy objects.
template <class Visit>
bool VisitAll(std::span<SceneObject* const> objects, const Visit& visit) {
    for (SceneObject* object : objects) {
        if (visit(object) || VisitAll(object->Children(), visit)) return true;
    }
    return false;
}

std::string ScenePath(std::string_view name) { return "Scenes/" + std::string(name); }

}  // namespace

bool Scene::Load(std::string_view name) {
    const std::string wanted(name);  // the text may belong to an object of the old scene
    SceneWorld::Get().DestroyScene();
    sceneName = wanted;
    const auto* content = ResolveAsset<TemplateAsset>(ScenePath(wanted));
    if (!content) {
        LogError("there is no scene " + wanted);
        return false;
    }
    content->BuildScene();
    OnLoad().Raise();
    return true;
}

Event<>& Scene::OnLoad() {
    static Event<> loaded;
    return loaded;
}

std::shared_ptr<const SceneRequest> Scene::LoadAsync(std::string_view name) {
    auto request = std::make_shared<SceneRequest>();
    pendingScenes.push_back(
        {std::string(name), AssetStore::BuiltIn().LoadAsync(ScenePath(name), AssetKind::Template), request});
    return request;
}

void Scene::FinishLoads() {
    // Only the front is asked, so scenes are built in the order of asking: a second one that is
    // read earlier waits for the first.
    while (!pendingScenes.empty() && pendingScenes.front().content->Done()) {
        // Taken out before Load, whose OnLoad handlers may queue further scenes or clear the
        // queue.
        const PendingScene ready = std::move(pendingScenes.front());
        pendingScenes.erase(pendingScenes.begin());
        Load(ready.name);
        // Set even when Load has found no scene, so that whoever waits goes on.
        ready.request->mDone = true;
    }
}

const std::string& Scene::Name() { return sceneName; }

std::span<SceneObject* const> Scene::Roots() { return SceneWorld::Get().Roots(); }

SceneObject* Scene::Find(std::string_view path) {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    SceneObject* found = nullptr;
    // For "Canvas/HUD" each object named "Canvas" is tried in turn; one without a "HUD" gives
    // false, and the search goes on to the next.
    VisitAll(Roots(), [&](SceneObject* object) {
        if (object->Name() != name) return false;
        found = slash == path.npos ? object : object->FindPath(path.substr(slash + 1));
        return found != nullptr;
    });
    return found;
}

SceneObject* Scene::FindTagged(std::string_view tag) {
    const std::vector<SceneObject*> tagged = FindAllTagged(tag);
    return tagged.empty() ? nullptr : tagged.front();
}

std::vector<SceneObject*> Scene::FindAllTagged(std::string_view tag) {
    std::vector<SceneObject*> tagged;
    VisitAll(Roots(), [&](SceneObject* object) {
        if (object->Tag() == tag) tagged.push_back(object);
        // Never true, so that the walk reaches every object.
        return false;
    });
    return tagged;
}

void Scene::Call(SceneObject& object, std::string_view operation, std::string_view argument) {
    for (const auto& component : object.Components()) {
        const ComponentClass* described = FindComponentClass(*component);
        if (described && described->Call(*component, operation, argument)) return;
    }
    LogWarning(object.Name() + " has no operation " + std::string(operation));
}

void Scene::Send(std::string object, std::string operation, std::string argument) {
    const std::lock_guard lock(messagesLock);
    messages.push_back({std::move(object), std::move(operation), std::move(argument)});
}

void Scene::DeliverMessages() {
    for (const Message& message : TakeMessages()) {
        if (SceneObject* receiver = Find(message.object)) {
            Call(*receiver, message.operation, message.argument);
        } else {
            LogWarning("nobody is called " + message.object + " to get " + message.operation);
        }
    }
}

void Scene::Clear() {
    TakeMessages();
    pendingScenes.clear();
    sceneName.clear();
    SceneWorld::Get().DestroyEverything();
}

}  // namespace engine
