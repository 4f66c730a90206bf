#pragma once

#include "engine/Json.h"

#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace devserver {

class Form;
class World;

struct WebReply {
    int status = 200;
    std::string body;
    std::string type = "text/plain";
};

// What the server answers over the web. Most questions get a ticket, for which the client asks again. Threads
// may ask at the same time.
class FrontDesk {
public:
    // `address` is where clients reach this server.
    FrontDesk(World& world, std::string address);

    WebReply Get(std::string_view path) const;
    WebReply Post(std::string_view path, std::string_view body);

private:
    struct Ticket {
        std::string id;
        int64_t issued;
    };
    // The tickets of one asker, the oldest first, and the room that their answers take.
    struct Pile {
        std::deque<Ticket> tickets;
        size_t weight = 0;
    };

    std::string Directory() const;
    std::string IssueTicket(int64_t asker, std::string answer);
    void MakeRoom();
    void ForgetOldest(Pile& pile);
    WebReply CheckTickets(const Form& form) const;
    engine::JsonArray Collect(const std::vector<std::string_view>& tickets) const;

    World& mWorld;
    const std::string mAddress;
    mutable std::mutex mLock;  // of what follows
    // By ticket. An answer may get lost on its way, so it stays for a while, if there is room.
    std::map<std::string, std::string, std::less<>> mAnswers;
    std::map<int64_t, Pile> mPiles;
    size_t mWeight = 0;
};

}  // namespace devserver
