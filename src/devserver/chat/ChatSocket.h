#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>

namespace devserver {

class ChatRooms;
struct Chatter;

// Turns a connection that asks for it into a websocket, and carries its frames to and from the rooms until
// either side leaves. `underWay` is the world's.
boost::asio::awaitable<void> ServeChat(
    boost::asio::ip::tcp::socket socket,
    const boost::beast::http::request<boost::beast::http::string_body>& request, Chatter& chatter,
    ChatRooms& rooms, const std::shared_ptr<void>& underWay);

}  // namespace devserver
