#pragma once

#include "engine/Callback.h"
#include "model/guild/ZGuild.h"

#include <memory>
#include <string>
#include <vector>

class CGuildPanel;
class CUxBase;
class ZGuildInfo;
class ZGuildManager;
class ZUserVCard;

// What the screens of a guild do alike.
namespace GuildHall {

ZGuildManager& Requests();
// The limits, prices and rewards of all guilds.
const ZGuildInfo& Rules();

using Cards = std::vector<std::shared_ptr<ZUserVCard>>;
// The cards of these players, as far as there are any: those at hand first.
void QueryCards(const std::vector<std::string>& players, engine::Callback<const Cards&> completion);
std::shared_ptr<ZUserVCard> CardOf(std::string_view player);

// The screen itself; none outside the lobby.
const CGuildPanel* Panel();
// What the player has done in the guild today, or none.
std::shared_ptr<ZGuild::MemberHistory> MyDay();

// Past the hall and the list of guilds.
void GoBack(CUxBase& screen);

}  // namespace GuildHall
