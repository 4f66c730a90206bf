/*
 * Drives a ZServerConnector against the fixture's web server and a clock that the tests move by
 * hand. A request is answered with a ticket and a waiting time; when that has passed, the
 * connector posts the ticket to /check_response and hands the result to the completion. SetResult,
 * SetWait and Next script the server, so they must come before the request they are meant for.
 * Frames run until the log or the collected answers show that a step is done, and only then does
 * the clock move on. Tickets are numbered from t1, which the log-in takes.
 */
#include "session/SessionFixture.h"
#include "session/connection/ZServerConnector.h"
#include "support/TestLog.h"

namespace {

using namespace ZClientV2;
using State = ZServerConnector::ZServerConnectorState;
using Answers = std::vector<std::pair<int, std::string>>;

struct ZServerConnectorTest : SessionFixture {
    std::vector<std::string> Checks() const { return server.Forms("/check_response"); }
    // Finds the given occurrence by searching on from one character behind the last hit: with
    // times = 2 a single entry is not enough. It is a plain search for text, so "Timeout 100" is
    // found in "Timeout 1000" too.
    static bool Logged(std::string_view text, int times = 1) {
        const std::string& log = ZCore::ZLog::GetLog();
        size_t at = log.find(text);
        while (--times > 0 && at != log.npos) at = log.find(text, at + 1);
        return at != log.npos;
    }
};

TEST_F(ZServerConnectorTest, LogsInAndStampsRequests) {
    ExpectError("No answer from");
    EXPECT_FALSE(connector->Request("/profile", {}, Keep()));
    std::vector<State> states;
    // Starts at 1, so the 0 expected below can only come from the listener, which therefore hears
    // of the new state before the log-in's own completion runs.
    size_t answersThen = 1;
    connector->OnStateChange.Add(this, [&](State state) {
        states.push_back(state);
        answersThen = answers.size();
    });
    Login("Lan");
    EXPECT_EQ(states, std::vector{State::Connected});
    EXPECT_EQ(answersThen, 0u);
    EXPECT_EQ(connector->UserCredential(), "anonymous:Lan");
    EXPECT_EQ(server.Forms("/auth"),
              std::vector<std::string>{
                  "service=zauth&method=login&type=anonymous&userName=Lan&pass=secret&gameName=RUD_BETA"});
    EXPECT_EQ(Checks(), std::vector<std::string>{"ids=t1"});
    // While connected, a further log-in is turned down at once and its completion adds no answer
    // to the two awaited below.
    EXPECT_FALSE(connector->Login(SNSType::Anonymous, "Mai", "", "", {}, {}, Keep()));

    // A token given by the caller is overwritten where it stands: the form below still has it in
    // front of "method", but with the session's value.
    EXPECT_TRUE(connector->Request("/profile", {{"token", "stolen"}, {"method", "load"}}, Keep()));
    EXPECT_TRUE(connector->Request(ZServerRequestTypeEnum::ZServiceFriends, {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return answers.size() == 2; }));
    // A kind of request without a path has no address to go to.
    EXPECT_EQ(answers, (Answers{{408, ""}, {200, R"({"err":0,"data":"/profile"})"}}));
    EXPECT_EQ(server.Forms("/profile"), std::vector<std::string>{"token=token of Lan&method=load"});

    EXPECT_TRUE(connector->Logout());
    // There is nothing left to end the second time, hence false. A log-out leads back to
    // Initialled, not to Disconnected.
    EXPECT_FALSE(connector->Logout());
    EXPECT_EQ(connector->AccessToken() + connector->UserCredential(), "");
    EXPECT_EQ(connector->GetState(), State::Initialled);
}

TEST_F(ZServerConnectorTest, KeepsOverlappingLoginsApart) {
    server.SetResult("/auth", R"({"err":0,"data":"t"})");
    EXPECT_TRUE(connector->Login(SNSType::Anonymous, "Lan", "", "", {}, {}, Keep()));
    EXPECT_TRUE(connector->Login(SNSType::Google, "Mai", "", "", {}, {}, Keep()));
    std::vector<std::string> credentials;
    connector->OnStateChange.Add(this, [&](State) { credentials.push_back(connector->UserCredential()); });
    ASSERT_TRUE(RunUntil([&] { return answers.size() == 2; }));
    // Both log-ins get the same token, so only the credential tells them apart. Google has no name
    // of its own here, which leaves nothing before the colon.
    EXPECT_EQ(credentials, (std::vector<std::string>{"anonymous:Lan", ":Mai"}));

    // An older one that succeeds later changes nothing.
    connector->Logout();
    answers.clear();
    credentials.clear();
    server.SetWait("100");
    // The two log-ins above used up t1 and t2. Here t3 (Lan) is still pending with 202 while t4
    // (Mai) is done, so the later log-in succeeds first.
    server.Next(
        "/check_response",
        {.body = R"([{"s":202,"t":"t3","r":""},{"s":200,"t":"t4","r":"{\"err\":0,\"data\":\"t\"}"}])"});
    EXPECT_TRUE(connector->Login(SNSType::Anonymous, "Lan", "", "", {}, {}, Keep()));
    EXPECT_TRUE(connector->Login(SNSType::Anonymous, "Mai", "", "", {}, {}, Keep()));
    // Both tickets must be known before the clock moves, or the first check would not ask for the
    // two that the scripted answer speaks of.
    ASSERT_TRUE(RunUntil([&] { return Logged("Timeout 100", 2); }));
    clock.Pass(1);
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    clock.Pass(1);
    // Nothing is expected to happen, so there is no condition to wait for; a fixed number of
    // frames gives Lan's late success its chance to do harm.
    RunFrames(20);
    EXPECT_EQ(credentials, std::vector<std::string>{"anonymous:Mai"});
    EXPECT_EQ(answers.size(), 1u);
}

TEST_F(ZServerConnectorTest, IsDisconnectedByARefusedLogin) {
    // An error, a missing token and a null token all count as refusals. The exchange itself
    // worked, so the completion still gets 200 and the server's text, and a new log-in may follow
    // at once.
    for (const char* refusal :
         {R"({"err":1,"reason":"wrong password"})", R"({"err":0})", R"({"err":0,"data":null})"}) {
        server.SetResult("/auth", refusal);
        answers.clear();
        EXPECT_TRUE(connector->Login(SNSType::Email, "Lan", "", "", {}, {}, Keep()));
        ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
        EXPECT_EQ(answers, (Answers{{200, refusal}}));
        EXPECT_EQ(connector->GetState(), State::Disconnected);
    }
    Login("Lan");
}

TEST_F(ZServerConnectorTest, ChecksTicketsWhenTheyAreDue) {
    Login("Lan");
    server.SetWait("800");
    EXPECT_TRUE(connector->Request("/first", {}, Keep()));
    // The first request must have reached the server before the wait is changed, or it could be
    // given the second one's.
    ASSERT_TRUE(RunUntil([&] { return server.Forms("/first").size() == 1; }));
    server.SetWait("\"100\"");
    EXPECT_TRUE(connector->Request("/second", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return Logged("Timeout 100"); }));
    // Waits are in milliseconds, and a quoted number is read like a plain one. After 0.3 s t3 is
    // due (100) but t2 is not (800), and no check goes out; after 0.8 s a single check asks for
    // both.
    clock.Pass(0.3);
    RunFrames(3);
    EXPECT_EQ(Checks().size(), 1u);
    clock.Pass(0.5);
    ASSERT_TRUE(RunUntil([&] { return answers.size() == 2; }));
    EXPECT_EQ(Checks().back(), "ids=t2,t3");
}

TEST_F(ZServerConnectorTest, GivesATicketUpAfterSixVainChecks) {
    Login("Lan");
    server.SetWait("1000");
    for (int i = 0; i < 6; ++i) server.Next("/check_response", {.body = R"([{"s":202,"t":"t2","r":""}])"});
    EXPECT_TRUE(connector->Request("/slow", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return Logged("Timeout 1000"); }));
    // The wait doubles after each vain check. In the round of 4 seconds, 3.5 bring no check and
    // the last 0.5 brings it; the sixth check, 63 seconds after the start, is the last, and the
    // request ends with 408.
    for (const double wait : {1.0, 2.0, 4.0, 8.0, 16.0, 32.0}) {
        const size_t before = Checks().size();
        clock.Pass(wait - 0.5);
        RunFrames(3);
        EXPECT_EQ(Checks().size(), before) << wait;
        EXPECT_TRUE(answers.empty());
        clock.Pass(0.5);
        // An entry left from the round before would end the wait below at once.
        ZCore::ZLog::ClearLog();
        ASSERT_TRUE(RunUntil([&] { return Logged("Res "); }));
    }
    EXPECT_EQ(answers, (Answers{{408, ""}}));
}

TEST_F(ZServerConnectorTest, WaitsTenSecondsAtMostForATicket) {
    Login("Lan");
    // Over 23 days in milliseconds; the check is made after ten seconds all the same.
    server.SetWait("2000000000");
    EXPECT_TRUE(connector->Request("/patience", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return Logged("Timeout "); }));
    clock.Pass(10);
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
}

TEST_F(ZServerConnectorTest, SurvivesEveryKindOfBadServerAndTellsThemApart) {
    ExpectError("No answer from");
    ExpectError("is no ticket");
    // Each fault is served once, then the clock moves by secondsPass. Without a usable reply the
    // code is 408; a complete reply that is no ticket gives 500. Twelve seconds are only logged as
    // slow and twenty-one are a time-out, so the limit lies between them.
    const struct {
        const char* fault;
        WebAnswer answer;
        double secondsPass;
        int code;
        const char* logged;
    } cases[] = {
        {"never answers", {.delaySeconds = 60}, 21, 408, ": Time out"},
        {"answers slowly",
         {.body = R"({"id":"t2","rt":0})", .delaySeconds = 0.2},
         12,
         200,
         "Slow answer from "},
        {"error status", {.body = R"({"id":"t2","rt":0})", .status = 500}, 0, 408, "the server answered 500"},
        {"half an answer", {.body = R"({"id":"t2","rt":0})", .cutAfter = 5}, 0, 408, " bytes "},
        {"endless", {.body = std::string(1 << 20, ' '), .endless = true}, 0, 408, "the answer is too large"},
        {"not JSON", {.body = "<html>Welcome</html>"}, 0, 500, "is no ticket"},
        {"another JSON", {.body = R"({"id":"t2"})"}, 0, 500, "is no ticket"},
    };
    Login("Lan");
    for (const auto& [fault, answer, secondsPass, code, logged] : cases) {
        answers.clear();
        ZCore::ZLog::ClearLog();
        // The forms of earlier cases stay in the list, so the arrival of this one shows only as
        // growth.
        const size_t before = server.Forms("/bad").size();
        server.Next("/bad", answer);
        EXPECT_TRUE(connector->Request("/bad", {}, Keep()));
        ASSERT_TRUE(RunUntil([&] { return server.Forms("/bad").size() > before; })) << fault;
        clock.Pass(secondsPass);
        ASSERT_TRUE(RunUntil([&] { return !answers.empty(); })) << fault;
        EXPECT_EQ(answers[0].first, code) << fault;
        EXPECT_TRUE(Logged(logged)) << fault << '\n' << ZCore::ZLog::GetLog();
    }

    answers.clear();
    connector->SetServer("http", "127.0.0.1:1");
    EXPECT_TRUE(connector->Request("/bad", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(answers, (Answers{{408, ""}}));
    EXPECT_TRUE(Logged("connect to 127.0.0.1 port 1")) << ZCore::ZLog::GetLog();
}

TEST_F(ZServerConnectorTest, AsksAgainForAnAnswerThatWasCutOffOrSpoilt) {
    ExpectError("No answer from");
    ExpectError("Wrong Format");
    Login("Lan");
    // Six spoilt answers, one for each check a ticket is granted: cut off, broken JSON, a status
    // that is no number, a foreign ticket, an empty list and an error status. Each uses up a check
    // without ending the request, so the sixth leads to 408.
    for (WebAnswer spoilt : std::vector<WebAnswer>{{.body = R"([{"s":200,"t":"t2","r":"x"}])", .cutAfter = 9},
                                                   {.body = R"([{"s":200,"t":"t)"},
                                                   {.body = R"([{"s":"soon","t":"t2","r":""}])"},
                                                   {.body = R"([{"s":200,"t":"t99","r":"not yours"}])"},
                                                   {.body = "[]"},
                                                   {.status = 503}}) {
        server.Next("/check_response", spoilt);
    }
    EXPECT_TRUE(connector->Request("/profile", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(answers, (Answers{{408, ""}}));
    EXPECT_TRUE(Logged("Could Not Find Ticket t99"));

    answers.clear();
    // With a single spoilt answer the next check brings the true result, and nothing of the "x"
    // gets through.
    server.Next("/check_response", {.body = R"([{"s":200,"t":"t3","r":"x"}])", .cutAfter = 9});
    EXPECT_TRUE(connector->Request("/profile", {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(answers, (Answers{{200, R"({"err":0,"data":"/profile"})"}}));
}

TEST_F(ZServerConnectorTest, GoesOnAfterACompletionThatFails) {
    ExpectError("completion failed");
    Login("Lan");
    // What a completion throws must stop at the connector, or the second request would never be
    // answered.
    const auto fail = [](ZServerRequestTypeEnum, int, const std::string&) { throw std::runtime_error("no"); };
    EXPECT_TRUE(connector->Request("/first", {}, {this, fail}));
    EXPECT_TRUE(connector->Request("/second", {}, Keep()));
    EXPECT_TRUE(RunUntil([&] { return !answers.empty(); }));
}

TEST_F(ZServerConnectorTest, KeepsSecretsOutOfTheLog) {
    ExpectError("Wrong Format");
    // The quotes are escaped because this text is placed inside the string "r" of the answers
    // below.
    const std::string hidden = R"({\"err\":0,\"data\":\"hidden\"})";
    server.Next("/check_response", {.body = R"([{"s":200,"t":"t9","r":")" + hidden + "\"}]"});
    // The good entry for t1 is used although the one behind it is malformed. Before it comes a
    // result for t9, a ticket nobody holds. Neither complaint may quote the results, which carry
    // the token.
    server.Next("/check_response", {.body = R"([{"s":200,"t":"t1","r":")" + hidden + R"("},{"s":1}])"});
    EXPECT_TRUE(connector->Login(SNSType::Email, "Lan", "secret", "", {}, {}, Keep()));
    ASSERT_TRUE(RunUntil([&] { return !answers.empty(); }));
    EXPECT_EQ(connector->AccessToken(), "hidden");
    EXPECT_TRUE(Logged("Wrong Format"));
    EXPECT_FALSE(Logged("hidden"));
    EXPECT_FALSE(Logged("secret"));
}

}  // namespace
