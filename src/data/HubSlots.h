#pragma once

#include "engine/Singleton.h"

#include <functional>
#include <string>

// What content and settings ask of the folders above them, which fill it at start-up. Until then it serves a
// game without a server.
struct HubSlots : engine::Singleton<HubSlots> {
    HubSlots();

    // The account that is logged in; "" before the first login.
    std::function<std::string()> accountID;
    // The game server that the player chose.
    std::function<std::string()> gameName;
    // Makes sure that somebody watches over the graphics quality.
    std::function<void()> startQuality;
    // The packages that ship with the game are in use.
    std::function<void()> onBootComplete;
};
