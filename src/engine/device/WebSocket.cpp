/*
 * Runs text connections over WebSocket on one thread beside the game. The game holds a
 * SocketHandle, which posts its calls to a Line on the network's thread; the Line answers through
 * a shared Inbox, whose state is atomic and whose messages lie under a lock. A Line resolves the
 * host, connects, secures the stream for wss and greets the server. Then it reads in a loop and
 * writes its queue one message at a time. Its pending operations keep it alive, so it goes away by
 * itself when none is left.
 */
#include "engine/device/WebSocket.h"

#include "engine/Singleton.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>

#include <mutex>
#include <thread>

namespace engine {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using beast::error_code;
using State = WebSocket::State;
using PlainStream = beast::tcp_stream;
using SecureStream = asio::ssl::stream<beast::tcp_stream>;

// For connecting, and for saying goodbye.
constexpr std::chrono::seconds Patience(10);
constexpr std::chrono::milliseconds PatienceAtTheEnd(200);
constexpr size_t LargestMessage = 1 << 20;

struct Address {
    bool isSecure = false;
    std::string authority;  // "[::1]:3000"
    std::string host, port;
    std::string target;  // path and query
};

std::optional<Address> ParseAddress(std::string_view url) {
    Address address{.isSecure = url.starts_with("wss://")};
    // Blanks and control characters would break up the request that authority and target go into.
    // The letter is unsigned, so that bytes above 127 do not count as negative.
    const bool isInOnePiece = std::ranges::all_of(url, [](unsigned char letter) { return letter > ' '; });
    if (!isInOnePiece || (!address.isSecure && !url.starts_with("ws://"))) return std::nullopt;
    url.remove_prefix(url.find("//") + 2);
    address.authority = url.substr(0, url.find_first_of("/?"));
    address.target = url.substr(address.authority.size());
    if (!address.target.starts_with('/')) address.target.insert(0, "/");

    const size_t colon = address.authority.rfind(':');
    // The last colon of "[::1]" belongs to the host, so a bracket at the end means that no port is
    // given. "[::1]:3000" yields the host ::1 and the port 3000.
    const bool hasPort = colon != std::string::npos && !address.authority.ends_with(']');
    address.host = address.authority.substr(0, hasPort ? colon : std::string::npos);
    const char* const usualPort = address.isSecure ? "443" : "80";
    address.port = hasPort ? address.authority.substr(colon + 1) : usualPort;
    std::erase_if(address.host, [](char letter) { return letter == '[' || letter == ']'; });
    return address;
}

// Runs all connections on one thread, so that no frame ever waits for them.
class Network : public Singleton<Network> {
public:
    Network() : mThread([this] { context.run(); }) {}
    ~Network() {
        context.stop();
        mThread.join();
        // A moment for the goodbyes that are under way.
        mKeepsRunning.reset();
        // A stopped context runs nothing until it is restarted. It now runs on the thread that
        // ends the network, and returns sooner when no work is left.
        context.restart();
        context.run_for(PatienceAtTheEnd);
    }

    asio::io_context context{1};
    // Each connection shares in it until it stands or has failed.
    const std::shared_ptr<void> connecting = std::make_shared<int>();

private:
    // Without this, run() would return as soon as nothing is pending. It stands before the thread,
    // which must start last because it uses the context at once.
    asio::executor_work_guard<asio::io_context::executor_type> mKeepsRunning{context.get_executor()};
    std::thread mThread;
};

// What a connection hands over to the game.
struct Inbox {
    std::atomic<State> state = State::Connecting;
    std::mutex lock;
    std::deque<std::string> messages;  // under the lock
};

// The side of a connection that belongs to the network's thread. It lives as long as it waits for something.
class Line {
public:
    virtual ~Line() = default;
    virtual void Begin() = 0;
    virtual void Send(std::string message) = 0;
    virtual void Leave() = 0;
};

// Must be owned by a shared_ptr before Begin, since the steps call shared_from_this. Begin, Send,
// Leave and the completions run on the network's thread, so the queue and the flags need no lock.
template <class Stream>
class LineOver final : public Line, public std::enable_shared_from_this<LineOver<Stream>> {
public:
    LineOver(asio::io_context& context, Address address, int longestSilence, std::shared_ptr<Inbox> inbox)
        : mAddress(std::move(address)),
          mInbox(std::move(inbox)),
          mResolver(context),
          mSocket(MakeStream(context)) {
        // A longer message makes the read fail, which ends the connection.
        mSocket.read_message_max(LargestMessage);
        mSocket.set_option(
            beast::websocket::stream_base::timeout{.handshake_timeout = Patience,
                                                   .idle_timeout = std::chrono::seconds(longestSilence),
                                                   .keep_alive_pings = false});
    }
    // Also covers an end without HangUp: when the host is not found, the completion drops the last
    // reference, and the state still becomes Closed.
    ~LineOver() override { mInbox->state = State::Closed; }

    void Begin() override {
        mResolver.async_resolve(mAddress.host, mAddress.port,
                                [self = this->shared_from_this()](error_code error, const auto& places) {
                                    // Closing the socket does not stop the resolver, so a Leave
                                    // that came meanwhile is noticed by its flag.
                                    if (!error && !self->mLeaves) self->Connect(places);
                                });
    }

    void Send(std::string message) override {
        mOutbox.push_back(std::move(message));
        Write();
    }

    void Leave() override {
        mLeaves = true;
        if (mInbox->state == State::Open) {
            // The queue goes out first and then the goodbye. If a write is under way, this does
            // nothing, and OnWritten goes on with both.
            Write();
        } else {
            // There is no goodbye before the handshake is done. Closing makes a pending connect or
            // handshake fail, which lets go of the line.
            HangUp();
        }
    }

private:
    static constexpr bool IsSecure = std::is_same_v<Stream, SecureStream>;

    static Stream MakeStream(asio::io_context& context) {
        if constexpr (IsSecure) {
            // This context may go at the end of the block: the stream's SSL object holds its own
            // reference to the SSL_CTX.
            asio::ssl::context security(asio::ssl::context::tls_client);
            SSL_CTX_set_min_proto_version(security.native_handle(), TLS1_2_VERSION);
            return Stream(context, security);
        } else {
            return Stream(context);
        }
    }

    // A completion that goes on with that step, and hangs up after a failure.
    auto Then(void (LineOver::*step)()) {
        // The captured pointer keeps the line alive while the operation waits. Further results,
        // such as a byte count or an endpoint, are ignored, so one form fits connecting, reading
        // and writing.
        return [self = this->shared_from_this(), step](error_code error, const auto&...) {
            if (error) {
                self->HangUp();
            } else {
                (self.get()->*step)();
            }
        };
    }

    void Connect(const tcp::resolver::results_type& places) {
        // One deadline for connecting and the TLS handshake together, until Greet lifts it.
        beast::get_lowest_layer(mSocket).expires_after(Patience);
        beast::get_lowest_layer(mSocket).async_connect(places,
                                                       Then(IsSecure ? &LineOver::Secure : &LineOver::Greet));
    }

    void Secure() {
        if constexpr (IsSecure) {
            SecureStream& stream = mSocket.next_layer();
            // MakeStream runs on the thread that opens the socket, this step on the network's, so
            // looking up the device's certificates does not hold up the game.
            SSL_CTX_set_default_verify_paths(SSL_get_SSL_CTX(stream.native_handle()));
            // Tells the server which host is meant, so that one with several hosts can pick the
            // right certificate.
            SSL_set_tlsext_host_name(stream.native_handle(), mAddress.host.c_str());
            stream.set_verify_mode(asio::ssl::verify_peer);
            // Checking the chain alone would accept a trusted certificate of another host; this
            // ties it to the one asked for.
            stream.set_verify_callback(asio::ssl::host_name_verification(mAddress.host));
            stream.async_handshake(SecureStream::client, Then(&LineOver::Greet));
        }
    }

    void Greet() {
        // From here on the websocket watches the time itself.
        beast::get_lowest_layer(mSocket).expires_never();
        // Messages are short, and none waits for the next.
        error_code ignored;
        beast::get_lowest_layer(mSocket).socket().set_option(tcp::no_delay(true), ignored);
        mSocket.async_handshake(mAddress.authority, mAddress.target, Then(&LineOver::OnOpen));
    }

    void OnOpen() {
        // Must come before Write, which does nothing in another state. That call then sends what
        // was queued while connecting.
        mInbox->state = State::Open;
        mConnecting = nullptr;
        Read();
        Write();
    }

    void Read() { mSocket.async_read(mIncoming, Then(&LineOver::OnRead)); }

    void OnRead() {
        if (mSocket.got_text()) {
            const std::lock_guard guard(mInbox->lock);
            mInbox->messages.push_back(beast::buffers_to_string(mIncoming.data()));
        }
        // The next read appends to this buffer, so the old message has to go first.
        mIncoming.clear();
        Read();
    }

    // One at a time; the goodbye comes last.
    void Write() {
        if (mIsWriting || mInbox->state != State::Open || (mOutbox.empty() && !mLeaves)) return;
        mIsWriting = true;
        if (mOutbox.empty()) {
            // mIsWriting stays set from here on, so nothing can follow the goodbye.
            mSocket.async_close(beast::websocket::close_code::normal, Then(&LineOver::HangUp));
        } else {
            // The buffer only points at the text, so the message stays in front until OnWritten.
            // Adding others at the back does not move it.
            mSocket.async_write(asio::buffer(mOutbox.front()), Then(&LineOver::OnWritten));
        }
    }

    void OnWritten() {
        mOutbox.pop_front();
        mIsWriting = false;
        Write();
    }

    // May run again when closing the socket makes a pending read fail; that changes nothing more.
    void HangUp() {
        mInbox->state = State::Closed;
        mConnecting = nullptr;
        beast::get_lowest_layer(mSocket).close();
    }

    const Address mAddress;
    const std::shared_ptr<Inbox> mInbox;
    // Taken while the handle is being made, before anything is posted, so IsWebSocketConnecting is
    // true at once.
    std::shared_ptr<void> mConnecting = Network::Instance()->connecting;
    tcp::resolver mResolver;
    beast::websocket::stream<Stream, false> mSocket;
    beast::flat_buffer mIncoming;
    std::deque<std::string> mOutbox;
    bool mIsWriting = false;
    bool mLeaves = false;
};

// What the game holds of a connection.
class SocketHandle final : public WebSocket {
public:
    SocketHandle(const std::optional<Address>& address, int longestSilence) {
        if (!address) {
            mInbox->state = State::Closed;
        } else if (address->isSecure) {
            Begin<SecureStream>(*address, longestSilence);
        } else {
            Begin<PlainStream>(*address, longestSilence);
        }
    }
    ~SocketHandle() override {
        Post([](Line& line) { line.Leave(); });
    }

    State GetState() const override { return mInbox->state; }

    std::optional<std::string> Receive() override {
        const std::lock_guard guard(mInbox->lock);
        if (mInbox->messages.empty()) return std::nullopt;
        std::string message = std::move(mInbox->messages.front());
        mInbox->messages.pop_front();
        return message;
    }

    void Send(std::string message) override {
        Post([message = std::move(message)](Line& line) { line.Send(message); });
    }

private:
    template <class Stream>
    void Begin(const Address& address, int longestSilence) {
        asio::io_context& context = Network::Instance()->context;
        auto line = std::make_shared<LineOver<Stream>>(context, address, longestSilence, mInbox);
        // The handle keeps only a weak pointer. The posted job carries the strong one until the
        // pending operations take over.
        mLine = line;
        asio::post(context, [line = std::move(line)] { line->Begin(); });
    }

    void Post(std::function<void(Line&)> job) const {
        if (!Network::Existing()) return;
        asio::post(Network::Existing()->context, [job = std::move(job), mayBeGone = mLine] {
            // Locked on the network's thread, so the line stays for the length of the job. A line
            // that is gone, or never was because of a bad address, drops the job.
            if (const std::shared_ptr<Line> line = mayBeGone.lock()) job(*line);
        });
    }

    // Outlives the line, so that late messages can still be received, and the handle, while the
    // line says goodbye.
    const std::shared_ptr<Inbox> mInbox = std::make_shared<Inbox>();
    std::weak_ptr<Line> mLine;
};

}  // namespace

std::unique_ptr<WebSocket> OpenWebSocket(const std::string& url, int longestSilence) {
    return std::make_unique<SocketHandle>(ParseAddress(url), longestSilence);
}

bool IsWebSocketConnecting() {
    const Network* network = Network::Existing();
    // The network's own reference counts as one; more belong to connections under way.
    return network && network->connecting.use_count() > 1;
}

}  // namespace engine
