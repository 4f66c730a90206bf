/*
 * Works out what a client must be told by comparing the profile with the copy last told to the
 * same session, which the table seen keeps. The constructor meets the player and does what a new
 * day asks for. An answer then gathers the changes, adds the guild and ends with Remember, which
 * stores the new copy. Where the client reads no news, PutOffNews or EndRefused ends the request
 * instead, and the old copy stays for the next comparison.
 */
#include "devserver/game/player/Visit.h"

#include "core/crypto/ZCrypto.h"
#include "devserver/Accounts.h"
#include "devserver/Methods.h"
#include "devserver/game/guilds/Guilds.h"
#include "devserver/game/player/Views.h"

namespace devserver {

using engine::JsonObject;

namespace {

// With the first request of a day. Another player may have brought this profile up to the day before.
void GreetDay(Player& player) {
    player.Notes()["loginDay"] = player.world.Today();
    player.Tally("loginDay");
    player.Count("login");
    player.happenings["_DailySignIn"] = 1;
}

// Windows of time are read with the configurations, by the date of that moment. So the client asks for them
// again at midnight, and when the clock was put back to another day.
void RenewHours(Player& player, int64_t date) {
    player.Notes()["hoursOf"] = date;
    ObjectAt(player.happenings, "_notice")["conf"] = {{"GAME_CONFIG", 1}, {"EVENT_CONFIG", 1}};
}

}  // namespace

Visit::Visit(const Call& call) : player(call.world.Meet(call.player)), mSession(SessionKey(call.form)) {
    player.Notes()["lastSeen"] = call.world.Now();
    player.TakeUpNews();
    if (player["_server"]["loginDay"].Number() != call.world.Today()) GreetDay(player);
    const int64_t date = call.world.Now() / Day;
    if (player["_server"]["hoursOf"].Time() != date) RenewHours(player, date);
}

JsonObject Visit::Time(const World& world) { return {{"_time", world.Now()}, {"_dayNo", world.Today()}}; }

JsonObject Visit::Seen() const {
    Query told(player.world.database, "select profile from seen where token = ?", {mSession});
    return told.Next() ? ReadObject(told.Text(0)) : JsonObject();
}

// Comes last in an answer: it drops the happenings, which PartialProfile has to read first.
// Replacing the row also removes a "_refused" mark.
void Visit::Remember() {
    player.happenings.clear();
    JsonObject told = WholeProfile(player);
    told["_guild"] = mGuildTold;
    Run(player.world.database, "insert or replace into seen (token, profile) values (?, ?)",
        {mSession, boost::json::serialize(told)});
}

void Visit::TellGuild(JsonObject& changes, Data seen) {
    // When the answer already has a "guild", the old hash is kept, so the own guild is compared
    // again next time.
    mGuildTold = seen.Text();
    if (changes.contains("guild")) return;
    const std::string own = OwnGuild(player);
    JsonObject guild = own.empty() ? JsonObject{{"_id", ""}} : Guild(player.world, own).View();
    // Without a guild the state is empty. Whoever has just left one is sent an empty "_id" once,
    // and whoever had none is sent nothing.
    const std::string state =
        own.empty() ? "" : ZCore::ZCrypto::CalculateSHA256(boost::json::serialize(guild));
    player.Notes()["guildTold"] = own;
    if (state == mGuildTold) return;
    mGuildTold = state;
    changes["guild"] = std::move(guild);
}

JsonObject Visit::TellAll() {
    JsonObject whole = WholeProfile(player);
    TellGuild(whole, {});
    Remember();
    return whole;
}

JsonObject Visit::TellChanges() {
    player.UpdateTasks();
    const JsonObject seen = Seen();
    // TakeFailure stands first, so that it is called even when the mark is there.
    const bool isAhead = player.world.TakeFailure(mSession) || seen.contains("_refused");
    JsonObject changes = isAhead ? CorrectingProfile(player, seen) : PartialProfile(player, seen);
    TellGuild(changes, seen.if_contains("_guild"));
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
    // json_set raises an error on text that is not JSON, hence the check with json_valid.
    Run(player.world.database,
        "update seen set profile = json_set(profile, '$._refused', 1) where token = ? and "
        "json_valid(profile)",
        {mSession});
}

}  // namespace devserver
