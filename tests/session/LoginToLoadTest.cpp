/*
 * Starts a DevServer on a folder of its own, points a ZServerManager at it and goes the whole way
 * from a guest's login to his loaded profile. Starting the server again on the same folder shows
 * that guests are remembered on disk and not only in memory.
 */
#include "devserver/DevServer.h"
#include "engine/device/Files.h"
#include "engine/scene/SceneObject.h"
#include "session/ZServerManager.h"
#include "session/connection/ZGMManagerClient.h"
#include "session/connection/ZResponse.h"
#include "session/connection/ZServerConnector.h"
#include "support/GameTime.h"

#include <boost/json.hpp>

#include <cstdlib>

namespace {

using namespace ZClientV2;

// The game and its server, as ./play starts them.
class LoginToLoad : public testing::Test, public engine::Object {
protected:
    LoginToLoad() {
        StartServer();
        // Set only around the creation of the manager, so that later tests in the process do not
        // inherit the address.
        setenv("VORN_SERVER", server->Address().c_str(), 1);
        hub = engine::SceneObject::Create("Hub")->Add<ZServerManager>();
        unsetenv("VORN_SERVER");
        Connect();
    }

    void StartServer() { server = devserver::DevServer::Start(engine::GameFolders().persistent / "server"); }
    void Connect() {
        hub->ZServerStarting(ZServerManager::DEFAULT_ZSERVER_PROTOCOL,
                             ZServerManager::DEFAULT_ZSERVER_ADDRESS, std::nullopt);
    }

    // Logs a guest in, loads the profile, logs out again.
    engine::Json Profile(const std::string& guest) {
        auto request = std::make_shared<ZGMManagerClient::GMRequest>();
        request->RequestPath = "/data";
        request->Payload.Set("method", "load");
        std::string answer;
        request->Callback = {
            this, [&](const ZGMManagerClient::GMResponse& response) { answer = response.Response; }};
        // The profile is requested only from the login's callback, when there is a session. The
        // lambdas hold references to locals, which is why the function waits for the answer before
        // it returns.
        const auto load = [&](ZServerRequestTypeEnum, int, const std::string&) {
            ZGMManagerClient::GetInstance()->AddRequest(request);
        };
        ZServerConnector* connector = ZServerConnector::GetInstance();
        EXPECT_TRUE(connector->Login(SNSType::Anonymous, guest, "secret", ZServerManager::GAMENAME, {}, {},
                                     {this, load}));
        EXPECT_TRUE(AdvanceUntil([&] { return !answer.empty(); }));
        EXPECT_TRUE(connector->Logout());
        const std::shared_ptr<ZResponse> envelope = ZResponse::Parse(answer);
        // An answer that cannot be decoded becomes null, which the test's is_object check catches.
        if (!envelope || !envelope->DecodeDataAsDic()) return nullptr;
        return envelope->DecodeDataAsDic()->at("profile").at("m_Data");
    }

    std::unique_ptr<devserver::DevServer> server;
    ZServerManager* hub;
};

TEST_F(LoginToLoad, EveryGuestComesBackToTheSameProfile) {
    const engine::Json first = Profile("Lan");
    const engine::Json second = Profile("Mai");
    ASSERT_TRUE(first.is_object() && second.is_object());
    EXPECT_NE(first.at("_id"), second.at("_id"));
    // The old server has to be gone first: assigning the new one directly would start it while the
    // old one still held the same folder.
    server = nullptr;
    StartServer();
    ZServerManager::DEFAULT_ZSERVER_ADDRESS = server->Address().substr(7);
    Connect();
    EXPECT_EQ(Profile("Lan").at("_id"), first.at("_id"));
}

}  // namespace
