/*
 * Turns inventory things into other things, currency, experience or rewards. Handlers look up the
 * item's row, check it and take the item through player.TakeItem, or through TakeLoose for gems
 * and tablets, which are single pieces with ids of their own rather than counted items. What comes
 * back goes through AddItem, Receive, AddExp or Grant. Amounts that are multiplied by a requested
 * count are worked out in 64 bits first.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/player/Expiry.h"
#include "devserver/game/player/Gems.h"
#include "engine/Numbers.h"

// What a player does with the things in the inventory: crafts, sells, drinks and opens them.
namespace devserver {

namespace {

constexpr int MostAtOnce = 9999;
// The client knows refusals by these numbers.
constexpr int Expired = 4091;
// A number has its meaning only within one action: 4091 is Expired when selling but TooEarly when
// opening a box.
constexpr int NeverOwned = 409, NoneLeft = 4090, TooEarly = 4091, NoSuchGift = 4092;

void Craft(Player& player, Data arguments) {
    const std::string itemID = arguments["itemRecipeID"].Text();
    const Data item = player.world.Row("ItemInfo", itemID);
    const auto recipe = item["Recipe"].Members();
    Require(!recipe.empty(), "That cannot be crafted.");
    // Crafting makes one piece, so being one below the limit is enough.
    Require(player.Quantity(itemID) < item["MaxQuantity"].Number(), "You cannot carry more of that.");
    for (const auto& [material, count] : recipe) player.TakeItem(material, count.Number());
    player.AddItem(itemID);
}

void Sell(Player& player, Data arguments) {
    const std::string itemID = arguments["itemID"].Text();
    const int quantity = arguments["quantity"].NumberIn(1, MostAtOnce);
    const Data item = player.world.Row("ItemInfo", itemID);
    Require(!HasExpired(player, itemID), "That has expired.", Expired);
    Require(item["SellPrice"].Number() > 0, "Nobody buys that.");
    player.TakeItem(itemID, quantity);
    // Widened before multiplying: a price of 300000 times 9999 is 2999700000, which does not fit
    // in a 32-bit int.
    player.Receive(item["SellCurrency"].Text(),
                   engine::Saturate<int>(int64_t{item["SellPrice"].Number()} * quantity));
}

// Takes a gem or tablet that no hero wears out of its list.
engine::Json TakeLoose(Player& player, std::string_view listName, const std::string& id) {
    engine::JsonArray& list = ListAt(player.profile, listName);
    const auto found = std::ranges::find(list, id, [](Data piece) { return piece["_id"].Text(); });
    Require(found != list.end(), "You do not have that.");
    Require(!engine::Get<bool>(*found, "equip"), "A hero is wearing that.");
    // Moved out before the erase, which would leave the iterator invalid. The caller then holds
    // the only copy.
    engine::Json piece = std::move(*found);
    list.erase(found);
    return piece;
}

void SellGem(Player& player, Data arguments) {
    const engine::Json gem = TakeLoose(player, "Gem", arguments["gemID"].Text());
    const Data state = Data(gem)["data"];
    // The higher of the two decides the price: level 3 with rare 5 sells as 5.
    const int reached = std::max(state["level"].Number(), state["rare"].Number());
    const Data rarity = RarityOfGem(player.world, reached);
    Require(bool(rarity), "Nobody buys that.");
    player.Receive(rarity["SellCurrency"].Text(), rarity["SellPrice"].Number());
}

// A tablet is worth the mean offset of its abilities.
void SellTablet(Player& player, Data arguments) {
    const engine::Json tablet = TakeLoose(player, "Tablet", arguments["tabletID"].Text());
    const std::vector<Data> abilities = Data(tablet)["data"]["skill"].Items();
    int offsets = 0;
    for (const Data ability : abilities) offsets += ability["offset"].Number();
    // Whole-number division drops the fraction: offsets 5 and 10 give 7. A tablet without
    // abilities counts as 0, which also avoids dividing by zero.
    const int mean = abilities.empty() ? 0 : offsets / static_cast<int>(abilities.size());
    // The mean must match a row exactly; there is no nearest price.
    const Data prices = player.world.Find("RecipeInfo", "RecipeOffset", mean);
    Require(bool(prices), "Nobody buys that.");
    player.Receive(prices["SellingCurrency"].Text(), prices["SellingPrice"].Number());
}

// "data" is a text of its own: {"pot_001_01|h2": 3}.
void UsePotions(Player& player, Data arguments) {
    // Text that cannot be parsed becomes null and fails the next check just like JSON of the wrong
    // kind.
    const engine::Json uses = engine::ParseJson(arguments["data"].Text()).value_or(nullptr);
    Require(engine::IsObject(uses), "Nothing says who drinks what.");
    for (const auto& [use, times] : Data(uses).Members()) {
        const std::vector<std::string_view> names = engine::Split(use, '|');
        Require(names.size() == 2, "Nothing says who drinks what.");
        // From "pot_001_01|h2" come the potion "pot_001_01" and the drinker "h2".
        const std::string_view potion = names[0], character = names[1];
        const int count = times.NumberIn(1, MostAtOnce);
        // Ids of pets begin with 'p', and one potion may be worth different experience to a pet
        // and to a hero.
        const char* gift = character.starts_with('p') ? "PotionExpPet" : "PotionExpHero";
        const int exp = player.world.Row("ItemInfo", potion)[gift].Number();
        Require(exp > 0, "That gives no experience.");
        player.TakeItem(potion, count);
        player.AddExp(character, engine::Saturate<int>(int64_t{exp} * count));
    }
}

// A box offers the rewards of some shop items; "giftID" is the place of the chosen one.
void OpenGiftBox(Player& player, Data arguments) {
    World& world = player.world;
    const std::string itemID = arguments["itemID"].Text();
    const Data box = world.Find("ItemInfo", "_ID", itemID);
    // Asks only whether the inventory lists the box at all. TakeItem gets a number of its own, so
    // the client can tell a box that is used up from one never owned.
    Require(box && player["ListItem"][itemID], "You do not have that.", NeverOwned);
    player.TakeItem(itemID, 1, NoneLeft);
    Require(player["Level"].Number() >= box["RequiredLevel"].Number() &&
                player.Vip() >= box["RequiredVIP"].Number(),
            "You may not open that yet.", TooEarly);
    const std::vector<std::string> gifts = box["GiftPackInfo"]["ShopItemID"].Pieces();
    // A missing choice becomes -1 and is refused; a default of 0 would pick the first gift.
    const int choice = arguments["giftID"].Number(-1);
    Require(choice >= 0 && choice < std::ssize(gifts), "There is no such gift in it.", NoSuchGift);
    const Data gift = world.Row("ShopItem", gifts[static_cast<size_t>(choice)]);
    player.happenings["RewardInfo"] = player.Grant(Reward::Roll(world, gift["RewardID"].Number()));
}

constexpr Action Actions[] = {
    {"CraftItem", Craft},       {"SelItem", Sell},         {"SellGem", SellGem},
    {"SellTablet", SellTablet}, {"ExpPotion", UsePotions}, {"OpenGiftBox", OpenGiftBox},
};

}  // namespace

std::span<const Action> ItemActions() { return Actions; }

}  // namespace devserver
