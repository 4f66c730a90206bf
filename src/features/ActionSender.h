#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"
#include "session/HubManager.h"
#include "session/OnlineActionTypes.h"

namespace ZClientV2 {
class ZResponse;
}

// A manager whose requests are online actions. It keeps one completion: when a second request overtakes the
// first, both answers go to the newer one.
class ActionSender : public HubManager {
public:
    // Gets the answer, also a refusal; none when there was no envelope. After a lost connection it is never
    // called: the hub tells the player.
    using Completion = engine::Callback<const ZClientV2::ZResponse*>;

protected:
    // At once, behind all actions that wait.
    void Send(EOnlineAction action, const engine::JsonObject& arguments, Completion completion);

private:
    void OnFlushed(bool isAccepted);

    Completion mActionCallback;
};
