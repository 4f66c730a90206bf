/*
 * Handles the requests that summon, release, equip, evolve and train characters and let them cheer
 * for each other. Most handlers wrap the named character in Hero, which joins the player's own
 * changeable record to the row of the same id in the game tables; they check the request with
 * Require, then pay and write into the record. Requests count item and cheer slots from 1 but
 * skills from 0, while the record's lists count from 0. Cheer bonuses are stored results, so a
 * gained star has to pass through RenewCheers, which uses the same CheerOf that filled the slot.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/guilds/Guilds.h"

// How heroes and pets join, grow and leave.
namespace devserver {

namespace {

using engine::Get;
using engine::JsonObject;

constexpr int ItemSlots = 6, SkillSlots = 5, CheerSlots = 4;
// Differs from 0, which stands in "ItemStars" for an item that is worn but has no stars.
constexpr int EmptySlot = -1;
constexpr std::string_view AlmightySoul = "sou_almighty";

// The hero or pet that an action names, with its row.
struct Hero {
    Hero(Player& player, const std::string& id)
        : id(id), record(player.Character(id)), row(player.world.Row("CharacterInfo", id)) {}

    int operator[](std::string_view key) const { return Get<int>(record, key); }
    // Of one of its lists, counted from 0.
    engine::Json& Entry(std::string_view list, int index) {
        engine::JsonArray& entries = ListAt(record, list);
        // Only the upper end is checked, so callers must pass an index of 0 or more.
        Require(index < std::ssize(entries), "This hero has no such slot.");
        return entries[static_cast<size_t>(index)];
    }

    const std::string id;
    // Being a reference, this can be changed even through a const Hero, as HeroEvolutionStar does;
    // changes land in the player's own data at once.
    JsonObject& record;
    const Data row;
};

Data StarRow(World& world, int star) { return world.Find("CharacterStarInfo", "_Star", star); }
// The result may be empty: HeroEvolutionQuality takes that to mean that there is no such quality.
Data QualityRow(World& world, int quality) { return world.Find("CharacterQualityInfo", "_Quality", quality); }

// In the order of its slots.
std::vector<Data> SkillRows(World& world, const Hero& hero) {
    // A copy, so erasing leaves the table alone. The erasing keeps the order, and a row's place
    // among the hero's rows is its slot: the third one belongs to "Skills" entry 2.
    std::vector<Data> rows = world.Table("SkillInfo").Items();
    std::erase_if(rows, [&hero](Data row) { return row["HeroID"].Text() != hero.id; });
    return rows;
}

// The hero's own stones go first.
void PaySouls(Player& player, const Hero& hero, int price, int mostAlmighty, Data arguments) {
    const std::string stone = hero.row["SoulStoneID"].Text();
    // With a price of 30 and 22 own stones, 8 almighty ones must fill the gap. That passes if
    // mostAlmighty is 10; with only 15 own stones the gap is 15 and the payment is refused.
    const int own = std::min(player.Quantity(stone), price);
    // Unless the request says 1, no almighty stones may be used and the hero's own must cover the
    // whole price.
    const int allowed = arguments["useAlmi"].Number() == 1 ? mostAlmighty : 0;
    Require(price - own <= allowed, "There are not enough soul stones.");
    player.TakeItem(stone, own);
    player.TakeItem(AlmightySoul, price - own);
}

// What somebody adds by cheering for this hero. Damage is always of the element that the hero deals.
JsonObject CheerOf(Player& player, const std::string& cheering, const Hero& hero) {
    const Data stats = player.world.Find("CharacterCheerInfo", "CharacterID", cheering);
    const int star = Get<int>(player.Character(cheering), "Star");
    const Data amounts = player.world.Find("CheerAttributeMapping", "Star", star);
    JsonObject bonus;
    for (const char* column : {"BonusAttribute1", "BonusAttribute2", "BonusAttribute3"}) {
        std::string stat = stats[column].Text();
        // Looked up before the renaming below, because the amounts are listed under the plain
        // name. For a hero whose element is "Fire", "AttackDamage" finds its amount and is then
        // stored as "Damage_Fire".
        const Data amount = amounts[stat];
        if (stat == "AttackDamage") stat = "Damage_" + hero.row["Elemental"].Text();
        if (stat == "CriticalDamage") stat = "DamageCriticalPower_" + hero.row["Elemental"].Text();
        if (amount) bonus[stat] = *amount.Raw();
    }
    return bonus;
}

// With a new star a hero cheers louder, wherever he does.
void RenewCheers(Player& player, const std::string& cheering) {
    for (const Data owned : player["ListHero"].Items()) {
        Hero hero(player, owned["_ID"].Text());
        const std::vector<std::string> team = hero.row["CheerTeam"].Pieces();
        // The place in "CheerTeam" is also the slot in "CheerBonus"; a place equal to the team's
        // size means that this one does not cheer for the hero.
        const auto slot = static_cast<int>(std::ranges::find(team, cheering) - team.begin());
        // The size is tested first, so Entry is not asked for a slot past the team. A null slot
        // has nobody cheering yet and must stay null, or HeroEquipCheer would refuse to fill it.
        if (slot == std::ssize(team) || hero.Entry("CheerBonus", slot).is_null()) continue;
        hero.Entry("CheerBonus", slot) = CheerOf(player, cheering, hero);
    }
}

void HeroSummon(Player& player, Data arguments) {
    const std::string id = arguments["charID"].Text();
    const Data row = player.world.Row("CharacterInfo", id);
    // The price depends on the star that the character starts with, and a price of 0 bars the
    // summons. Almighty souls do not help here, unlike in PaySouls.
    const int price = StarRow(player.world, row["DefaultStar"].Number())["SummonSoul"].Number();
    Require(row["VisibleState"].Number() == 1 && price > 0, "This one answers no summons.");
    player.TakeItem(row["SoulStoneID"].Text(), price);
    player.AddCharacter(id);
    TellGuildOfFriend(player, id);
    player.UpdateTasks();
}

void HeroUnSummon(Player& player, Data arguments) {
    constexpr int LeastStar = 3;
    const Hero pet(player, arguments["charID"].Text());
    const Data star = StarRow(player.world, pet["Star"]);
    Require(pet.id.starts_with('p'), "Only pets can be released.");
    Require(pet["Star"] >= LeastStar && pet["Level"] >= star["LevelHeroRequired"].Number(),
            "This pet is too young to fend for itself.");
    player.RemoveCharacter(pet.id);
    player.happenings["RewardInfo"] =
        player.Grant(Reward::Roll(player.world, star["UnsummonRewardPet"].Number()));
}

void HeroEquipItem(Player& player, Data arguments) {
    Hero hero(player, arguments["heroID"].Text());
    // The request counts 1 to 6, the lists 0 to 5.
    const int slot = arguments["itemIndex"].NumberIn(1, ItemSlots) - 1;
    // The grade picks the column: grade 3 reads "ListGradeItem3", whose pieces stand in slot
    // order. The size check that follows makes the index into them valid.
    const std::vector<std::string> items = hero.row["ListGradeItem" + engine::ToText(hero["Grade"])].Pieces();
    Require(items.size() == ItemSlots, "This grade has no equipment.");
    const Data item = player.world.Row("ItemInfo", items[static_cast<size_t>(slot)]);
    Require(hero.Entry("ItemStars", slot) == EmptySlot, "The hero wears that already.");
    Require(hero["Level"] >= item["RequiredLevel"].Number(), "The hero's level is too low for that.");

    player.TakeItem(item["_ID"].Text());
    hero.Entry("ItemStars", slot) = 0;
    JsonObject& worn = ObjectAt(hero.record, "BonusAttribute");
    for (const auto& [stat, points] : item["Attributes"].Members()) {
        // Items add up: a stat at 12 becomes 17 with an item that gives 5. Points that are not a
        // number count as 0.
        worn[stat] = Get<double>(worn, stat) + engine::As<double>(*points.Raw()).value_or(0);
    }
    player.Count("equip", {hero.id});
}

void HeroEvolution(Player& player, Data arguments) {
    Hero hero(player, arguments["heroID"].Text());
    const int grade = hero["Grade"] + 1;
    // Keeps a repeated request from raising two grades. At grade 2 the client asks for 3; when the
    // same request comes again, it is compared with 4 and refused.
    Require(arguments["nextGrade"].Number() == grade, "The hero has another grade by now.");
    Require(grade <= player.world.OnlyRow("GeneralInfo")["Account"]["LimitGrade"].Number(),
            "There is no higher grade.");
    for (int slot = 0; slot < ItemSlots; ++slot) {
        Require(hero.Entry("ItemStars", slot) != EmptySlot, "The hero must wear all six items.");
        // The items are used up: HeroEquipItem took them from the inventory and they do not go
        // back. The empty slots are then filled from the next grade's list.
        hero.Entry("ItemStars", slot) = EmptySlot;
    }
    // Clients keep what is not named.
    for (auto& bonus : ObjectAt(hero.record, "BonusAttribute")) bonus.value() = 0;
    hero.record["Grade"] = grade;

    int slot = 0;
    for (const Data skill : SkillRows(player.world, hero)) {
        // The slot moves on for every skill, also for those that stay locked, so that rows and
        // slots keep in step.
        engine::Json& level = hero.Entry("Skills", slot++);
        // Only an unlearnt skill, at level 0, starts at 1; skills that were raised before keep
        // their level.
        if (skill["Grade"].Number() <= grade && level == 0) level = 1;
    }
}

void HeroEvolutionStar(Player& player, Data arguments) {
    const Hero hero(player, arguments["heroID"].Text());
    const Data star = StarRow(player.world, hero["Star"]);
    Require(hero["Star"] < QualityRow(player.world, hero["Quality"])["MaxStar"].Number(),
            "This quality allows no more stars.");
    // The row of the present star, not of the next one, holds the price.
    PaySouls(player, hero, star["UpgradeSoul"].Number(), star["MaxSoulAlmighty"].Number(), arguments);
    Increase(hero.record, "Star", 1);
    // Must follow the increase, since CheerOf reads the star from the record.
    RenewCheers(player, hero.id);
    player.Count("star_up", {hero.id});
}

void HeroEvolutionQuality(Player& player, Data arguments) {
    const Hero hero(player, arguments["heroID"].Text());
    const Data quality = QualityRow(player.world, hero["Quality"]);
    Require(static_cast<bool>(QualityRow(player.world, hero["Quality"] + 1)), "There is no higher quality.");
    // Stars and quality take turns: if "MaxStar" is 3, HeroEvolutionStar stops at 3 and only then
    // may the quality rise, which brings the next limit.
    Require(hero["Star"] >= quality["MaxStar"].Number(), "All the stars of this quality come first.");
    PaySouls(player, hero, quality["SoulQuantity"].Number(), quality["MaxSoulAlmighty"].Number(), arguments);
    Increase(hero.record, "Quality", 1);
    // The row was fetched before the increase, so this is still the price listed for the quality
    // being left.
    player.Pay("Diamond", quality["DiamondQuantity"].Number());
}

void HeroSkillUp(Player& player, Data arguments) {
    Hero hero(player, arguments["heroID"].Text());
    const int slot = arguments["skillIndex"].NumberIn(0, SkillSlots - 1);
    // The level to reach. A skill at 0 gives 1, which the check for more than 1 refuses: the first
    // level comes from HeroEvolution, not from paying.
    const int level = Data(hero.Entry("Skills", slot)).Number() + 1;
    const Data price = player.world.Find("SkillLevelInfo", "Level", level);
    const Data unlock = player.world.Find("UnlockProgression", "ID", "Unlock_Skill");
    Require(player["Level"].Number() >= unlock["Lv"].Number(), "Skills cannot be raised yet.");
    Require(slot < std::ssize(SkillRows(player.world, hero)) && level > 1,
            "The hero has not learnt this skill.");
    Require(arguments["newLevel"].Number() == level, "The skill has another level by now.");
    // No price row means that no such level exists. A skill may reach the hero's level but not
    // pass it.
    Require(price && level <= hero["Level"], "Raise the hero's level first.");

    hero.Entry("Skills", slot) = level;
    player.Pay("Gold", price["RequiredGold"].Number());
    player.Pay("SkillPoint", 1);
    player.Count("skill_up", {hero.id});
}

void HeroEquipCheer(Player& player, Data arguments) {
    Hero hero(player, arguments["heroID"].Text());
    const int number = arguments["itemIndex"].NumberIn(1, CheerSlots);
    const std::vector<std::string> team = hero.row["CheerTeam"].Pieces();
    const Data slot = player.world.Find("CheerSlotInfo", "Slot", number);
    Require(slot && number <= std::ssize(team), "This hero has no such slot.");
    Require(hero.Entry("CheerBonus", number - 1).is_null(), "Somebody cheers there already.");
    Require(hero["Level"] >= slot["Level"].Number(), "The hero's level is too low for that.");

    // Stores the bonus as it is with the present star of the one who cheers; it does not follow
    // later stars by itself.
    hero.Entry("CheerBonus", number - 1) = CheerOf(player, team[static_cast<size_t>(number - 1)], hero);
    player.Pay("Gold", slot["EquipPrice"].Number());
}

constexpr Action Actions[] = {
    {"HeroSummon", HeroSummon},
    {"HeroUnSummon", HeroUnSummon},
    {"HeroEquipItem", HeroEquipItem},
    {"HeroEvolution", HeroEvolution},
    {"HeroEvolutionStar", HeroEvolutionStar},
    {"HeroEvolutionQuality", HeroEvolutionQuality},
    {"HeroSkillUp", HeroSkillUp},
    {"HeroEquipCheer", HeroEquipCheer},
};

}  // namespace

// The span points into a constant array that lives as long as the program, so callers may keep it.
std::span<const Action> HeroActions() { return Actions; }

}  // namespace devserver
