/*
 * Passes datagrams between clients and one server on loopback, on a single thread. Clients send to
 * the front socket; each gets a further socket facing the server, so the socket a reply arrives on
 * tells whose it is. Packets wait in a map ordered by the time they are due. The clients, waiting
 * packets and dice belong to the carrying thread until the destructor has joined it.
 */
#include "support/servers/UdpRelay.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

sockaddr_in Loopback(int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(port));
    return address;
}

int NewSocket() {
    const int made = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // Port 0 lets the system pick a free one, which the constructor reads back with getsockname.
    const sockaddr_in any = Loopback(0);
    EXPECT_EQ(bind(made, reinterpret_cast<const sockaddr*>(&any), sizeof any), 0);
    return made;
}

}  // namespace

UdpRelay::UdpRelay(int serverPort, double lost, std::chrono::milliseconds delay)
    : loss(lost), mServer(Loopback(serverPort)), mDelay(delay), mFront(NewSocket()) {
    sockaddr_in own{};
    socklen_t size = sizeof own;
    getsockname(mFront, reinterpret_cast<sockaddr*>(&own), &size);
    mPort = ntohs(own.sin_port);
    // Started last, since Carry() uses the members set before it.
    mCarrying = std::thread([this] { Carry(); });
}

UdpRelay::~UdpRelay() {
    mEnds = true;
    // Carry() polls and sends on these sockets, so it must be over before they are closed.
    mCarrying.join();
    for (const auto& [socket, client] : mClients) close(socket);
    close(mFront);
}

void UdpRelay::Carry() {
    while (!mEnds) {
        // Built anew each round, as Take() may add a client. The loop below walks this copy, so
        // that addition does not disturb it.
        std::vector<pollfd> sockets{{mFront, POLLIN, 0}};
        for (const auto& [socket, client] : mClients) sockets.push_back({socket, POLLIN, 0});
        poll(sockets.data(), sockets.size(), 1);
        for (const pollfd& ready : sockets) {
            if (ready.revents & POLLIN) Take(ready.fd, ready.fd != mFront);
        }
        SendWhatIsDue();
    }
}

void UdpRelay::Take(int socket, bool isFromServer) {
    char bytes[1 << 16];
    sockaddr_in sender{};
    socklen_t size = sizeof sender;
    const ssize_t count =
        recvfrom(socket, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&sender), &size);
    if (count < 0) return;
    if (isFromServer) bytesFromServer += static_cast<size_t>(count);
    Packet packet{.bytes = {bytes, static_cast<size_t>(count)}};
    packet.socket = isFromServer ? mFront : SocketFor(sender);
    packet.to = isFromServer ? mClients.at(socket) : mServer;
    // The dice give 0 up to but not including 1: a loss of 0 drops nothing, a loss of 1
    // everything.
    if (std::uniform_real_distribution<>()(mDice) < loss) return;
    // With one delay for all, packets leave in the order they came; a multimap also keeps equal
    // times in that order.
    mUnderWay.emplace(Clock::now() + mDelay, std::move(packet));
}

int UdpRelay::SocketFor(const sockaddr_in& client) {
    for (const auto& [socket, known] : mClients) {
        if (known.sin_port == client.sin_port) return socket;
    }
    const int socket = NewSocket();
    mClients[socket] = client;
    return socket;
}

void UdpRelay::SendWhatIsDue() {
    while (!mUnderWay.empty() && mUnderWay.begin()->first <= Clock::now()) {
        const Packet& packet = mUnderWay.begin()->second;
        sendto(packet.socket, packet.bytes.data(), packet.bytes.size(), 0,
               reinterpret_cast<const sockaddr*>(&packet.to), sizeof packet.to);
        mUnderWay.erase(mUnderWay.begin());
    }
}
