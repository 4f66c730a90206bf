/*
 * Makes up the teams that the balance battles are fought with. For the player's side Muster
 * decides by node who is there, and its callers supply one model member whose level, stars, grade
 * and skills the heroes share. The neighbours' sides are drawn from the hero tables with a
 * generator seeded by their number, so the same level and number give the same team as long as the
 * tables stay the same.
 */
#include "Teams.h"

#include "model/account/AccountRows.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"

#include <random>

namespace Teams {
namespace {

constexpr int NodesOfChapter = 8;
constexpr int ExperienceOfWin = 6;
constexpr int SkillsBehind = 4;

struct Recruit {
    const char* id;
    int firstNode;
};
// Two heroes are there from node 1, so a team is never empty. The order is that of the team and
// need not follow the nodes.
constexpr Recruit Recruits[] = {{"h2", 1}, {"h18", 1}, {"h3", 6}, {"p1", 4}, {"p2", 9}};

// Pets have one grade and wear nothing.
Team Muster(int node, const Member& hero, int starOfPets) {
    Team team;
    for (const auto& [id, firstNode] : Recruits) {
        if (node < firstNode) continue;
        Member& member = team.emplace_back(hero);
        member.id = id;
        // Built anew from its first five values, so a pet takes neither grade, items nor known
        // skills from the hero.
        if (member.id.starts_with('p')) member = {id, hero.level, starOfPets, 1, hero.skillLevel};
    }
    return team;
}

int LevelAfter(int wins) {
    int level = 1;
    // Pays for one level after another until the experience runs out. Three wins give 18: if the
    // levels ask for 10 and 12, 8 are left after the first and the result is level 2. Experience
    // that just suffices counts as reached.
    for (int experience = wins * ExperienceOfWin;; ++level) {
        experience -= CDataManager::Instance()->GetUserProfileLevelInfo(level)->RequiredExp;
        if (experience < 0) return level;
    }
}

// Level 20, for example, gives 2 stars and grade 3.
Member Usual(int level) {
    return {.level = level, .star = 1 + level / 12, .grade = 1 + level / NodesOfChapter, .skillLevel = level};
}

}  // namespace

// Node 5 has four wins behind it, that is 24 experience.
Team Untouched(int node) { return Muster(node, {.level = LevelAfter(node - 1)}, 1); }

Team KeptUp(int node) {
    // Items are worn in the second half of each chapter only. Node 14 gives level 14, 2 stars,
    // grade 2, skills of level 10 and items, as 13 % 8 is 5.
    const Member hero{.level = node,
                      .star = 1 + (node >= 13) + (node >= 21),
                      .grade = 1 + (node - 1) / NodesOfChapter,
                      .skillLevel = std::max(node - SkillsBehind, 1),
                      .wearsItems = (node - 1) % NodesOfChapter >= NodesOfChapter / 2};
    return Muster(node, hero, 1);
}

Team OnDay(int day) {
    constexpr struct {
        int level, star, grade;
    } Evenings[] = {{12, 3, 3}, {15, 3, 3}, {17, 4, 4}, {19, 4, 4}, {21, 5, 4}, {23, 5, 4},
                    {25, 5, 4}, {26, 6, 4}, {27, 6, 4}, {28, 6, 4}, {29, 6, 4}, {30, 7, 4}};
    // Days count from 1 to 12, and no other day may be asked for.
    const auto [level, star, grade] = Evenings[day - 1];
    constexpr int LastNode = 24, StarOfPets = 3;
    return Muster(LastNode, {.level = level, .star = star, .grade = grade, .skillLevel = level}, StarOfPets);
}

Team Even(int node) {
    // One star up to node 8, two from node 9 on, then one more every four nodes. The pets get as
    // many.
    const int star = std::max((node - 1) / 4, 1);
    return Muster(node, {.level = node, .star = star, .skillLevel = node, .knowsAllSkills = true}, star);
}

Team Neighbours(int level, int number) {
    CDataManager& tables = *CDataManager::Instance();
    const Member usual = Usual(level);
    std::mt19937 dice(static_cast<uint32_t>(number));
    Team team;
    // Each pick takes a throw from the same dice, so one more or one less changes everything drawn
    // after it.
    const auto pick = [&](const auto& rows) {
        team.emplace_back(usual).id = rows[dice() % rows.size()]->_ID();
    };
    pick(tables.FilterHeroInfoByRole("Tanker"));
    pick(tables.FilterHeroInfoByRole(dice() % 2 == 0 ? "DamageDealer" : "Nuker"));
    pick(tables.FilterHeroInfoByRole("Supporter"));
    // Two neighbouring numbers, so the pets always differ: after p4 comes p1.
    const uint32_t pet = dice() % 4;
    for (const uint32_t next : {pet, (pet + 1) % 4})
        team.emplace_back(usual).id = "p" + std::to_string(next + 1);
    return team;
}

Team Household(int level, int number) {
    constexpr int Others = 1000;
    // Level 20 makes ten. Below level 4 the five from Neighbours are enough and nobody is added.
    const auto size = static_cast<size_t>(5 + level / 4);
    Team team = Neighbours(level, number);
    // Further members come from other seeds, 1000 apart, and only heroes who are not there yet are
    // taken.
    for (int next = number + Others; team.size() < size; next += Others) {
        for (const Member& member : Neighbours(level, next)) {
            const bool isNew =
                !member.id.starts_with('p') && std::ranges::count(team, member.id, &Member::id) == 0;
            // The size is asked again for each hero, since one draw may bring more than there is
            // room for.
            if (isNew && team.size() < size) team.push_back(member);
        }
    }
    return team;
}

Team Garrison(int level, int number) {
    constexpr std::string_view Tanker = "Tanker", Striker = "DamageDealer Nuker", Supporter = "Supporter";
    constexpr std::string_view Roles[] = {Tanker, Striker,   Supporter, Striker, Supporter,
                                          Tanker, Supporter, Tanker,    Striker};
    constexpr int LevelsAHero = 4, ThirdPet = 14, FourthPet = 21, Pets = 4;
    const Member usual = Usual(level);
    std::mt19937 dice(static_cast<uint32_t>(number));
    Team team;
    // Level 20 fills eight places, and there are never more than the nine roles listed.
    for (size_t place = 0; place < std::min<size_t>(3 + level / LevelsAHero, std::size(Roles)); ++place) {
        // A throw is made even where only one role is possible, so each place uses up the same
        // number of throws.
        const std::vector<std::string_view> roles = engine::Split(Roles[place], ' ');
        auto rows = CDataManager::Instance()->FilterHeroInfoByRole(std::string(roles[dice() % roles.size()]));
        // Takes out whoever is already in the team, so that no hero is drawn twice.
        std::erase_if(rows,
                      [&](const auto& row) { return std::ranges::count(team, row->_ID(), &Member::id) > 0; });
        team.emplace_back(usual).id = rows[dice() % rows.size()]->_ID();
    }
    // Two pets, three from level 14 and four from level 21. They are numbered in a row and wrap
    // around, so three that start at p3 are p3, p4 and p1.
    const int firstPet = static_cast<int>(dice() % Pets),
              pets = 2 + (level >= ThirdPet) + (level >= FourthPet);
    for (int pet = firstPet; pet < firstPet + pets; ++pet)
        team.emplace_back(usual).id = "p" + std::to_string(pet % Pets + 1);
    return team;
}

Team Company(int node) {
    Team company = KeptUp(node);
    // The reserve lags behind: at node 21 it has level 14, grade 2 and skills of level 10.
    const int level = node * 2 / 3;
    const Member reserve{.level = level,
                         .grade = 1 + (level - 1) / NodesOfChapter,
                         .skillLevel = std::max(level - SkillsBehind, 1)};
    for (const char* id : {"h5", "h13", "h7", "h6", "h4", "h1"}) company.emplace_back(reserve).id = id;
    return company;
}

// Works on its own copy and changes only the id, so the newcomer takes over level, stars and
// grade. If nobody has the id that leaves, the team comes back unchanged.
Team Swapped(Team team, const std::string& leaves, const std::string& joins) {
    for (Member& member : team) {
        if (member.id == leaves) member.id = joins;
    }
    return team;
}

}  // namespace Teams
