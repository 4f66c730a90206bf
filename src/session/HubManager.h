#pragma once

#include "engine/Object.h"

#include <memory>
#include <string>
#include <vector>

// One of the online managers that the hub creates with itself, owns and drives: chat, mail, the store. They
// override what they need, and take their turns in the order in which they were registered.
class HubManager : public engine::Object {
public:
    virtual ~HubManager() = default;

    // The content packages that ship with the game are in use.
    virtual void OnBootComplete() {}
    // The game has a server now; `pushURL` is where its chat is.
    virtual void OnServerStarting(const std::string& /*pushURL*/) {}
    // Somebody has logged in, and the profile is about to be loaded.
    virtual void OnAccountChanged() {}
    virtual void Update(float /*seconds*/) {}
    virtual void OnApplicationPause() {}
    virtual void OnApplicationResume() {}

    using Factory = std::unique_ptr<HubManager> (*)();
    static const std::vector<Factory>& Registered();
    static void Register(Factory factory);
};

// Every room has one function that registers its own, and the list in src/app calls them.
template <class T>
void RegisterHubManager() {
    HubManager::Register([]() -> std::unique_ptr<HubManager> { return std::make_unique<T>(); });
}
