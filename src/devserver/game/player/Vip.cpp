/*
 * Adds points to a player's VIP experience, raises the level to match, and finds the gifts whose
 * marks were passed, to be handed back or mailed.
 */
#include "devserver/game/player/Vip.h"

#include "devserver/game/world/Mail.h"

namespace devserver {

std::vector<Reward> AddVIPPoints(Player& player, int points) {
    World& world = player.world;
    engine::JsonObject& vip = ObjectAt(player.profile, "VIP");
    const int before = engine::Get<int>(vip, "Exp");
    Increase(vip, "Exp", points);
    const int now = engine::Get<int>(vip, "Exp");
    // RequiredExp of a level is what it takes to leave it. One large sum can climb several levels,
    // and the last row of the table ends the climb.
    for (int level = engine::Get<int>(vip, "_VIP"); world.Find("VIPInfo", "_VIP", level + 1); ++level) {
        if (now < world.Find("VIPInfo", "_VIP", level)["RequiredExp"].Number()) break;
        vip["_VIP"] = level + 1;
    }
    std::vector<Reward> gifts;
    for (const Data gift : world.Table("VIPBonusReward").Items()) {
        // From 90 to 120 points, a gift at 120 is due now, while one at 90 was due before.
        const int earnedAt = gift["VIPPoint"].Number();
        if (before < earnedAt && earnedAt <= now)
            gifts.push_back(Reward::Roll(world, gift["Reward"].Number()));
    }
    return gifts;
}

void AddVIPPointsByMail(Player& player, int points) {
    for (Reward& gift : AddVIPPoints(player, points)) {
        Mail(player, {.title = "_mail_vipGift", .content = "_mail_vipGiftText", .gift = std::move(gift)});
    }
}

}  // namespace devserver
