#include "devserver/chat/ChatSocket.h"

#include "devserver/chat/ChatRooms.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>

namespace devserver {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;

constexpr size_t LargestFrame = 8 << 10;
// Whoever lets so many frames wait is not listening.
constexpr size_t LongestOutbox = 256;
constexpr std::chrono::seconds Patience(15), LongestSilence(ChatRooms::PingInterval + ChatRooms::PingTimeout);
constexpr auto Result = asio::as_tuple(asio::use_awaitable);

// A websocket that writes one frame after the other. Where somebody counts what is under way, a ping follows
// the last one: its answer tells that the device has read them.
class Line : public std::enable_shared_from_this<Line> {
public:
    Line(tcp::socket connection, const std::shared_ptr<void>& underWay)
        : socket(std::move(connection)), mUnderWay(underWay), mUnread(underWay) {
        socket.read_message_max(LargestFrame);
        socket.set_option(beast::websocket::stream_base::timeout{
            .handshake_timeout = Patience, .idle_timeout = LongestSilence, .keep_alive_pings = false});
        if (!mUnderWay) return;
        socket.next_layer().set_option(tcp::no_delay(true));
        socket.control_callback([this](beast::websocket::frame_type kind, beast::string_view) {
            if (kind != beast::websocket::frame_type::pong) return;
            mAsked = nullptr;
            AskWhetherRead();
        });
    }

    void Send(std::string frame) {
        if (mOutbox.size() >= LongestOutbox) return HangUp();
        mOutbox.push_back(std::move(frame));
        mUnread = mUnderWay;
        if (mOutbox.size() == 1) WriteFirst();
    }

    void HangUp() {
        beast::error_code ignored;
        socket.next_layer().close(ignored);
    }

    beast::websocket::stream<tcp::socket, false> socket;

private:
    void WriteFirst() {
        socket.async_write(asio::buffer(mOutbox.front()),
                           [self = shared_from_this()](beast::error_code loss, size_t) {
                               if (loss) return self->HangUp();
                               self->mOutbox.pop_front();
                               if (!self->mOutbox.empty()) return self->WriteFirst();
                               self->AskWhetherRead();
                           });
    }

    // One ping at a time.
    void AskWhetherRead() {
        if (!mUnread || mAsked || !mOutbox.empty()) return;
        mAsked = std::move(mUnread);
        socket.async_ping({}, [self = shared_from_this()](beast::error_code) {});
    }

    std::deque<std::string> mOutbox;
    const std::shared_ptr<void>& mUnderWay;
    // Shares in it: for frames that no ping has followed yet, and for those before a ping that is not
    // answered. From the start a greeting is to come.
    std::shared_ptr<void> mUnread, mAsked;
};

}  // namespace

asio::awaitable<void> ServeChat(tcp::socket socket,
                                const beast::http::request<beast::http::string_body>& request,
                                Chatter& chatter, ChatRooms& rooms, const std::shared_ptr<void>& underWay) {
    const auto line = std::make_shared<Line>(std::move(socket), underWay);
    const auto [failure] = co_await line->socket.async_accept(request, Result);
    if (failure) co_return;

    chatter.send = [&line](std::string frame) { line->Send(std::move(frame)); };
    if (!rooms.Enter(chatter)) co_return line->HangUp();
    const std::shared_ptr<void> leaving(nullptr, [&](void*) {
        rooms.Leave(chatter);
        line->HangUp();
    });
    for (bool stays = true; stays;) {
        beast::flat_buffer frame;
        const auto [loss, size] = co_await line->socket.async_read(frame, Result);
        stays = !loss && rooms.Hear(chatter, beast::buffers_to_string(frame.data()));
    }
}

}  // namespace devserver
