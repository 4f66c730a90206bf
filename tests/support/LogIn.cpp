/*
 * Brings the game to a loaded profile by calling the session classes directly: the server manager,
 * then the connector, then the account. Each stage waits for the one before, as SetAccount needs
 * the credential and token that the log-in yields. StayAway leaves and comes back later, while
 * AwaitNetwork measures its limit in real time.
 */
#include "support/LogIn.h"

#include "devserver/DevServer.h"
#include "engine/scene/SceneObject.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/connection/ZServerConnector.h"
#include "support/Player.h"

#include <chrono>
#include <thread>

using namespace ZClientV2;

void LogIn(Player& player, const std::string& name) {
    if (!ZServerManager::Instance()) {
        engine::SceneObject::Create("ServerManager")->Add<ZServerManager>()->OnBootComplete();
    }
    ZServerManager::Instance()->ZServerStarting(ZServerManager::DEFAULT_ZSERVER_PROTOCOL,
                                                ZServerManager::DEFAULT_ZSERVER_ADDRESS, ChatAddress(player));
    ZServerConnector* connector = ZServerConnector::GetInstance();
    connector->Logout();
    // Asks again until Login returns true. That isn't yet the log-in itself, for which the next
    // wait stands.
    player.WaitUntil([&] {
        return connector->Login(SNSType::Anonymous, name, "secret", ZServerManager::GAMENAME, {}, {},
                                nullptr);
    });
    player.WaitUntil(ZAccount::IsLoggedIn);

    struct : engine::Object {
        bool isLoaded = false;
    } profile;
    ZAccount::Instance()->SetAccount(SNSType::Anonymous, connector->UserCredential(),
                                     connector->AccessToken(),
                                     {&profile, [&](bool isLoaded) { profile.isLoaded = isLoaded; }});
    player.WaitUntil([&] { return profile.isLoaded; });
}

void StayAway(Player& player, double seconds) {
    ZServerManager::ReturnToStart();
    // The clock jumps between leaving and logging in, so that the time counts as absence.
    player.clock.Pass(seconds);
    player.Settle().LogIn();
}

void AwaitNetwork(Player& player, const std::function<bool()>& done) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!done()) {
        // This leaves only AwaitNetwork; the calling test goes on unless it checks for the
        // failure.
        ASSERT_LT(std::chrono::steady_clock::now(), end) << "What the test waits for does not come.";
        player.Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

std::string ChatAddress(const Player& player) {
    return engine::Replace(player.Server().Address(), "http:", "ws:") +
           "/socket.io/?EIO=3&transport=websocket";
}
