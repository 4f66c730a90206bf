#include "devserver/actions/Actions.h"

// Purchases with real money. No publisher stands behind this server, so it believes a receipt, as it believes
// the outcome of a battle; but an order counts once.
namespace devserver {

namespace {

constexpr size_t LongestOrder = 200;
// What the client makes of these numbers.
constexpr int NotSettled = 4090, NoProduct = 4091, NoSuchOffer = 4092, CheckFailed = 4093;

// A day's reward is claimed in the journal.
void Subscribe(Player& player, Data subscription, engine::JsonObject& shown) {
    const std::string id = subscription["SubscriptionID"].Text();
    engine::JsonObject& state = ObjectAt(ObjectAt(player.profile, "Subs"), id);
    Increase(state, "dayLeft", subscription["TotalDay"].Number());
    ListAt(state, "items");
    shown["Subs"] = id;
}

// A diamond that was bought is a point.
void AddVIPPoints(Player& player, int points) {
    engine::JsonObject& vip = ObjectAt(player.profile, "VIP");
    Increase(vip, "Exp", points);
    for (int level = engine::Get<int>(vip, "_VIP"); player.world.Find("VIPInfo", "_VIP", level + 1);
         ++level) {
        const int needed = player.world.Find("VIPInfo", "_VIP", level)["RequiredExp"].Number();
        if (engine::Get<int>(vip, "Exp") < needed) return;
        Increase(vip, "Exp", -needed);
        vip["_VIP"] = level + 1;
    }
}

void Purchase(Player& player, Data arguments) {
    World& world = player.world;
    const engine::Json receipt = engine::ParseJson(arguments["receipt"].Text()).value_or(nullptr);
    const Data order = Data(receipt)["Payload"];
    const std::string orderID = order["orderID"].Text(), offerID = arguments["storeinfoid"].Text();
    Require(!orderID.empty() && orderID.size() <= LongestOrder, "The receipt names no order.");
    Require(!order["productId"].Text().empty(), "The receipt names no product.", NoProduct);
    const std::vector<Data> offers = world.Catalogue()["StoreInfo"].Items();
    const auto offer = std::ranges::find(offers, offerID, [](Data row) { return row["StoreInfoID"].Text(); });
    Require(offer != offers.end(), "There is no such offer.", NoSuchOffer);
    Require(order["purchaseTime"].Time() <= world.Now(), "The payment has not arrived yet.", NotSettled);
    Require(Query(world.database, "insert or ignore into purchase (id, player) values (?, ?) returning id",
                  {orderID, player.id})
                .Next(),
            "This order has been delivered already.", CheckFailed);

    Reward reward = Reward::Roll(world, (*offer)["RewardID"].Number());
    engine::JsonObject shown = player.Grant(reward);
    if (const Data subscription = world.Find("Subscription", "StoreInfoID", offerID))
        Subscribe(player, subscription, shown);
    AddVIPPoints(player, reward.amounts["Diamond"]);
    player.happenings["IAPRewardInfo"] = std::move(shown);
    player.happenings["transactionData"] = {{"orderId", orderID}, {"productId", order["productId"].Text()}};
}

constexpr Action Actions[] = {{"VipAddPoint", Purchase}};

}  // namespace

std::span<const Action> PurchaseActions() { return Actions; }

}  // namespace devserver
