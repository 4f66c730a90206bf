#include "devserver/game/modes/Teams.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/player/Views.h"
#include "engine/Numbers.h"

namespace devserver {

namespace {

constexpr size_t HeroesInTeam = 3, PetsInTeam = 2;

struct Fighter {
    std::string id;
    double power;
};

// How many times as strong as a beginner a character has become.
double Strength(Data character) {
    constexpr double PerLevel = 0.04, PerLevelAndStar = 0.02, PerGrade = 0.3, PerQuality = 0.1,
                     PerItem = 0.04;
    const auto isWorn = [](Data stars) { return stars.Number(-1) >= 0; };
    const auto items = static_cast<double>(std::ranges::count_if(character["ItemStars"].Items(), isWorn));
    const double growth = PerLevel + PerLevelAndStar * character["Star"].Number();
    return 1 + character["Level"].Number() * growth + PerGrade * (character["Grade"].Number(1) - 1) +
           PerQuality * (character["Quality"].Number(1) - 1) + PerItem * items;
}

// The strongest first.
std::vector<Fighter> Ranked(Data profile, std::string_view list) {
    constexpr double PowerOfHero = 280, PowerOfPet = 150;
    const double atFirst = list == "ListHero" ? PowerOfHero : PowerOfPet;
    std::vector<Fighter> fighters;
    for (const Data character : profile[list].Items())
        fighters.push_back({character["_ID"].Text(), atFirst * Strength(character)});
    std::ranges::stable_sort(fighters, std::greater(), &Fighter::power);
    return fighters;
}

std::vector<Fighter> StrongestFive(Data profile) {
    std::vector<Fighter> team = Ranked(profile, "ListHero"), pets = Ranked(profile, "ListPet");
    team.resize(std::min(team.size(), HeroesInTeam));
    pets.resize(std::min(pets.size(), PetsInTeam));
    team.insert(team.end(), pets.begin(), pets.end());
    return team;
}

int SumOf(const std::vector<Fighter>& team) {
    double power = 0;
    for (const Fighter& fighter : team) power += fighter.power;
    return engine::Round(power);
}

}  // namespace

int RoughTeamPower(Data profile, std::span<const std::string> team) {
    std::vector<Fighter> fighters = Ranked(profile, "ListHero"), pets = Ranked(profile, "ListPet");
    fighters.insert(fighters.end(), pets.begin(), pets.end());
    std::erase_if(fighters,
                  [&](const Fighter& fighter) { return std::ranges::count(team, fighter.id) == 0; });
    return SumOf(fighters);
}

int RoughTeamPower(Data profile) { return SumOf(StrongestFive(profile)); }

Team BestFive(const Player& player) {
    Team team;
    for (const Fighter& fighter : StrongestFive(player.profile)) team.push_back(fighter.id);
    return team;
}

Team TeamIn(std::string_view mode, Data profile) {
    return profile[mode]["ListDefenseCharacterID"].Pieces('_');
}

Team DefenceIn(std::string_view mode, const Player& player) {
    Team team = TeamIn(mode, player.profile);
    std::erase_if(team, [&](const std::string& id) { return !player.Owns(id); });
    return team.empty() ? BestFive(player) : team;
}

void LineUp(World& world, Team& team) {
    std::ranges::stable_sort(team, std::greater(), [&](const std::string& id) {
        return world.Find("CharacterInfo", "_ID", id)["Formation"].Number();
    });
}

std::vector<Team> DealTeams(const Player& player, size_t teams) {
    std::vector<Team> dealt(teams);
    for (const auto& [list, places] :
         {std::pair("ListHero", HeroesInTeam), std::pair("ListPet", PetsInTeam)}) {
        const std::vector<Fighter> cards = Ranked(player.profile, list);
        for (size_t card = 0; card < std::min(cards.size(), teams * places); ++card)
            dealt[card % teams].push_back(cards[card].id);
        // So the pets begin with the weakest team.
        std::ranges::reverse(dealt);
    }
    for (Team& team : dealt) LineUp(player.world, team);
    return dealt;
}

engine::JsonObject ProfileOfTeam(const Player& player, const Team& team) {
    engine::JsonObject shown = PublicProfile(player);
    const auto isAbsent = [&](Data character) {
        return std::ranges::count(team, character["_ID"].Text()) == 0;
    };
    const auto isLoose = [](Data piece) { return !engine::Get<bool>(*piece.Raw(), "equip"); };
    const auto keepOnly = [&](const char* list, const auto& isElsewhere) {
        engine::JsonArray& entries = ListAt(shown, list);
        entries.erase(std::remove_if(entries.begin(), entries.end(), isElsewhere), entries.end());
    };
    for (const char* list : {"ListHero", "ListPet"}) keepOnly(list, isAbsent);
    for (const char* list : {"Gem", "Tablet"}) keepOnly(list, isLoose);
    for (const char* mode : {"Arena", "Rob"})
        ObjectAt(shown, mode)["ListDefenseCharacterID"] = engine::Join(team, "_");
    return shown;
}

}  // namespace devserver
