/*
 * Sends real HTTP requests from ZHttpService to a small local web server and checks what arrives
 * on both sides. Requests wait in a queue and go out one at a time; advancing frames moves them
 * along and delivers each answer to the Listener's callback. The service is a single shared
 * instance that lives on a scene object, so it carries over from test to test, and each test waits
 * for its own answers.
 */
#include "core/Common.Root.h"
#include "core/web/ZHttpService.h"
#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "support/GameTime.h"
#include "support/TestLog.h"
#include "support/servers/WebServer.h"

#include <zlib.h>

namespace {

using ZClientV2::FormData;
using ZClientV2::ZHttpService;
using Method = ZHttpService::HTTPRequestMethod;
using Request = ZHttpService::HTTPRequestData;

// Being an engine object, it can own the callback, and it keeps each answer in the order of
// delivery along with the last custom data.
struct Listener : engine::Object {
    ZHttpService::HTTPCallback Callback() { return {this, &Listener::Take}; }
    void Take(int code, const std::string& text, const std::shared_ptr<void>& custom) {
        answers.emplace_back(code, text);
        customData = custom;
        frames.push_back(engine::Frame::Count());
    }

    std::vector<std::pair<int, std::string>> answers;
    std::vector<int> frames;
    std::shared_ptr<void> customData;
};

std::string Gzip(std::string text) {
    std::string packed(text.size() + 100, '\0');
    z_stream stream{};
    // Adding 16 to the window bits of 15 makes zlib write a gzip header and trailer instead of its
    // own format.
    deflateInit2(&stream, 1, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(text.data());
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    // The buffer has room for the whole result, so a single call must reach the end of the stream.
    EXPECT_EQ(deflate(&stream, Z_FINISH), Z_STREAM_END);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

TEST(ZHttpService, SendsOneRequestAfterTheOther) {
    // Answering with the path shows which question each answer belongs to.
    WebServer server([](const WebQuestion& question) { return WebAnswer{.body = question.path}; });
    Listener listener;
    const auto token = std::make_shared<int>(7);
    const FormData form{{"user", "a b"}, {"none", std::nullopt}, {"empty", ""}};
    Request first(server.Url("/first"), Method::POST, form, listener.Callback());
    first.CustomData = token;
    ZHttpService* service = ZHttpService::GetInstance();
    service->AddRequest(first);
    service->AddRequest(Request(server.Url("/second"), Method::GET, form, listener.Callback()));

    ASSERT_TRUE(AdvanceUntil([&] { return listener.answers.size() == 1; }));
    EXPECT_EQ(listener.customData, token);
    // The step that delivers the first answer sends the next question.
    EXPECT_FALSE(service->IsAvailble());
    ASSERT_TRUE(AdvanceUntil([&] { return listener.answers.size() == 2; }));
    EXPECT_EQ(listener.answers,
              (std::vector<std::pair<int, std::string>>{{200, "/first"}, {200, "/second"}}));
    // Custom data belongs to its own request; the second was given none and does not inherit the
    // first one's.
    EXPECT_EQ(listener.customData, nullptr);

    const std::vector<WebQuestion> questions = server.Questions();
    ASSERT_EQ(questions.size(), 2u);
    // A field without a value is left out, while an empty one is sent as "empty=". A blank is
    // encoded as a plus sign.
    EXPECT_EQ(questions[0].method + ' ' + questions[0].body, "POST user=a+b&empty=");
    EXPECT_EQ(questions[0].headers.at("ACCEPT-ENCODING"), "gzip");
    // The same form is given to the GET request, but no body is sent, and no packed answer is
    // asked for.
    EXPECT_EQ(questions[1].method + ' ' + questions[1].body, "GET ");
    EXPECT_FALSE(questions[1].headers.contains("ACCEPT-ENCODING"));
}

TEST(ZHttpService, UnpacksWhatIsMarkedAsPacked) {
    const std::string text = "{\"err\":0}";
    const std::string flood = Gzip(std::string(ZHttpService::LargestAnswer + 1, ' '));
    // A body is unpacked only when the encoding reads exactly "gzip" in small letters. If it is no
    // gzip data, or would unpack to more than LargestAnswer, here by one byte, it is delivered as
    // it came.
    const struct {
        std::string encoding, body, result;
    } cases[] = {
        {"gzip", Gzip(text), text},
        {"GZIP", Gzip(text), Gzip(text)},
        {"gzip", "no gzip at all", "no gzip at all"},
        {"gzip", flood, flood},
    };
    for (const auto& [encoding, body, result] : cases) {
        WebServer server([&](const WebQuestion&) {
            return WebAnswer{.body = body, .headers = {{"Content-Encoding", encoding}}};
        });
        Listener listener;
        ZHttpService::GetInstance()->AddRequest(Request(server.Url("/"), Method::POST, listener.Callback()));
        ASSERT_TRUE(AdvanceUntil([&] { return !listener.answers.empty(); }));
        EXPECT_EQ(listener.answers[0].first, 200);
        // Comparing inside EXPECT_TRUE keeps a failure from printing these long binary bodies.
        EXPECT_TRUE(listener.answers[0].second == result) << encoding;
    }
}

TEST(ZHttpService, GivesUpAfterTwentySeconds) {
    HandClock clock;
    WebServer server([](const WebQuestion& question) {
        return WebAnswer{.body = "late", .delaySeconds = question.path == "/silent" ? 60.0 : 0.0};
    });
    Listener listener;
    ZHttpService* service = ZHttpService::GetInstance();
    service->AddRequest(Request(server.Url("/silent"), Method::POST, listener.Callback()));
    service->AddRequest(Request(server.Url("/next"), Method::POST, listener.Callback()));
    // The clock may move only after the question has reached the server; otherwise the waiting
    // time would not belong to this request.
    ASSERT_TRUE(AdvanceUntil([&] { return server.Questions().size() == 1; }));
    clock.Pass(19.9);
    engine::Frame::Advance(0.05f);
    // After 19.9 seconds the request is still running; the next 0.2 take it past the limit of 20.
    EXPECT_FALSE(service->IsAvailble());
    clock.Pass(0.2);
    ASSERT_TRUE(AdvanceUntil([&] { return listener.answers.size() == 2; }));
    // The silent request ends with code 408 and text of the service's own, and the one waiting
    // behind it is then sent and answered normally.
    EXPECT_EQ(listener.answers, (std::vector<std::pair<int, std::string>>{{408, "Time out"}, {200, "late"}}));
    // The connection given up must be closed too, long before its answer would be due after 60
    // seconds.
    EXPECT_TRUE(AdvanceUntil([&] { return server.Connections() == 0; }));
}

TEST(ZHttpService, StandsBelowTheRootAndSurvivesSceneLoads) {
    // Loading a scene that does not exist reports an error, which has to be announced beforehand.
    ExpectError("there is no scene");
    ZHttpService* service = ZHttpService::GetInstance();
    EXPECT_EQ(service->Owner()->Name(), "ZHttpService");
    EXPECT_EQ(service->Owner()->Parent(), ZClientV2::Common::GetRootNode());
    engine::Scene::Load("There is no such scene");
    // The load leaves the service in place, so its queue and callers' pointers stay valid.
    EXPECT_EQ(ZHttpService::GetInstance(), service);
    engine::Scene::Clear();
    // After the scene is cleared, an object of this name is taken as the root, and the service
    // then stands below it.
    engine::SceneObject* root = engine::SceneObject::Create("ZClientV2");
    EXPECT_EQ(ZClientV2::Common::GetRootNode(), root);
    EXPECT_EQ(ZHttpService::GetInstance()->Owner()->Parent(), root);
}

}  // namespace
