#include "devserver/Database.h"
#include "devserver/Methods.h"
#include "engine/Clock.h"

#include <boost/json.hpp>

using engine::Json;

namespace {

// The game runs on this clock; its day begins at midnight UTC.
engine::JsonObject Time() {
    const int64_t now = engine::ToUnixMilliseconds(engine::UtcNow());
    return {{"_time", now}, {"_dayNo", now / (24 * 3600 * 1000)}};
}

Json Load(const Call& call) {
    Query player(call.database, "select profile from player where id = ?", {call.player});
    std::optional<Json> profile;
    if (player.Next()) profile = engine::ParseJson(player.Text(0));
    if (!profile) throw Refusal{500, "This profile cannot be read."};
    engine::JsonObject data = Time();
    data["profile"] = {{"m_Data", std::move(*profile)}};
    return data;
}

Json SyncTime(const Call&) { return Time(); }

constexpr Method Methods[] = {
    {GameService, "/data", "load", Asker::Player, Load},
    {GameService, "/data", "syncTime", Asker::Player, SyncTime},
};

}  // namespace

std::span<const Method> ProfileMethods() { return Methods; }
