/*
 * Founds the guilds of the rivals, fills them and books the points they earn. A guild's document
 * is shared under its id, and its number stands for it on the boards. SettleGuilds must found the
 * guilds before seating anybody, because Join writes into their documents.
 */
#include "devserver/game/Guilds.h"

#include "devserver/game/Boards.h"
#include "devserver/game/Player.h"
#include "devserver/game/Rivals.h"

#include <numeric>

namespace devserver {

namespace {

engine::JsonObject& DataOf(World& world, const std::string& id) {
    return ObjectAt(GuildDocument(world, id), "m_Data");
}

void Found(World& world, const std::string& id, Data rules) {
    DataOf(world, id) = {{"Name", rules["Name"].Text()},
                         {"Avatar", rules["Avatar"].Number()},
                         {"GuildPoint", rules["Points"].Number()},
                         {"_RequiredLevel", rules["Level"].Number()},
                         {"_IsApproval", rules["Approves"].Number()},
                         {"_IsAutoBossStart", rules["StartsBoss"].Number()}};
    GuildDocument(world, id)["_id"] = id;
    SetScore(world, "guild_gp", GuildNumber(id), rules["Points"].Number());
}

void Join(Player& rival, const std::string& id) {
    rival.Notes()["guild"] = id;
    rival.Save();
    engine::JsonObject& guild = GuildDocument(rival.world, id);
    // They come by rising levels, and the last one leads.
    guild["m_Leader"] = AccountId(rival.id);
    Increase(guild, "m_MemberCount", 1);
}

// Each goes where most seats are left, so that everywhere some of all levels meet. The last seats are in no
// guild.
void Seat(World& world, int first, int last, std::vector<int> seats) {
    // The last entry holds those left over. For rivals 1 to 10 and seats of 4 and 3 it is 3; the
    // first two rivals then go to guild 1, the third to guild 2 and the fourth to none, as the
    // first of equals wins.
    seats.push_back(last - first + 1 - std::accumulate(seats.begin(), seats.end(), 0));
    for (int rival = first; rival <= last; ++rival) {
        const auto place = std::ranges::max_element(seats);
        --*place;
        if (place + 1 != seats.end()) Join(world.Meet(-rival), GuildId(place - seats.begin() + 1));
    }
}

}  // namespace

std::string GuildId(int64_t guild) { return "g" + engine::ToText(guild); }

int64_t GuildNumber(std::string_view id) {
    const int64_t guild = id.empty() ? 0 : engine::ParseNumber<int>(id.substr(1)).value_or(0);
    // Only the exact spelling counts: "g7" gives 7, but "g07" and "x7" turn back into "g7" and so
    // give 0.
    return GuildId(guild) == id ? guild : 0;
}

engine::JsonObject& GuildDocument(World& world, const std::string& id) { return world.Shared("guild:" + id); }

void SettleGuilds(World& world) {
    std::vector<int> veterans, others;
    int64_t number = 0;
    // Both lists keep the order of the founding, as Seat takes a position plus one for the guild's
    // number.
    for (const Data rules : world.Setting("Rivals")["Guilds"].Items()) {
        Found(world, GuildId(++number), rules);
        veterans.push_back(rules["Veterans"].Number());
        others.push_back(rules["Others"].Number());
    }
    // The veterans come second, so that one of them leads wherever a guild has any: each who joins
    // becomes the leader.
    Seat(world, 1, FirstVeteran - 1, others);
    Seat(world, FirstVeteran, Rivals, veterans);
}

void AddGuildPoints(Player& player, int points) {
    const std::string id = player["_server"]["guild"].Text();
    if (id.empty()) return;
    // These points and the score on the board start equal in Found, but are kept apart from then
    // on.
    Increase(DataOf(player.world, id), "GuildPoint", points);
    // The board counts all that was ever earned.
    const int64_t number = GuildNumber(id);
    SetScore(player.world, "guild_gp", number, ScoreOf(player.world, "guild_gp", number) + points);
}

}  // namespace devserver
