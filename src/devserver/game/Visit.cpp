#include "devserver/game/Visit.h"

#include "core/crypto/ZCrypto.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/game/Views.h"

namespace devserver {

using engine::JsonObject;

namespace {

// What was put off comes before what has happened since.
void TakeUpNews(Player& player) {
    for (const auto& [key, news] : ObjectAt(player.Notes(), "news")) {
        const auto [since, isOnlyOne] = player.happenings.emplace(key, news);
        engine::JsonArray* list = since->value().if_array();
        if (!isOnlyOne && list) list->insert(list->begin(), news.as_array().begin(), news.as_array().end());
    }
    player.Notes().erase("news");
}

// The first request of a day, whoever has brought the profile up to that day.
void GreetDay(Player& player) {
    player.Notes()["loginDay"] = player.world.Today();
    player.Tally("loginDay");
    player.Count("login");
    player.happenings["_DailySignIn"] = 1;
    // Windows of time are read with the configurations, so the client asks for them again.
    player.happenings["_notice"] = {{"conf", {{"GAME_CONFIG", 1}, {"EVENT_CONFIG", 1}}}};
}

}  // namespace

Visit::Visit(const Call& call)
    : player(Player::Load(call.world, call.player)),
      mSession(ZCore::ZCrypto::CalculateSHA256(call.form["token"])) {
    player.Notes()["lastSeen"] = call.world.Now();
    TakeUpNews(player);
    if (player["_server"]["loginDay"].Number() < call.world.Today()) GreetDay(player);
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

void Visit::PutOffNews() {
    JsonObject rest;
    for (const auto& [key, value] : player.happenings) {
        JsonObject& place = IsNews(key) ? ObjectAt(player.Notes(), "news") : rest;
        place[key] = value;
    }
    player.happenings = std::move(rest);
}

void Visit::EndRefused() {
    PutOffNews();
    player.Save();
    Run(player.world.database, "update seen set profile = json_set(profile, '$._refused', 1) where token = ?",
        {mSession});
}

}  // namespace devserver
