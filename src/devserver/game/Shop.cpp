/*
 * Rebuilds a player's exchange boards from the tables: the old ones are removed, then each
 * exchange in "ShopPack" gets a board with the "ShopItem" rows of its catalog.
 */
#include "devserver/game/Shop.h"

#include "devserver/game/Player.h"

namespace devserver {

namespace {

bool IsExchange(std::string_view board) { return board.starts_with("exchange"); }

engine::JsonObject FreshBoard(World& world, const std::string& catalog) {
    engine::JsonArray offers;
    for (const Data offer : world.Table("ShopItem").Items()) {
        if (offer["Cat"].Text() == catalog) offers.push_back(offer["_ID"].Number());
    }
    // Runs parallel to the offers: three of them give 1, 1, 1.
    const engine::JsonArray unsold(offers.size(), 1);
    return {{"_ID", catalog}, {"ListItem", offers}, {"ListBuy", unsold}};
}

}  // namespace

void RenewExchanges(Player& player) {
    engine::JsonArray& boards = ListAt(player.profile, "ShopPack");
    const auto isOld = [](Data board) { return IsExchange(board["_ID"].Text()); };
    // Boards of other kinds stay, in their order.
    boards.erase(std::remove_if(boards.begin(), boards.end(), isOld), boards.end());
    for (const Data row : player.world.Table("ShopPack").Items()) {
        if (IsExchange(row["ID"].Text())) boards.push_back(FreshBoard(player.world, row["ID"].Text()));
    }
}

}  // namespace devserver
