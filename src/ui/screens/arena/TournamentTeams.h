#pragma once

#include "engine/Json.h"
#include "session/OnlineActionTypes.h"

#include <boost/json.hpp>

// The teams with which the player fights the battles of a match, each written as "h1|h2|p1".
namespace TournamentTeams {

using Teams = std::vector<std::string>;

const Teams& Mine();
// What tells the server of them. Once it has accepted them, they are his.
struct Order {
    EOnlineAction action;
    engine::JsonObject arguments;
};
Order Send(const Teams& teams);
void Keep(const Teams& teams);

}  // namespace TournamentTeams
