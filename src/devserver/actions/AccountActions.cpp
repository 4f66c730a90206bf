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
    player.profile["Tutorial"] = std::max(step, player["Tutorial"].Number());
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
    const engine::Json written = key == "EVENT_CONFIG"  ? EventsOfTheWeek(player.world)
                                 : key == "GAME_CONFIG" ? WithLettersFor(player)
                                                        : nullptr;
    const Data document = key == "IAP_CONFIG" ? player.world.Table("IAPInfo") : Data(written);
    Require(static_cast<bool>(document), "This configuration cannot be read.", 500);
    const std::string hash = ZCore::ZCrypto::CalculateMD5(engine::WriteJson(*document.Raw()));
    engine::JsonObject entry{{"h", hash}};
    if (hash != knownHash) entry["d"] = *document.Raw();
    return entry;
}

}  // namespace devserver
