#pragma once

#include "engine/Event.h"

#include <memory>
#include <mutex>
#include <string>
#include <vector>

// A web server on a thread of its own. This class alone greets, and repeats what it was asked.
class ZSimpleHTTPServer : public engine::Object {
public:
    // Names and values, decoded.
    using Query = std::vector<std::pair<std::string, std::string>>;
    struct Request {
        std::string method, path;
        Query query;
    };

    static constexpr const char* Loopback = "127.0.0.1";

    // Port 0 is any free one. Other machines reach it only at another address than the loopback.
    explicit ZSimpleHTTPServer(uint16_t port = 0, std::string address = Loopback);
    // A derived class stops it in its own destructor.
    virtual ~ZSimpleHTTPServer();

    // Begins to listen. False, and a line in the log, when it cannot.
    bool Initialize();
    // Returns when its thread has ended.
    void Stop();
    uint16_t Port() const { return _port; }

    // Its owner calls this in every frame: it does on the main thread what the requests have left for it.
    virtual void Update();
    // Raised by Update for each request that was served.
    engine::Event<const Query&> OnHttpRequest;

protected:
    // The body of the answer. These two run on the server's thread.
    virtual std::string Process(const Request& request);
    void Announce(const Query& query);

private:
    class Listener;

    uint16_t _port;
    const std::string mAddress;
    std::unique_ptr<Listener> _listener;
    std::mutex mServedLock;
    std::vector<Query> mServed;
};
