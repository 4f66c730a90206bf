#pragma once

#include "devserver/game/player/Player.h"

namespace devserver {

struct Call;

// What a player's client is told at the end of a request: all that it does not know yet.
class Visit {
public:
    explicit Visit(const Call& call);

    // The server's clock, which every answer carries.
    static engine::JsonObject Time(const World& world);

    // The whole profile, or the partial one.
    engine::JsonObject TellAll();
    engine::JsonObject TellChanges();
    // The usual answer: the clock, and the changes below "profile" and "m_Data".
    engine::JsonObject Answer();
    // For an answer from which the client reads no news: they go out with the next one.
    void PutOffNews();
    // After a refusal, from which a client reads nothing. The next answer sets it right.
    void EndRefused();

    Player& player;

private:
    engine::JsonObject Seen() const;
    void Remember();
    // The whole guild when it has changed, unless the answer lists others.
    void TellGuild(engine::JsonObject& changes, Data seen);

    const std::string mSession;
    std::string mGuildTold;
};

}  // namespace devserver
