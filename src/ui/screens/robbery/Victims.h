#pragma once

#include "engine/Callback.h"
#include "session/OnlineActionTypes.h"

#include <boost/json/fwd.hpp>

class CUxBase;
class ZReward;

// Whom the player can rob, and of what.
namespace Victims {

// Asks the server for somebody, by a search or for revenge, and shows him. `found` runs when he is shown.
void Search(EOnlineAction action, const boost::json::object& arguments, const engine::Callback<>& found);

// In a list of a popup: a cell for each single thing, and the last one for the gold.
void ShowGoods(const CUxBase& popup, std::string_view list, const ZReward& goods);

}  // namespace Victims
