/*
 * Answers HTTP requests on a thread of its own, with coroutines that share one io_context. Listen
 * accepts connections and spawns a Serve for each, which reads one request, asks the virtual
 * Process for the body and writes it back. Process runs on that thread, so it leaves the queries
 * in mServed under mServedLock, and Update raises them as events on the thread that calls it.
 * Initialize creates the listener and Stop destroys it, which joins the thread.
 */
#include "match/checking/ZSimpleHTTPServer.h"

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/device/Http.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>

#include <thread>

namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;

// How long a client may take to ask and to read its answer.
constexpr std::chrono::seconds Patience(10);
// Keeps the accept loop from spinning while an error lasts, such as too few file handles.
constexpr std::chrono::milliseconds PauseAfterFailure(10);
constexpr size_t LargestRequest = 64 << 10;

// None for a faulty escape.
std::optional<ZSimpleHTTPServer::Request> ReadRequest(std::string_view method, std::string_view target) {
    // "/a/?x=1&y" gives the path "/a/" and the fields x = "1" and y = "". The path stays as it was
    // sent; only names and values are decoded.
    const size_t mark = target.find('?');
    ZSimpleHTTPServer::Request request{std::string(method), std::string(target.substr(0, mark))};
    if (mark == target.npos) return request;
    for (const std::string_view field : engine::Split(target.substr(mark + 1), '&')) {
        if (field.empty()) continue;
        const size_t equals = field.find('=');
        // Decoding comes after the splitting, so an escaped '&' or '=' stays part of its name or
        // value. Only the first '=' divides: "a=b=c" is a = "b=c".
        const auto name = engine::UrlDecode(field.substr(0, equals));
        const auto value = engine::UrlDecode(equals == field.npos ? "" : field.substr(equals + 1));
        if (!name || !value) return std::nullopt;
        request.query.emplace_back(*name, *value);
    }
    return request;
}

}  // namespace

// The socket and the thread. Every connection takes one request; whatever goes wrong costs only that one.
class ZSimpleHTTPServer::Listener {
public:
    // The port is read back because for port 0 the system chooses it. Listen is queued before the
    // thread starts, as run() returns at once when it has no work. If the address cannot be bound,
    // the acceptor throws before there is a thread to join.
    explicit Listener(ZSimpleHTTPServer& server)
        : mServer(server), mAcceptor(mContext, {asio::ip::make_address(server.mAddress), server._port}) {
        server._port = mAcceptor.local_endpoint().port();
        asio::co_spawn(mContext, Listen(), asio::detached);
        _serverThread = std::thread([this] { mContext.run(); });
    }
    // Open connections are dropped, not finished. The join waits for a handler that is still
    // running, so no Process runs after it.
    ~Listener() {
        mContext.stop();
        _serverThread.join();
    }

private:
    asio::awaitable<void> Listen();
    asio::awaitable<void> Serve(tcp::socket socket);

    ZSimpleHTTPServer& mServer;
    asio::io_context mContext{1};
    tcp::acceptor mAcceptor;
    std::thread _serverThread;
};

asio::awaitable<void> ZSimpleHTTPServer::Listener::Listen() {
    asio::steady_timer pause(mContext);
    for (;;) {
        // The error comes back as a value; thrown, it would end the loop and with it all
        // accepting.
        auto [error, socket] = co_await mAcceptor.async_accept(asio::as_tuple(asio::use_awaitable));
        if (error) {
            pause.expires_after(PauseAfterFailure);
            co_await pause.async_wait(asio::use_awaitable);
        } else {
            asio::co_spawn(mContext, Serve(std::move(socket)), asio::detached);
        }
    }
}

// A failed read or write throws out of co_await and ends this coroutine alone: the detached spawn
// discards the exception, and the socket closes with the stream.
asio::awaitable<void> ZSimpleHTTPServer::Listener::Serve(tcp::socket socket) {
    boost::beast::tcp_stream stream(std::move(socket));
    // Set once, so the ten seconds cover the reading and the writing together.
    stream.expires_after(Patience);
    boost::beast::flat_buffer buffer(LargestRequest);
    http::request_parser<http::string_body> parser;
    parser.body_limit(LargestRequest);
    co_await http::async_read(stream, buffer, parser, asio::use_awaitable);

    const std::optional<Request> request = ReadRequest(parser.get().method_string(), parser.get().target());
    http::response<http::string_body> reply(request ? http::status::ok : http::status::bad_request,
                                            parser.get().version());
    // No other connection makes progress until this returns, as they share the thread.
    if (request) reply.body() = mServer.Process(*request);
    reply.set(http::field::content_type, "text/plain; charset=utf-8");
    reply.keep_alive(false);
    // Derives the Content-Length from the body, so it must follow the last change to it.
    reply.prepare_payload();
    co_await http::async_write(stream, reply, asio::use_awaitable);
}

ZSimpleHTTPServer::ZSimpleHTTPServer(uint16_t port, std::string address)
    : _port(port), mAddress(std::move(address)) {}

// Here the derived part is already gone, and with it its Process; that is why a derived class must
// stop earlier. A second Stop does nothing.
ZSimpleHTTPServer::~ZSimpleHTTPServer() { Stop(); }

bool ZSimpleHTTPServer::Initialize() {
    try {
        // A repeated call keeps the running listener. After a failure the pointer is still null,
        // so a later call tries again.
        if (!_listener) _listener = std::make_unique<Listener>(*this);
    } catch (const std::exception& error) {
        engine::LogError(engine::Format("cannot listen at {0}:{1}: {2}", mAddress, _port, error.what()));
    }
    return _listener != nullptr;
}

void ZSimpleHTTPServer::Stop() { _listener = nullptr; }

void ZSimpleHTTPServer::Update() {
    std::unique_lock guard(mServedLock);
    // The list is taken out and the lock released before the events, so a slow handler does not
    // hold up the server's thread. Queries that arrive meanwhile wait for the next Update.
    const std::vector<Query> served = std::exchange(mServed, {});
    guard.unlock();
    for (const Query& query : served) OnHttpRequest.Raise(query);
}

std::string ZSimpleHTTPServer::Process(const Request& request) {
    // This refusal still goes out with status 200, and it is not announced.
    if (request.method != "GET") return "Not Support";
    std::string answer = "Greetings from Vorn\n";
    for (const auto& [name, value] : request.query) answer += engine::Format("{0}:{1}\n", name, value);
    Announce(request.query);
    return answer;
}

void ZSimpleHTTPServer::Announce(const Query& query) {
    const std::lock_guard guard(mServedLock);
    mServed.push_back(query);
}
