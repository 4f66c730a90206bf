#include "devserver/DevServer.h"

#include "devserver/Form.h"
#include "devserver/FrontDesk.h"
#include "devserver/MatchRooms.h"
#include "devserver/Refusal.h"
#include "devserver/chat/ChatRooms.h"
#include "devserver/chat/ChatSocket.h"
#include "devserver/game/World.h"
#include "engine/Log.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

#include <thread>

namespace devserver {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::ip::tcp;

// How long a client may take to send a question, or to read an answer.
constexpr std::chrono::seconds Patience(15), PatienceInACrowd(5);
constexpr size_t LargestQuestion = 1 << 20, LargestReplay = 8 << 20;
// Of what is read and not yet understood: a header, or what stands between two chunks.
constexpr size_t LargestBuffer = 64 << 10;
// Each may take 16 MB to hash a password.
constexpr size_t Workers = 4;
// Each takes a file handle, and a process may have 1024.
constexpr int MostConnections = 400;

using Request = http::request<http::string_body>;
using Response = http::response<http::string_body>;
constexpr auto Result = asio::as_tuple(asio::use_awaitable);

// Whether the client sent something that is no question, rather than hung up.
bool IsRubbish(const beast::error_code& failure) {
    const bool isAboutHttp = failure.category() == make_error_code(http::error::bad_method).category();
    return isAboutHttp && failure != http::error::end_of_stream && failure != http::error::partial_message;
}

class LoopbackServer : public DevServer {
public:
    LoopbackServer(const std::filesystem::path& file, uint16_t port)
        : mWorld(file),
          mAcceptor(mContext, tcp::endpoint(asio::ip::address_v4::loopback(), port)),
          mAddress("http://127.0.0.1:" + std::to_string(mAcceptor.local_endpoint().port())),
          mFrontDesk(mWorld, mAddress),
          mRooms(mAddress, [this](int64_t player, const engine::Json& content) { Notify(player, content); }) {
        mWorld.findRoom = [this](int64_t player) { return mRooms.FindFor(player); };
        mWorld.sendNotice = [this](int64_t player, const engine::Json& content) {
            Notify(player, content);
        };
        asio::co_spawn(mContext, Listen(), asio::detached);
        mThread = std::thread([this] { mContext.run(); });
    }
    ~LoopbackServer() override {
        mWorkers.stop();
        mWorkers.join();
        mContext.stop();
        mThread.join();
    }

    const std::string& Address() const override { return mAddress; }
    World& GameWorld() override { return mWorld; }

private:
    asio::awaitable<void> Listen();
    asio::awaitable<void> Serve(tcp::socket socket);
    Response Reply(const Request& question);
    WebReply HearRoom(const std::string& post);
    void Notify(int64_t player, const engine::Json& content) {
        asio::post(mContext,
                   [this, player, notice = engine::Share(content)] { mChat.Notify(player, *notice); });
    }

    World mWorld;
    ChatRooms mChat{mWorld};
    int mConnections = 0;
    asio::io_context mContext{1};
    // Questions are answered here. Some take a while, and the others still want to be heard.
    asio::thread_pool mWorkers{Workers};
    tcp::acceptor mAcceptor;
    const std::string mAddress;
    FrontDesk mFrontDesk;
    MatchRooms mRooms;
    std::thread mThread;
};

asio::awaitable<void> LoopbackServer::Listen() {
    asio::steady_timer pause(mContext);
    for (;;) {
        if (mConnections < MostConnections) {
            auto [error, socket] = co_await mAcceptor.async_accept(Result);
            if (!error) {
                asio::co_spawn(mContext, Serve(std::move(socket)), asio::detached);
                continue;
            }
        }
        // There is no room at present; clients queue before the door.
        pause.expires_after(std::chrono::milliseconds(10));
        co_await pause.async_wait(Result);
    }
}

asio::awaitable<void> LoopbackServer::Serve(tcp::socket socket) {
    ++mConnections;
    const std::shared_ptr<void> leaving(nullptr, [this](void*) { --mConnections; });
    beast::tcp_stream stream(std::move(socket));
    beast::flat_buffer buffer(LargestBuffer);
    bool stays = true;
    while (stays) {
        http::request_parser<http::string_body> parser;
        parser.body_limit(LargestReplay);
        stream.expires_after(mConnections < MostConnections / 2 ? Patience : PatienceInACrowd);
        const auto [failure, read] = co_await http::async_read(stream, buffer, parser, Result);
        Response reply;
        if (!failure && beast::websocket::is_upgrade(parser.get())) {
            std::optional<Chatter> chatter = mChat.Identify(parser.get().target());
            if (chatter) co_return co_await ServeChat(stream.release_socket(), parser.get(), *chatter, mChat);
            reply.result(http::status::forbidden);
            reply.keep_alive(false);
        } else if (!failure) {
            const auto answer = [&]() -> asio::awaitable<Response> { co_return Reply(parser.get()); };
            reply = co_await asio::co_spawn(mWorkers, answer, asio::use_awaitable);
        } else if (IsRubbish(failure)) {
            reply.result(http::status::bad_request);
            reply.keep_alive(false);
        } else {
            break;  // the client has gone, or fallen asleep
        }
        reply.prepare_payload();
        stream.expires_after(Patience);
        const auto [loss, written] = co_await http::async_write(stream, reply, Result);
        stays = !loss && reply.keep_alive();
    }
}

WebReply LoopbackServer::HearRoom(const std::string& post) {
    const std::optional<Form> form = Form::Read(post);
    if (form) mRooms.Hear(*form);
    return {};
}

Response LoopbackServer::Reply(const Request& question) {
    WebReply answer{.status = 405, .body = "Only GET and POST are known here."};
    if (question.body().size() > LargestQuestion && question.target() != "/files") {
        answer = {.status = 400, .body = "This is too much."};
    } else if (question.method() == http::verb::get) {
        answer = mFrontDesk.Get(question.target());
    } else if (question.method() == http::verb::post && question.target() == MatchRooms::Path) {
        answer = HearRoom(question.body());
    } else if (question.method() == http::verb::post) {
        answer = mFrontDesk.Post(question.target(), question.body());
    }
    Response reply(static_cast<http::status>(answer.status), question.version(), std::move(answer.body));
    reply.set(http::field::content_type, "text/plain; charset=utf-8");
    reply.keep_alive(question.keep_alive());
    return reply;
}

}  // namespace

std::unique_ptr<DevServer> DevServer::Start(const std::filesystem::path& folder, uint16_t port) {
    try {
        std::filesystem::create_directories(folder);
        return std::make_unique<LoopbackServer>(folder / "players.sqlite", port);
    } catch (const std::exception& error) {
        engine::LogError(std::string("the game server cannot start: ") + error.what());
    } catch (const Refusal& refusal) {
        engine::LogError("the game server cannot start with this content: " + refusal.reason);
    }
    return nullptr;
}

}  // namespace devserver
