#pragma once

#include <string>
#include <vector>

// A hero or pet as a player owns it.
struct Member {
    std::string id;
    int level = 1;
    int star = 1;
    int grade = 1;
    int skillLevel = 1;  // of every slot that its grade opens
    bool wearsItems = false;
    bool knowsAllSkills = false;  // whatever its grade
};
using Team = std::vector<Member>;

// The teams by which the campaign is measured, as they stand before the node of that number. They are made of
// the three first heroes and two pets, as far as a player has them by then.
namespace Teams {

// Has the level that first wins give, and nothing else.
Team Untouched(int node);
// Has the node's level and the chapter's grade, and has spent what the road pays.
Team KeptUp(int node);
// Of a player on that evening: for a week as scripts/soak Week plays it, and then on at that pace up to the
// twelfth. The last nodes and the elites are for him: they lie further apart than the others.
Team OnDay(int day);
// As strong as the node's enemies, with all skills at their level.
Team Even(int node);
// A neighbour's: a tanker, a striker and a supporter, chosen by the number, and two pets.
Team Neighbours(int level, int number);
// As many as a neighbour of that level has to man his bases. The first team is the same.
Team Household(int level, int number);
// All whom a neighbour of that level has, in the order in which he deals them to the three teams of a siege.
Team Garrison(int level, int number);
// Of a player who prepares for a siege: he has kept up his first team, and trained six more heroes to two
// thirds of its level.
Team Company(int node);
// The same with another hero in the place of one.
Team Swapped(Team team, const std::string& leaves, const std::string& joins);

}  // namespace Teams
