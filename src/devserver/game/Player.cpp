/*
 * Reads and changes the parts of a player's profile: balances, items, characters, teams and
 * counts. Demands are checked with Require before anything is taken or added, so a refusal leaves
 * the profile as it was. Characters sit in one of two lists, chosen by the first letter of their
 * id. References from Character and AddCharacter point into these lists, so do not hold one while
 * adding or removing another character.
 */
#include "devserver/game/Player.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonObject;

constexpr size_t MostHeroes = 3, MostPets = 2;

// These grow back by themselves, and so stand in a record with the time from which they do.
bool Regenerates(std::string_view currency) { return currency == "Energy" || currency == "SkillPoint"; }

std::string_view ListOf(std::string_view id) { return id.starts_with('p') ? "ListPet" : "ListHero"; }

auto Named(std::string_view id) {
    return [id](Data character) { return character["_ID"].Text() == id; };
}

}  // namespace

// Player 7 is "u7", and rival -7 is "r7".
std::string AccountId(int64_t player) { return (player < 0 ? "r" : "u") + engine::ToText(std::abs(player)); }

int64_t PlayerNumber(std::string_view accountID) {
    if (accountID.empty()) return 0;
    const int64_t number = engine::ParseNumber<int>(accountID.substr(1)).value_or(0);
    const int64_t player = accountID.starts_with('r') ? -number : number;
    // Writing the number back and comparing refuses other spellings: "u07" and "x7" both give 0,
    // although "u7" gives 7.
    return AccountId(player) == accountID ? player : 0;
}

std::string FriendsCode(int64_t player) { return "VORN" + engine::ToUpper(AccountId(player)); }

// "VORNU7" loses its prefix, becomes "u7" and gives 7. The prefix itself must be in capitals.
int64_t OwnerOfCode(std::string_view code) {
    constexpr std::string_view Prefix = "VORN";
    return code.starts_with(Prefix) ? PlayerNumber(engine::ToLower(code.substr(Prefix.size()))) : 0;
}

Data Player::VipRow() const { return world.Find("VIPInfo", "_VIP", Vip()); }

int Player::Balance(std::string_view currency) const {
    return (Regenerates(currency) ? (*this)[currency]["Quantity"] : (*this)[currency]).Number();
}

void Player::Receive(std::string_view currency, int amount) {
    if (Regenerates(currency)) return Increase(ObjectAt(profile, currency), "Quantity", amount);
    Increase(profile, currency, amount);
}

void Player::Pay(std::string_view currency, int64_t price, int error) {
    Require(price >= 0, "This is not for sale.");
    if (price == 0) return;
    Require(price <= Balance(currency), "You cannot pay for that.", error);
    // The price fits an int here, because it is no higher than the balance.
    Receive(currency, -static_cast<int>(price));
    // Only a currency that has an entry here gets a new refill time, counted from this payment.
    if ((*this)["_CurrencyRefill"][currency]) {
        const int64_t wait = Second * world.Find("CurrencyInfo", "_Name", currency)["RegenSecond"].Number();
        ObjectAt(profile, "_CurrencyRefill")[currency] = world.Now() + wait;
    }
}

void Player::TakeItem(std::string_view item, int count, int error) {
    // A negative count would add items further down, so it is refused. A count of 0 passes and
    // changes nothing.
    Require(count >= 0 && count <= Quantity(item), "You do not have that.", error);
    if (count > 0) AddItem(item, -count);
}

bool Player::Owns(std::string_view character) const {
    return std::ranges::any_of((*this)[ListOf(character)].Items(), Named(character));
}

JsonObject& Player::Character(std::string_view character) {
    engine::JsonArray& list = ListAt(profile, ListOf(character));
    const auto found = std::ranges::find_if(list, Named(character));
    Require(found != list.end(), "That hero is not yours.");
    return found->as_object();
}

JsonObject& Player::AddCharacter(std::string_view character) {
    Require(!Owns(character), "That hero is yours already.");
    const Data row = world.Row("CharacterInfo", character);
    // Clients count almighty souls only beside a stack of its own stones, even an empty one.
    AddItem(row["SoulStoneID"].Text(), 0);
    // Empty item slots are -1; the first grade opens the first skill beside the ultimate and the combination.
    JsonObject joined{{"_ID", character},
                      {"Level", 1},
                      {"Exp", 0},
                      {"Quality", row["DefaultQuality"].Number(1)},
                      {"Star", row["DefaultStar"].Number(1)},
                      {"Grade", row["DefaultGrade"].Number(1)},
                      {"ItemStars", {-1, -1, -1, -1, -1, -1}},
                      {"Skills", {1, 1, 0, 0, 1}},
                      {"CheerBonus", {nullptr, nullptr, nullptr, nullptr}}};
    return ListAt(profile, ListOf(character)).emplace_back(std::move(joined)).get_object();
}

void Player::RemoveCharacter(std::string_view character) {
    engine::JsonArray& list = ListAt(profile, ListOf(character));
    // Removing a character that the player does not own changes nothing.
    list.erase(std::remove_if(list.begin(), list.end(), Named(character)), list.end());
}

void Player::CheckTeam(std::span<const std::string> team) const {
    // ListOf sorts each id by its first letter, and what is not a pet counts as a hero. Four
    // heroes fail below, and so do two pets without a hero.
    const auto pets = static_cast<size_t>(std::ranges::count(team, "ListPet", ListOf));
    const size_t heroes = team.size() - pets;
    Require(heroes >= 1 && heroes <= MostHeroes && pets <= MostPets,
            "A team has one to three heroes, and up to two pets.");
    for (const std::string& member : team) {
        // Owning a character once would let it pass twice, so each member must also be unique in
        // the team.
        Require(Owns(member) && std::ranges::count(team, member) == 1, "That team is not yours.");
    }
}

void Player::Tally(std::string_view key, int times) {
    // Every count is kept twice, in a sum and in a daily record.
    for (const char* span : {"_sum", "_daily"})
        Increase(ObjectAt(ObjectAt(profile, "_Stat"), span), key, times);
}

Data Player::LevelRow() const {
    return world.Find("UserProfileLevelInfo", "_Level", (*this)["Level"].Number());
}

}  // namespace devserver
