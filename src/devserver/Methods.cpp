/*
 * Carries a client's question to the method that answers it and wraps the result in an envelope.
 * Answer finds the method by path, service and name, and Do runs it, for a player's method within
 * a Turn that is committed at the end. Refusals and other exceptions become error envelopes here.
 * LookOn and SayInGuild do work that awaits no answer, through Aside, which only logs what goes
 * wrong.
 */
#include "devserver/Methods.h"

#include "devserver/Accounts.h"
#include "devserver/Form.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/modes/Assault.h"
#include "devserver/game/world/Affairs.h"
#include "devserver/game/world/Turn.h"
#include "engine/Log.h"

#include <boost/json.hpp>

namespace devserver {

using engine::Json;

namespace {

constexpr std::span<const Method> (*Groups[])() = {AccountMethods, ProfileMethods, CampaignMethods,
                                                   CardMethods,    MailMethods,    ReplayMethods,
                                                   AssaultMethods, RoomMethods};

// All three must match. A field that is missing reads as empty and so simply fails to match, which
// ends in the refusal below.
const Method& FindMethod(std::string_view path, const Form& form) {
    for (const auto group : Groups) {
        for (const Method& method : group()) {
            if (method.path == path && method.name == form["method"] && method.service == form["service"]) {
                return method;
            }
        }
    }
    // The client decides how long these words are, so the log gets at most 200 bytes of them.
    const std::string asked = engine::WriteJson({form["service"], path, form["method"]});
    engine::LogWarning("the game asks for something that this server does not know: " + asked.substr(0, 200));
    throw Refusal{404, "This server cannot do that."};
}

// A method for anyone runs without a Turn or session, since it begins its own transaction. For a
// player, the session is looked up inside the Turn, so that check and change belong together.
Json Do(const Method& method, Call& call) {
    if (method.asker == Asker::Anyone) return method.run(call);
    Turn turn(call.world);
    const Session session = FindSession(call.world, call.form["token"]);
    // Noted before anything below can refuse, so that Answer can still name the asker in a
    // refusal.
    call.player = session.player;
    Player& asker = call.world.Meet(call.player);
    asker.logInEnds = session.ends;
    // This must come before CatchUpWorld, which already works on the player.
    Require(asker.IsReadable(), "This profile cannot be read.", 500);
    CatchUpWorld(asker);
    try {
        Json data = method.run(call);
        turn.Commit();
        return data;
    } catch (const Refusal& refusal) {
        // A refusal normally leaves without a commit; one with keepsChanges commits first and
        // still reaches the client as a refusal.
        if (refusal.keepsChanges) turn.Commit();
        throw;
    }
}

}  // namespace

Envelope Answer(World& world, std::string_view path, const Form& form) {
    Call call{world, form};
    Envelope envelope;
    try {
        const Method& method = FindMethod(path, form);
        // Set before the method runs, so that its refusal goes the same way as its answer would.
        // For an unknown method it stays false, and the refusal gets a ticket.
        envelope.isDirect = method.isDirect;
        envelope.text = engine::WriteJson({{"err", 0}, {"data", Do(method, call)}});
    } catch (const Refusal& refusal) {
        envelope.text = engine::WriteJson({{"err", refusal.error}, {"reason", refusal.reason}});
    } catch (const std::exception& error) {
        // The details go to the log only; the client gets a general reason with error 500.
        engine::LogError(std::string("the server failed: ") + error.what());
        world.NoteFailure(SessionKey(form));
        envelope.text = engine::WriteJson({{"err", 500}, {"reason", "The server could not do that."}});
    }
    // Read after the work, because Do fills it in on the way. It stays 0 if no player became
    // known.
    envelope.asker = call.player;
    return envelope;
}

namespace {

// For what no client asked for, so that nobody hears of a failure.
void Aside(World& world, const std::function<void()>& work) {
    // Any exception skips the commit, here even for a refusal with keepsChanges.
    try {
        Turn turn(world);
        work();
        turn.Commit();
    } catch (const Refusal& refusal) {
        engine::LogWarning("something could not be done: " + refusal.reason);
    } catch (const std::exception& error) {
        engine::LogError(std::string("the server failed: ") + error.what());
    }
}

}  // namespace

void LookOn(World& world, int64_t player) {
    Aside(world, [&] { CatchUpWorld(world.Meet(player)); });
}

// The speaker is given by account name: player 7 appears as "u7".
void SayInGuild(World& world, int64_t player, const std::string& line) {
    Aside(world, [&] {
        const Player& speaker = world.Meet(player);
        Guild(world, OwnGuild(speaker)).Tell("CHAT", {{"mid", AccountId(player)}, {"msg", line}});
    });
}

}  // namespace devserver
