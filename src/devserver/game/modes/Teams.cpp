/*
 * Picks teams by power and tells what they are worth. Ranked sorts the heroes or the pets of a
 * profile, and both StrongestFive and DealTeams draw from its order. DefenceIn prefers the team
 * stored for a mode and falls back on BestFive when nobody in it is left. Teams are passed about
 * as lists of character ids, which are looked up again in the profile for power and display.
 */
#include "devserver/game/modes/Teams.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/player/Power.h"
#include "devserver/game/player/Views.h"

namespace devserver {

namespace {

constexpr size_t HeroesInTeam = 3, PetsInTeam = 2;

// Keeps the power next to the id, so that sorting and summing need not work it out again.
struct Fighter {
    std::string id;
    int power;
};

// The strongest first.
std::vector<Fighter> Ranked(World& world, Data profile, std::string_view list) {
    std::vector<Fighter> fighters;
    for (const Data character : profile[list].Items())
        fighters.push_back({character["_ID"].Text(), PowerOf(world, character)});
    // The sort is stable, so equals stay in the order of the profile and the same profile gives
    // the same team.
    std::ranges::stable_sort(fighters, std::greater(), &Fighter::power);
    return fighters;
}

std::vector<Fighter> StrongestFive(World& world, Data profile) {
    std::vector<Fighter> team = Ranked(world, profile, "ListHero"), pets = Ranked(world, profile, "ListPet");
    // Without the minimum, a player with 2 heroes would get a third, blank fighter, because resize
    // also lengthens.
    team.resize(std::min(team.size(), HeroesInTeam));
    pets.resize(std::min(pets.size(), PetsInTeam));
    team.insert(team.end(), pets.begin(), pets.end());
    return team;
}

}  // namespace

int TeamPower(World& world, Data profile, std::span<const std::string> team) {
    int power = 0;
    for (const char* list : {"ListHero", "ListPet"}) {
        for (const Data character : profile[list].Items()) {
            // An id that the profile lacks adds nothing, and one named twice counts once, because
            // the loop walks the characters and not the team.
            if (std::ranges::count(team, character["_ID"].Text()) > 0) power += PowerOf(world, character);
        }
    }
    return power;
}

int TeamPower(World& world, Data profile) {
    int power = 0;
    for (const Fighter& fighter : StrongestFive(world, profile)) power += fighter.power;
    return power;
}

Team BestFive(const Player& player) {
    Team team;
    for (const Fighter& fighter : StrongestFive(player.world, player.profile)) team.push_back(fighter.id);
    return team;
}

// The ids are stored in one string with "_" between them, so no id may contain that sign.
Team TeamIn(std::string_view mode, Data profile) {
    return profile[mode]["ListDefenseCharacterID"].Pieces('_');
}

Team DefenceIn(std::string_view mode, const Player& player) {
    Team team = TeamIn(mode, player.profile);
    // A team that has lost some members stays in use with those that remain, and is not filled up.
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
        const std::vector<Fighter> cards = Ranked(player.world, player.profile, list);
        // For two teams, heroes 1, 3, 5 go to the first and 2, 4, 6 to the second. The list is
        // then turned round, so pets 1 and 3 join heroes 2, 4, 6, and the second turn restores the
        // order.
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
    for (const char* list : {"ListHero", "ListPet"}) EraseIf(ListAt(shown, list), isAbsent);
    for (const char* list : {"Gem", "Tablet"}) EraseIf(ListAt(shown, list), isLoose);
    // Both modes show the team that fights here, whatever defence the player has stored.
    for (const char* mode : {"Arena", "Rob"})
        ObjectAt(shown, mode)["ListDefenseCharacterID"] = engine::Join(team, "_");
    return shown;
}

}  // namespace devserver
