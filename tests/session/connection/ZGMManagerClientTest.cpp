/*
 * Checks the queue that sends requests to the game's services one at a time under the player's
 * token. A request waits its turn, goes out as frames run, and its callback notes the path and the
 * error code. A lost connection or an expired token is told through the queue's two events
 * instead. Logging out clears the queue: waiting requests are refused with 410, and the one under
 * way ends without a word.
 */
#include "engine/Frame.h"
#include "session/SessionFixture.h"
#include "session/connection/ZGMManagerClient.h"
#include "support/TestLog.h"

namespace {

using namespace ZClientV2;
using Code = ZGMManagerClient::GMErrorCode;
using Results = std::vector<std::string>;

struct ZGMManagerClientTest : SessionFixture {
    ZGMManagerClientTest() {
        queue->OnRequestError.Add(this, [this] { results.push_back("request error"); });
        queue->OnAccessTokenExpired.Add(this, [this] { results.push_back("token expired"); });
    }

    // Its completion notes "name code".
    std::shared_ptr<ZGMManagerClient::GMRequest> Add(const std::string& path, FormData payload = {}) {
        auto request = std::make_shared<ZGMManagerClient::GMRequest>();
        request->RequestPath = path;
        request->Payload = std::move(payload);
        request->Callback = {
            this, [this, path](const ZGMManagerClient::GMResponse& response) {
                results.push_back(path + " " + std::to_string(static_cast<int>(response.ErrorCode)));
            }};
        queue->AddRequest(request);
        return request;
    }
    bool RunUntilResults(size_t count) {
        return RunUntil([&] { return results.size() >= count; });
    }

    ZGMManagerClient* queue = ZGMManagerClient::GetInstance();
    Results results;
};

// The path "data" arrives as "/data", and the form holds the payload first, then token and
// service. The first callback checks that the second request has not been sent before the first is
// answered.
TEST_F(ZGMManagerClientTest, SendsOneRequestAtATimeToItsService) {
    Login("Lan");
    const auto first = Add("data", {{"method", "load"}});
    // The callback and the service below can still be changed after queueing, because nothing is
    // sent before a frame runs.
    first->Callback = {this, [this](const ZGMManagerClient::GMResponse& response) {
                           results.push_back(response.Response);
                           EXPECT_TRUE(server.Forms("/hub").empty());
                       }};
    Add("/hub")->OverrideService = "zrud_hub";
    ASSERT_TRUE(RunUntilResults(2));
    EXPECT_EQ(results, (Results{R"({"err":0,"data":"/data"})", "/hub 0"}));
    EXPECT_EQ(server.Forms("/data"), Results{"method=load&token=token of Lan&service=zrud_betagm"});
    EXPECT_EQ(server.Forms("/hub"), Results{"token=token of Lan&service=zrud_hub"});
}

// The queue refuses one request per step, so the second callback must not have come after the
// first frame.
TEST_F(ZGMManagerClientTest, RefusesRequestsWhileNobodyIsLoggedIn) {
    Add("/first");
    Add("/second");
    engine::Frame::Advance(engine::Frame::FixedSeconds());
    EXPECT_EQ(results, Results{"/first 410"});
    engine::Frame::Advance(engine::Frame::FixedSeconds());
    EXPECT_EQ(results, (Results{"/first 410", "/second 410"}));
}

// A failed connection and an invalid token each raise an event and leave the request's own
// callback silent. A 403 for another reason is an answer like any other and gives 0, and a body
// that cannot be read gives 410. None of these keeps "/good" from its turn.
TEST_F(ZGMManagerClientTest, TellsEverybodyWhenConnectionOrLoginIsLost) {
    ExpectError("No answer from");
    ExpectError("is no ticket");
    Login("Lan");
    server.Next("/lost", {.status = 500});
    server.SetResult("/expired", R"({"err":403,"reason":"Access Token Invalid"})");
    server.SetResult("/forbidden", R"({"err":403,"reason":"not yours"})");
    server.Next("/nonsense", {.body = "nonsense"});
    for (const char* path : {"/lost", "/expired", "/forbidden", "/nonsense", "/good"}) Add(path);
    ASSERT_TRUE(RunUntilResults(5));
    EXPECT_EQ(results,
              (Results{"request error", "token expired", "/forbidden 0", "/nonsense 410", "/good 0"}));
}

TEST_F(ZGMManagerClientTest, NothingOfOnePlayerReachesTheNext) {
    Login("Lan");
    server.SetWait("5000");
    // Watches the request without owning it, so it expires once the queue has let go.
    const std::weak_ptr<void> underWay = Add("/under-way");
    Add("/waiting");
    Add("/waiting-too");
    // The logged timeout shows that the first request is waiting for its answer, with the other
    // two still behind it.
    ASSERT_TRUE(RunUntil([&] { return ZCore::ZLog::GetLog().find("Timeout 5000") != std::string::npos; }));
    connector->Logout();
    server.SetWait("0");
    Login("Mai");
    Add("/mine");
    // Moves the clock well on, so that anything left of the abandoned wait would come due before
    // the results are compared.
    clock.Pass(10);
    ASSERT_TRUE(RunUntilResults(3));
    RunFrames(20);
    EXPECT_EQ(results, (Results{"/waiting 410", "/waiting-too 410", "/mine 0"}));
    EXPECT_TRUE(underWay.expired());
    // The refused request has not reached the server.
    EXPECT_TRUE(server.Forms("/waiting").empty());
    EXPECT_EQ(server.Forms("/mine"), Results{"token=token of Mai&service=zrud_betagm"});
}

// Mai's login succeeds while the answer to Lan's request is still held back, so she does not wait
// for it. When it arrives it is logged as of no use and no callback runs.
TEST_F(ZGMManagerClientTest, TheNextPlayerNeitherWaitsForLateAnswersNorGetsThem) {
    const auto isDropped = [this](const std::string& path) {
        return ZCore::ZLog::GetLog().find("No use for the answer from http://" + server.Address() + path) !=
               std::string::npos;
    };
    Login("Lan");
    server.Next("/late", {.body = R"({"id":"t1","rt":0})", .delaySeconds = 0.1});
    Add("/late");
    ASSERT_TRUE(RunUntil([&] { return server.Forms("/late").size() == 1; }));
    connector->Logout();
    Login("Mai");
    EXPECT_TRUE(RunUntil([&] { return isDropped("/late"); }));

    server.Next("/check_response", {.delaySeconds = 60});
    Add("/checked");
    ASSERT_TRUE(RunUntil([&] { return server.Forms("/check_response").size() == 3; }));
    connector->Logout();
    Login("Lan");
    // The check is still open although the next login is done. The drop comes after twenty more
    // seconds on the clock, while the server would hold its answer for sixty.
    EXPECT_FALSE(isDropped("/check_response"));
    clock.Pass(20);
    EXPECT_TRUE(RunUntil([&] { return isDropped("/check_response"); }));
    // Neither abandoned request has called back, and no event was raised.
    EXPECT_EQ(results, Results());
}

}  // namespace
