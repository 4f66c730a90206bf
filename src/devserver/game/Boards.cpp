#include "devserver/game/Boards.h"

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

int AccountLevel(Data profile) { return profile["Level"].Number(); }

struct Board {
    std::string_view name;
    int (*scoreOf)(Data profile);
};
constexpr Board Boards[] = {{"hpow", RoughTeamPower}, {"acclevel", AccountLevel}};

struct Standing {
    int64_t player;
    int score;
    std::string name;
    int avatar;

    engine::Json Record(size_t place) const {
        return {{"member", AccountId(player)},
                {"rank", place + 1},
                {"score", score},
                {"avatar", avatar},
                {"member_data", name}};
    }
};

// All who have scored, the best first; of equals the older account.
std::vector<Standing> Standings(const Player& asker, const Board& board) {
    std::vector<Standing> standings;
    Query players(asker.world.database, "select id, profile from player order by id");
    while (players.Next()) {
        const int64_t id = players.Integer(0);
        // What the asker has done in this request is not stored yet.
        const engine::Json stored = id == asker.id ? engine::Json(asker.profile)
                                                   : engine::ParseJson(players.Text(1)).value_or(nullptr);
        const Data profile = stored;
        const int score = board.scoreOf(profile);
        if (score > 0) standings.push_back({id, score, profile["Name"].Text(), profile["Avatar"].Number()});
    }
    std::ranges::stable_sort(standings, std::greater(), &Standing::score);
    return standings;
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

engine::JsonObject BoardPage(const Player& player, std::string_view name, int page, int pageSize) {
    const Board* board = std::ranges::find(Boards, name, &Board::name);
    Require(board != std::end(Boards), "This server does not keep that leaderboard.");
    const std::vector<Standing> standings = Standings(player, *board);
    engine::JsonObject answer{{"me", nullptr}, {"data", engine::JsonArray()}};
    for (size_t place = 0; place < standings.size(); ++place) {
        const Standing& standing = standings[place];
        if (static_cast<int>(place) / pageSize == page)
            ListAt(answer, "data").push_back(standing.Record(place));
        if (standing.player == player.id) answer["me"] = standing.Record(place);
    }
    return answer;
}

}  // namespace devserver
