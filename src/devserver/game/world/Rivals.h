#pragma once

#include <cstdint>

// The made-up players: ordinary accounts that nobody can log into, so cards, boards and matching need no
// special case. They never grow, gain or lose anything: what a request does to a rival is forgotten with it,
// unless it calls Save.
namespace devserver {

class Player;
class World;

constexpr int Rivals = 60, RivalsALevel = 2;
// From this one on they have level 18 or more.
constexpr int FirstVeteran = 35;
// By the rival's place, from 1.
constexpr int LevelOfRival(int number) { return (number + RivalsALevel - 1) / RivalsALevel; }

// Settles them in a world that has none, those of an older game, or damaged ones. They are the same every
// time.
void SettleRivals(World& world);

// The one whose best five are nearest to this power, and one of this level.
Player& RivalOfPower(World& world, int power);
Player& RivalOfLevel(World& world, int level);

// How a battle ends that nobody fights, by the powers of both sides.
bool WinsByDie(World& world, int power, int against);

}  // namespace devserver
