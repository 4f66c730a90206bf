/*
 * OpenMatch stores a battle's terms under a new id, and CloseMatch settles the battle by those
 * stored terms, so the caller has to bring back only the id and the mode. A settled row keeps its
 * result, from which a repeated closing is answered.
 */
#include "devserver/game/Matches.h"

#include "devserver/Secrets.h"
#include "devserver/game/Visit.h"

namespace devserver {

OpenedMatch OpenMatch(Player& player, std::string_view mode, const engine::JsonObject& terms) {
    // A battle can be paused for as long as a log-in lasts.
    constexpr int64_t Longest = Day;
    World& world = player.world;
    const OpenedMatch match{NewSecret(), world.Roll(std::numeric_limits<int>::max())};
    // Settled battles stay until their time is over, because their closing may still be told
    // again.
    Run(world.database, "delete from match where player = ? and (result is null or ends < ?)",
        {player.id, world.Now()});
    Run(world.database, "insert into match (id, player, mode, terms, ends) values (?, ?, ?, ?, ?)",
        {match.id, player.id, mode, boost::json::serialize(terms), world.Now() + Longest});
    return match;
}

void CloseMatch(Player& player, std::string_view mode, std::string_view id,
                const std::function<void(Data terms)>& settle) {
    Database& database = player.world.database;
    Query match(database,
                "select terms, result from match where id = ? and player = ? and mode = ? and ends >= ?",
                {id, player.id, mode, player.world.Now()});
    Require(match.Next(), "This battle is over.");
    // Only a settled battle has a result that parses. Its happenings are copied out, and settle is
    // not called a second time.
    if (const std::optional<engine::Json> result = engine::ParseJson(match.Text(1))) {
        for (const auto& [key, value] : result->as_object()) player.happenings[key] = value;
        return;
    }
    const engine::Json terms = engine::ParseJson(match.Text(0)).value();
    settle(terms);
    // Levels and tasks are news only once.
    engine::JsonObject result;
    for (const auto& [key, value] : player.happenings) {
        if (!IsNews(key)) result[key] = value;
    }
    Run(database, "update match set result = ? where id = ?", {boost::json::serialize(result), id});
}

}  // namespace devserver
