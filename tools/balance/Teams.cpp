#include "Teams.h"

#include "model/account/AccountRows.h"
#include "tables/CDataManager.h"

namespace Teams {
namespace {

constexpr int NodesOfChapter = 8;
constexpr int ExperienceOfWin = 6;
constexpr int SkillsBehind = 4;

struct Recruit {
    const char* id;
    int firstNode;
};
constexpr Recruit Recruits[] = {{"h2", 1}, {"h18", 1}, {"h3", 6}, {"p1", 4}, {"p2", 9}};

// Pets have one grade and wear nothing.
Team Muster(int node, const Member& hero, int starOfPets) {
    Team team;
    for (const auto& [id, firstNode] : Recruits) {
        if (node < firstNode) continue;
        Member& member = team.emplace_back(hero);
        member.id = id;
        if (member.id.starts_with('p')) member = {id, hero.level, starOfPets, 1, hero.skillLevel};
    }
    return team;
}

int LevelAfter(int wins) {
    int level = 1;
    for (int experience = wins * ExperienceOfWin;; ++level) {
        experience -= CDataManager::Instance()->GetUserProfileLevelInfo(level)->RequiredExp;
        if (experience < 0) return level;
    }
}

}  // namespace

Team Untouched(int node) { return Muster(node, {.level = LevelAfter(node - 1)}, 1); }

Team KeptUp(int node) {
    const Member hero{.level = node,
                      .star = 1 + (node >= 13) + (node >= 21),
                      .grade = 1 + (node - 1) / NodesOfChapter,
                      .skillLevel = std::max(node - SkillsBehind, 1),
                      .wearsItems = (node - 1) % NodesOfChapter >= NodesOfChapter / 2};
    return Muster(node, hero, 1);
}

Team Even(int node) {
    const int star = std::max((node - 1) / 4, 1);
    return Muster(node, {.level = node, .star = star, .skillLevel = node, .knowsAllSkills = true}, star);
}

Team Swapped(Team team, const std::string& leaves, const std::string& joins) {
    for (Member& member : team) {
        if (member.id == leaves) member.id = joins;
    }
    return team;
}

}  // namespace Teams
