/*
 * Notes when a lasting item runs out and takes off what depended on it. NoteExpiry writes the
 * moment into the profile, and the other two only read it.
 */
#include "devserver/game/player/Expiry.h"

#include "devserver/game/player/Player.h"

namespace devserver {

void NoteExpiry(Player& player, std::string_view item) {
    const int64_t lasts = player.world.Find("ItemInfo", "_ID", item)["ExpireTime"].Time();
    if (lasts > 0) ObjectAt(player.profile, "ExpiredItem")[item] = player.world.Now() + lasts;
}

bool HasExpired(const Player& player, std::string_view item) {
    const int64_t expiry = player["ExpiredItem"][item].Time();
    // An item without a noted expiry counts as lasting.
    return expiry > 0 && expiry < player.world.Now();
}

void TakeOffExpired(Player& player) {
    constexpr std::pair<const char*, const char*> Worn[] = {{"Avatar", "AvatarAccountInfo"},
                                                            {"Frame", "FrameAccountInfo"}};
    for (const auto& [key, table] : Worn) {
        const Data row = player.world.Find(table, "_Index", player[key].Text());
        const std::vector<std::string> needed = row["RequiredItem"].Pieces();
        // One expired item is enough. A row that needs none is left alone.
        if (std::ranges::any_of(needed, [&](const std::string& item) { return HasExpired(player, item); }))
            player.profile[key] = 0;
    }
}

}  // namespace devserver
