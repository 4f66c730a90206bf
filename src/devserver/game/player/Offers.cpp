/*
 * Brings a player's offers and subscriptions up to the present. Offers run on exact times,
 * subscriptions on whole days, and both keep enough in the profile for a repeated call to change
 * nothing more on the same day or during the same sale.
 */
#include "devserver/game/player/Offers.h"

#include "devserver/game/player/Player.h"

namespace devserver {

namespace {

using engine::JsonObject;

// In place of the number of rewards that are left.
constexpr int NotBought = -1;

void MoveToToday(World& world, std::string_view id, JsonObject& state) {
    const Data row = world.Find("Subscription", "SubscriptionID", id);
    // At least 1, because the length divides below.
    const int today = world.Today(), length = std::max(row["TotalDay"].Number(), 1);
    // It is known also when it has passed: the clock may have run ahead.
    const int left = engine::Get<int>(state, "dayLeft");
    // Bought on day 100 with 30 left, it ends on 130, and every later move finds the same end.
    const int end = left > 0 ? engine::Get<int>(state, "day", today) + left : engine::Get<int>(state, "end");
    const int daysLeft = std::max(end - today, 0);
    state = {{"dayLeft", daysLeft}, {"items", engine::JsonArray()}, {"end", end}};
    if (daysLeft == 0) return;
    // With a length of 30, 30 days left give day 1 and 29 give day 2. With 60 left it is day 1
    // too, so a longer term starts the rewards over.
    const int day = length - (daysLeft - 1) % length;
    state["day"] = today;
    ListAt(state, "items").push_back({{"d", today}, {"r", row["Day " + engine::ToText(day)].Number()}});
}

}  // namespace

void UpdateOffers(Player& player) {
    const int64_t now = player.world.Now();
    for (const Data row : player.world.Table("PaymentTask").Items()) {
        const std::string id = row["ID"].Text();
        const Data offer = player["Offer"][id];
        const bool isOnSale = offer["beginTime"].Time() <= now && now <= offer["endTime"].Time();
        if (offer["count"].Number() == NotBought && !isOnSale) ObjectAt(player.profile, "Offer").erase(id);
        // Older games have only noted that it was on sale.
        engine::Json& offered = ObjectAt(player.Notes(), "offered")[id];
        // Set once and never moved, so an offer that was withdrawn cannot begin a second sale.
        if (engine::IsNull(offered)) offered = now;
        const int64_t end = Data(offered).Time() + Day * row["SaleDays"].Number();
        if (!player["Offer"][id] && now <= end) {
            ObjectAt(player.profile, "Offer")[id] = {
                {"tag", row["Tag"].Text()}, {"count", NotBought}, {"beginTime", now}, {"endTime", end}};
        }
    }
}

void UpdateSubscriptions(Player& player) {
    for (const auto& [id, state] : player["Subs"].Members()) {
        // A state of today is left alone, or its reward would be laid out again.
        if (state["day"].Number() != player.world.Today())
            MoveToToday(player.world, id, ObjectAt(ObjectAt(player.profile, "Subs"), id));
    }
}

}  // namespace devserver
