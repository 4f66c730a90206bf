#pragma once

#include <string>
#include <string_view>

// What a member is in a guild, in the server's words.
namespace GuildRoles {

constexpr std::string_view Admin = "admin", Senior = "senior", Junior = "junior";

// In the player's language. Whoever is neither admin nor senior is called a junior.
std::string NameOf(std::string_view role);

}  // namespace GuildRoles
