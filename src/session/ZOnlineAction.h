#pragma once

#include "engine/Json.h"

enum class EOnlineAction;

// One thing that the player asks of the game server.
class ZOnlineAction {
public:
    // The server's time of this moment goes in front of the arguments, as "_time".
    ZOnlineAction(EOnlineAction action, const engine::JsonObject& arguments);

    // How the server calls it: "ActionLottery". Empty for the few that are never sent.
    static std::string_view GetActionMapping(EOnlineAction key);

    EOnlineAction Action;
    engine::SharedJson Data;
};

// In the order in which they were added.
using ZOnlineActionList = std::vector<ZOnlineAction>;
