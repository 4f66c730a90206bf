#pragma once

#include "devserver/game/world/Data.h"

// The rules of the campaign that fights, raids and the change of day share. A node is a row of "NodeInfo".
namespace devserver {

class Player;

bool IsElite(Data node);
// 0 until it is won; -1 for a side node that is.
int StarsOf(const Player& player, Data node);
// The stars of all nodes together.
int EarnedStars(const Player& player);
// Takes the energy of so many fights, and as many tries of an elite node.
void PayForFights(Player& player, Data node, int fights);
// Notes the stars of a win, and opens the nodes that follow.
void NoteWin(Player& player, Data node, int stars);
// Fills the tries of an elite node for diamonds, dearer each time of the day.
void BuyTries(Player& player, Data elite);
// Opens what the stars allow, and gives every open elite node its tries and resets for the day.
void RenewElites(Player& player);

}  // namespace devserver
