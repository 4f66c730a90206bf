#include "devserver/game/Visit.h"

#include "core/ZCrypto.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/game/Views.h"

namespace devserver {

using engine::JsonObject;

Visit::Visit(const Call& call)
    : player(Player::Load(call.world, call.player)),
      mSession(ZCore::ZCrypto::CalculateSHA256(call.form["token"])) {
    player.Notes()["lastSeen"] = call.world.Now();
    if (player["_server"]["loginDay"].Number() >= call.world.Today()) return;
    player.Notes()["loginDay"] = call.world.Today();
    player.Tally("loginDay");
    player.Count("login");
    player.happenings["_DailySignIn"] = 1;
}

JsonObject Visit::Time(const World& world) { return {{"_time", world.Now()}, {"_dayNo", world.Today()}}; }

void Visit::Remember() {
    player.Save();
    Run(player.world.database, "insert or replace into seen (token, profile) values (?, ?)",
        {mSession, boost::json::serialize(WholeProfile(player))});
}

JsonObject Visit::TellAll() {
    Remember();
    return WholeProfile(player);
}

JsonObject Visit::TellChanges() {
    player.UpdateTasks();
    JsonObject seen;
    if (Query told(player.world.database, "select profile from seen where token = ?", {mSession});
        told.Next()) {
        seen = engine::ParseJson(told.Text(0)).value_or(JsonObject()).as_object();
    }
    Remember();
    return seen.contains("_refused") ? CorrectingProfile(player, seen) : PartialProfile(player, seen);
}

JsonObject Visit::Answer() {
    JsonObject answer = Time(player.world);
    answer["profile"] = {{"m_Data", TellChanges()}};
    return answer;
}

void Visit::EndRefused() {
    player.Save();
    Run(player.world.database, "update seen set profile = json_set(profile, '$._refused', 1) where token = ?",
        {mSession});
}

}  // namespace devserver
