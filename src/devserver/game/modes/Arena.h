#pragma once

#include "devserver/game/modes/Bouts.h"
#include "devserver/game/modes/Teams.h"

// The bouts of the arena, which its history calls "pk".
namespace devserver {

std::optional<Bout> NextChallenge(Player& target);
void SettleChallenge(Player& target, const Bout& bout, const BoutResult& result);

}  // namespace devserver
