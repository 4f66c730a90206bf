/*
 * The server is tested from outside, as the game meets it. Most tests start it inside this process
 * and talk to it through PlainClient; rubbish is sent over a bare socket, since a proper client
 * could not produce it. The last tests run it as a program of its own, because they kill it, and
 * learn its address from the first line it prints. All servers use the same folder, so whatever
 * one of them stored is there for the next.
 */
#include "devserver/DevServer.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Text.h"
#include "engine/device/Files.h"
#include "support/Program.h"
#include "support/TestLog.h"
#include "support/servers/PlainClient.h"

#include <arpa/inet.h>
#include <boost/json.hpp>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <future>

namespace {

using namespace engine;
using devserver::DevServer;

// The database players.sqlite lies here too, which lets a test damage it before a start.
std::filesystem::path Folder() { return GameFolders().persistent / "server"; }

// Sends some bytes as they are. Empty when `listens` is false, or when the server only hangs up.
std::string SendRaw(const std::string& address, std::string_view bytes, bool listens = true) {
    const int client = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in server{};
    server.sin_family = AF_INET;
    server.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // Only the port is taken, from behind the last colon; the connection goes to this machine
    // whatever host the address names. The address must end in a port, as the parsed number is
    // used without a check.
    server.sin_port = htons(*ParseNumber<uint16_t>(address.substr(address.rfind(':') + 1)));
    EXPECT_EQ(connect(client, reinterpret_cast<sockaddr*>(&server), sizeof server), 0);
    // Without MSG_NOSIGNAL a server that has hung up already would end the whole test program with
    // SIGPIPE.
    send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    char answer[4096];
    // One read is enough for the status line, which is all the callers look at; a longer answer is
    // cut off. A failed read gives -1, which becomes an empty text below.
    const ssize_t size = listens ? recv(client, answer, sizeof answer, 0) : 0;
    close(client);
    return {answer, static_cast<size_t>(std::max<ssize_t>(size, 0))};
}

TEST(DevServer, TellsWhereTheGameFindsEverything) {
    const auto server = DevServer::Start(Folder());
    ASSERT_TRUE(server);
    const Json directory = PlainClient(server->Address()).Post("/directory", {{"ver", "2.0.2.1_android"}});
    EXPECT_EQ(directory.at("ServerList").at(0).at("logicname"), "RUD_BETA");
    EXPECT_EQ(PlainClient::Fetch({.url = Text(directory.at("DLC")) + "/Android/info.txt"})->Body(),
              R"({"dlc":[]})");
}

TEST(DevServer, EveryGuestHasAProfile) {
    const auto server = DevServer::Start(Folder());
    ASSERT_TRUE(server);
    const PlainClient client(server->Address());
    const Json first = client.Profile("1798269289296", "one");
    // A name made of SQL must be stored as plain text. If it were run, the player table would be
    // gone and the repeated log-in below would not find the first profile.
    const Json second = client.Profile("'; drop table player; --", "two");
    EXPECT_NE(first.at("_id"), second.at("_id"));
    EXPECT_NE(first.at("Name"), second.at("Name"));
    EXPECT_EQ(first.at("Tutorial"), 1);
    EXPECT_EQ(first.at("Campaign").at("ListNode").at("20001"), 0);
    EXPECT_EQ(client.Profile("1798269289296", "one").at("_id"), first.at("_id"));

    // A known name with another password is refused and gets no second profile under that name.
    const JsonObject refused = client.LogIn("1798269289296", "two");
    EXPECT_EQ(refused.at("err"), 401);
    EXPECT_FALSE(refused.contains("data"));
    EXPECT_EQ(client.LogIn("", "two").at("err"), 400);
    EXPECT_EQ(client.LogIn("Alder Wick", "two", "rival").at("err"), 400);
}

TEST(DevServer, ANewGuestWhoKnocksTwiceGetsOneProfile) {
    const auto server = DevServer::Start(Folder());
    ASSERT_TRUE(server);
    const PlainClient client(server->Address());
    client.Post("/directory", {});
    std::vector<std::future<Json>> profiles;
    for (int i = 0; i < 4; ++i) {
        // With std::launch::async each log-in has a thread of its own and they can overlap. Left
        // to the default, they might run one after the other inside get() and prove nothing.
        profiles.push_back(std::async(std::launch::async, [&] { return client.Profile("new", "secret"); }));
    }
    const Json first = profiles[0].get();
    for (size_t i = 1; i < profiles.size(); ++i) EXPECT_EQ(profiles[i].get().at("_id"), first.at("_id"));
}

// Time that a test turns by hand; the server reads it on its own thread.
class SharedClock : public Clock {
public:
    double Seconds() const override { return 0; }
    int64_t Utc() const override { return now; }

    // A fixed start, 20,000 whole days after the Unix epoch and counted in ticks, so the test does
    // not depend on the real time.
    std::atomic<int64_t> now = UnixEpoch + 20'000 * 24 * 3600 * TicksPerSecond;
};

TEST(DevServer, TokensEndAfterADay) {
    SharedClock clock;
    SetClock(&clock);
    {
        // The inner block ends the server before the clock is put back and destroyed, as the
        // server's thread may read it until then.
        const auto server = DevServer::Start(Folder());
        ASSERT_TRUE(server);
        const PlainClient client(server->Address());
        const std::string token = Text(client.LogIn("ann", "secret").at("data"));
        clock.now += 23 * 3600 * TicksPerSecond;
        EXPECT_EQ(client.Load(token).at("err"), 0);
        // 23 + 2 = 25 hours since the log-in. The successful load at 23 hours did not prolong the
        // token.
        clock.now += 2 * 3600 * TicksPerSecond;
        const JsonObject ended = {{"err", 403}, {"reason", "Access Token Invalid"}};
        EXPECT_EQ(client.Load(token), ended);
        // A token that never existed is answered exactly like one that has ended.
        EXPECT_EQ(client.Load("made up"), ended);
    }
    SetClock(nullptr);
}

TEST(DevServer, RefusesRubbishAndGoesOn) {
    const auto server = DevServer::Start(Folder());
    ASSERT_TRUE(server);
    const std::string& address = server->Address();
    // Gives the body its true length, so that a refusal is for what the body says and not for its
    // size.
    const auto post = [](const std::string& path, const std::string& body) {
        return "POST " + path + " HTTP/1.1\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
               body;
    };
    // The form cases are an escape cut short, one that is not hexadecimal, a byte that is not
    // UTF-8, a zero byte and a field given twice. The others are about size, a path that climbs
    // out of the content folder and a method that is not served.
    const std::pair<std::string, int> cases[] = {
        {"rubbish\r\n\r\n", 400},
        {post("/auth", "userName"), 400},
        {post("/auth", "userName=%F"), 400},
        {post("/auth", "userName=%-1"), 400},
        {post("/auth", "userName=%FF"), 400},
        {post("/auth", "userName=a%00b"), 400},
        {post("/auth", "pass=a&pass=b"), 400},
        {post("/check_response", "ids=" + std::string(1000, ',')), 400},
        {"POST /auth HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n", 400},
        {"GET /" + std::string(20000, 'a') + " HTTP/1.1\r\n\r\n", 400},
        {"GET /content/Android/../../players.sqlite HTTP/1.1\r\n\r\n", 404},
        {"POST /auth HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n1;" + std::string(65500, 'x') +
             std::string(100, 'x'),
         400},
        {"DELETE / HTTP/1.1\r\n\r\n", 405},
    };
    for (const auto& [bytes, status] : cases) {
        // The server has to answer, not just hang up: an empty text does not start with the status
        // line and fails.
        EXPECT_TRUE(SendRaw(address, bytes).starts_with("HTTP/1.1 " + std::to_string(status)))
            << bytes.substr(0, 100);
    }
    // A crowd that leaves in the middle of its questions.
    for (int i = 0; i < 1000; ++i) SendRaw(address, "POST /auth HTTP/1.1\r\nContent-Le", false);

    // An ordinary client must still be served after all the broken requests. Here the refusal
    // comes as a number in the JSON body.
    const PlainClient client(address);
    EXPECT_EQ(client.Ask("/match", {{"service", "zauth"}, {"method", "login"}}).at("err"), 404);
    EXPECT_EQ(client.Post("/check_response", {{"ids", "unknown"}}).at(0).at("s"), 404);
}

TEST(DevServer, NamesTheFileThatIsDamaged) {
    // Has to come before the start that causes the error.
    ExpectError("players.sqlite: file is not a database");
    WriteFile(Folder() / "players.sqlite", std::string(4096, 'x'));
    EXPECT_FALSE(DevServer::Start(Folder()));
}

TEST(DevServer, KeepsItsFolderToItselfForAsLongAsItLives) {
    const std::vector<std::string> options{"--data", Folder(), "--parent", std::to_string(getpid())};
    Program first("vorn_devserver", options, STDOUT_FILENO);
    // Waits until the first server has reported, so it already holds the folder. Otherwise the
    // second might get there first.
    first.ReadLine();
    EXPECT_EQ(Program("vorn_devserver", options, STDERR_FILENO).ReadLine(), "Vorn is already running.");
    // A killed process cannot tidy up, so the hold on the folder has to vanish with the process
    // itself.
    first.End(SIGKILL);
    EXPECT_TRUE(DevServer::Start(Folder()));
}

// Each order pays once. Whatever was answered before the end is there afterwards, and so is at most the one
// order that was under way, which the client then sends again.
TEST(DevServer, LosesAndDoublesNothingWhenItIsKilled) {
    const std::vector<std::string> options{"--play-money", "--data", Folder(), "--parent",
                                           std::to_string(getpid())};
    constexpr int Orders = 20;
    std::string token;
    // Raised by the buying thread and read by this one. It goes up only after an answer of 0, so
    // it never counts the order still under way.
    std::atomic<int> answered = 0;
    int before = 0, each = 0;
    {
        Program server("vorn_devserver", options, STDOUT_FILENO);
        Guest guest(server.ReadLine());
        token = guest.token;
        before = guest.Number("Diamond");
        // One order by itself shows how much an order pays, which the sums below are built on.
        guest.Buy("first");
        each = guest.Number("Diamond") - before;
        std::future<void> buying = std::async(std::launch::async, [&] {
            while (answered < Orders && guest.Buy(ToText(answered.load())) == 0) ++answered;
        });
        // Waits for ten answers, sleeping up to 300 microseconds a turn. It also ends if the
        // buying stops early, or a refused order would leave it waiting forever.
        while (answered < Orders / 2 &&
               buying.wait_for(std::chrono::microseconds(300)) != std::future_status::ready) {
        }
        // The block then destroys the future first, which waits for the buying thread, so answered
        // no longer changes when it is read below.
        server.End(SIGKILL);
    }
    // With a gain of zero the comparisons below would hold whatever was lost.
    ASSERT_GT(each, 0);
    Program server("vorn_devserver", options, STDOUT_FILENO);
    const std::string address = server.ReadLine();
    // The token was given out by the killed server, so it has to be in the folder as well.
    EXPECT_EQ(PlainClient(address).Load(token).at("err"), 0);
    Guest guest(address);
    // At least, because the order under way may have been paid without its answer arriving. With
    // 12 answers there are 13 payments, counting the first, or 14.
    EXPECT_GE(guest.Number("Diamond"), before + each * (1 + answered));
    // Sends all twenty under the same names again. Those already paid must add nothing, so the
    // total is 1 + 20 = 21 payments however many came through before the kill.
    for (int order = 0; order < Orders; ++order) guest.Buy(ToText(order));
    guest.Load();
    EXPECT_EQ(guest.Number("Diamond"), before + each * (1 + Orders));
}

}  // namespace
