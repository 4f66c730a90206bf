#pragma once

namespace devserver {

class Player;

// Puts all of a day's exchanges on offer again. Each kind is a board of "ShopPack": "exchangeGold".
void RenewExchanges(Player& player);

}  // namespace devserver
