/*
 * Loads the player for a request and works out what the client has to be told. The table "seen"
 * keeps the profile last told to each session; TellChanges compares the player with it, and
 * Remember then replaces it. PutOffNews leaves that copy alone, so the changes remain to be told.
 */
#include "devserver/game/Visit.h"

#include "devserver/Accounts.h"
#include "devserver/Methods.h"
#include "devserver/game/Views.h"

namespace devserver {

using engine::JsonObject;

namespace {

// The first request of a day, whoever has brought the profile up to that day.
void GreetDay(Player& player) {
    player.Notes()["loginDay"] = player.world.Today();
    player.Tally("loginDay");
    player.Count("login");
    player.happenings["_DailySignIn"] = 1;
    // Windows of time are read with the configurations, so the client asks for them again.
    ObjectAt(player.happenings, "_notice")["conf"] = {{"GAME_CONFIG", 1}, {"EVENT_CONFIG", 1}};
}

}  // namespace

Visit::Visit(const Call& call) : player(call.world.Meet(call.player)), mSession(SessionKey(call.form)) {
    player.Notes()["lastSeen"] = call.world.Now();
    player.TakeUpNews();
    if (player["_server"]["loginDay"].Number() < call.world.Today()) GreetDay(player);
}

JsonObject Visit::Time(const World& world) { return {{"_time", world.Now()}, {"_dayNo", world.Today()}}; }

JsonObject Visit::Seen() const {
    Query told(player.world.database, "select profile from seen where token = ?", {mSession});
    // A session without a stored profile counts as having seen nothing.
    return told.Next() ? engine::ParseJson(told.Text(0)).value_or(JsonObject()).as_object() : JsonObject();
}

void Visit::Remember() {
    player.happenings.clear();
    Run(player.world.database, "insert or replace into seen (token, profile) values (?, ?)",
        {mSession, boost::json::serialize(WholeProfile(player))});
}

JsonObject Visit::TellAll() {
    Remember();
    return WholeProfile(player);
}

JsonObject Visit::TellChanges() {
    player.UpdateTasks();
    const JsonObject seen = Seen();
    // After a failed or refused request the client may show changes that were not kept. Both marks
    // serve for one answer: erase removes the first, and Remember overwrites the second.
    const bool isAhead = player.world.failedSessions.erase(mSession) > 0 || seen.contains("_refused");
    // This has to come before Remember, which clears the happenings and replaces the profile that
    // is compared.
    JsonObject changes = isAhead ? CorrectingProfile(player, seen) : PartialProfile(player, seen);
    Remember();
    return changes;
}

JsonObject Visit::Answer() {
    JsonObject answer = Time(player.world);
    answer["profile"] = {{"m_Data", TellChanges()}};
    return answer;
}

void Visit::PutOffNews() {
    player.UpdateTasks();
    player.PutOffNews();
}

void Visit::EndRefused() {
    player.PutOffNews();
    // Only a mark is added, because the client has not been told the present state.
    Run(player.world.database, "update seen set profile = json_set(profile, '$._refused', 1) where token = ?",
        {mSession});
}

}  // namespace devserver
