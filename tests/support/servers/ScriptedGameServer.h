#pragma once

#include "support/servers/WebServer.h"

#include <deque>

// A game server that answers as a test tells it: every question gets a ticket, every ticket its answer.
class ScriptedGameServer {
public:
    ScriptedGameServer();

    // "127.0.0.1:port"
    std::string Address() const;
    // What a path answers from now on, in the envelope's text; at first {"err":0} with the path as its data.
    void SetResult(const std::string& path, const std::string& envelope);
    // Milliseconds that the tickets name; a text, because a test may want nonsense.
    void SetWait(const std::string& rt);
    // Answers the next question for the path in this way instead. Several take their turns.
    void Next(const std::string& path, WebAnswer answer);

    // The forms that came for a path, decoded: "service=zauth&method=login".
    std::vector<std::string> Forms(const std::string& path) const;

private:
    WebAnswer Answer(const WebQuestion& question);

    mutable std::mutex mLock;
    std::map<std::string, std::string> mResults;
    std::map<std::string, std::deque<WebAnswer>> mNext;
    std::map<std::string, std::string> mTickets;
    std::string mWait = "0";
    WebServer mWeb;
};
