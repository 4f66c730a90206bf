/*
 * Lets a ZServerConnector log in and ask at a server that puts the result straight into its reply,
 * so no ticket has to be checked later. Once that server fails, the test follows the connector to
 * the end of its session.
 */
#include "engine/scene/SceneObject.h"
#include "session/SessionFixture.h"

namespace {

using namespace ZClientV2;
using State = ZServerConnector::ZServerConnectorState;

TEST_F(SessionFixture, ServersWithoutTicketsAnswerAtOnce) {
    std::atomic<bool> isDown = false;
    WebServer plain([&](const WebQuestion& question) {
        if (isDown) return WebAnswer{.status = 500};
        return WebAnswer{.body = question.path == "/auth" ? "0:token" : question.body};
    });
    connector = engine::SceneObject::Create("Direct")->Add<ZServerConnector>();
    connector->SetServer("http", plain.Url("").substr(7));
    const auto ask = [&] { EXPECT_TRUE(connector->Request("/ask", {{"a", "b"}}, Keep())); };
    const auto waitForAnswers = [&](size_t count) {
        ASSERT_TRUE(RunUntil([&] { return answers.size() >= count; }));
    };

    EXPECT_TRUE(connector->Login(SNSType::Email, "Lan", "secret", "", {}, {}, Keep()));
    waitForAnswers(1);
    EXPECT_EQ(connector->AccessToken(), "token");
    ask();
    waitForAnswers(2);
    EXPECT_EQ(answers[1].second, "a=b&token=token");

    isDown = true;
    for (size_t failed = 1; failed <= 6; ++failed) {
        // Looked at before asking: five failures in a row leave the session alive, the sixth ends
        // it.
        EXPECT_EQ(connector->GetState(), State::Connected);
        ask();
        waitForAnswers(2 + failed);
        EXPECT_EQ(answers.back().first, 408);
    }
    EXPECT_EQ(connector->GetState(), State::Disconnected);
    EXPECT_EQ(connector->AccessToken(), "");
}

}  // namespace
