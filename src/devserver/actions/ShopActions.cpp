/*
 * Sells things for the shop boards, for an item's own page and for resting tickets. Buy marks the
 * place on the board, rolls the reward, checks it for room, takes the payment and grants that same
 * reward. RefreshBoard and QuickBuy share another scheme: a tally of the day picks the next price
 * from a list, and the end of the list is the day's limit. EndRest sells the end of a waiting
 * time.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/player/Gems.h"
#include "devserver/game/player/Shop.h"

namespace devserver {

namespace {

// How many offers of a board the player may buy a day. The VIP table says "Shop_exchangePK" for
// "exchangePKTicket", and nothing for those that are the same for all.
int AllowanceOf(const Player& player, const std::string& board) {
    const Data vip = player.VipRow();
    // MaxItem is the fallback for a VIP row that has no entry for this board.
    const int forAll = player.world.Find("ShopPack", "ID", board)["MaxItem"].Number();
    return vip["Shop_" + engine::Replace(board, "Ticket", "")].Number(forAll);
}

void MarkAsSold(Player& player, const std::string& name, int offerID) {
    engine::JsonArray& boards = ListAt(player.profile, "ShopPack");
    const auto board = std::ranges::find(boards, name, [](Data entry) { return entry["_ID"].Text(); });
    Require(board != boards.end(), "There is no such shop.");
    const std::vector<Data> offers = Data(*board)["ListItem"].Items();
    // ListItem and ListBuy run side by side: the place of an offer in the first is its place in
    // the second, where 1 means unsold and 0 sold. An ID that is not on the board gives the place
    // after the last offer, which the size check refuses as long as ListBuy is no longer than
    // ListItem.
    const auto place =
        std::ranges::find(offers, offerID, [](Data id) { return id.Number(); }) - offers.begin();
    engine::JsonArray& unsold = ListAt(board->as_object(), "ListBuy");
    Require(place < std::ssize(unsold) && Data(unsold.begin()[place]).Number() == 1, "That is not on offer.");
    // The allowance is held against the place on the board, not against a count of purchases: with
    // 4, places 0 to 3 can be bought, once each until the board is renewed.
    Require(place < AllowanceOf(player, name), "You can buy no more of that today.");
    unsold.begin()[place] = 0;
}

void RequireRoom(const Player& player, const Reward& reward) {
    for (const auto& [kind, list] : {std::pair("Gems", "Gem"), std::pair("Tablets", "Tablet")}) {
        const Data kinds = player.world.Setting("Gems")[kind];
        // Counts the items of the reward that the settings list as this kind; a name that comes
        // twice counts twice. With none of them, even a full box is no obstacle.
        const auto more = std::ranges::count_if(
            reward.items, [kinds](const std::string& item) { return static_cast<bool>(kinds[item]); });
        Require(more == 0 || HasRoomFor(player, list, more), "There is no room for it in your gem box.");
    }
}

// The lowest price of the levels that the player has reached.
int VipPrice(const Player& player, Data offer) {
    const int vip = player.Vip();
    std::optional<int> best;
    // A player without VIP is still shown the price of level 1; RequireVIP decides below whether
    // he may pay it. At VIP 3, with 100 for level 1, nothing for level 2 and 80 for level 3, the
    // price is 80.
    for (int level = 1; level <= std::max(vip, 1); ++level) {
        const int price = offer["VIP" + engine::ToText(level)].Number(-1);
        if (price >= 0 && (!best || price < *best)) best = price;
    }
    Require(best && vip >= offer["RequireVIP"].Number(), "This is for higher VIP levels.");
    return *best;
}

// Things of the player's own, for the green market. There is no change.
void HandIn(Player& player, int price, Data items) {
    constexpr int MostOfOne = 9999;
    int64_t worth = 0;
    for (const auto& [item, count] : items.Members()) {
        const int units = count.NumberIn(0, MostOfOne);
        // Widened before the multiplication, since 9999 units of a dear item could overflow an
        // int. Four units worth 30 each cover a price of 100, and the other 20 are lost.
        worth += int64_t{units} * player.world.Row("ItemInfo", item)["GreenMaterial"].Number();
        player.TakeItem(item, units);
    }
    Require(worth >= price, "That is not worth enough.");
}

void PayFor(Player& player, Data offer, Data arguments) {
    const std::vector<std::string> trade = offer["TradeItem"].Pieces();
    for (const std::string& entry : trade) {
        const std::vector<std::string_view> pieces = engine::Split(entry, '@');
        // An entry is "<item>@<count>", so "Key@3" takes three. Without the count, back() is the
        // name itself, which is no number, and "Key" takes one.
        player.TakeItem(pieces[0], engine::ParseNumber<int>(pieces.back()).value_or(1));
    }
    // Goods in trade are the whole price; the currency is left alone.
    if (!trade.empty()) return;
    const bool isForVip = offer["Tag"].Text() == "vip";
    const int price =
        SalePrice(player.world, offer, isForVip ? VipPrice(player, offer) : offer["Price"].Number());
    const std::string currency = offer["Currency"].Text();
    if (currency != "GreenMaterial") return player.Pay(currency, price);
    const engine::Json items = engine::ParseJson(arguments["items"].Text()).value_or(nullptr);
    HandIn(player, price, items);
}

void Buy(Player& player, Data arguments) {
    const std::string board = arguments["shopPack"].Text();
    const Data offer = player.world.Row("ShopItem", arguments["shopID"].Text());
    MarkAsSold(player, board, offer["_ID"].Number());
    // Rolled before the payment because only the roll tells which items need room. The result is
    // kept, so what was checked is what is granted.
    const Reward reward = Reward::Roll(player.world, offer["RewardID"].Number());
    Require(!reward.amounts.empty() || !reward.items.empty(), "This server does not sell that yet.");
    RequireRoom(player, reward);
    PayFor(player, offer, arguments);
    player.happenings["RewardInfo"] = player.Grant(reward);
    player.Tally("shop_" + board);
}

// The number bought today is the index of the next price: with 10, 20 and 50, the third purchase
// finds 2 bought and costs 50, and a fourth is refused. An empty list refuses the first one too.
int PriceAfter(const std::vector<std::string>& prices, int bought) {
    Require(bought < std::ssize(prices), "You can buy no more of that today.");
    return engine::ParseNumber<int>(prices[static_cast<size_t>(bought)]).value_or(-1);
}

void RefreshBoard(Player& player, Data arguments) {
    const std::string board = arguments["shopPack"].Text(), tally = "refresh_" + board;
    const std::vector<std::string> prices = player.VipRow()["Shop_RC_" + board].Pieces();
    // The tally is read before it is raised, so the first refresh of the day pays the first price.
    player.Pay("Diamond", PriceAfter(prices, player.TallyToday(tally)));
    player.Tally(tally);
    RenewBoard(player, board);
}

// Straight from an item's page. "VIPInfo" lists a day's prices, from some VIP levels on.
void QuickBuy(Player& player, Data arguments) {
    const std::string itemID = arguments["itemID"].Text(), tally = "qb_" + itemID;
    const Data offers = player.world.Row("ItemInfo", itemID)["VIPInfo"];
    std::vector<std::string> prices;
    // Goes down from the player's level to the nearest one with a list: at VIP 5, with lists for 1
    // and 3, that of 3 counts. Without VIP the loop does not run, and PriceAfter refuses the empty
    // list.
    for (int vip = player.Vip(); vip > 0 && prices.empty(); --vip)
        prices = offers["VIP_" + engine::ToText(vip)].Pieces();
    player.Pay("Diamond", PriceAfter(prices, player.TallyToday(tally)));
    player.AddItem(itemID);
    player.Tally(tally);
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

constexpr Action Actions[] = {
    {"BuyItemInShopPackage", Buy},
    {"RefreshShopPackage", RefreshBoard},
    {"QuickByItem", QuickBuy},
    {"ResetBlock", EndRest},
};

}  // namespace

std::span<const Action> ShopActions() { return Actions; }

}  // namespace devserver
