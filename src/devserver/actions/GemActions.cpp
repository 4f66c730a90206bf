/*
 * Puts gems and tablets on heroes, takes them off again, and feeds one gem to another for a chance
 * of a higher level. The pieces lie in the profile's "Gem" and "Tablet" lists; a hero's GemTablet
 * refers to them by _id, and the piece's own "equip" says that it is worn, so both sides must
 * change together. After a change to what a hero wears, Renew works out his abilities afresh. It
 * looks up each _id that he wears, so a destroyed piece must be out of his slots before Renew
 * runs.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/player/Gems.h"
#include "engine/Numbers.h"

// The artisan's work: what heroes wear on their tablets, and how gems grow.
namespace devserver {

namespace {

constexpr size_t Sockets = 5;
// Of a tablet that nobody wears, or not with the right gems.
constexpr int AsleepLevel = 1;
// These have texts of their own.
constexpr int FewMoney = 4102, NotLoose = 4111, NoSocket = 4112, NotForHim = 4113, NoRoom = 4114,
              Grown = 4115, OtherElement = 4116;

engine::JsonObject& WornBy(Player& player, const std::string& hero) {
    return ObjectAt(player.Character(hero), "GemTablet");
}

// A gem or tablet of the player's.
engine::JsonObject& Piece(Player& player, std::string_view list, std::string_view id) {
    // The reference returned leads into the list itself. Do not use it after Destroy on the same
    // list, which moves the later pieces up.
    engine::JsonArray& pieces = ListAt(player.profile, list);
    const auto found = std::ranges::find(pieces, id, [](Data piece) { return piece["_id"].Text(); });
    Require(found != pieces.end(), "You do not have that.");
    return found->as_object();
}

// The id must be in the list, since erase may not be given the end. Callers have found it in the
// list or in a hero's slot before.
void Destroy(Player& player, std::string_view list, const std::string& id) {
    engine::JsonArray& pieces = ListAt(player.profile, list);
    pieces.erase(std::ranges::find(pieces, id, [](Data piece) { return piece["_id"].Text(); }));
}

void RequireLoose(const engine::JsonObject& piece) {
    Require(!engine::Get<bool>(piece, "equip"), "A hero is wearing that.", NotLoose);
}

void RequireRoom(const Player& player, std::string_view list) {
    Require(HasRoomFor(player, list), "There is no room for it in your gem box.", NoRoom);
}

std::string ElementOf(Player& player, const engine::JsonObject& gem) {
    return player.world.Row("ItemInfo", Data(gem)["type"].Text())["ExtraData"]["Elemental"].Text();
}

// Abilities of one skill count together.
void AddAbilities(Data piece, int level, size_t open, std::map<std::string, int>& abilities) {
    // Counts the first "open" skills of the piece. A skill of offset 2 on a piece of level 5 adds
    // 5 + 2 - 1 = 6, and an offset of 0 adds nothing, though it still takes up its place.
    const std::vector<Data> skills = piece["data"]["skill"].Items();
    for (size_t place = 0; place < std::min(open, skills.size()); ++place) {
        const int offset = skills[place]["offset"].Number();
        if (offset > 0) abilities[skills[place]["skillID"].Text()] += level + offset - 1;
    }
}

// One ability opens for each rarity whose ID the level has reached: with IDs 1, 4 and 7, a gem of
// level 5 has two open.
size_t OpenAbilities(World& world, int level) {
    const std::vector<Data> rarities = world.Table("GemRare").Items();
    return static_cast<size_t>(
        std::ranges::count_if(rarities, [level](Data row) { return row["ID"].Number() <= level; }));
}

// What the hero's gems and tablet give him. The tablet works at the level of the lowest gem, once all five
// are those that it wants.
void Renew(Player& player, const std::string& hero) {
    engine::JsonObject& worn = WornBy(player, hero);
    std::map<std::string, int> abilities, elements;
    int lowest = std::numeric_limits<int>::max();
    for (const Data slot : Data(worn)["Gem"].Items()) {
        // An empty socket is an object without _id. It must be passed over, as Piece would refuse
        // it.
        if (!slot["_id"]) continue;
        const engine::JsonObject& gem = Piece(player, "Gem", slot["_id"].Text());
        const int level = Data(gem)["data"]["level"].Number();
        lowest = std::min(lowest, level);
        ++elements[ElementOf(player, gem)];
        AddAbilities(gem, level, OpenAbilities(player.world, level), abilities);
    }
    if (const std::string id = Data(worn)["Tablet"]["_id"].Text(); !id.empty()) {
        engine::JsonObject& tablet = Piece(player, "Tablet", id);
        const Data wanted =
            player.world.Row("ItemInfo", Data(tablet)["type"].Text())["ExtraData"]["filter"]["Gems"];
        // The numbers must match exactly. If three of one element and two of another are wanted,
        // four and one leave the tablet asleep. Gems of levels 6, 4, 5, 5 and 7 in the right
        // elements make it work at level 4.
        const bool works = std::ranges::all_of(
            wanted.Members(), [&](const auto& gems) { return elements[gems.first] == gems.second.Number(); });
        const int level = works ? lowest : AsleepLevel;
        // The level is kept twice, with the hero and in the tablet's own data, and both must
        // agree.
        ObjectAt(worn, "Tablet")["level"] = level;
        ObjectAt(tablet, "data")["level"] = level;
        // Unlike a gem's, the tablet's abilities do not open by rarity: its first five count as
        // soon as it works.
        if (works) AddAbilities(tablet, level, Sockets, abilities);
    }
    // Replaces the former abilities as a whole, so that those of a removed piece do not linger.
    worn["Ability"] = engine::JsonObject(abilities.begin(), abilities.end());
    Increase(worn, "_v", 1);
}

void EquipGem(Player& player, Data arguments) {
    const std::string hero = arguments["heroID"].Text(), id = arguments["gemID"].Text();
    const auto index = static_cast<size_t>(arguments["index"].NumberIn(0, Sockets - 1));
    engine::JsonObject& gem = Piece(player, "Gem", id);
    RequireLoose(gem);
    // Short or missing lists are filled up with empty sockets first, so that each index from 0 to
    // 4 exists and a gem can go into the last socket of a bare hero.
    engine::JsonArray& slots = ListAt(WornBy(player, hero), "Gem");
    while (slots.size() < Sockets) slots.push_back(engine::JsonObject());
    Require(!Data(slots[index])["_id"], "There is a gem already.", NoSocket);
    slots[index] = {{"_id", id}};
    gem["equip"] = true;
    Renew(player, hero);
}

void EquipTablet(Player& player, Data arguments) {
    const std::string hero = arguments["heroID"].Text(), id = arguments["tabletID"].Text();
    engine::JsonObject& tablet = Piece(player, "Tablet", id);
    RequireLoose(tablet);
    Require(!Data(WornBy(player, hero))["Tablet"]["_id"], "There is a tablet already.", NoSocket);
    // The hero must be named in CharID and reach both the Grade and the Star of the filter. A hero
    // without either value counts as 1.
    const Data filter = player.world.Row("ItemInfo", Data(tablet)["type"].Text())["ExtraData"]["filter"];
    const Data own = player.Character(hero);
    Require(std::ranges::count(filter["CharID"].Items(), hero, [](Data each) { return each.Text(); }) > 0 &&
                own["Grade"].Number(1) >= filter["Grade"].Number() &&
                own["Star"].Number(1) >= filter["Star"].Number(),
            "That hero cannot use it.", NotForHim);
    // Only the _id is set here. Renew follows it to the tablet and fills in the level on both
    // sides.
    WornBy(player, hero)["Tablet"] = {{"_id", id}};
    tablet["equip"] = true;
    Renew(player, hero);
}

void RemoveGem(Player& player, Data arguments) {
    const std::string hero = arguments["heroID"].Text(), id = arguments["gemID"].Text();
    engine::JsonArray& slots = ListAt(WornBy(player, hero), "Gem");
    const auto slot = std::ranges::find(slots, id, [](Data each) { return each["_id"].Text(); });
    // An empty socket reads as an empty _id, so an empty request would match one if it were not
    // refused here.
    Require(!id.empty() && slot != slots.end(), "That hero does not wear it.");
    // With costRemove 1 the gem goes back to the box for a price that depends on its level. With
    // other values it is destroyed, which needs neither room nor money.
    if (arguments["costRemove"].Number() == 1) {
        engine::JsonObject& gem = Piece(player, "Gem", id);
        RequireRoom(player, "Gem");
        const Data prices = player.world.Find("GemLevelUp", "Level", Data(gem)["data"]["level"].Number());
        player.Pay(prices["CurrencyUnEquip"].Text(), prices["UnEquipPrice"].Number(), FewMoney);
        gem["equip"] = false;
    } else {
        Destroy(player, "Gem", id);
    }
    *slot = engine::JsonObject();
    // The socket has been emptied in place, not erased, so the other gems keep their index. Renew
    // must come after that, or it would look for a gem that may be gone.
    Renew(player, hero);
}

void RemoveTablet(Player& player, Data arguments) {
    const std::string hero = arguments["heroID"].Text();
    const std::string id = Data(WornBy(player, hero))["Tablet"]["_id"].Text();
    Require(!id.empty(), "That hero does not wear it.");
    if (arguments["costRemove"].Number() == 1) {
        engine::JsonObject& tablet = Piece(player, "Tablet", id);
        RequireRoom(player, "Tablet");
        // A tablet's abilities all have offset 1.
        const Data prices = player.world.Find("RecipeInfo", "RecipeOffset", 1);
        player.Pay(prices["RemovingCurrency"].Text(), prices["RemovingPrice"].Number(), FewMoney);
        tablet["equip"] = false;
        // Renew no longer reaches a tablet that nobody wears, so its level has to be put back
        // here.
        ObjectAt(tablet, "data")["level"] = AsleepLevel;
    } else {
        Destroy(player, "Tablet", id);
    }
    // Cleared before Renew, which would otherwise count the tablet once more or fail to find it.
    WornBy(player, hero)["Tablet"] = engine::JsonObject();
    Renew(player, hero);
}

// In percent, as the screen shows it.
int ChanceOf(World& world, Data gem, Data fed) {
    // A missing row or value counts as 0, so a gem that has never failed needs no "bonus".
    const auto part = [](Data row, std::string_view key) {
        return row[key] ? engine::As<float>(*row[key].Raw()).value_or(0) : 0;
    };
    const int level = gem["level"].Number(), fedLevel = fed["level"].Number();
    // The floor of 0 holds for Rate less ReducedRate alone; both bonuses come on top of it. For a
    // gem of level 5 fed one of level 3, the Rate of Offset 2 counts: 0.5 - 0.1 + 0.05 + 0.2 gives
    // 65. With a Rate of 0.1 and a ReducedRate of 0.3, the two bonuses still give 25.
    const float chance =
        std::max(0.0f, part(world.Find("GemOffsetRate", "Offset", level - fedLevel), "Rate") -
                           part(world.Find("GemLevelUp", "Level", level), "ReducedRate")) +
        part(RarityOfGem(world, fedLevel), "BonusRate") + part(gem, "bonus");
    return engine::Round(chance * 100);
}

void Upgrade(Player& player, Data arguments) {
    constexpr int Highest = 14;
    constexpr double Consolation = 0.1;
    const std::string id = arguments["gemID"].Text(), fedID = arguments["feedID"].Text();
    engine::JsonObject& gem = Piece(player, "Gem", id);
    const engine::JsonObject& fed = Piece(player, "Gem", fedID);
    Require(id != fedID, "A gem cannot be fed to itself.");
    // Only the gem that is used up must be loose. The growing one may stay on its hero, who is
    // renewed at the end.
    RequireLoose(fed);
    Require(ElementOf(player, gem) == ElementOf(player, fed), "Both must have the same element.",
            OtherElement);
    engine::JsonObject& data = ObjectAt(gem, "data");
    const int level = Data(data)["level"].Number();
    Require(level < Highest, "It cannot grow any more.", Grown);
    const Data prices = player.world.Find("GemLevelUp", "Level", level);
    // Paid by the present level before the roll, whether it succeeds or not.
    player.Pay(prices["CurrencyUpgrade"].Text(), prices["UpgradePrice"].Number(), FewMoney);

    const bool succeeds = player.world.Roll(100) < ChanceOf(player.world, data, Data(fed)["data"]);
    if (succeeds) {
        data["level"] = level + 1;
        data["bonus"] = 0;
    } else {
        // Each failure adds ten points in a hundred to the next chance, so two in a row add 20. A
        // success starts again from 0.
        data["bonus"] = engine::Get<double>(data, "bonus") + Consolation;
    }
    player.happenings["GemUpgradeRes"] = succeeds;
    // The fed gem is lost either way. This stays behind the last use of gem, fed and data, which
    // lead into the list that shrinks here.
    Destroy(player, "Gem", fedID);
    // A gem is on one hero at most, as EquipGem takes loose ones only, so the search ends at the
    // first. Returning at once also means that the list of heroes is not walked any further after
    // Renew has changed one.
    for (const Data hero : player["ListHero"].Items()) {
        const std::vector<Data> slots = hero["GemTablet"]["Gem"].Items();
        const auto isIt = [&id](Data slot) { return slot["_id"].Text() == id; };
        if (std::ranges::any_of(slots, isIt)) return Renew(player, hero["_ID"].Text());
    }
}

constexpr Action Actions[] = {
    {"HeroEquipGem", EquipGem},       {"HeroRemoveGem", RemoveGem},       {"HeroUpgradeGem", Upgrade},
    {"HeroEquipTablet", EquipTablet}, {"HeroRemoveTablet", RemoveTablet},
};

}  // namespace

std::span<const Action> GemActions() { return Actions; }

}  // namespace devserver
