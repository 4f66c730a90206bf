/*
 * Makes the rivals as accounts with negative ids and picks opponents among them. SettleRivals
 * makes all of them anew when the version of the setting changes or one of them is missing or
 * unreadable. One generator with a fixed seed runs through all their rosters in order, so the same
 * settings give the same rivals. RivalOfPower goes by the score board, RivalOfLevel by the
 * numbering alone.
 */
#include "devserver/game/world/Rivals.h"

#include "core/ZTextHelper.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Player.h"

#include <cmath>

namespace devserver {

namespace {

constexpr int LevelsAGrade = 8, LevelsAStar = 12;

// The standard distributions differ from one library to the next; the generator does not.
std::string Pick(std::vector<std::string>& from, std::mt19937& dice) {
    if (from.empty()) return "";
    // The chosen one changes places with the last and is removed, so nothing is picked twice. The
    // order of the rest changes, which later picks depend on.
    std::swap(from[dice() % from.size()], from.back());
    std::string picked = std::move(from.back());
    from.pop_back();
    return picked;
}

void Enlist(Player& rival, const std::string& id) {
    // Level 18 gives grade 1 + 18 / 8 = 3 and star 1 + 18 / 12 = 2, with the first four skills at
    // 18. At level 7 the grade is 1, and the third and fourth skills stay at 0.
    const int level = rival["Level"].Number(), grade = 1 + level / LevelsAGrade;
    engine::JsonObject& character = rival.AddCharacter(id);
    character["Level"] = level;
    character["Grade"] = grade;
    character["Star"] = 1 + level / LevelsAStar;
    character["Skills"] = {level, level, grade >= 2 ? level : 0, grade >= 3 ? level : 0, 1};
}

// The roles of a rival's heroes, in the order in which he gets them. Strikers are of two kinds.
constexpr std::string_view Tanker = "Tanker", Striker = "DamageDealer Nuker", Supporter = "Supporter";
constexpr std::string_view RosterRoles[] = {Tanker, Striker,   Supporter, Striker, Supporter,
                                            Tanker, Supporter, Tanker,    Striker};

std::string PickHero(World& world, std::vector<std::string>& heroes, std::string_view roles,
                     std::mt19937& dice) {
    // The pick is made from a copy that holds the fitting roles only. The hero then has to leave
    // the common list too, or he could be given twice.
    std::vector<std::string> fitting = heroes;
    std::erase_if(fitting, [&](const std::string& hero) {
        const std::string role = world.Find("CharacterInfo", "_ID", hero)["CharacterRole"].Text();
        return !ZCore::ZTextHelper::Contains(roles, role);
    });
    std::string hero = Pick(fitting, dice);
    std::erase(heroes, hero);
    return hero;
}

// The first three heroes and two pets are the team that defends. The first is the rival's picture.
void GiveRoster(Player& rival, std::mt19937& dice) {
    constexpr int LevelsAHero = 4, ThirdPet = 14, FourthPet = 21;
    const Data setting = rival.world.Setting("Rivals");
    const int level = rival["Level"].Number();
    // Level 18 gives 3 + 18 / 4 = 7 heroes, and from level 24 on all nine roles are filled. There
    // are at least three heroes and two pets, which the team below counts on.
    const size_t size =
        std::min<size_t>(3 + static_cast<size_t>(level / LevelsAHero), std::size(RosterRoles));
    std::vector<std::string> free = setting["Heroes"].Pieces(' '), heroes, pets;
    for (const std::string_view roles : std::span(RosterRoles).first(size))
        heroes.push_back(PickHero(rival.world, free, roles, dice));
    free = setting["Pets"].Pieces(' ');
    // Each comparison adds 0 or 1: two pets at level 13, three at 14 and four at 21.
    for (int pet = 0; pet < 2 + (level >= ThirdPet) + (level >= FourthPet); ++pet)
        pets.push_back(Pick(free, dice));

    for (const std::string& hero : heroes) Enlist(rival, hero);
    for (const std::string& pet : pets) Enlist(rival, pet);
    const Data picture = rival.world.Find("AvatarAccountInfo", "Avatar", "ava_" + heroes.front());
    rival.profile["Avatar"] = picture["_Index"].Number();
    const std::vector<std::string> team{heroes[0], heroes[1], heroes[2], pets[0], pets[1]};
    for (const char* mode : {"Arena", "Rob"})
        ObjectAt(rival.profile, mode)["ListDefenseCharacterID"] = engine::Join(team, "_");
}

void Settle(World& world, int number, std::mt19937& dice) {
    const Data setting = world.Setting("Rivals");
    const std::vector<std::string> given = setting["GivenNames"].Pieces(' ');
    const std::vector<std::string> trades = setting["Trades"].Pieces(' ');
    if (given.empty() || trades.empty()) return;
    Run(world.database,
        "insert or ignore into player (id, kind, name, salt, password, profile) values (?, 'rival', ?, '', "
        "'', '')",
        {-number, AccountId(-number)});

    const auto index = static_cast<size_t>(number);
    Player& rival = world.Welcome(-number);
    // The name comes from the number and not from the dice. With 10 given names and 7 trades,
    // rival 12 gets those at 2 and 5.
    rival.profile["Name"] = FullName(given[index % given.size()] + " " + trades[index % trades.size()]);
    // GiveRoster and Enlist read the level from the profile, so it has to be set before them.
    rival.profile["Level"] = LevelOfRival(number);
    GiveRoster(rival, dice);
    // The turn does not save rivals when it commits, so this has to be done here.
    rival.Save();
}

// No rival could ask to have a damaged profile mended.
bool AreAllReadable(World& world) {
    // The count also finds missing rivals. One whose row was inserted but not saved has an empty
    // profile, which is not valid JSON.
    Query readable(world.database, "select count(*) from player where id < 0 and json_valid(profile)");
    return readable.Next() && readable.Integer(0) == Rivals;
}

}  // namespace

void SettleRivals(World& world) {
    engine::JsonObject& state = world.Shared("rivals");
    const int version = world.Setting("Rivals")["Version"].Number();
    if (engine::Get<int>(state, "version") != version || !AreAllReadable(world)) {
        std::mt19937 dice(1);
        // All of them share these dice, so settling a single one would give him other heroes.
        for (int number = 1; number <= Rivals; ++number) Settle(world, number, dice);
        state["version"] = version;
    }
    SettleGuilds(world);
}

Player& RivalOfPower(World& world, int power) {
    Query rival(
        world.database,
        "select member from score where board = 'hpow' and member < 0 order by abs(score - ?) limit 1",
        {power});
    Require(rival.Next(), "There is nobody to meet.", 404);
    return world.Meet(rival.Integer(0));
}

Player& RivalOfLevel(World& world, int level) {
    // Level 18 belongs to rivals 35 and 36, whose ids are -35 and -36: a roll of 0 or 1 is added
    // to -36. Levels outside 1 to 30 take the nearest end.
    const int nearest = std::clamp(level, 1, Rivals / RivalsALevel);
    return world.Meet(world.Roll(RivalsALevel) - nearest * RivalsALevel);
}

bool WinsByDie(World& world, int power, int against) {
    constexpr int Finest = 1'000'000;
    const double own = std::pow(power, 3), other = std::pow(against, 3);
    // The chance is the cube of one's own power divided by the sum of both cubes: 200 against 100
    // wins 8 times in 9, and equal powers half the time. The 1.0 prevents a division by zero when
    // both powers are 0, and then the battle is lost.
    return world.Roll(Finest) < Finest * own / std::max(own + other, 1.0);
}

}  // namespace devserver
