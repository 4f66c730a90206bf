/*
 * Records tutorial progress and builds the configurations that clients cache. GetConfig puts one
 * of them into the happenings; OnlineConfig picks the document by its key, hashes its text and
 * leaves the document out when the client's hash is the same. Actions with nothing of their own to
 * do are still listed, since an unlisted name would be refused.
 */
#include "core/crypto/ZCrypto.h"
#include "devserver/actions/Actions.h"
#include "devserver/game/world/Events.h"
#include "devserver/game/world/Mail.h"

// What the game sends unasked.
namespace devserver {

namespace {

void GetConfig(Player& player, Data arguments) {
    const std::string key = arguments["key"].Text();
    ObjectAt(player.happenings, "OnlineConfig")[key] = OnlineConfig(player, key, arguments["hash"].Text());
}

// The answer is all that it is sent for: the clock, and what has changed meanwhile.
void AnswerOnly(Player&, Data) {}

void Tutorial(Player& player, Data arguments) {
    const int step = arguments["step"].NumberIn(0, std::numeric_limits<int>::max());
    // The larger step wins, so a late or repeated message cannot set the tutorial back: 3 after 5
    // leaves 5.
    player.profile["Tutorial"] = std::max(step, player["Tutorial"].Number());
}

// What can be bought with real money: without play money nothing of it is on sale.
engine::Json CatalogueOf(World& world) {
    const Data table = world.Table("IAPInfo");
    if (!table || world.isPlayMoney) return table ? *table.Raw() : nullptr;
    // Works on a copy, so the world's own table keeps its packs as they were.
    engine::Json catalogue = *table.Raw();
    for (engine::Json& row : catalogue.as_array()) {
        for (engine::Json& pack : ListAt(row.as_object(), "PackInfo"))
            pack.as_object()["Available"] = "disable";
    }
    return catalogue;
}

constexpr Action Actions[] = {
    {"GetConfig", GetConfig},
    {"DeviceResume", AnswerOnly},
    {"Tutorial", Tutorial},
    {"ShopPackCheck", AnswerOnly},
};

}  // namespace

std::span<const Action> AccountActions() { return Actions; }

engine::Json OnlineConfig(Player& player, std::string_view key, std::string_view knownHash) {
    Require(key == "GAME_CONFIG" || key == "EVENT_CONFIG" || key == "IAP_CONFIG",
            "There is no such configuration.");
    engine::Json document = key == "EVENT_CONFIG"  ? EventsOfTheWeek(player.world)
                            : key == "GAME_CONFIG" ? WithLettersFor(player)
                                                   : CatalogueOf(player.world);
    Require(!document.is_null(), "This configuration cannot be read.", 500);
    const std::string hash = ZCore::ZCrypto::CalculateMD5(engine::WriteJson(document));
    engine::JsonObject entry{{"h", hash}};
    // The hash is taken above, before the move empties the document.
    if (hash != knownHash) entry["d"] = std::move(document);
    return entry;
}

}  // namespace devserver
