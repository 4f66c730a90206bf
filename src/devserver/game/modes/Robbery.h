#pragma once

#include "devserver/game/modes/Bouts.h"
#include "devserver/game/player/Player.h"

// The player climbs into his neighbours' orchards by night, and they into his. Its history is called "rob".
namespace devserver {

// Leaves a neighbour's door open for a while. His usual goods are at stake, and whatever else he has taken.
void OfferVictim(Player& player, const Player& victim, const Reward& taken = {});

std::optional<Bout> NextRobbery(Player& target);
// Whoever was robbed is left alone for a while.
void SettleRobbery(Player& target, const Bout& bout, const BoutResult& result);

}  // namespace devserver
