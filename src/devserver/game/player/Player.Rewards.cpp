/*
 * Turns reward rows and bundles into a Reward, writes it out for others to read, and gives it to a
 * player. Roll draws from a table by chance, while Read takes a bundle as it stands. Grant then
 * spreads the parts: currencies, items, account experience, and experience for the team. It
 * returns the written reward with the level changes added. AddAccountExp and AddExp turn
 * experience into levels, the second within a limit that the first can raise.
 */
#include "devserver/game/player/Player.h"

#include "devserver/game/guilds/Guilds.h"

namespace devserver {

namespace {

using engine::Format;
using engine::JsonObject;

// Named alike in reward rows, in what clients show and in profiles.
constexpr std::string_view Currencies[] = {
    "Gold",        "Diamond",       "Energy",        "SkillPoint",
    "AGold",       "MGold",         "TrainingPoint", "LotteryPoint",
    "GuildCoin",   "RaidTicket",    "LGTicket",      "LDTicket",
    "ArenaTicket", "RobberyTicket", "CrusadeTicket", "CrusadeSpecialTicket",
    "PkTicket",    "BossTicket",    "CastleTicket",  "AssaultHP",
    "AssaultFP",   "AssaultRP"};
// Kept apart from the currencies because Grant passes it to AddGuildPoints and not to Receive.
constexpr std::string_view GuildPoint = "GuildPoint";

std::map<std::string, int> AmountsOf(Data row) {
    std::map<std::string, int> amounts;
    for (const std::string_view currency : Currencies) {
        // Zero and negative amounts are left out, so a reward read from a row cannot take anything
        // away.
        if (const int amount = row[currency].Number(); amount > 0) amounts.emplace(currency, amount);
    }
    if (const int points = row[GuildPoint].Number(); points > 0) amounts.emplace(GuildPoint, points);
    return amounts;
}

// "itm_11", or "itm_11@3"
void AddUnits(std::vector<std::string>& items, std::string_view entry) {
    constexpr int MostUnits = 1000;
    const std::vector<std::string_view> pieces = engine::Split(entry, '@');
    // An entry without "@" is one unit, and a count that is no number gives none. Units are stored
    // one by one, so the limit of 1000 also bounds the list.
    const int count = pieces.size() > 1 ? engine::ParseNumber<int>(pieces[1]).value_or(0) : 1;
    items.insert(items.end(), static_cast<size_t>(std::clamp(count, 0, MostUnits)), std::string(pieces[0]));
}

}  // namespace

Reward Reward::Roll(World& world, int rewardID) {
    constexpr int Finest = 10'000;  // chances are told to a hundredth of a percent
    const Data row = world.Row("RewardInfo", engine::ToText(rewardID));
    Reward reward{AmountsOf(row), {}, row["AccountExp"].Number(), row["HeroExp"].Number()};
    int left = row["MaxItem"].Number();  // 0 for no limit
    for (const char* key : {"ListItem", "ListGraduatedItem"}) {
        for (const std::string& entry : row[key].Pieces()) {
            const std::vector<std::string_view> pieces = engine::Split(entry, '%');
            const double percent = engine::ParseNumber<double>(pieces[0]).value_or(0);
            // For "25%itm_11@3" the bound is 25 * 10000 / 100 = 2500, so rolls from 0 to 2499 win,
            // and three units are added.
            if (pieces.size() != 2 || world.Roll(Finest) >= percent * Finest / 100) continue;
            AddUnits(reward.items, pieces[1]);
            // The limit counts winning entries and not units, over both lists together. From 0 the
            // count goes to -1 and further down, so it never stops the loop.
            if (--left == 0) return reward;
        }
    }
    return reward;
}

Reward Reward::Read(Data bundle) {
    // Write names the account experience "Exp" and WriteCounted "AccountExp", so either form can
    // be read back.
    const int accountExp = bundle["Exp"].Number(bundle["AccountExp"].Number());
    Reward reward{AmountsOf(bundle), {}, accountExp, bundle["HeroExp"].Number()};
    for (const std::string& entry : bundle[bundle["ListItemID"] ? "ListItemID" : "ListItem"].Pieces())
        AddUnits(reward.items, entry);
    return reward;
}

// Repeats an item for each unit, as in "itm_11|itm_11", where WriteCounted has "itm_11@2".
JsonObject Reward::Write() const {
    JsonObject bundle(amounts.begin(), amounts.end());
    if (!items.empty()) bundle["ListItemID"] = engine::Join(items, "|");
    if (accountExp > 0) bundle["Exp"] = accountExp;
    if (heroExp > 0) bundle["HeroExp"] = heroExp;
    return bundle;
}

JsonObject Reward::WriteCounted() const {
    JsonObject bundle(amounts.begin(), amounts.end());
    if (accountExp > 0) bundle["AccountExp"] = accountExp;
    std::map<std::string, int> counts;
    for (const std::string& item : items) ++counts[item];
    std::vector<std::string> lines;
    for (const auto& [item, count] : counts) lines.push_back(Format("{0}@{1}", item, count));
    if (!lines.empty()) bundle["ListItem"] = engine::Join(lines, "|");
    return bundle;
}

void Reward::Add(const Reward& more) {
    for (const auto& [currency, amount] : more.amounts) amounts[currency] += amount;
    items.insert(items.end(), more.items.begin(), more.items.end());
    accountExp += more.accountExp;
    heroExp += more.heroExp;
}

JsonObject Player::Grant(const Reward& reward, std::span<const std::string> team) {
    JsonObject shown = reward.Write();
    for (const auto& [currency, amount] : reward.amounts) {
        if (currency == GuildPoint) {
            AddGuildPoints(*this, amount);
        } else {
            Receive(currency, amount);
        }
    }
    for (const std::string& item : reward.items) AddItem(item);
    // First, because it sets the limit of the heroes.
    if (reward.accountExp > 0) {
        const int before = (*this)["Level"].Number();
        AddAccountExp(reward.accountExp);
        // Level before, level after and experience gained: "4_6_200" for two levels from 200.
        shown["AccountExp"] = Format("{0}_{1}_{2}", before, (*this)["Level"].Number(), reward.accountExp);
    }
    std::vector<std::string> grown;
    for (const std::string& member : team) {
        // Each member gets the full hero experience, not a share of it. Members that the player
        // does not own are passed over.
        if (reward.heroExp <= 0 || !Owns(member)) continue;
        const int before = engine::Get<int>(Character(member), "Level");
        AddExp(member, reward.heroExp);
        grown.push_back(Format("{0}_{1}_{2}_{3}", member, before,
                               engine::Get<int>(Character(member), "Level"), reward.heroExp));
    }
    if (!grown.empty()) shown["ListCharacterExp"] = engine::Join(grown, "|");
    return shown;
}

// One gain can bring several levels. If level 4 needs 100 and level 5 needs 150, 90 plus 200 makes
// 290, which leaves 190 at level 5 and 40 at level 6. The needed amount is read anew in each
// round, because it depends on the level just reached.
void Player::AddAccountExp(int exp) {
    Increase(profile, "Exp", exp);
    for (;;) {
        const int level = (*this)["Level"].Number(), needed = LevelRow()["RequiredExp"].Number();
        const Data next = world.Find("UserProfileLevelInfo", "_Level", level + 1);
        if ((*this)["Exp"].Number() < needed) return;
        if (!next) {
            // At the last level the experience stays at the full amount, and the rest is lost.
            profile["Exp"] = needed;
            return;
        }
        Increase(profile, "Exp", -needed);
        profile["Level"] = level + 1;
        Count("lvup_" + engine::ToText(level + 1));
        Receive("Energy", next["BonusEnergyLvlUp"].Number());
        // This is the level that was left, not the one reached, with one entry for each step.
        ListAt(happenings, "_AccLevelUp").push_back(level);
    }
}

// Works like AddAccountExp, but stops at the hero limit of the account level. That limit is read
// once, so Grant has to raise the account first.
void Player::AddExp(std::string_view character, int exp) {
    const int limit = LevelRow()["LimitHeroLevel"].Number();
    JsonObject& hero = Character(character);
    Increase(hero, "Exp", exp);
    for (;;) {
        const int level = engine::Get<int>(hero, "Level");
        const int needed = world.Find("CharacterLevelInfo", "_Level", level)["RequiredExp"].Number();
        if (engine::Get<int>(hero, "Exp") < needed) return;
        if (level >= limit) {
            // The hero waits with full experience. Once the limit is higher, the next gain lifts
            // him a level, however small it is.
            hero["Exp"] = needed;
            return;
        }
        Increase(hero, "Exp", -needed);
        hero["Level"] = level + 1;
    }
}

}  // namespace devserver
