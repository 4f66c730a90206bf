#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"
#include "engine/Singleton.h"
#include "session/OnlineActionTypes.h"

namespace ZClientV2 {
class ZResponse;
}

// The session of the player who is logged in.
class ZAccount : public engine::Singleton<ZAccount> {
public:
    const std::string& _ID() const { return mID; }
    const std::string& _Username() const { return mUsername; }

    // Waits for the next flush, with "_time" in front of its arguments.
    void AddOnlineAction(EOnlineAction action, const engine::JsonObject& arguments);
    // Sends all that wait as one batch. True when the server accepted it; a lost connection never calls back.
    void FlushAction(engine::Callback<bool> callback);

    // The answer to the last batch; none while one is under way.
    std::shared_ptr<ZClientV2::ZResponse> LastFlushActionResponse;

private:
    std::string mID;
    std::string mUsername;
};
