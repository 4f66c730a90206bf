/*
 * Keeps scores by board and member in the database, and turns them into ranks and lists of
 * records. A page takes its rows in order of score and counts their places on from its first one,
 * while RankOf finds a single place from sums over groups of members. The name of a board decides
 * whether its members are looked up as guilds or as players. Prizes are found by matching a rank
 * with the ranges in a row's keys.
 */
#include "devserver/game/world/Boards.h"

#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"
#include "devserver/game/world/Cards.h"

namespace devserver {

namespace {

// The first letters of the boards on which guilds stand, not players.
constexpr std::string_view GuildBoards[] = {"guild_gp", "gw", "boss:guild_global:"};

// Whatever begins with one of these counts, so a board of players must not be called "gwen", for
// example.
bool IsForGuilds(std::string_view board) {
    return std::ranges::any_of(GuildBoards, [&](std::string_view begin) { return board.starts_with(begin); });
}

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
    const int rank = RankOf(world, board, member);
    if (rank == 0) return nullptr;
    return Record(world, board, member, ScoreOf(world, board, member), rank);
}

// A part of the leaderboard. The first place is 0.
engine::JsonArray Records(World& world, std::string_view board, int64_t first, int64_t count) {
    // The query and CardOf read the database, so what the loaded players have changed must be
    // there first.
    world.SavePlayers();
    engine::JsonArray records;
    Query best(world.database,
               "select member, score from score where board = ? and score > 0"
               " order by score desc, member limit ? offset ?",
               {board, count, first});
    while (best.Next()) {
        // Record would build a Guild from a number that has none. Such a row is left out, and the
        // list may be shorter than count.
        if (IsForGuilds(board) && !IsGuild(world, GuildId(best.Integer(0)))) continue;
        const int64_t rank = first + 1 + std::ssize(records);
        records.push_back(Record(world, board, best.Integer(0), best.Integer(1), rank));
    }
    return records;
}

}  // namespace

void SetScore(World& world, std::string_view board, int64_t member, int score) {
    if (ScoreOf(world, board, member) == score) return;
    Run(world.database, "delete from score where board = ? and member = ?", {board, member});
    Run(world.database, "insert into score (board, member, score) values (?, ?, ?)", {board, member, score});
}

int ScoreOf(World& world, std::string_view board, int64_t member) {
    Query score(world.database, "select score from score where board = ? and member = ?", {board, member});
    return score.Next() ? static_cast<int>(score.Integer(0)) : 0;
}

int RankOf(World& world, std::string_view board, int64_t member) {
    Query own(world.database, "select standing from score where board = ? and member = ? and score > 0",
              {board, member});
    if (!own.Next()) return 0;
    // Of each width, those stretches before the own one that no wider one has counted.
    Query better(world.database,
                 "select sum(members) from width cross join crowd using (bits)"
                 " where board = ?1 and stretch > ?2 >> bits and stretch <= (?2 >> bits | 255)",
                 {board, own.Integer(0)});
    // With widths of 0 and 8 bits, a standing of 4660 counts the narrow stretches 4661 to 4863,
    // then the wide ones 19 to 255, which begin at 4864, so nobody counts twice. A sum gives one
    // row even when nothing matches, so Next needs no check.
    better.Next();
    return 1 + static_cast<int>(better.Integer(0));
}

engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize) {
    // Page 2 of 20 skips 40 records and starts with rank 41. This goes before RecordOf, because
    // Records saves the players first.
    engine::JsonArray records = Records(asker.world, board, int64_t{page} * pageSize, pageSize);
    const int64_t self = IsForGuilds(board) ? GuildNumber(OwnGuild(asker)) : asker.id;
    return {{"me", RecordOf(asker.world, board, self)}, {"data", std::move(records)}};
}

engine::JsonArray BoardAround(Player& player, std::string_view board, int reach) {
    const int rank = RankOf(player.world, board, player.id);
    if (rank == 0) return {};
    // Rank 5 with a reach of 2 skips 2 and takes 5, the ranks 3 to 7. Rank 2 with a reach of 3 is
    // cut off at the top and takes the ranks 1 to 5.
    const int first = std::max(rank - 1 - reach, 0);
    return Records(player.world, board, first, rank + reach - first);
}

bool HoldsRank(std::string_view key, int rank) {
    const std::vector<std::string_view> words = engine::Split(key, '|');
    if (words.size() != 3) return false;
    // An end that is no number counts as 0: "Rank|4|x" holds no rank, and "Rank|x|10" holds 1 to
    // 10.
    const auto end = [&](size_t word) { return engine::ParseNumber<int>(words[word]).value_or(0); };
    return end(1) <= rank && rank <= end(2);
}

Data PrizeOfRank(Data row, int rank) {
    for (const auto& [key, prize] : row.Members()) {
        if (HoldsRank(key, rank)) return prize;
    }
    return {};
}

}  // namespace devserver
