#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace devserver {

class Form;
class World;

struct Session {
    int64_t player;
    int64_t ends;  // by the world's clock; all last equally long
};

// Under which the token of a question is known: the file holds none that could be used.
std::string SessionKey(const Form& form);
// The log-in that gave this token. Refuses tokens that are unknown or too old.
Session FindSession(World& world, std::string_view token);

}  // namespace devserver
