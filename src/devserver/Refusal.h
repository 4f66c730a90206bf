#pragma once

#include <string>

namespace devserver {

// Thrown by whatever cannot do what a client asks. The client gets it, and nothing has changed.
struct Refusal {
    int error;
    std::string reason;         // players may read it
    bool keepsChanges = false;  // of a batch: what went before it stays
};

// `Require(hero.Level() >= 2, "The hero is too young for that.")`
inline void Require(bool holds, std::string_view reason, int error = 400) {
    if (!holds) throw Refusal{error, std::string(reason)};
}

// The game knows by these words that its log-in is over, and asks the player for a new one.
inline void RequireLogIn(bool lasts) { Require(lasts, "Access Token Invalid", 403); }

}  // namespace devserver
