/*
 * Keeps a short JSON card in each player's row, so that others can be shown without reading a
 * whole profile. WriteCard derives it from the profile, together with the columns for the name and
 * the guild and the scores of two boards. CardOf reads it back for the request handlers, which
 * answer for the ids that the client has listed. WriteMissingCards fills in the rows whose card is
 * absent or not valid JSON.
 */
#include "devserver/game/world/Cards.h"

#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Boards.h"
#include "engine/Log.h"

namespace devserver {

namespace {

using engine::Json;

constexpr size_t MostCards = 200;

// Two names that differ only in capitals and blanks look alike.
std::string Looks(const std::string& fullName) {
    // "Old  Bear" and "old bear" both give "old bear", but "OldBear" gives "oldbear" and is
    // another name.
    std::vector<std::string> words = Data(Json(fullName)).Pieces(' ');
    return engine::ToLower(engine::Join(words, " "));
}

// The card of each player that the client has asked for and that there is.
template <class Show>
Json CardsOf(Call& call, Show show) {
    // The limit is checked before the first card is read. A player without a card is left out of
    // the answer, not refused.
    const std::vector<std::string_view> ids = engine::Split(call.form["listJid"], ',');
    Require(ids.size() <= MostCards, "These are too many players.");
    engine::JsonObject cards;
    for (const std::string_view id : ids) {
        const int64_t player = PlayerNumber(id);
        if (engine::JsonObject card = CardOf(call.world, player); !card.empty())
            cards[id] = show(player, std::move(card));
    }
    return cards;
}

Json ShowCards(Call& call) {
    return CardsOf(call, [&](int64_t player, engine::JsonObject card) {
        // The stored card has no guild. It is added to the copy that goes out.
        ObjectAt(card, "GameData")["Guild"] = GuildOnCard(call.world, player);
        return card;
    });
}

// 1 for whoever plays now, else when they last did. Rivals are seen in their guilds.
Json ShowOnlineStates(Call& call) {
    constexpr int64_t Recent = 5 * Minute;
    return CardsOf(call, [&world = call.world](int64_t player, const engine::JsonObject& card) {
        const int64_t lastSeen =
            player < 0 ? LastVisitToGuild(world, player) : Data(card.if_contains("m_LastLogin")).Time();
        // Somebody seen 4 minutes ago gives 1, and somebody seen exactly 5 minutes ago gives that
        // time itself.
        return engine::JsonObject{{"m_Online", world.Now() - lastSeen < Recent ? 1 : lastSeen}};
    });
}

Json ShowGuildCards(Call& call) {
    engine::JsonObject cards;
    // Goes by the guilds that there are, so an id that fits none has no entry, and one listed
    // twice has a single one.
    for (const Guild& guild : AllGuilds(call.world)) {
        const std::vector<std::string_view> ids = engine::Split(call.form["listJid"], ',');
        if (std::ranges::find(ids, guild.id) == ids.end()) continue;
        cards[guild.id] = {{"GameData",
                            {{"Name", guild["Name"].Text()},
                             {"Avatar", guild["Avatar"].Number()},
                             {"GuildPoint", guild["GuildPoint"].Number()},
                             {"MemberCount", guild.Members().size()}}}};
    }
    return cards;
}

constexpr Method Methods[] = {
    {GameService, "/data", "vcard", Asker::Player, ShowCards},
    {GameService, "/data", "onlinestat", Asker::Player, ShowOnlineStates},
    {GameService, "/data", "gvcard", Asker::Player, ShowGuildCards},
};

}  // namespace

std::span<const Method> CardMethods() { return Methods; }

engine::JsonObject CardOf(World& world, int64_t player) {
    Query card(world.database, "select card from player where id = ? and card is not null", {player});
    return card.Next() ? ReadObject(card.Text(0)) : engine::JsonObject();
}

void WriteCard(World& world, int64_t player, Data profile) {
    const Data notes = profile["_server"];
    const engine::JsonObject card{{"m_LastLogin", notes["lastSeen"].Time()},
                                  {"GameData",
                                   {{"Name", profile["Name"].Text()},
                                    {"Level", profile["Level"].Number()},
                                    {"VIP", profile["VIP"]["_VIP"].Number()},
                                    {"Avatar", profile["Avatar"].Number()},
                                    {"Frame", profile["Frame"].Number()}}}};
    Run(world.database, "update player set card = ?, looks = ?, guild = ? where id = ?",
        {boost::json::serialize(card), Looks(profile["Name"].Text()), notes["guild"].Text(), player});
    // Both scores are worked out anew with each card, but SetScore does not store one that is the
    // same as before.
    SetScore(world, "hpow", player, TeamPower(world, profile));
    SetScore(world, "acclevel", player, profile["Level"].Number());
}

void WriteMissingCards(World& world) {
    std::vector<int64_t> players;
    // The ids are gathered first, and the query ends with its loop, because WriteCard changes the
    // very column by which it selects.
    for (Query missing(world.database, "select id from player where card is null or not json_valid(card)");
         missing.Next();)
        players.push_back(missing.Integer(0));
    for (const int64_t player : players) {
        Query stored(world.database, "select profile from player where id = ?", {player});
        stored.Next();
        const std::optional<Json> profile = engine::ParseJson(stored.Text(0));
        if (profile) {
            WriteCard(world, player, *profile);
        } else {
            // The card stays as it was, so the next call tries this player again, and the others
            // still get theirs.
            engine::LogWarning("the profile of " + AccountId(player) + " cannot be read");
        }
    }
}

int64_t PlayerNamed(World& world, const std::string& name) {
    // WriteCard has stored this column through Looks as well. Whoever changes Looks must have the
    // cards written anew, or names stored in the old form are no longer found.
    Query named(world.database, "select id from player where looks = ?", {Looks(FullName(name))});
    return named.Next() ? named.Integer(0) : 0;
}

}  // namespace devserver
