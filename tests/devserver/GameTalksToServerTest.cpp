/*
 * Starts a development server and lets the game's own client classes log in to it and load a
 * profile. The address must reach Common::Init before the connector is used, and the login must be
 * answered before the data is asked for. Answers come through callbacks that fill local variables,
 * while AdvanceUntil lets the game run until they are set.
 */
#include "devserver/DevServer.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "session/Common.h"
#include "session/ServerSetting.h"
#include "session/ZGMManagerClient.h"
#include "session/ZResponse.h"
#include "session/ZServerConnector.h"
#include "support/GameTime.h"

namespace {

using namespace ZClientV2;

// An engine::Object as well as a test, since the callbacks below are each made from this and a
// function.
struct GameTalksToServer : testing::Test, engine::Object {};

TEST_F(GameTalksToServer, AndGetsItsProfile) {
    const auto server = DevServer::Start(engine::GameFolders().persistent / "server");
    ASSERT_TRUE(server);
    const auto setting = ServerSetting::Parse(server->Address());
    ASSERT_TRUE(setting);
    Common::Init(setting->protocol, setting->Address(), "RUD_BETA", false);

    ZServerConnector* const connector = ZServerConnector::GetInstance();
    // Zero stands for no answer yet, which is what the wait below looks for.
    int code = 0;
    EXPECT_TRUE(connector->Login(
        SNSType::Anonymous, "1798269289296", "secret", "RUD_BETA", {}, {},
        {this, [&](ZServerRequestTypeEnum, int result, const std::string&) { code = result; }}));
    ASSERT_TRUE(AdvanceUntil([&] { return code != 0; }));
    EXPECT_EQ(code, 200);
    EXPECT_EQ(connector->GetState(), ZServerConnector::ZServerConnectorState::Connected);

    std::string answer;
    auto request = std::make_shared<ZGMManagerClient::GMRequest>();
    request->RequestPath = "/data";
    request->Payload = {{"method", "load"}};
    request->Callback = {this,
                         [&](const ZGMManagerClient::GMResponse& response) { answer = response.Response; }};
    ZGMManagerClient::GetInstance()->AddRequest(request);
    ASSERT_TRUE(AdvanceUntil([&] { return !answer.empty(); }));
    const auto envelope = ZResponse::Parse(answer);
    ASSERT_TRUE(envelope && envelope->IsSuccess());
    // The id is the server's own for the player, not the account name sent at login.
    EXPECT_EQ(engine::Text(envelope->Data->at("profile").at("m_Data").at("_id")), "u1");
}

}  // namespace
