/*
 * Stores one score for each board and member, and makes ranked pages out of them. Ranks are not
 * stored: they follow from the order by falling score, then by rising member number. RecordOf and
 * BoardPage each express this order in their own query, and must agree or a player's own rank
 * would differ from the one on the page.
 */
#include "devserver/game/Boards.h"

#include "devserver/game/Cards.h"
#include "devserver/game/Guilds.h"
#include "devserver/game/Player.h"

namespace devserver {

namespace {

// The first letters of the boards on which guilds stand, not players.
constexpr std::string_view GuildBoards[] = {"guild_gp", "gw", "boss:guild_global:"};

bool IsForGuilds(std::string_view board) {
    return std::ranges::any_of(GuildBoards, [&](std::string_view begin) { return board.starts_with(begin); });
}

// On a board of guilds `member` is read as a guild's number, otherwise as a player's, so the same
// number means different things on different boards.
engine::JsonObject Record(World& world, std::string_view board, int64_t member, int64_t score, int64_t rank) {
    engine::JsonObject record{{"rank", rank}, {"score", score}};
    if (IsForGuilds(board)) {
        const Guild guild(world, GuildId(member));
        record.insert({{"member", guild.id},
                       {"avatar", guild["Avatar"].Number()},
                       {"member_data", guild["Name"].Text()}});
    } else {
        const engine::JsonObject card = CardOf(world, member);
        const Data player = Data(card)["GameData"];
        record.insert({{"member", AccountId(member)},
                       {"avatar", player["Avatar"].Number()},
                       {"member_data", player["Name"].Text()}});
    }
    return record;
}

// Null for somebody who has not scored.
engine::Json RecordOf(World& world, std::string_view board, int64_t member) {
    const int score = ScoreOf(world, board, member);
    if (score <= 0) return nullptr;
    // The rank is one more than the number of members ahead. With 50 for member 3, 50 for member 8
    // and 40 for member 1, member 8 has one ahead and is second, and member 1 is third.
    Query better(
        world.database,
        "select count(*) from score where board = ?1 and (score > ?2 or (score = ?2 and member < ?3))",
        {board, score, member});
    better.Next();
    return Record(world, board, member, score, 1 + better.Integer(0));
}

}  // namespace

void SetScore(World& world, std::string_view board, int64_t member, int score) {
    // Replaces the old score; whoever wants to add to it must read it first, as AddGuildPoints
    // does.
    Run(world.database, "insert or replace into score (board, member, score) values (?, ?, ?)",
        {board, member, score});
}

int ScoreOf(World& world, std::string_view board, int64_t member) {
    Query score(world.database, "select score from score where board = ? and member = ?", {board, member});
    return score.Next() ? static_cast<int>(score.Integer(0)) : 0;
}

engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize) {
    World& world = asker.world;
    // The page is read from the database, so the players are saved before it.
    world.SavePlayers();
    engine::JsonArray records;
    // Page 3 of 20 skips 60 records and starts at rank 61. The product is widened first, so that a
    // large page number does not overflow an int.
    const int64_t first = int64_t{page} * pageSize;
    Query best(world.database,
               "select member, score from score where board = ? and score > 0"
               " order by score desc, member limit ? offset ?",
               {board, pageSize, first});
    while (best.Next()) {
        const int64_t rank = first + 1 + std::ssize(records);
        records.push_back(Record(world, board, best.Integer(0), best.Integer(1), rank));
    }
    // Somebody without a guild gets number 0 here; guilds count from 1, so "me" is then null.
    const int64_t self = IsForGuilds(board) ? GuildNumber(asker["_server"]["guild"].Text()) : asker.id;
    return {{"me", RecordOf(world, board, self)}, {"data", std::move(records)}};
}

Data PrizeOf(Data prizes, int rank) {
    // Both ends are included: "Rank|4|10" fits 4 and 10. Keys without exactly three parts are
    // skipped, a bound that is no number counts as 0, and the first fitting range wins.
    for (const auto& [range, prize] : prizes.Members()) {
        const std::vector<std::string_view> words = engine::Split(range, '|');
        if (words.size() != 3) continue;
        const int from = engine::ParseNumber<int>(words[1]).value_or(0);
        const int to = engine::ParseNumber<int>(words[2]).value_or(0);
        if (rank >= from && rank <= to) return prize;
    }
    return {};
}

}  // namespace devserver
