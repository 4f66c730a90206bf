#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/game/Player.h"

// What anybody may look up about other players.
namespace devserver {

namespace {

using engine::Json;

constexpr size_t MostCards = 200;

// The card of each player that the client has asked for and that there is.
Json CardsOf(Call& call, Json (*cardOf)(const World& world, Data profile)) {
    const std::vector<std::string_view> ids = engine::Split(call.form["listJid"], ',');
    Require(ids.size() <= MostCards, "These are too many players.");
    engine::JsonObject cards;
    for (const std::string_view id : ids) {
        Query player(call.world.database, "select profile from player where id = ?", {PlayerNumber(id)});
        if (player.Next())
            cards[id] = cardOf(call.world, engine::ParseJson(player.Text(0)).value_or(nullptr));
    }
    return cards;
}

Json Card(const World&, Data profile) {
    return {{"m_LastLogin", profile["_server"]["lastSeen"].Time()},
            {"GameData",
             {{"Name", profile["Name"].Text()},
              {"Level", profile["Level"].Number()},
              {"VIP", profile["VIP"]["_VIP"].Number()},
              {"Avatar", profile["Avatar"].Number()},
              {"Frame", profile["Frame"].Number()}}}};
}

// 1 for whoever plays now, else when they last did.
Json OnlineState(const World& world, Data profile) {
    constexpr int64_t Recent = 300 * Second;
    const int64_t lastSeen = profile["_server"]["lastSeen"].Time();
    return engine::JsonObject{{"m_Online", world.Now() - lastSeen < Recent ? 1 : lastSeen}};
}

constexpr Method Methods[] = {
    {GameService, "/data", "vcard", Asker::Player, [](Call& call) { return CardsOf(call, Card); }},
    {GameService, "/data", "onlinestat", Asker::Player,
     [](Call& call) { return CardsOf(call, OnlineState); }},
    // This server keeps no guilds.
    {GameService, "/data", "gvcard", Asker::Player, [](Call&) { return Json(engine::JsonObject()); }},
};

}  // namespace

std::span<const Method> CardMethods() { return Methods; }

}  // namespace devserver
