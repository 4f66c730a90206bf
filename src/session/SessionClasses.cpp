/*
 * Makes ZServerManager known as a scene component and ZGameManager as a manager of the hub.
 */
#include "session/SessionClasses.h"

#include "engine/scene/ComponentClass.h"
#include "session/ZGameManager.h"
#include "session/ZServerManager.h"

void RegisterSessionClasses() {
    engine::RegisterComponent<ZServerManager>("ZServerManager");
    RegisterHubManager<ZGameManager>();
}
