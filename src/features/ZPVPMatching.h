#pragma once

#include "engine/Callback.h"
#include "session/HubManager.h"

// Asks the hub for a room in which players meet in real time. The room's address comes later, as a notice of
// the chat.
class ZPVPMatching final : public HubManager {
public:
    // True when the hub looks for one.
    void FindRoom(const engine::Callback<bool>& callback);
};
