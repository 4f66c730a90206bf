/*
 * Runs real transfers against a local WebServer, whose handler decides for each question how the
 * answer looks, breaks off or waits. Fetch starts a request and waits until it is done, after
 * which the tests read its error, status and body and the questions that the server noted.
 * Downloads to a file collect in a part file first, which a later request for the same file
 * continues. The last test leaves transfers unfinished on purpose, so it calls StartHttp itself.
 */
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/device/PartFile.h"
#include "support/GameTime.h"
#include "support/servers/WebServer.h"

namespace {

using namespace engine;

void WaitUntil(const std::function<bool()>& done) { EXPECT_TRUE(AwaitInRealTime(done)); }

std::shared_ptr<HttpRequest> Fetch(HttpQuery query) {
    std::shared_ptr<HttpRequest> request = StartHttp(std::move(query));
    // The request is done on success and on failure alike, so callers look at Error to tell the
    // two apart.
    WaitUntil([&] { return request->Done(); });
    return request;
}

TEST(Http, PostsFormsAndTakesAnswersAsTheyCome) {
    WebServer server([](const WebQuestion&) {
        return WebAnswer{.body = std::string("\x1f\x8b\0raw", 6), .headers = {{"Content-encoding", "gzip"}}};
    });
    const auto request = Fetch({.url = server.Url("/login?a=1"),
                                .headers = {{"Accept-Encoding", "gzip"}},
                                .form = {{"user", "a b&c=d"}, {"pass", "Đ~"}, {"empty", ""}}});
    EXPECT_EQ(request->Error(), "");
    EXPECT_EQ(request->Status(), 200);
    EXPECT_EQ(request->Progress(), 1);
    // The body starts like gzip data and is named so in its header, yet it must arrive as the six
    // bytes that were sent, without unpacking.
    EXPECT_EQ(request->Body(), std::string("\x1f\x8b\0raw", 6));
    EXPECT_EQ(request->Headers().at("CONTENT-ENCODING"), "gzip");

    Fetch({.url = server.Url("/list")});
    const std::vector<WebQuestion> questions = server.Questions();
    ASSERT_EQ(questions.size(), 2u);
    EXPECT_EQ(questions[0].method + questions[0].path, "POST/login?a=1");
    // A space becomes a plus, & and = are escaped so that they do not split the field, and Đ goes
    // out as its two UTF-8 bytes, C4 90. An empty value keeps its name and equals sign.
    EXPECT_EQ(questions[0].body, "user=a+b%26c%3Dd&pass=%C4%90%7E&empty=");
    EXPECT_EQ(questions[0].headers.at("ACCEPT-ENCODING"), "gzip");
    EXPECT_EQ(questions[0].headers.at("CONTENT-TYPE"), "application/x-www-form-urlencoded");
    EXPECT_EQ(questions[1].method + questions[1].body, "GET");
    // The header of the first request was its own wish; a request that does not ask for packed
    // answers must not send it.
    EXPECT_FALSE(questions[1].headers.contains("ACCEPT-ENCODING"));
}

TEST(Http, TellsWhyATransferFailed) {
    // The return type is spelled out because the braced returns give the compiler nothing to
    // deduce it from.
    WebServer server([](const WebQuestion& question) -> WebAnswer {
        if (question.path == "/cut") return {.body = "half of it", .cutAfter = 4};
        if (question.path == "/endless") return {.body = std::string(10000, 'x'), .endless = true};
        if (question.path == "/file") return {.status = 302, .headers = {{"Location", "file:///etc/passwd"}}};
        if (question.path == "/loop") return {.status = 302, .headers = {{"Location", "/loop"}}};
        return {.body = "no such thing", .status = 404};
    });
    const struct {
        std::string url;
        int status;
    } cases[] = {
        {server.Url("/missing"), 404},
        {server.Url("/cut"), 200},
        {server.Url("/endless"), 200},
        {server.Url("/file"), 302},
        {server.Url("/loop"), 302},
        {"http://127.0.0.1:1/", 0},
        {"file:///etc/passwd", 0},
        {"nonsense", 0},
        {"", 0},
    };
    for (const auto& [url, status] : cases) {
        const auto request = Fetch({.url = url, .largestAnswer = 100'000});
        EXPECT_NE(request->Error(), "") << url;
        // The status is that of the last answer received, even if the transfer failed afterwards:
        // 200 for a body cut off after 4 bytes, 302 for a redirect that is not followed to its
        // end, and 0 where no server answered.
        EXPECT_EQ(request->Status(), status) << url;
        // The endless answer comes in pieces of 10,000 bytes, so the limit has to hold while the
        // body is still growing.
        EXPECT_LE(request->Body().size(), 100'000u) << url;
    }
    EXPECT_NE(Fetch({.url = server.Url("/"), .headers = {{"X", "1\r\nY: 2"}}})->Error(), "");
}

TEST(Http, ContinuesAFileThatWasCutOff) {
    const std::string content = "a package of many small pieces";
    std::string version = "\"1\"";
    size_t cutAfter = 10;
    WebServer server([&](const WebQuestion& question) {
        if (question.path == "/ignores-ranges") return WebAnswer{.body = content, .cutAfter = cutAfter};
        WebAnswer answer = Ranged(question, content, version);
        answer.cutAfter = cutAfter;
        return answer;
    });
    const std::string file = (GameFolders().temporary / "packages/one").string();
    const auto fetch = [&](const std::string& path, size_t cut) {
        // The handler reads cutAfter by reference, so it has to be set before the request starts.
        cutAfter = cut;
        return Fetch({.url = server.Url(path), .file = file})->Error().empty();
    };
    const auto takeFile = [&] {
        const std::optional<std::string> taken = ReadFile(file);
        // Taking the file away lets the next case start without a finished download.
        std::filesystem::remove(file);
        return taken;
    };

    EXPECT_FALSE(fetch("/", 10));
    // A broken transfer leaves nothing under the final name, so whoever finds the file there has
    // all of it.
    EXPECT_EQ(takeFile(), std::nullopt);
    EXPECT_FALSE(fetch("/", 5));
    EXPECT_TRUE(fetch("/", std::string::npos));
    // The two broken transfers brought 10 and then 5 bytes, so the third asks for what follows the
    // first 15.
    EXPECT_EQ(server.Questions().back().headers.at("RANGE"), "bytes=15-");
    EXPECT_EQ(takeFile(), content);

    EXPECT_FALSE(fetch("/", 10));
    version = "\"2\"";
    // The 10 bytes at hand belong to version 1. Joining them to the rest of version 2 would mix
    // two files, so the content has to be fetched anew.
    EXPECT_TRUE(fetch("/", std::string::npos));
    EXPECT_EQ(takeFile(), content);

    EXPECT_FALSE(fetch("/ignores-ranges", 10));
    // This path answers with the whole content whatever range was asked for. Appending it to the
    // 10 bytes at hand would repeat the beginning.
    EXPECT_TRUE(fetch("/ignores-ranges", std::string::npos));
    EXPECT_EQ(takeFile(), content);

    ASSERT_TRUE(WriteFile(file + ".part", content + " and more"));
    // The part holds 39 bytes and the content only 30, so there is nothing to continue from.
    EXPECT_TRUE(fetch("/", std::string::npos));
    EXPECT_EQ(takeFile(), content);
}

TEST(PartFile, IsRefusedBesideTheMarkOfAnotherVersion) {
    const std::filesystem::path path = GameFolders().temporary / "packages/marked";
    PartFile part(path);
    EXPECT_TRUE(part.Restart("\"1\""));
    EXPECT_TRUE(part.Restart(""));
    // A mark that cannot be removed.
    ASSERT_TRUE(WriteFile(path.string() + ".version/inside", ""));
    // A folder with a file in it now stands where the mark would be. If Restart went on, new bytes
    // would lie beside a mark that is not theirs.
    EXPECT_FALSE(part.Restart(""));
}

TEST(Http, EndsATransferThatNobodyWants) {
    WebServer server([](const WebQuestion&) { return WebAnswer{.delaySeconds = 60}; });
    std::shared_ptr<HttpRequest> request = StartHttp({.url = server.Url("/slow")});
    WaitUntil([&] { return !server.Questions().empty(); });
    EXPECT_FALSE(request->Done());
    EXPECT_EQ(request->Status(), 0);
    request = nullptr;
    // Letting go of the last reference has to close the connection long before the answer, which
    // is due after 60 seconds.
    WaitUntil([&] { return server.Connections() == 0; });

    request = StartHttp({.url = server.Url("/slow")});
    DropAllSingletons();
    // Here the request is still held while the singletons go, so it must end with an error instead
    // of leaving its holder waiting.
    EXPECT_TRUE(request->Done());
    EXPECT_NE(request->Error(), "");
}

}  // namespace
