#include "devserver/actions/Actions.h"
#include "devserver/game/player/Vip.h"

// Purchases with real money. No publisher stands behind this server, so it refuses every receipt. With play
// money it believes them, as it believes the outcome of a battle; but an order counts once.
namespace devserver {

namespace {

constexpr size_t LongestOrder = 200;
// The client knows refusals by these numbers.
constexpr int NotSettled = 4090, NoProduct = 4091, NoSuchOffer = 4092, CheckFailed = 4093, Delivered = 4094;

// Who has paid asks again when the answer was lost.
void RequireNewOrder(const Player& player, const std::string& orderID) {
    Query order(player.world.database, "select player from purchase where id = ?", {orderID});
    if (!order.Next()) return;
    const bool isOwn = order.Integer(0) == player.id;
    throw Refusal{isOwn ? Delivered : CheckFailed, "This order has been delivered already."};
}

// A day's reward is claimed in the journal.
void Subscribe(Player& player, Data subscription, engine::JsonObject& shown) {
    const std::string id = subscription["SubscriptionID"].Text();
    engine::JsonObject& state = ObjectAt(ObjectAt(player.profile, "Subs"), id);
    Increase(state, "dayLeft", subscription["TotalDay"].Number());
    ListAt(state, "items");
    shown["Subs"] = id;
}

void Purchase(Player& player, Data arguments) {
    World& world = player.world;
    Require(world.isPlayMoney, "This server takes no money.", CheckFailed);
    const engine::Json receipt = engine::ParseJson(arguments["receipt"].Text()).value_or(nullptr);
    const Data order = Data(receipt)["Payload"];
    const std::string orderID = order["orderID"].Text(), offerID = arguments["storeinfoid"].Text();
    Require(!orderID.empty() && orderID.size() <= LongestOrder, "The receipt names no order.");
    Require(!order["productId"].Text().empty(), "The receipt names no product.", NoProduct);
    const std::vector<Data> offers = world.Catalogue()["StoreInfo"].Items();
    const auto offer = std::ranges::find(offers, offerID, [](Data row) { return row["StoreInfoID"].Text(); });
    Require(offer != offers.end(), "There is no such offer.", NoSuchOffer);
    Require(order["purchaseTime"].Time() <= world.Now(), "The payment has not arrived yet.", NotSettled);
    RequireNewOrder(player, orderID);
    Run(world.database, "insert into purchase (id, player) values (?, ?)", {orderID, player.id});

    Reward reward = Reward::Roll(world, (*offer)["RewardID"].Number());
    engine::JsonObject shown = player.Grant(reward);
    if (const Data subscription = world.Find("Subscription", "StoreInfoID", offerID))
        Subscribe(player, subscription, shown);
    engine::JsonArray gifts;
    for (const Reward& gift : AddVIPPoints(player, reward.amounts["Diamond"]))
        gifts.push_back(player.Grant(gift));
    if (!gifts.empty()) player.happenings["ListVIPReward"] = std::move(gifts);
    player.Count("purchase");
    player.happenings["IAPRewardInfo"] = std::move(shown);
    player.happenings["transactionData"] = {{"orderId", orderID}, {"productId", order["productId"].Text()}};
}

// Which packs this player may buy.
void ListPacks(Player& player, Data) {
    engine::JsonArray packs;
    if (player.world.isPlayMoney) {
        for (const Data pack : player.world.Catalogue()["PackInfo"].Items())
            packs.push_back(*pack["PackInfoID"].Raw());
    }
    player.happenings["TranslateIAP"] = std::move(packs);
}

constexpr Action Actions[] = {{"VipAddPoint", Purchase}, {"IAPMapping", ListPacks}};

}  // namespace

std::span<const Action> PurchaseActions() { return Actions; }

}  // namespace devserver
