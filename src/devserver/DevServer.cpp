#include "devserver/DevServer.h"

#include "devserver/Form.h"
#include "devserver/FrontDesk.h"
#include "devserver/MatchRooms.h"
#include "devserver/Methods.h"
#include "devserver/Refusal.h"
#include "devserver/chat/ChatRooms.h"
#include "devserver/chat/ChatSocket.h"
#include "devserver/game/world/World.h"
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
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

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
// What is larger than a usual question counts, and all of it together takes no more than this. It waits.
constexpr size_t UsualQuestion = 64 << 10, MostAtOnce = 32 << 20;
// Long answers that are under way. Whoever finds no room asks again.
constexpr int MostLongAnswers = 3;
// Of what is read and not yet understood: a header, or what stands between two chunks.
constexpr size_t LargestBuffer = 64 << 10;
// Each may take 16 MB to hash a password.
constexpr size_t Workers = 4;
// Each takes a file handle, and a process may have 1024.
constexpr int MostConnections = 400;

using Request = http::request<http::string_body>;
using Parser = http::request_parser<http::string_body>;
using Response = http::response<http::string_body>;
constexpr auto Result = asio::as_tuple(asio::use_awaitable);

// Whether the client sent something that is no question, rather than hung up.
bool IsRubbish(const beast::error_code& failure) {
    const bool isAboutHttp = failure.category() == make_error_code(http::error::bad_method).category();
    return isAboutHttp && failure != http::error::end_of_stream && failure != http::error::partial_message;
}

// What counts of a question whose head has been read.
size_t LoadOf(const Parser& question) {
    const size_t size = question.content_length().value_or(question.chunked() ? LargestReplay : 0);
    return size > UsualQuestion ? size : 0;
}

// Adds to a count for as long as it lives.
template <class Number>
class Share {
public:
    Share(Number& total, Number part) : mTotal(total), mPart(part) { mTotal += mPart; }
    Share(const Share&) = delete;
    ~Share() { mTotal -= mPart; }

private:
    Number& mTotal;
    const Number mPart;
};

using Room = Share<size_t>;

// Two servers would each write the same players. The system gives the folder free when a server dies.
class FolderLock {
public:
    // None while another server has it.
    static std::unique_ptr<FolderLock> Take(const std::filesystem::path& folder) {
        // A server whose game has just been closed needs a moment to end.
        constexpr std::chrono::seconds Moment(3);
        constexpr std::chrono::milliseconds Pause(10);
        std::unique_ptr<FolderLock> lock(new FolderLock(open(folder.c_str(), O_RDONLY | O_CLOEXEC)));
        const auto end = std::chrono::steady_clock::now() + Moment;
        while (flock(lock->mFolder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
            if (std::chrono::steady_clock::now() > end) return nullptr;
            std::this_thread::sleep_for(Pause);
        }
        return lock;
    }
    FolderLock(const FolderLock&) = delete;
    ~FolderLock() { close(mFolder); }

private:
    explicit FolderLock(int folder) : mFolder(folder) {}

    const int mFolder;
};

class LoopbackServer : public DevServer {
public:
    LoopbackServer(std::unique_ptr<FolderLock> lock, const std::filesystem::path& file, uint16_t port)
        : mLock(std::move(lock)),
          mWorld(file),
          mAcceptor(mContext, tcp::endpoint(asio::ip::address_v4::loopback(), port)),
          mAddress("http://127.0.0.1:" + std::to_string(mAcceptor.local_endpoint().port())),
          mFrontDesk(mWorld, mAddress),
          mRooms(mAddress, [this](int64_t player, const engine::Json& content) { Notify(player, content); }) {
        // Letters and events lead to pages of this server.
        for (const char* name : {"GAME_CONFIG", "EVENT_CONFIG"}) {
            const std::string setting = engine::WriteJson(*mWorld.Setting(name).Raw());
            mWorld.ReplaceSetting(name, engine::Replace(setting, "{server}", mAddress));
        }
        mWorld.findRoom = [this](int64_t player) { return mRooms.FindFor(player); };
        mWorld.sendNotice = [this](int64_t player, const engine::Json& content) { Notify(player, content); };
        mChat.onPing = [this](int64_t player) {
            asio::post(mWorkers, [this, player, share = mWorld.underWay] { LookOn(mWorld, player); });
        };
        mChat.onGuildLine = [this](int64_t player, std::string line) {
            asio::post(mWorkers, [this, player, line = std::move(line), share = mWorld.underWay] {
                SayInGuild(mWorld, player, line);
            });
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
    // The head comes first, because a long body needs room.
    asio::awaitable<beast::error_code> Read(beast::tcp_stream& stream, beast::flat_buffer& buffer,
                                            Parser& question, std::optional<Room>& room);
    Response Reply(const Request& question);
    WebReply HearRoom(const std::string& post);
    void Notify(int64_t player, const engine::Json& content) {
        asio::post(mContext, [this, player, notice = engine::Share(content), share = mWorld.underWay] {
            mChat.Notify(player, *notice);
        });
    }

    const std::unique_ptr<FolderLock> mLock;
    World mWorld;
    ChatRooms mChat{mWorld};
    int mConnections = 0, mLongAnswers = 0;
    size_t mLoad = 0;  // of the long questions that are being read or answered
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

asio::awaitable<beast::error_code> LoopbackServer::Read(beast::tcp_stream& stream, beast::flat_buffer& buffer,
                                                        Parser& question, std::optional<Room>& room) {
    question.body_limit(LargestReplay);
    stream.expires_after(mConnections < MostConnections / 2 ? Patience : PatienceInACrowd);
    auto [failure, size] = co_await http::async_read_header(stream, buffer, question, Result);
    if (failure) co_return failure;
    const size_t load = LoadOf(question);
    asio::steady_timer pause(mContext);
    while (load > 0 && mLoad + load > MostAtOnce) {
        pause.expires_after(std::chrono::milliseconds(10));
        co_await pause.async_wait(Result);
    }
    room.emplace(mLoad, load);
    if (!question.is_done())
        std::tie(failure, size) = co_await http::async_read(stream, buffer, question, Result);
    co_return failure;
}

asio::awaitable<void> LoopbackServer::Serve(tcp::socket socket) {
    const Share present(mConnections, 1);
    beast::tcp_stream stream(std::move(socket));
    beast::flat_buffer buffer(LargestBuffer);
    bool stays = true;
    while (stays) {
        Parser parser;
        std::optional<Room> room;
        const beast::error_code failure = co_await Read(stream, buffer, parser, room);
        Response reply;
        if (!failure && beast::websocket::is_upgrade(parser.get())) {
            std::optional<Chatter> chatter = mChat.Identify(parser.get().target());
            if (chatter)
                co_return co_await ServeChat(stream.release_socket(), parser.get(), *chatter, mChat,
                                             mWorld.underWay);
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
        const bool isLong = reply.body().size() > LargestQuestion;
        if (isLong && mLongAnswers >= MostLongAnswers) break;
        const Share way(mLongAnswers, isLong ? 1 : 0);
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
    reply.set(http::field::content_type, answer.type + "; charset=utf-8");
    reply.keep_alive(question.keep_alive());
    return reply;
}

}  // namespace

std::unique_ptr<DevServer> DevServer::Start(const std::filesystem::path& folder, uint16_t port) {
    try {
        std::filesystem::create_directories(folder);
        if (auto lock = FolderLock::Take(folder))
            return std::make_unique<LoopbackServer>(std::move(lock), folder / "players.sqlite", port);
        engine::LogInfo("Vorn is already running.");
    } catch (const std::exception& error) {
        engine::LogError(std::string("the game server cannot start: ") + error.what());
    } catch (const Refusal& refusal) {
        engine::LogError("the game server cannot start with this content: " + refusal.reason);
    }
    return nullptr;
}

}  // namespace devserver
