#pragma once

#include "devserver/game/world/Data.h"

namespace devserver {

class Player;
class World;

// Fills all boards of "ShopPack" for a new day: the stalls of the market, and the exchanges ("exchangeGold").
void RenewBoards(Player& player);
// Draws other offers for one, and restocks it.
void RenewBoard(Player& player, const std::string& board);

// What the announcements that are open now make of a shop item's price.
int SalePrice(World& world, Data offer, int price);

}  // namespace devserver
