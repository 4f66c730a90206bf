/*
 * Keeps the factories of the hub's managers in one list, each at most once, in the order of first
 * registration.
 */
#include "session/HubManager.h"

namespace {

std::vector<HubManager::Factory>& ManagerFactories() {
    // Built on first use, so registering works however early it happens.
    static std::vector<HubManager::Factory> factories;
    return factories;
}

}  // namespace

const std::vector<HubManager::Factory>& HubManager::Registered() { return ManagerFactories(); }

void HubManager::Register(Factory factory) {
    std::vector<Factory>& factories = ManagerFactories();
    // Every test registers the game anew.
    if (std::ranges::find(factories, factory) == factories.end()) factories.push_back(factory);
}
