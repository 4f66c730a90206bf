/*
 * Translates account numbers to and from text, and carries out the verbs by which actions change
 * currencies, items, characters and tallies. Balance and Receive hide where an amount lies: Stocks
 * tells whether it is the "Quantity" of a nested record or a plain number at the top of the
 * profile. Pay builds on these two, and UseTicket on Pay. Pay, UseTicket and TakeItem check before
 * they change anything, so a refusal by their own checks takes nothing from the player.
 */
#include "devserver/game/player/Player.h"

#include "devserver/game/player/Vip.h"

namespace devserver {

namespace {

using engine::Json;
using engine::JsonObject;

constexpr size_t MostHeroes = 3, MostPets = 2;

// What grows back by itself stands in a record, with the time from which it does.
struct Stock {
    std::string_view currency;
    std::vector<std::string_view> record;
};
// The record is a path from the top of the profile: "AssaultHP" is found at "Assault", "HP",
// "Quantity".
const Stock Stocks[] = {{"Energy", {"Energy"}},
                        {"SkillPoint", {"SkillPoint"}},
                        {"AssaultHP", {"Assault", "HP"}},
                        {"AssaultFP", {"Assault", "FP"}},
                        {"AssaultRP", {"Assault", "RP"}}};

const Stock* StockOf(std::string_view currency) {
    const auto found = std::ranges::find(Stocks, currency, &Stock::currency);
    return found == std::end(Stocks) ? nullptr : found;
}

std::string_view ListOf(std::string_view id) { return id.starts_with('p') ? "ListPet" : "ListHero"; }

// The predicate keeps only a view of the ID, so the text must outlive it.
auto Named(std::string_view id) {
    return [id](Data character) { return character["_ID"].Text() == id; };
}

// Teams stand in many places of a profile, mostly as "h2_h3_p1".
void RemoveFromTeams(Json& place, std::string_view character) {
    if (place.is_object()) {
        for (auto& [key, value] : place.get_object()) RemoveFromTeams(value, character);
    } else if (place.is_array()) {
        engine::JsonArray& entries = place.get_array();
        for (Json& entry : entries) RemoveFromTeams(entry, character);
        // A team may also be a list.
        entries.erase(std::remove(entries.begin(), entries.end(), Json("")), entries.end());
    } else if (place.is_string()) {
        // Whole pieces are compared: taking "h3" from "h2_h3_p1" leaves "h2_p1", while "h30" would
        // stay. Text without the character is not written again.
        std::vector<std::string> team = Data(place).Pieces('_');
        if (std::erase(team, character) > 0) place = engine::Join(team, "_");
    }
}

}  // namespace

std::string AccountId(int64_t player) { return (player < 0 ? "r" : "u") + engine::ToText(std::abs(player)); }

int64_t PlayerNumber(std::string_view accountID) {
    if (constexpr std::string_view Bot = "gb_"; accountID.starts_with(Bot))
        accountID.remove_prefix(Bot.size());
    // Taking substr(1) of an empty text would throw.
    if (accountID.empty()) return 0;
    const int64_t number = engine::ParseNumber<int>(accountID.substr(1)).value_or(0);
    const int64_t player = accountID.starts_with('r') ? -number : number;
    // Turning the number back into text rejects every other spelling: "gb_r7" gives -7 by way of
    // "r7", but "x7" and "u07" both come back as "u7" and so give 0.
    return AccountId(player) == accountID ? player : 0;
}

std::string FriendsCode(int64_t player) { return "VORN" + engine::ToUpper(AccountId(player)); }

int64_t OwnerOfCode(std::string_view code) {
    constexpr std::string_view Prefix = "VORN";
    // The prefix must be in capitals, while the rest may be in either case: "VORNR7" becomes "r7",
    // which is player -7.
    return code.starts_with(Prefix) ? PlayerNumber(engine::ToLower(code.substr(Prefix.size()))) : 0;
}

Data Player::VipRow() const { return world.Find("VIPInfo", "_VIP", Vip()); }

int Player::Balance(std::string_view currency) const {
    const Stock* stock = StockOf(currency);
    if (!stock) return (*this)[currency].Number();
    Data record = (*this)[stock->record.front()];
    for (const std::string_view key : std::span(stock->record).subspan(1)) record = record[key];
    return record["Quantity"].Number();
}

void Player::Receive(std::string_view currency, int amount) {
    const Stock* stock = StockOf(currency);
    if (!stock) return Increase(profile, currency, amount);
    JsonObject* record = &profile;
    for (const std::string_view key : stock->record) record = &ObjectAt(*record, key);
    // A start time that is there already stays, so a payment or a gift does not set back what is
    // growing.
    record->emplace("BeginTime", world.Now());
    Increase(*record, "Quantity", amount);
}

void Player::Pay(std::string_view currency, int64_t price, int error) {
    // A negative price would pass the check of the balance and then add to it.
    Require(price >= 0, "This is not for sale.");
    if (price == 0) return;
    // This also keeps the cast below in range, since a balance is an int.
    Require(price <= Balance(currency), "You cannot pay for that.", error);
    Receive(currency, -static_cast<int>(price));
    if (currency == "Energy") Count("use_energy", {}, static_cast<int>(price));
    if (currency == "Diamond" && !IsRival()) AddVIPPointsByMail(*this, static_cast<int>(price));
    // Only currencies that the profile lists here get a time for their refill. Each payment sets
    // it anew, and RefillTickets looks at it once less than one is left.
    if ((*this)["_CurrencyRefill"][currency]) {
        const int64_t wait = Second * world.Find("CurrencyInfo", "_Name", currency)["RegenSecond"].Number();
        ObjectAt(profile, "_CurrencyRefill")[currency] = world.Now() + wait;
    }
}

void Player::UseTicket(std::string_view ticket, int error) {
    Require((*this)["_CurrencyBlock"][ticket].Time() <= world.Now(), "You must rest for a while.", error);
    Pay(ticket, 1, error);
    const int64_t rest = Second * world.Setting("Tickets")["RestSeconds"][ticket].Number();
    // After the last one there is nothing to wait for, and nobody should pay to wait no longer.
    if (rest > 0 && Balance(ticket) > 0) ObjectAt(profile, "_CurrencyBlock")[ticket] = world.Now() + rest;
}

void Player::TakeItem(std::string_view item, int count, int error) {
    // A negative count would add items by way of the minus below; a count of 0 passes and changes
    // nothing.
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
    EraseIf(ListAt(profile, ListOf(character)), Named(character));
    // All texts within these records are searched, whatever their keys. A mode that keeps teams
    // elsewhere must be added here, or it would go on naming a character who has left.
    for (const char* mode : {"Arena", "Rob", "Assault", "Castle"}) {
        if (Json* record = profile.if_contains(mode)) RemoveFromTeams(*record, character);
    }
}

void Player::CheckTeam(std::span<const std::string> team, int error) const {
    // ListOf serves as the projection, so this counts the IDs that belong in "ListPet"; the other
    // members count as heroes. Four heroes without a pet are refused, as 4 is more than
    // MostHeroes.
    const auto pets = static_cast<size_t>(std::ranges::count(team, "ListPet", ListOf));
    Require(!team.empty() && pets <= MostPets && team.size() - pets <= MostHeroes,
            "A team has up to three heroes and two pets.", error);
    for (const std::string& member : team) {
        // Counting the member within the team refuses somebody who is named twice, such as "h2",
        // "h2".
        Require(Owns(member) && std::ranges::count(team, member) == 1, "That team is not yours.", error);
    }
}

void Player::Tally(std::string_view key, int times) {
    // BeginDay empties "_daily", which TallyToday reads, and leaves "_sum" to grow on.
    for (const char* span : {"_sum", "_daily"})
        Increase(ObjectAt(ObjectAt(profile, "_Stat"), span), key, times);
}

Data Player::LevelRow() const {
    return world.Find("UserProfileLevelInfo", "_Level", (*this)["Level"].Number());
}

}  // namespace devserver
