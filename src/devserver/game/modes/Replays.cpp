/*
 * Takes replays from players and gives them back by key. Upload removes the outer Base64 and hands
 * the rest to KeepReplay, which stores it under a fresh key; Download finds it by that key alone.
 */
#include "core/crypto/ZCrypto.h"
#include "devserver/Form.h"
#include "devserver/Methods.h"
#include "devserver/Secrets.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/world/World.h"

#include <boost/json.hpp>

// Recorded battles. The server never looks into one; whoever knows its key may watch it.
namespace devserver {

namespace {

constexpr int KeptForEachPlayer = 50;

engine::Json Upload(Call& call) {
    // The file comes in Base64 twice, and goes back in it once.
    const std::optional<std::string> content = ZCore::ZCrypto::Base64Decode(call.form["content"]);
    // The inner layer is decoded only as a test, and the result is dropped.
    Require(content && !content->empty() && ZCore::ZCrypto::Base64DecodeAsByte(*content),
            "This is no replay.");
    return engine::Json(KeepReplay(call.world.database, call.player, *content));
}

engine::Json Download(Call& call) {
    Query replay(call.world.database, "select content from replay where key = ?", {call.form["key"]});
    Require(replay.Next(), "This replay is no longer kept.", 404);
    return engine::Json(replay.Text(0));
}

constexpr Method Methods[] = {
    {"zlog", "/files", "upload", Asker::Player, Upload, true},
    {"zlog", "/files", "download", Asker::Player, Download},
};

}  // namespace

std::span<const Method> ReplayMethods() { return Methods; }

// The content is stored as given, so it has to come with one layer of Base64 still on it, as
// Download sends it out unchanged.
std::string KeepReplay(Database& database, int64_t player, const std::string& content) {
    const std::string key = NewSecret();
    Run(database, "insert into replay (key, player, content) values (?, ?, ?)", {key, player, content});
    // The insert comes first, so that the new replay counts: of 51, the offset skips the 50
    // highest ids and the lowest is deleted. The limit of -1 is no limit, and only carries the
    // offset.
    Run(database,
        "delete from replay where id in "
        "(select id from replay where player = ? order by id desc limit -1 offset ?)",
        {player, KeptForEachPlayer});
    return key;
}

}  // namespace devserver
