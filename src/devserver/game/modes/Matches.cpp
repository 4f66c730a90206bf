/*
 * Keeps a database row for each battle from its start to its end. OpenMatch writes the terms;
 * CloseMatch finds them again, hands them to the mode's settle function and stores the happenings
 * as the result. A row without a result is a battle still going on, which is what IsFighting and
 * IsUnderAttack look for.
 */
#include "devserver/game/modes/Matches.h"

#include "devserver/Secrets.h"

namespace devserver {

namespace {

// A battle can be paused for as long as a log-in lasts.
constexpr int64_t LongestMatch = Day;

// Whether the search finds a match, and it began no longer than `age` ago. The clock may have been put back
// since.
bool IsOpen(World& world, const char* search, std::initializer_list<Query::Value> values, int64_t age) {
    // Only the end is stored, and it lies LongestMatch after the beginning. The searches ask for
    // max(), which gives a row even when nothing matches, so Next alone does not prove that there
    // is a match.
    Query latest(world.database, search, values);
    return latest.Next() && std::abs(world.Now() - (latest.Integer(0) - LongestMatch)) <= age;
}

void RequireLogInFor(const Player& player, int64_t time) {
    RequireLogIn(player.logInEnds - player.world.Now() >= time);
}

}  // namespace

OpenedMatch OpenMatch(Player& player, std::string_view mode, engine::JsonObject terms, const Player* target) {
    World& world = player.world;
    RequireLogInFor(player, Hour);
    Require(!target || target->IsReadable(), "This profile cannot be read.", 500);
    const OpenedMatch match{NewSecret(), world.Roll(std::numeric_limits<int>::max())};
    // AttackOf reads the target from the terms, while IsUnderAttack searches by the column that is
    // filled below.
    if (target) terms["target"] = AccountId(target->id);
    terms["day"] = world.Today();
    // Ended matches stay until their time is up, because CloseMatch may have to repeat their
    // results.
    Run(world.database, "delete from match where player = ? and (result is null or ends < ?)",
        {player.id, world.Now()});
    Run(world.database, "insert into match (id, player, mode, terms, ends, target) values (?, ?, ?, ?, ?, ?)",
        {match.id, player.id, mode, boost::json::serialize(terms), world.Now() + LongestMatch,
         target ? target->id : 0});
    return match;
}

void RequireTimeToFight(const Player& player) { RequireLogInFor(player, 2 * Hour); }

void PayForSearch(Player& player, std::string_view record, std::string_view settings, int error) {
    const std::vector<std::string> prices =
        player.world.OnlyRow("GeneralInfo")[settings]["MatchingGoldCost"].Pieces();
    // Without prices a search is free, and it is not counted either.
    if (prices.empty()) return;
    const auto level = static_cast<size_t>(player[record]["_CostLevel"].Number());
    // Past the end of the list the last price stays. With three prices, levels 0, 1 and 2 pay
    // their own, and level 5 pays the third.
    player.Pay("Gold", engine::ParseNumber<int>(prices[std::min(level, prices.size() - 1)]).value_or(0),
               error);
    Increase(ObjectAt(player.profile, record), "_CostLevel", 1);
}

void CloseMatch(Player& player, std::string_view mode, std::string_view id,
                const std::function<void(Data terms)>& settle, EndCodes codes) {
    World& world = player.world;
    Query match(world.database,
                "select terms, result from match where id = ? and player = ? and mode = ? and ends >= ?",
                {id, player.id, mode, world.Now()});
    const std::optional<engine::Json> terms = match.Next() ? engine::ParseJson(match.Text(0)) : std::nullopt;
    Require(terms.has_value(), "This battle is over.", codes.unknown);
    const bool isOfToday = Data(*terms)["day"].Number() == world.Today();
    // Comes before the look at the stored result, so a mode with such a code refuses even a
    // repeated end on the next day.
    Require(isOfToday || codes.ofAnEarlierDay == 0, "This battle was yesterday's.", codes.ofAnEarlierDay);
    // Returning here keeps settle from granting a reward twice.
    if (const std::optional<engine::Json> result = engine::ParseJson(match.Text(1))) {
        for (const auto& [key, value] : Data(*result).Members()) player.happenings[key] = *value.Raw();
        return;
    }
    // If this throws, no result is stored and the match stays open.
    settle(*terms);
    // Levels and tasks are news only once.
    engine::JsonObject result;
    for (const auto& [key, value] : player.happenings) {
        if (!IsNews(key)) result[key] = value;
    }
    Run(world.database, "update match set result = ? where id = ?", {boost::json::serialize(result), id});
}

// Any status but "win" counts as a defeat. The target must stand in the terms, so the match has to
// be opened with one.
PastAttack AttackOf(Player& player, std::string_view mode, Data terms, Data told) {
    return {.mode = mode,
            .attacker = player,
            .defender = player.world.Meet(terms["target"].Text()),
            .attackers = terms["team"].Pieces('_'),
            .defenders = terms["defenders"].Pieces('_'),
            .attackerWins = told["status"].Text() == "win",
            .replay = ReplayKey(player, told["replayID"].Text()),
            .time = player.world.Now(),
            .more = {}};
}

// A match stops counting as soon as CloseMatch has stored its result.
bool IsFighting(const Player& player) {
    return IsOpen(player.world, "select max(ends) from match where player = ? and result is null",
                  {player.id}, 10 * Minute);
}

// If a match began 7 minutes ago, the attacker still counts as fighting, but his target is no
// longer under attack.
bool IsUnderAttack(const Player& player, std::string_view mode) {
    return IsOpen(player.world,
                  "select max(ends) from match where target = ? and mode = ? and result is null",
                  {player.id, mode}, 5 * Minute);
}

// The search asks for the player too, so the key of somebody else's upload is replaced by a new
// one.
std::string ReplayKey(const Player& player, const std::string& sent) {
    Query upload(player.world.database, "select 1 from replay where key = ? and player = ?",
                 {sent, player.id});
    return upload.Next() ? sent : NewSecret();
}

}  // namespace devserver
