#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"

#include <string>

namespace engine {
class Sprite;
}

// The social log-in. This game is published without one: the hub calls it beside the publisher's, and it
// does nothing.
class FacebookSDK {
public:
    void Init() {}
    void Login() {}
    void Logout() {}
    void Update() {}
    void GetDisplayName(const engine::Callback<const std::string&>&) {}

    bool IsReady = false;
    std::string ID, Token, DisplayName;
    engine::Ref<engine::Sprite> Avatar;
    engine::Event<bool, const std::string&> OnLoginResult;
};
