#include "devserver/actions/Actions.h"

namespace devserver {

namespace {

// How many offers of a board the player may buy a day. The VIP table says "Shop_exchangePK" for
// "exchangePKTicket", and nothing for those that are the same for all.
int AllowanceOf(const Player& player, const std::string& board) {
    const Data vip = player.VipRow();
    const int forAll = player.world.Find("ShopPack", "ID", board)["MaxItem"].Number();
    return vip["Shop_" + engine::Replace(board, "Ticket", "")].Number(forAll);
}

void MarkAsSold(Player& player, const std::string& name, int offerID) {
    engine::JsonArray& boards = ListAt(player.profile, "ShopPack");
    const auto board = std::ranges::find(boards, name, [](Data entry) { return entry["_ID"].Text(); });
    Require(board != boards.end(), "There is no such shop.");
    const std::vector<Data> offers = Data(*board)["ListItem"].Items();
    const auto place =
        std::ranges::find(offers, offerID, [](Data id) { return id.Number(); }) - offers.begin();
    engine::JsonArray& unsold = ListAt(board->as_object(), "ListBuy");
    Require(place < std::ssize(unsold) && Data(unsold.begin()[place]).Number() == 1, "That is not on offer.");
    Require(place < AllowanceOf(player, name), "You can buy no more of that today.");
    unsold.begin()[place] = 0;
}

void Buy(Player& player, Data arguments) {
    const std::string board = arguments["shopPack"].Text();
    const Data offer = player.world.Row("ShopItem", arguments["shopID"].Text());
    MarkAsSold(player, board, offer["_ID"].Number());
    const Reward reward = Reward::Roll(player.world, offer["RewardID"].Number());
    Require(!reward.amounts.empty() || !reward.items.empty(), "This server does not sell that yet.");
    player.Pay(offer["Currency"].Text(), offer["Price"].Number());
    player.happenings["RewardInfo"] = player.Grant(reward);
    player.Tally("shop_" + board);
}

// A ticket that rests is ready again at once.
void EndRest(Player& player, Data arguments) {
    const std::string ticket = arguments["name"].Text();
    const int price = player.world.Find("CurrencyInfo", "_Name", ticket)["DiamondUnlock"].Number(-1);
    // The player may have waited until the last moment.
    if (player["_CurrencyBlock"][ticket].Time() <= player.world.Now()) return;
    player.Pay("Diamond", price);
    ObjectAt(player.profile, "_CurrencyBlock")[ticket] = 0;
}

constexpr Action Actions[] = {{"BuyItemInShopPackage", Buy}, {"ResetBlock", EndRest}};

}  // namespace

std::span<const Action> ShopActions() { return Actions; }

}  // namespace devserver
