/*
 * Runs one server action per fuzz input, as a player who already owns plenty. The first byte picks
 * the action. The rest becomes its arguments, either as JSON text or, when it does not parse, as
 * pairs of bytes that index the two tables of keys and values. The world is built once and serves
 * all inputs of the process, while the player is inserted anew for each, so the Turn has to be
 * opened before the player is made. A Refusal counts as a normal end.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/world/Turn.h"
#include "engine/Log.h"

#include <boost/json.hpp>
#include <unistd.h>

using namespace devserver;

namespace {

// The statics are built on the first call only, so later inputs find the same world. The process
// id in the file name keeps fuzzers that run side by side from sharing one file.
World& TheWorld() {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    static const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("vorn-actions-" + engine::ToText(getpid()));
    static World world(file);
    return world;
}

// A byte modulo the 70 entries picks a key, so a single byte can reach each of them: 72 gives
// index 2, "name". Adding or moving entries changes what saved inputs mean.
constexpr std::string_view Keys[] = {
    "heroID",   "nodeID",    "name",         "packID",     "heroes",    "attackChars", "memberjid",
    "matchID",  "gemID",     "taskID",       "itemID",     "targetjid", "targetIndex", "tabletID",
    "status",   "shopPack",  "shopID",       "replayID",   "quantity",  "potions",     "number",
    "levelID",  "itemIndex", "costRemove",   "charID",     "avatarID",  "useAlmi",     "toTime",
    "targetID", "subsID",    "step",         "skillIndex", "score",     "round",       "role",
    "regex",    "refCode",   "receipt",      "part",       "pageSize",  "pageNo",      "page",
    "offerID",  "nodeIDs",   "nextGrade",    "newLevel",   "mid",       "logID",       "limitLV",
    "key",      "items",     "itemRecipeID", "index",      "hash",      "guildName",   "giftID",
    "giftCode", "fromTime",  "frameID",      "filter",     "feedID",    "donateItems", "defends",
    "data",     "choice",    "checkpoint",   "baseNo",     "bank_key",  "MineType",    "storeinfoid"};
// All of these are strings, even the numbers and the JSON, so an action has to convert them
// itself. Among them are values at the edges: 4000000000 does not fit a signed 32-bit integer,
// 99999999999999999999 does not fit 64 bits, and "h2_h2" names the same thing twice.
constexpr std::string_view Values[] = {"0",
                                       "1",
                                       "2",
                                       "3",
                                       "-1",
                                       "5",
                                       "30",
                                       "4000000000",
                                       "99999999999999999999",
                                       "0.5",
                                       "",
                                       "h2",
                                       "h3",
                                       "p1",
                                       "h99",
                                       "h2_p1",
                                       "h2|h3",
                                       "h2_h2",
                                       "20001",
                                       "21001",
                                       "22008",
                                       "22016",
                                       "30001",
                                       "50101",
                                       "itm_11",
                                       "itm_11@3",
                                       "sou_h2",
                                       "sou_h3",
                                       "sou_almighty",
                                       "pot_001_01",
                                       "gem_fire",
                                       "rcp_1",
                                       "normal",
                                       "guild",
                                       "vip",
                                       "101",
                                       "u1",
                                       "r1",
                                       "r40",
                                       "g1",
                                       "gb_1",
                                       "m1001",
                                       "d3",
                                       "win",
                                       "lose",
                                       "admin",
                                       "senior",
                                       "{}",
                                       "[]",
                                       "[[\"h2\"],[\"h3\"],[\"p1\"]]",
                                       "{\"itm_11\": 1}",
                                       "{\"itm_11\": -5}",
                                       "null",
                                       "%s{0}",
                                       "'--"};

// Random bytes are seldom JSON, and never name what an action reads. So they also choose from what clients
// send: two bytes an argument.
engine::Json Chosen(std::span<const uint8_t> choices) {
    // The bytes 0, 11, 18, 5 give {"heroID": "h2", "quantity": "5"}. When a key is chosen twice
    // the later value replaces the earlier, and an odd byte at the end is ignored.
    engine::JsonObject arguments;
    for (; choices.size() >= 2; choices = choices.subspan(2))
        arguments[Keys[choices[0] % std::size(Keys)]] = Values[choices[1] % std::size(Values)];
    return arguments;
}

// With everything open and something to spend, so that actions get past their first checks.
Player& RichPlayer(World& world) {
    // The row has to be there before Welcome asks for the same id.
    Run(world.database,
        "insert into player (id, kind, name, salt, password, profile) values (1, '', '', '', '', '')");
    Player& player = world.Welcome(1);
    player.profile["Level"] = 30;
    for (const Data item : world.Table("ItemInfo").Items()) player.AddItem(item["_ID"].Text(), 50);
    player.Receive("Diamond", 10'000);
    return player;
}

}  // namespace

// The first byte picks an action, the rest are its arguments. It may be refused, but nothing else may go
// wrong.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Without a first byte there is no action to pick.
    if (size < 1) return 0;
    const std::optional<engine::Json> written =
        engine::ParseJson({reinterpret_cast<const char*>(data) + 1, size - 1});
    const engine::Json arguments = written ? *written : Chosen({data + 1, size - 1});
    // The modulo keeps the step short of the end for any byte. With 100 actions, byte 205 would
    // pick the sixth in the container's order.
    const Action& action =
        std::next(AllActions().begin(), static_cast<ptrdiff_t>(data[0] % AllActions().size()))->second;
    // Opened first, so that the inserted row and the gifts fall within it. The next input inserts
    // id 1 again into the same world.
    const Turn undone(TheWorld());
    Player& player = RichPlayer(TheWorld());
    try {
        // Only Refusal is caught. Any other exception leaves this function and so stops the fuzzer
        // with this input as the finding.
        action.run(player, arguments);
    } catch (const Refusal&) {
        // As good an end as any.
    }
    return 0;
}
