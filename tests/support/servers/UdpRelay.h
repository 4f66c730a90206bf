#pragma once

#include <netinet/in.h>

#include <atomic>
#include <chrono>
#include <map>
#include <random>
#include <string>
#include <thread>

// A bad line to a server on loopback: clients connect to the relay's port, and it loses and delays their
// packets both ways.
class UdpRelay {
public:
    explicit UdpRelay(int serverPort, double loss = 0, std::chrono::milliseconds delay = {});
    UdpRelay(const UdpRelay&) = delete;
    ~UdpRelay();

    int Port() const { return mPort; }
    // How many of all packets it loses. At 1 the line is cut.
    std::atomic<double> loss;
    // All that the server sent, with what was lost.
    std::atomic<size_t> bytesFromServer = 0;

private:
    using Clock = std::chrono::steady_clock;

    struct Packet {
        int socket;  // on which it leaves
        sockaddr_in to;
        std::string bytes;
    };

    void Carry();
    void Take(int socket, bool isFromServer);
    int SocketFor(const sockaddr_in& client);
    void SendWhatIsDue();

    const sockaddr_in mServer;
    const std::chrono::milliseconds mDelay;
    const int mFront;  // where the clients send to
    int mPort = 0;
    std::map<int, sockaddr_in> mClients;  // by the socket that stands for each before the server
    std::multimap<Clock::time_point, Packet> mUnderWay;
    std::mt19937 mDice{1};
    std::atomic<bool> mEnds = false;
    std::thread mCarrying;
};
