#pragma once

#include "engine/Callback.h"

#include <memory>
#include <string>

class CUxButtonUser;
class ZUserProfile;

// How the player finds somebody to duel, wherever a name or a portrait stands.
namespace Challenges {

// Asks for the player who shows this name, behind the spinner. When there is none, the asker is told.
void LookUp(const std::string& name, engine::Callback<const std::shared_ptr<ZUserProfile>&> found);
// For who has none left: offers to sell him some.
void OfferTickets();
// Runs at once, or as soon as the player has bought a ticket.
void WithTicket(const engine::Callback<>& fight);
// What a tap on a portrait does: the player picks his team for the duel, unless the arena is closed to him or
// his tickets are used up.
void Challenge(const CUxButtonUser& portrait);

}  // namespace Challenges
