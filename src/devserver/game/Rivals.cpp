/*
 * Fills a world that has no rivals yet with sixty of them, each with a name, a level and a team.
 * One generator with a fixed seed passes through all of them in order, so an extra draw for one
 * rival, or a changed list of characters, alters the teams of those that follow.
 */
#include "devserver/game/Rivals.h"

#include "devserver/game/Player.h"

namespace devserver {

namespace {

constexpr int Rivals = 60, RivalsALevel = 2;
constexpr int LevelsAGrade = 8, LevelsAStar = 12;

// The standard distributions differ from one library to the next; the generator does not.
std::string Pick(std::vector<std::string>& from, std::mt19937& dice) {
    if (from.empty()) return "";
    // Moving the pick to the back makes it cheap to remove, and a removed entry cannot be drawn
    // for the same team again.
    std::swap(from[dice() % from.size()], from.back());
    std::string picked = std::move(from.back());
    from.pop_back();
    return picked;
}

void Enlist(Player& rival, const std::string& id) {
    // Level 20 gives grade 3 and 2 stars, so all four levelled skills are open; level 7 gives
    // grade 1, and the third and fourth stay at 0.
    const int level = rival["Level"].Number(), grade = 1 + level / LevelsAGrade;
    engine::JsonObject& character = rival.AddCharacter(id);
    character["Level"] = level;
    character["Grade"] = grade;
    character["Star"] = 1 + level / LevelsAStar;
    character["Skills"] = {level, level, grade >= 2 ? level : 0, grade >= 3 ? level : 0, 1};
}

// Three heroes and two pets, who also defend it. The first is its picture.
void GiveTeam(Player& rival, std::mt19937& dice) {
    const Data setting = rival.world.Setting("Rivals");
    std::vector<std::string> heroes = setting["Heroes"].Pieces(' '), pets = setting["Pets"].Pieces(' ');
    const std::vector<std::string> team{Pick(heroes, dice), Pick(heroes, dice), Pick(heroes, dice),
                                        Pick(pets, dice), Pick(pets, dice)};
    for (const std::string& member : team) Enlist(rival, member);
    const Data picture = rival.world.Find("AvatarAccountInfo", "Avatar", "ava_" + team.front());
    rival.profile["Avatar"] = picture["_Index"].Number();
    for (const char* mode : {"Arena", "Rob"})
        ObjectAt(rival.profile, mode)["ListDefenseCharacterID"] = engine::Join(team, "_");
}

void Settle(World& world, int number, std::mt19937& dice) {
    const Data setting = world.Setting("Rivals");
    const std::vector<std::string> given = setting["GivenNames"].Pieces(' ');
    const std::vector<std::string> trades = setting["Trades"].Pieces(' ');
    // Without names no rival is stored, so the next call of SettleRivals tries again.
    if (given.empty() || trades.empty()) return;
    const auto index = static_cast<size_t>(number);
    // Both lists are walked in step. With 10 given names and 6 trades a full name comes back after
    // 30 rivals; with 10 of each, after 10.
    const std::string name = given[index % given.size()] + " " + trades[index % trades.size()];
    Run(world.database,
        "insert into player (id, kind, name, salt, password, profile) values (?, 'rival', ?, '', '', '')",
        {-number, name});

    Player& rival = world.Welcome(-number);
    rival.profile["Name"] = FullName(name);
    // Rivals 1 and 2 get level 1, and 59 and 60 get level 30. The level must be set before
    // GiveTeam, which derives the characters from it.
    rival.profile["Level"] = (number + RivalsALevel - 1) / RivalsALevel;
    GiveTeam(rival, dice);
}

}  // namespace

void SettleRivals(World& world) {
    // Negative ids belong to rivals, and a single one is enough to leave the world alone.
    if (Query(world.database, "select 1 from player where id < 0").Next()) return;
    std::mt19937 dice(1);
    for (int number = 1; number <= Rivals; ++number) Settle(world, number, dice);
}

}  // namespace devserver
