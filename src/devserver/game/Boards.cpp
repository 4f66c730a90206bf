#include "devserver/game/Boards.h"

#include "devserver/game/Cards.h"
#include "devserver/game/Player.h"
#include "engine/Numbers.h"

#include <numeric>

namespace devserver {

namespace {

// Who stands in a team, and the power of an average one of them at strength 1.
struct Places {
    std::string_view list;
    size_t count;
    double basePower;
};
constexpr Places TeamPlaces[] = {{"ListHero", 3, 280}, {"ListPet", 2, 150}};

// By how much health, damage and skill power have grown.
double Strength(Data character) {
    constexpr double PerLevel = 0.04, PerLevelAndStar = 0.02, PerGrade = 0.3, PerQuality = 0.1,
                     PerItem = 0.04;
    const auto isWorn = [](Data stars) { return stars.Number(-1) >= 0; };
    const auto items = static_cast<double>(std::ranges::count_if(character["ItemStars"].Items(), isWorn));
    const double growth = PerLevel + PerLevelAndStar * character["Star"].Number();
    return 1 + character["Level"].Number() * growth + PerGrade * (character["Grade"].Number(1) - 1) +
           PerQuality * (character["Quality"].Number(1) - 1) + PerItem * items;
}

struct Standing {
    int64_t member;
    int64_t score;
    int64_t rank;
    Data card;
};

engine::JsonObject Record(const Standing& standing) {
    return {{"member", AccountId(standing.member)},
            {"rank", standing.rank},
            {"score", standing.score},
            {"avatar", standing.card["GameData"]["Avatar"].Number()},
            {"member_data", standing.card["GameData"]["Name"].Text()}};
}

// Null for somebody who has not scored.
engine::Json RecordOf(World& world, std::string_view board, int64_t member) {
    const int score = ScoreOf(world, board, member);
    if (score <= 0) return nullptr;
    Query better(
        world.database,
        "select count(*) from score where board = ?1 and (score > ?2 or (score = ?2 and member < ?3))",
        {board, score, member});
    better.Next();
    const engine::Json card = CardOf(world, member);
    return Record({member, score, 1 + better.Integer(0), card});
}

}  // namespace

int RoughTeamPower(Data profile) {
    double power = 0;
    for (const auto& [list, count, basePower] : TeamPlaces) {
        std::vector<double> strengths;
        for (const Data character : profile[list].Items()) strengths.push_back(Strength(character));
        std::ranges::sort(strengths, std::greater());
        strengths.resize(count);
        power += basePower * std::accumulate(strengths.begin(), strengths.end(), 0.0);
    }
    return engine::Round(power);
}

void SetScore(World& world, std::string_view board, int64_t member, int score) {
    Run(world.database, "insert or replace into score (board, member, score) values (?, ?, ?)",
        {board, member, score});
}

int ScoreOf(World& world, std::string_view board, int64_t member) {
    Query score(world.database, "select score from score where board = ? and member = ?", {board, member});
    return score.Next() ? static_cast<int>(score.Integer(0)) : 0;
}

engine::JsonObject BoardPage(Player& asker, std::string_view board, int page, int pageSize) {
    asker.Save();
    engine::JsonArray records;
    const int64_t first = int64_t{page} * pageSize;
    Query best(asker.world.database,
               "select member, score, card from score join player on id = member"
               " where board = ? and score > 0 order by score desc, member limit ? offset ?",
               {board, pageSize, first});
    while (best.Next()) {
        const engine::Json card = engine::ParseJson(best.Text(2)).value_or(nullptr);
        const int64_t rank = first + 1 + std::ssize(records);
        records.push_back(Record({best.Integer(0), best.Integer(1), rank, card}));
    }
    return {{"me", RecordOf(asker.world, board, asker.id)}, {"data", std::move(records)}};
}

}  // namespace devserver
