#pragma once

#include "devserver/Refusal.h"
#include "engine/Json.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace devserver {

class Form;
class World;

// A question of a client, as the method that answers it gets it.
struct Call {
    World& world;
    const Form& form;
    int64_t player = 0;  // who asks; 0 while nobody knows
};

// What a player asks for is done in one transaction. A method for anyone begins its own.
enum class Asker { Anyone, Player };

// One thing that clients can ask for.
struct Method {
    std::string_view service;
    std::string_view path;
    std::string_view name;
    Asker asker;
    // Its answer is the "data" of the envelope.
    engine::Json (*run)(Call& call);
    bool isDirect = false;  // answered at once, not through a ticket
};

// The name under which clients ask for this game, and the service that plays it.
inline constexpr std::string_view GameName = "RUD_BETA";
inline constexpr std::string_view GameService = "zrud_betagm";

std::span<const Method> AccountMethods();
std::span<const Method> ProfileMethods();
std::span<const Method> CampaignMethods();
std::span<const Method> CardMethods();
std::span<const Method> MailMethods();
std::span<const Method> ReplayMethods();
std::span<const Method> RoomMethods();

struct Envelope {
    std::string text;
    int64_t asker = 0;
    bool isDirect = false;
};

// Does what is asked. Threads may ask at the same time.
Envelope Answer(World& world, std::string_view path, const Form& form);
// For a player who is there and asks nothing: notices of what falls due reach him too.
void LookOn(World& world, int64_t player);
// The player says something in the own guild's hall.
void SayInGuild(World& world, int64_t player, const std::string& line);

}  // namespace devserver
