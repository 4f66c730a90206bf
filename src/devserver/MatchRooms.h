#pragma once

#include "engine/Json.h"

#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

namespace devserver {

class Form;
class Helper;

// The rooms in which players meet in real time. Each is a program of its own, started when somebody looks for
// one, and tells the server now and then how it stands. Threads may ask at the same time.
class MatchRooms {
public:
    // Where the rooms post to.
    static constexpr std::string_view Path = "/room";
    // Further options that each gets, for tests: {"-patient", "yes"}.
    static inline std::vector<std::string> Options;

    using Notify = std::function<void(int64_t player, const engine::Json& content)>;

    // With the address of this server.
    MatchRooms(std::string address, Notify notify);
    MatchRooms(const MatchRooms&) = delete;
    ~MatchRooms();

    // The player gets a notice with the address as soon as the room is up. False when all rooms are taken.
    bool FindFor(int64_t player);
    // A room has posted.
    void Hear(const Form& form);

private:
    struct Room {
        std::string id;  // which nobody else knows
        std::unique_ptr<Helper> program;
        int port = 0;  // 0 until it is up
        bool isFree = true;
        std::set<int64_t> guests;  // who was sent there
    };

    // Who has left a room may come back to it.
    Room* FindFreeFor(int64_t player);
    Room* Open();
    void Invite(const Room& room, int64_t player) const;

    const std::string mAddress;
    const Notify mNotify;
    std::mutex mLock;  // of the rooms
    std::vector<std::unique_ptr<Room>> mRooms;
};

}  // namespace devserver
