#pragma once

#include "devserver/game/Player.h"

namespace devserver {

// Puts a letter into the player's mailbox. Title and content may be language keys.
void Mail(const Player& to, std::string_view title, std::string_view content, const Reward& gift = {});

}  // namespace devserver
