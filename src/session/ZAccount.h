#pragma once

#include "engine/Json.h"
#include "engine/Singleton.h"
#include "session/OnlineActionTypes.h"

// The session of the player who is logged in.
class ZAccount : public engine::Singleton<ZAccount> {
public:
    const std::string& _ID() const { return mID; }
    const std::string& _Username() const { return mUsername; }

    // Waits for the next flush, with "_time" in front of its arguments.
    void AddOnlineAction(EOnlineAction action, const engine::JsonObject& arguments);

private:
    std::string mID;
    std::string mUsername;
};
