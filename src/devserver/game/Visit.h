#pragma once

#include "devserver/game/Player.h"

namespace devserver {

struct Call;

// Of the happenings: what the player is told beside the answer to a question, such as "_AccLevelUp".
inline bool IsNews(std::string_view key) { return key.starts_with('_'); }

// One request of a player who is logged in: loads the profile, and in the end saves it and tells the client
// what it does not know yet.
class Visit {
public:
    explicit Visit(const Call& call);

    // The server's clock, which every answer carries.
    static engine::JsonObject Time(const World& world);

    // Saves, and answers the whole profile, or the partial one.
    engine::JsonObject TellAll();
    engine::JsonObject TellChanges();
    // The usual answer: the clock, and the changes below "profile" and "m_Data".
    engine::JsonObject Answer();
    // For an answer from which the client reads no news: they go out with the next one.
    void PutOffNews();
    // Saves after a refusal, from which a client reads nothing. The next answer sets it right.
    void EndRefused();

    Player player;

private:
    void Remember();

    const std::string mSession;
};

}  // namespace devserver
