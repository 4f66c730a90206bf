#pragma once

#include <string>
#include <vector>

// The heroes and pets who go into a battle of the campaign, by their IDs and in their order. The device keeps
// several parties for each player.
namespace Parties {

using Members = std::vector<std::string>;

// How many are kept, and which one fights next.
int Count();
int SelectedIndex();
// Without those whom the player no longer has, or who are too many.
Members Load(int index);
// It becomes the one that fights next.
void Save(const Members& party, int index);

// Takes in one more, behind all who stand as far in front or further.
void Join(Members& party, const std::string& id);
Members HeroesOf(const Members& party);
Members PetsOf(const Members& party);
// Somebody stays at home although there is a place for him.
bool HasRoom(const Members& party);

}  // namespace Parties
