#include "devserver/Methods.h"

#include "devserver/Accounts.h"
#include "devserver/Form.h"
#include "devserver/game/Affairs.h"
#include "devserver/game/Turn.h"
#include "engine/Log.h"

#include <boost/json.hpp>

namespace devserver {

using engine::Json;

namespace {

constexpr std::span<const Method> (*Groups[])() = {
    AccountMethods, ProfileMethods, CampaignMethods, CardMethods, MailMethods, ReplayMethods, RoomMethods};

const Method& FindMethod(std::string_view path, const Form& form) {
    for (const auto group : Groups) {
        for (const Method& method : group()) {
            if (method.path == path && method.name == form["method"] && method.service == form["service"]) {
                return method;
            }
        }
    }
    const std::string asked = engine::WriteJson({form["service"], path, form["method"]});
    engine::LogWarning("the game asks for something that this server does not know: " + asked.substr(0, 200));
    throw Refusal{404, "This server cannot do that."};
}

Json Do(const Method& method, Call& call) {
    if (method.asker == Asker::Anyone) return method.run(call);
    Turn turn(call.world);
    call.player = FindSession(call.world, call.form["token"]).player;
    CatchUpWorld(call.world.Meet(call.player));
    try {
        Json data = method.run(call);
        turn.Commit();
        return data;
    } catch (const Refusal& refusal) {
        if (refusal.keepsChanges) turn.Commit();
        throw;
    } catch (const std::exception&) {
        call.world.failedSessions.insert(SessionKey(call.form));
        throw;
    }
}

}  // namespace

Envelope Answer(World& world, std::string_view path, const Form& form) {
    Call call{world, form};
    Envelope envelope;
    try {
        const Method& method = FindMethod(path, form);
        envelope.isDirect = method.isDirect;
        envelope.text = engine::WriteJson({{"err", 0}, {"data", Do(method, call)}});
    } catch (const Refusal& refusal) {
        envelope.text = engine::WriteJson({{"err", refusal.error}, {"reason", refusal.reason}});
    } catch (const std::exception& error) {
        engine::LogError(std::string("the server failed: ") + error.what());
        envelope.text = engine::WriteJson({{"err", 500}, {"reason", "The server could not do that."}});
    }
    envelope.asker = call.player;
    return envelope;
}

void LookOn(World& world, int64_t player) {
    try {
        Turn turn(world);
        CatchUpWorld(world.Meet(player));
        turn.Commit();
    } catch (const Refusal& refusal) {
        engine::LogWarning("nobody looks on: " + refusal.reason);
    } catch (const std::exception& error) {
        engine::LogError(std::string("the server failed: ") + error.what());
    }
}

}  // namespace devserver
