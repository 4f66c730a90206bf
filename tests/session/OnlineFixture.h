#pragma once

#include "devserver/DevServer.h"
#include "devserver/game/world/Mail.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZAccount.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"
#include "support/LogIn.h"
#include "support/TestLog.h"
#include "ui/framework/UxFixture.h"

#include <boost/json.hpp>

// The game without its panels, logged in to the real server as "Lan", past the tutorial and with an empty
// mailbox.
class OnlineFixture : public EmptyLobby {
protected:
    OnlineFixture() {
        world.onNewPlayer = [](devserver::Player& account) { account.profile["Tutorial"] = 410000; };
        world.ReplaceSetting("Welcome", "[]");
        engine::Json game = *world.Setting("GAME_CONFIG").Raw();
        game.as_object().erase("Gifts");
        world.ReplaceSetting("GAME_CONFIG", engine::WriteJson(game));
        LogIn(player, "Lan");
    }

    template <class Manager>
    static Manager& The() {
        return *ZServerManager::Find<Manager>();
    }
    static ZUserProfile& Profile() { return *ZUserProfile::Instance(); }
    static std::string ID() { return ZAccount::Instance()->_ID(); }

    // Whether the server accepted it, and all that waited before it.
    bool Act(EOnlineAction action, const engine::JsonObject& arguments = {}) {
        std::optional<bool> isAccepted;
        ZAccount::Instance()->AddOnlineAction(action, arguments);
        ZAccount::Instance()->FlushAction({this, [&](bool answer) { isAccepted = answer; }});
        player.WaitUntil([&] { return isAccepted.has_value(); });
        return isAccepted.value_or(false);
    }

    // Hands `ask` a completion, and waits for the data of its answer: none for a failure.
    engine::SharedJson AnswerTo(
        const std::function<void(engine::Callback<const ZClientV2::ZResponse*>)>& ask) {
        std::optional<engine::SharedJson> data;
        ask({this, [&](const ZClientV2::ZResponse* answer) { data = answer ? answer->Data : nullptr; }});
        player.WaitUntil([&] { return data.has_value(); });
        return data.value_or(nullptr);
    }

    void SendMail(const engine::Json& gift) {
        world.Change(ID(), [&](devserver::Player& to) {
            Mail(to, {.title = "Hello", .content = "For you", .gift = devserver::Reward::Read(gift)});
        });
    }

    devserver::World& world = player.Server().GameWorld();
};
