#include "devserver/game/player/Offers.h"

#include "devserver/game/player/Player.h"

namespace devserver {

namespace {

using engine::JsonObject;

// In place of the number of rewards that are left.
constexpr int NotBought = -1;

void MoveToToday(World& world, std::string_view id, JsonObject& state) {
    const Data row = world.Find("Subscription", "SubscriptionID", id);
    const int today = world.Today(), length = std::max(row["TotalDay"].Number(), 1);
    const int passed = today - engine::Get<int>(state, "day", today);
    const int daysLeft = std::max(engine::Get<int>(state, "dayLeft") - passed, 0);
    state = {{"dayLeft", daysLeft}, {"items", engine::JsonArray()}};
    if (daysLeft == 0) return;
    const int day = length - (daysLeft - 1) % length;
    state["day"] = today;
    ListAt(state, "items").push_back({{"d", today}, {"r", row["Day " + engine::ToText(day)].Number()}});
}

}  // namespace

void UpdateOffers(Player& player) {
    const int64_t now = player.world.Now();
    for (const Data row : player.world.Table("PaymentTask").Items()) {
        const std::string id = row["ID"].Text();
        if (!player["_server"]["offered"][id]) {
            ObjectAt(player.Notes(), "offered")[id] = true;
            ObjectAt(player.profile, "Offer")[id] = {{"tag", row["Tag"].Text()},
                                                     {"count", NotBought},
                                                     {"beginTime", now},
                                                     {"endTime", now + Day * row["SaleDays"].Number()}};
        }
        const Data offer = player["Offer"][id];
        if (offer["count"].Number() == NotBought && offer["endTime"].Time() < now)
            ObjectAt(player.profile, "Offer").erase(id);
    }
}

void UpdateSubscriptions(Player& player) {
    for (const auto& [id, state] : player["Subs"].Members()) {
        if (state["day"].Number() < player.world.Today())
            MoveToToday(player.world, id, ObjectAt(ObjectAt(player.profile, "Subs"), id));
    }
}

}  // namespace devserver
