/*
 * Sells the limited packs of the week and opens the daily levels of bank chests. Each purchase or
 * opening finds its row in EventsOfTheWeek first, then the player's own entry through
 * FindEventTask, and gives the reward after the limits have been checked. Sales to everybody are
 * counted in world.Shared("packs") by pack id, while the player's own count is "Count" in his
 * entry. What the client is to learn goes into player.happenings.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/world/Events.h"

// What the notice board sends, but for the claims of chores, which are tasks.
namespace devserver {

namespace {

using engine::Json;
using engine::JsonObject;

// The client knows refusals by these numbers.
constexpr int NotInCalendar = 404, NotYours = 4090, NotAgain = 4091, SoldOut = 4092, TooDear = 4093;

// Joins the packs of several events into one list, in calendar order. Callers hold the Json in a
// local while they use these rows.
std::vector<Data> PacksOf(Data events) {
    std::vector<Data> packs;
    for (const Data event : events["EventPromotionPack"].Items()) {
        for (const Data pack : event["logic"]["packs"].Items()) packs.push_back(pack);
    }
    return packs;
}

// To all players together. Some of it may be gone before the cart comes.
int SoldOf(World& world, Data pack) {
    // Until a sale is stored here, soldBefore stands in: with soldBefore 40, the first purchase
    // stores 41.
    return engine::Get<int>(world.Shared("packs"), pack["id"].Text(), pack["soldBefore"].Number());
}

// The limits of chores travel with the profile.
void CheckChores(Player&, Data) {}

void CheckPacks(Player& player, Data) {
    const Json events = EventsOfTheWeek(player.world);
    JsonObject& sold = ObjectAt(player.happenings, "EvPromoLimit");
    for (const Data pack : PacksOf(events)) sold[pack["id"].Text()] = SoldOf(player.world, pack);
}

void BuyPack(Player& player, Data arguments) {
    World& world = player.world;
    const std::string id = arguments["packID"].Text();
    const Json events = EventsOfTheWeek(world);
    const std::vector<Data> packs = PacksOf(events);
    const auto pack = std::ranges::find(packs, id, [](Data row) { return row["id"].Text(); });
    Require(pack != packs.end(), "Promo Pack Config Not Found", NotInCalendar);
    JsonObject* own = FindEventTask(player, "ListEvPromo", id);
    Require(own, "Pack not exist in user profile", NotYours);
    Require(engine::Get<int>(*own, "Count") < (*pack)["MaxIndividualPurchases"].Number(),
            "Pack Individual buy reach limit", NotAgain);
    const int sold = SoldOf(world, *pack);
    Require(sold < (*pack)["MaxServerPurchases"].Number(), "Pack Server buy reach limit", SoldOut);
    // Paying comes after both limits, so that a sold-out pack costs nothing. A missing Promotion
    // becomes -1 and stays distinct from a free pack's 0.
    const Data price = (*pack)["Price"];
    player.Pay(price["Currency"].Text(), price["Promotion"].Number(-1), TooDear);
    Increase(*own, "Count", 1);
    world.Shared("packs")[id] = sold + 1;
    // Replaces the whole entry: the reply names just the bought pack, where CheckPacks lists them
    // all.
    player.happenings["EvPromoLimit"] = {{id, sold + 1}};
    player.happenings["RewardInfo"] = player.Grant(Reward::Read((*pack)["Reward"]));
}

// A key names a level and the day that the clock shows: "lv_2_20814".
void OpenChest(Player& player, Data arguments) {
    const std::string id = arguments["packID"].Text(), key = arguments["bank_key"].Text();
    const int64_t today = player.world.Now() / Day;
    const Json events = EventsOfTheWeek(player.world);
    const std::vector<Data> chests = Data(events)["EventBankChest"].Items();
    const auto chest = std::ranges::find(chests, id, [](Data row) { return row["display"]["id"].Text(); });
    Require(chest != chests.end(), "Bank Pack ID Config Not Found", NotInCalendar);
    JsonObject* own = FindEventTask(player, "ListEvBank", id);
    Require(own, "Pack not exist in user profile", NotYours);
    engine::JsonArray& received = ListAt(*own, "RecivedGift");
    const std::vector<Data> levels = (*chest)["logic"]["ChestLevel"].Items();
    for (size_t level = 0; level < levels.size(); ++level) {
        // The expected key is built and compared, so yesterday's key or a malformed one matches no
        // level and ends in the refusal below. Levels count from 0: "lv_2" is the third row.
        if (key != engine::Format("lv_{0}_{1}", level, today)) continue;
        if (engine::Get<int>(*own, "Count") < levels[level]["Turn"].Number()) break;
        // As the key holds the day, a level taken today can be taken again tomorrow under a new
        // key.
        if (std::ranges::count(received, Json(key)) > 0) break;
        received.emplace_back(key);
        player.happenings["RewardInfo"] = player.Grant(Reward::Read(levels[level]["EachDay"]["RewardLogic"]));
        return;
    }
    throw Refusal{NotAgain, "Bank Reward Key Invalid"};
}

constexpr Action Actions[] = {
    {"EventInvidualTaskCheckLimit", CheckChores},
    {"EventPromoPackCheckLimit", CheckPacks},
    {"EventPromoPackBuy", BuyPack},
    {"EventBankCollect", OpenChest},
};

}  // namespace

std::span<const Action> EventActions() { return Actions; }

}  // namespace devserver
