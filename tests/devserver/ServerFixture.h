#pragma once

#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Files.h"
#include "support/servers/PlainClient.h"

// A server of its own, and a new player on it.
class ServerFixture : public testing::Test {
protected:
    void Change(const std::function<void(devserver::Player&)>& change) { world.Change(guest.id, change); }

    const std::unique_ptr<devserver::DevServer> server =
        devserver::DevServer::Start(engine::GameFolders().persistent / "server");
    devserver::World& world = server->GameWorld();
    Guest guest{server->Address()};
};
