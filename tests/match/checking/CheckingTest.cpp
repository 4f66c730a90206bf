/*
 * Drives a small HTTP server, and the replay checking service built on it, through real requests
 * to the loopback address. The fixture runs the service beside two web servers, one it may fetch
 * replays from and one it may not. A request names a replay address and gets a ticket number after
 * the dot of the answer; the checker then takes the replay, reports with CheckingComplete, and the
 * verdict is asked for by ticket. Update has to be called in between for the service to move on.
 */
#include "engine/Frame.h"
#include "engine/scene/ComponentClass.h"
#include "match/checking/CCheckingManager.h"
#include "match/checking/CMatchChecking.h"
#include "support/GameTime.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"
#include "support/servers/WebServer.h"

namespace {

// Gives the body alone, which is empty when nobody answers, as after Stop.
std::string Ask(const ZSimpleHTTPServer& server, const std::string& path, bool post = false) {
    const std::string url = engine::Format("http://127.0.0.1:{0}{1}", server.Port(), path);
    return PlainClient::Fetch({.url = url, .post = post})->Body();
}

TEST(SimpleHttpServer, RepeatsTheQuery) {
    ZSimpleHTTPServer server;
    ASSERT_TRUE(server.Initialize());
    std::vector<ZSimpleHTTPServer::Query> heard;
    server.OnHttpRequest.Add(&server, [&](const ZSimpleHTTPServer::Query& query) { heard.push_back(query); });
    EXPECT_THAT(Ask(server, "/?a=1&b=x+y%26"), testing::EndsWith("\na:1\nb:x y&\n"));
    EXPECT_EQ(Ask(server, "/", true), "Not Support");
    server.Update();
    // The refused POST leaves no trace: one query was heard, with its plus sign turned into a
    // space and %26 into an ampersand.
    EXPECT_EQ(heard, (std::vector<ZSimpleHTTPServer::Query>{{{"a", "1"}, {"b", "x y&"}}}));

    const std::string otherAddress = engine::Format("http://127.0.0.2:{0}/", server.Port());
    EXPECT_EQ(PlainClient::Fetch({.url = otherAddress})->Status(), 0) << "it listens at one address only";
    ZSimpleHTTPServer neighbour(server.Port(), "127.0.0.2");
    ASSERT_TRUE(neighbour.Initialize());
    EXPECT_EQ(PlainClient::Fetch({.url = otherAddress})->Status(), 200);
    ExpectError("cannot listen");
    // Port and address are both taken by the first server, unlike those of the neighbour, which
    // shares the port alone.
    EXPECT_FALSE(ZSimpleHTTPServer(server.Port()).Initialize());
    server.Stop();
    EXPECT_EQ(Ask(server, "/"), "");
}

class MatchChecking : public testing::Test {
protected:
    MatchChecking() { EXPECT_TRUE(service.Initialize()); }

    std::string Request(const std::string& address) {
        // The replay address is itself the value of a query, so its own special characters have to
        // be encoded.
        return Ask(service, "/GameCheck_Request/?ReplayFile=" + engine::UrlEncode(address));
    }
    std::string Remind(int ticket) {
        return Ask(service, "/GameCheck_Remind/?Ticket=" + engine::ToText(ticket));
    }
    // As a checker does it.
    std::string AwaitReplay() {
        // NextReplay is asked here and once more below, which works because it goes on giving the
        // same replay until CheckingComplete is called.
        EXPECT_TRUE(AdvanceUntil([&] {
            service.Update();
            return service.NextReplay().has_value();
        }));
        return service.NextReplay().value_or("");
    }
    void PassLifetime() {
        clock.Pass(CMatchChecking::TicketLifetime + 1);
        service.Update();
    }

    HandClock clock;
    WebServer stranger{[](const WebQuestion&) { return WebAnswer{"secret"}; }};
    WebServer files{[this](const WebQuestion& question) -> WebAnswer {
        if (question.path == "/moved") return {.status = 302, .headers = {{"Location", stranger.Url("/")}}};
        if (question.path == "/empty") return {};
        return {"replay " + question.path};
    }};
    // Has to be declared after the two web servers: members are built in order, and the address of
    // the allowed one is needed here. The scheme is cut off, since hosts are listed without it.
    CMatchChecking service{0, {files.Url("").substr(std::strlen("http://"))}};
};

TEST_F(MatchChecking, GivesEachVerdictOnce) {
    EXPECT_EQ(Request(files.Url("/a")), "201.0");
    EXPECT_EQ(Request(files.Url("/b")), "201.1");
    EXPECT_EQ(Request(files.Url("/c")), "201.2");
    // Tickets 0 to 2 are all taken, so a fourth request gets none.
    EXPECT_EQ(Request(files.Url("/d")), "2.");
    EXPECT_EQ(AwaitReplay(), "replay /a");
    EXPECT_EQ(Remind(0), "210.");
    service.CheckingComplete(true);
    EXPECT_EQ(AwaitReplay(), "replay /b");
    service.CheckingComplete(false);
    EXPECT_EQ(Remind(1), "212.");
    EXPECT_EQ(Remind(0), "211.");
    EXPECT_EQ(Remind(0), "202.");
    // Ticket 0 became free when its verdict was collected, and is handed out again.
    EXPECT_EQ(Request(files.Url("/d")), "201.0");
}

TEST_F(MatchChecking, AnEmptyReplayHoldsNobodyUp) {
    EXPECT_EQ(Request(files.Url("/empty")), "201.0");
    EXPECT_EQ(Request(files.Url("/b")), "201.1");
    // An empty replay still takes its turn at the checker and needs a verdict before the next one
    // comes. AwaitReplay would also give an empty text after waiting in vain, but then its own
    // expectation fails.
    EXPECT_EQ(AwaitReplay(), "");
    service.CheckingComplete(false);
    EXPECT_EQ(AwaitReplay(), "replay /b");
}

TEST_F(MatchChecking, RefusesFaultyQuestions) {
    // Paths count with their closing slash, and exactly one parameter is accepted. Tickets 7 and
    // -1 lie outside 0 to 2, while 1 lies within but was not handed out, hence the different
    // answer.
    const std::pair<const char*, const char*> cases[] = {
        {"/Other/?Ticket=0", "102."},
        {"/GameCheck_Remind?Ticket=0", "102."},
        {"/GameCheck_Request/", "103."},
        {"/GameCheck_Request/?ReplayFile=a&b=c", "103."},
        {"/GameCheck_Request/?Ticket=0", "104."},
        {"/GameCheck_Remind/?Ticket=one", "105."},
        {"/GameCheck_Remind/?Ticket=7", "202."},
        {"/GameCheck_Remind/?Ticket=-1", "202."},
        {"/GameCheck_Remind/?Ticket=1", "0."},
    };
    for (const auto& [path, answer] : cases) EXPECT_EQ(Ask(service, path), answer) << path;
    EXPECT_EQ(Ask(service, "/GameCheck_Remind/?Ticket=0", true), "101.");
}

TEST_F(MatchChecking, FetchesOnlyFromItsHosts) {
    EXPECT_EQ(Request(stranger.Url("/")), "105.");
    // What stands before the @ in an address is user information, so the host here is example.net,
    // although the text begins with the allowed one.
    EXPECT_EQ(Request(files.Url("@example.net/")), "105.");
    EXPECT_EQ(Request("file:///etc/hostname"), "105.");
    // The address itself is on an allowed host and gets a ticket; it is the redirect to the
    // stranger that must not be followed.
    EXPECT_EQ(Request(files.Url("/moved")), "201.0");
    EXPECT_NE(AwaitReplay(), "secret");
    EXPECT_TRUE(stranger.Questions().empty());
}

TEST_F(MatchChecking, FreesTicketsThatNobodyCollects) {
    for (const char* path : {"/a", "/b", "/c"}) Request(files.Url(path));
    EXPECT_EQ(AwaitReplay(), "replay /a");
    // Waits for the other two downloads to end, so that the lifetime runs out on replays that have
    // already been fetched.
    EXPECT_TRUE(AdvanceUntil([&] { return files.Questions().size() == 3 && !engine::IsHttpUnderWay(); }));
    PassLifetime();
    EXPECT_EQ(Remind(0), "210.") << "the checker still has it";
    service.CheckingComplete(true);
    PassLifetime();
    for (const int ticket : {0, 1, 2}) EXPECT_EQ(Remind(ticket), "202.");

    EXPECT_EQ(Request(files.Url("/d")), "201.0");
    EXPECT_EQ(AwaitReplay(), "replay /d");
    service.CheckingComplete(false);
    // The earlier verdict on ticket 0 was true and would read 211, so 212 shows that nothing of it
    // was left behind.
    EXPECT_EQ(Remind(0), "212.");
}

TEST(CheckingManager, RunsOnlyWhereItIsGivenHosts) {
    const engine::Ref<engine::SceneObject> inTheGame = engine::SceneObject::Create("Checking");
    inTheGame->Add<CCheckingManager>();
    // Without hosts the component takes its whole object away as soon as it is added.
    EXPECT_FALSE(inTheGame || CCheckingManager::Instance());

    engine::ComponentClass fields;
    engine::ClassTable<CCheckingManager> table(fields);
    CCheckingManager::Describe(table);
    engine::SceneObject& object = *engine::SceneObject::Create("Checking");
    auto manager = std::make_unique<CCheckingManager>();
    // The fields have to be set before the manager is attached, or it would find no hosts and
    // remove itself.
    EXPECT_TRUE(fields.SetField(*manager, "Port", 0, object));
    EXPECT_TRUE(fields.SetField(*manager, "ReplayHosts", engine::JsonArray{"files.example.net"}, object));
    object.Attach(std::move(manager));
    engine::Frame::Advance(0.05f);
    EXPECT_EQ(Ask(*CCheckingManager::Instance()->Service(), "/GameCheck_Remind/?Ticket=3"), "202.");
}

}  // namespace
