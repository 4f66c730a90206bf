#include "devserver/game/player/Shop.h"

#include "devserver/game/player/Player.h"
#include "devserver/game/world/Dates.h"
#include "engine/Numbers.h"

namespace devserver {

namespace {

// Shop items name their board by a tag. The lottery's own draws have "lottery", the offers of its board
// another.
std::string TagOf(const std::string& board) { return board == "lottery" ? "lotteryShop" : board; }

// Draws as many offers as the board has room for, first those of every day, then those that were not on it
// before, in the order of the table.
std::vector<int> DrawOffers(const Player& player, Data board, const std::vector<Data>& before) {
    World& world = player.world;
    const std::string name = board["ID"].Text();
    std::vector<Data> offers;
    for (const Data offer : world.Table("ShopItem").Items()) {
        if (offer["Tag"].Text() == TagOf(name)) offers.push_back(offer);
    }
    // Everybody finds the same offers on the market of a day.
    std::mt19937 dice(static_cast<uint32_t>(world.Today() * 100 + player.TallyToday("refresh_" + name)));
    for (size_t left = offers.size(); left > 1; --left) std::swap(offers[left - 1], offers[dice() % left]);
    std::ranges::stable_partition(offers, [&](Data offer) {
        const int id = offer["_ID"].Number();
        return std::ranges::none_of(before, [id](Data last) { return last.Number() == id; });
    });
    std::ranges::stable_partition(offers, [](Data offer) { return bool(offer["Everyday"]); });
    offers.resize(std::min(offers.size(), static_cast<size_t>(board["MaxItem"].Number())));
    std::vector<int> ids;
    for (const Data offer : offers) ids.push_back(offer["_ID"].Number());
    std::ranges::sort(ids);
    return ids;
}

}  // namespace

void RenewBoards(Player& player) {
    for (const Data row : player.world.Table("ShopPack").Items()) RenewBoard(player, row["ID"].Text());
}

void RenewBoard(Player& player, const std::string& name) {
    engine::JsonArray& boards = ListAt(player.profile, "ShopPack");
    auto place = std::ranges::find(boards, name, [](Data board) { return board["_ID"].Text(); });
    if (place == boards.end()) place = boards.insert(boards.end(), engine::JsonObject());
    const std::vector<int> offers =
        DrawOffers(player, player.world.Find("ShopPack", "ID", name), Data(*place)["ListItem"].Items());
    const engine::JsonArray unsold(offers.size(), 1);
    *place = {{"_ID", name},
              {"ListItem", engine::JsonArray(offers.begin(), offers.end())},
              {"ListBuy", unsold},
              {"ResetTime", DateText((player.world.Today() + 1) * Day)}};
}

int SalePrice(World& world, Data offer, int price) {
    const std::string keys[] = {"ShopItem.#" + offer["Tag"].Text(), "ShopItem." + offer["_ID"].Text()};
    Data fixed, factor;
    for (const Data announcement : world.Setting("EVENT_CONFIG")["EventAnnouncement"].Items()) {
        if (!IsOpenNow(world, announcement)) continue;
        for (const std::string& key : keys) {
            const Data logic = announcement["logic"];
            if (const Data value = logic["override"][key]["Price"]) fixed = value;
            if (const Data value = logic["multiplier"][key]["Price"]) factor = value;
        }
    }
    if (fixed.Number() > 0) return fixed.Number();
    // As clients reckon it.
    const float part = factor ? engine::As<float>(*factor.Raw()).value_or(0) : 0;
    return part > 0 ? engine::Ceil(static_cast<float>(price) * part) : price;
}

}  // namespace devserver
