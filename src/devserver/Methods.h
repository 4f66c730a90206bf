#pragma once

#include "engine/Json.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

class Database;
class Form;

// A question of a client, as the method that answers it gets it.
struct Call {
    Database& database;
    const Form& form;
    int64_t player = 0;  // who asks; 0 for those who have not logged in
};

// Thrown by a method that cannot do what it is asked. The client gets it, and nothing has changed.
struct Refusal {
    int error;
    std::string reason;  // players may read it
};

enum class Asker { Anyone, Player };

// One thing that clients can ask for.
struct Method {
    std::string_view service;
    std::string_view path;
    std::string_view name;
    Asker asker;
    // Its answer is the "data" of the envelope.
    engine::Json (*run)(const Call& call);
};

// The name under which clients ask for this game, and the service that plays it.
inline constexpr std::string_view GameName = "RUD_BETA";
inline constexpr std::string_view GameService = "zrud_betagm";

std::span<const Method> AccountMethods();
std::span<const Method> ProfileMethods();

// Does what is asked, in one transaction, and returns the envelope.
std::string Answer(Database& database, std::string_view path, const Form& form);
