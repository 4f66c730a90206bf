#pragma once

#include <vector>

namespace devserver {

class Player;
struct Reward;

// A diamond that was bought or spent is a point on the way through the VIP levels. Answers the gifts that lay
// there.
std::vector<Reward> AddVIPPoints(Player& player, int points);
// The same, with the gifts by mail.
void AddVIPPointsByMail(Player& player, int points);

}  // namespace devserver
