#pragma once

#include "devserver/game/world/Data.h"

#include <functional>

namespace devserver {

class World;

// One device that is connected to the chat.
struct Chatter {
    int64_t player = 0;
    std::string token;
    int64_t tokenEnds = std::numeric_limits<int64_t>::max();  // from then on it neither hears nor is heard
    std::function<void(std::string frame)> send;
    std::string room;  // of the guild, once it has joined
    // It may say so many lines at once; a line takes a second to come back.
    static constexpr int MostLines = 10;
    int lines = MostLines;
    int64_t lineTime = 0;
};

// Who is in the chat, and who hears what. It knows nothing of sockets, and belongs to one thread.
//
// A line carries the name and the level that the server knows, whatever its sender claims. The room of a
// guild is for those whose notes name it as their "guild".
class ChatRooms {
public:
    // Seconds between the pings of a client, and how much later one may come.
    static constexpr int PingInterval = 25, PingTimeout = 60;

    explicit ChatRooms(World& world) : mWorld(world) {}

    // Whom the token in this path and query stands for; none when it is not valid.
    std::optional<Chatter> Identify(std::string_view target) const;
    // An account has one place. Of two log-ins the later gets it, and the earlier is told so. False for one
    // connection too many.
    bool Enter(Chatter& chatter);
    void Leave(const Chatter& chatter);
    // False when it has said goodbye.
    bool Hear(Chatter& chatter, std::string_view frame);
    // To one player or to Everybody; whoever is not here misses it.
    void Notify(int64_t player, const engine::Json& content);

    // A player is still here, and has asked for nothing lately.
    std::function<void(int64_t player)> onPing = [](int64_t) {};
    // A line was said in the room of the player's guild: it also goes onto the board in their hall.
    std::function<void(int64_t player, std::string line)> onGuildLine = [](int64_t, const std::string&) {};

private:
    void ForgetExpired();
    void OnEvent(Chatter& chatter, std::string_view name, Data argument);
    void SayInPublic(const Chatter& from, Data content) const;
    // Every five minutes one of the valley's made-up players has something to say.
    void LetRivalTalk();
    void SayInRoom(const Chatter& from, const std::string& room, Data content) const;
    void SayInPrivate(const Chatter& from, int64_t to, Data content) const;
    // Not one whose place another has taken.
    bool IsPresent(const Chatter& chatter) const;
    bool IsIn(const Chatter& chatter, const std::string& room) const;
    // Nobody can drown out the others.
    bool MaySpeak(Chatter& chatter) const;
    // None for a line without a text.
    std::optional<engine::JsonObject> Line(const Chatter& from, Data content) const;
    std::string Frame(std::string_view event, std::string_view room, std::string_view from,
                      const engine::Json& content) const;
    engine::Json Card(int64_t player) const;

    World& mWorld;
    std::map<int64_t, Chatter*> mPresent;  // by player
    std::map<int64_t, int> mConnected;     // how many devices of a player's, displaced ones too
    int64_t mTalks = 0;                    // the rivals' last one, counted since 1970
};

}  // namespace devserver
