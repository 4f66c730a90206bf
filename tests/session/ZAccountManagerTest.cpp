/*
 * Plays logins, logouts and failures of the account manager against the scripted server.
 * LoginAccount says at once whether an attempt has begun, while its outcome comes through
 * OnLoginResult as frames run. The fixture gathers these outcomes in order, so a test can compare
 * the whole sequence and notice one too many.
 */
#include "session/SessionFixture.h"
#include "session/ZAccountManager.h"
#include "support/TestLog.h"

namespace {

using namespace ZClientV2;
using Code = ZAccountManager::ZAccountManagerResponseCode;

struct ZAccountManagerTest : SessionFixture {
    ZAccountManagerTest() {
        manager->OnLoginResult.Add(this,
                                   [this](bool result, Code code) { results.emplace_back(result, code); });
    }
    // Hides the fixture's Login, which asks the connector directly and waits for the token; this
    // one goes through the manager and returns without waiting.
    bool Login(SNSType type, const std::string& name) {
        return manager->LoginAccount(type, name, "", "RUD_BETA");
    }
    bool RunUntilResults(size_t count) {
        return RunUntil([&] { return results.size() >= count; });
    }

    ZAccountManager* manager = ZAccountManager::GetInstance();
    std::vector<std::pair<bool, Code>> results;
};

// The two refusals differ. Facebook is turned down without any result, whereas a second login
// during the first reports ServiceBusy and leaves the first to succeed.
TEST_F(ZAccountManagerTest, LogsInThroughWhoeverVouchesForThePlayer) {
    EXPECT_FALSE(Login(SNSType::Facebook, "Lan"));
    EXPECT_TRUE(results.empty());
    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    EXPECT_FALSE(Login(SNSType::Anonymous, "Mai"));
    EXPECT_EQ(manager->LastError, "Please Logout before Login again! WaitingForSNSLogin");
    ASSERT_TRUE(RunUntilResults(2));
    EXPECT_EQ(manager->LastError, "");
    EXPECT_TRUE(manager->IsLoggedIn());
    EXPECT_FALSE(manager->IsLoggedInSns());
    EXPECT_EQ(manager->GetCurrentCredential(), "anonymous:Lan");
    manager->LogOut();
    EXPECT_FALSE(manager->IsLoggedIn());
    EXPECT_TRUE(Login(SNSType::Anonymous, "Mai"));
    ASSERT_TRUE(RunUntilResults(3));
    EXPECT_EQ(results,
              (decltype(results){{false, Code::ServiceBusy}, {true, Code::Success}, {true, Code::Success}}));
}

// A logout before any frame has run keeps the request from being sent at all. Once the form has
// reached the server, the login ends without a result.
TEST_F(ZAccountManagerTest, LoggingOutEndsALoginThatIsUnderWay) {
    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    manager->LogOut();
    RunFrames(20);
    EXPECT_TRUE(server.Forms("/auth").empty());

    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    ASSERT_TRUE(RunUntil([&] { return !server.Forms("/auth").empty(); }));
    manager->LogOut();
    int changes = 0;
    // Joins after LogOut, so that it counts just the two state changes that follow it.
    connector->OnStateChange.Add(this, [&](ZServerConnector::ZServerConnectorState) { ++changes; });
    EXPECT_TRUE(RunUntil([&] { return changes == 2; }));
    EXPECT_FALSE(manager->IsLoggedIn());
    EXPECT_TRUE(results.empty());
}

TEST_F(ZAccountManagerTest, TheNextPlayerNeverGetsAnAbandonedLogin) {
    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    ASSERT_TRUE(RunUntil([&] { return !server.Forms("/auth").empty(); }));
    manager->LogOut();
    EXPECT_TRUE(Login(SNSType::Anonymous, "Mai"));
    ASSERT_TRUE(RunUntilResults(1));
    // Gives a late answer to Lan's login time to show up as a second result.
    RunFrames(20);
    EXPECT_EQ(results, (decltype(results){{true, Code::Success}}));
    EXPECT_EQ(manager->GetCurrentCredential(), "anonymous:Mai");
}

TEST_F(ZAccountManagerTest, TellsWhyALoginFailed) {
    ExpectError("No answer from");
    server.SetResult("/auth", R"({"err":5})");
    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    ASSERT_TRUE(RunUntilResults(1));
    // A refusal by the server is kept as its whole answer, while a failed connection gets a fixed
    // text. Both carry the same code.
    EXPECT_EQ(manager->LastError, R"({"err":5})");
    connector->SetServer("http", "127.0.0.1:1");
    EXPECT_TRUE(Login(SNSType::Anonymous, "Lan"));
    ASSERT_TRUE(RunUntilResults(2));
    EXPECT_EQ(manager->LastError, "No Internet Connection");
    // Parentheses make this two copies of one pair; braces would list the elements instead.
    EXPECT_EQ(results, (decltype(results)(2, {false, Code::ZServerLoginFailed})));
}

}  // namespace
