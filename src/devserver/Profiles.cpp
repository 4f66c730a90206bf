/*
 * Answers three calls of the game: a full load, the bare clock, and a batch of actions. Load and
 * Act each open a Visit for the call, work on its player and build the answer from that visit;
 * SyncTime needs only the world. Both let FightRivals run, Load before it gathers anything and Act
 * after its actions, so that what it changes can still be told.
 */
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Bouts.h"
#include "devserver/game/player/Visit.h"
#include "devserver/game/world/Boards.h"

namespace devserver {

namespace {

using engine::Json;

constexpr int RanksOnTheMenu = 10;

// The account's name with the publisher, if it has one.
engine::JsonObject LinksOf(const Player& player) {
    Query link(player.world.database, "select name from player where id = ? and kind = 'tavi'", {player.id});
    return link.Next() ? engine::JsonObject{{"tavi", link.Text(0)}} : engine::JsonObject();
}

Json Load(Call& call) {
    Visit visit(call);
    FightRivals(visit.player);
    // Options that do not parse become null instead of refusing the load.
    const Json options = engine::ParseJson(call.form["options"]).value_or(nullptr);
    engine::JsonObject etc;
    for (const char* key : {"GAME_CONFIG", "EVENT_CONFIG", "IAP_CONFIG"}) {
        ObjectAt(etc, "OnlineConfig")[key] =
            OnlineConfig(visit.player, key, Data(options)["configHash"][key].Text());
    }
    if (visit.player.happenings.contains("_DailySignIn")) etc["_DailySignIn"] = 1;
    etc["_notice"] = ObjectAt(visit.player.Notes(), "badges");
    engine::JsonObject answer = Visit::Time(call.world);
    engine::JsonObject whole = visit.TellAll();
    // The guild goes to the top of the answer, beside the profile. It is erased after the move, or
    // m_Data would keep a moved-from entry for it.
    if (const auto guild = whole.find("guild"); guild != whole.end()) {
        answer["guild"] = std::move(guild->value());
        whole.erase(guild);
    }
    answer["profile"] = {{"m_Data", std::move(whole)}};
    answer["etc"] = std::move(etc);
    answer["accStat"] = LinksOf(visit.player);
    answer["mmlb"] = {{"Leaderboard_hpow", BoardPage(visit.player, "hpow", 0, RanksOnTheMenu)}};
    return answer;
}

Json Act(Call& call) {
    Visit visit(call);
    const std::optional<Json> batch = engine::ParseJson(call.form["data"]);
    Require(batch && batch->is_array(), "These are no actions.");
    try {
        RunBatch(visit.player, *batch);
    } catch (Refusal& refusal) {
        // Caught by reference and thrown on as the same object, so the flag reaches the caller. If
        // the third of five actions refuses, two stay and the last two are not run.
        visit.EndRefused();
        refusal.keepsChanges = true;
        throw;
    }
    FightRivals(visit.player);
    return visit.Answer();
}

Json SyncTime(Call& call) { return Visit::Time(call.world); }

constexpr Method Methods[] = {
    {GameService, "/data", "load", Asker::Player, Load},
    {GameService, "/data", "syncTime", Asker::Player, SyncTime},
    {GameService, "/profile", "action", Asker::Player, Act},
};

}  // namespace

std::span<const Method> ProfileMethods() { return Methods; }

}  // namespace devserver
