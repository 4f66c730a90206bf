#include "devserver/game/player/Player.h"

#include "devserver/game/player/Expiry.h"
#include "devserver/game/player/Gems.h"

// Gems and tablets. Each has an ID of its own, which is never used again, and abilities that are skills.
namespace devserver {

namespace {

engine::JsonObject Ability(Data skill) { return {{"skillID", skill.Number()}, {"offset", 1}}; }

// The abilities of all elements: the gem's own first, then those that follow it in the ring.
engine::JsonArray AbilitiesOfGem(World& world, std::string_view type) {
    auto ring = world.Setting("Gems")["Gems"].Members();
    std::ranges::rotate(ring, std::ranges::find(ring, type, [](const auto& gem) { return gem.first; }));
    engine::JsonArray abilities;
    for (const auto& [gem, skill] : ring) abilities.push_back(Ability(skill));
    return abilities;
}

}  // namespace

bool HasRoomFor(const Player& player, std::string_view list, std::ptrdiff_t more) {
    const auto isLoose = [](Data piece) { return !engine::Get<bool>(*piece.Raw(), "equip"); };
    const char* limit = list == "Gem" ? "MaxGem" : "MaxRecipe";
    return std::ranges::count_if(player[list].Items(), isLoose) + more <= player.VipRow()[limit].Number();
}

Data RarityOfGem(World& world, int level) {
    Data rarity;
    for (const Data row : world.Table("GemRare").Items()) {
        if (row["ID"].Number() <= level) rarity = row;
    }
    return rarity;
}

void Player::AddGem(std::string_view type, int level) {
    AddPiece("Gem", type, level, AbilitiesOfGem(world, type));
}

void Player::AddItem(std::string_view item, int count) {
    const Data tablet = world.Setting("Gems")["Tablets"][item];
    const bool isGem = bool(world.Setting("Gems")["Gems"][item]);
    if (!tablet && !isGem) {
        if (count > 0) NoteExpiry(*this, item);
        return Increase(ObjectAt(profile, "ListItem"), item, count);
    }
    for (; count > 0; --count) {
        if (isGem) {
            AddGem(item, 1);
        } else {
            AddPiece("Tablet", item, 1, {Ability(tablet)});
        }
    }
}

void Player::AddPiece(std::string_view list, std::string_view type, int level, engine::JsonArray abilities) {
    Increase(Notes(), "pieces", 1);
    // Clients tell by the first letters in which list it is.
    const std::string piece = std::string(type.substr(0, 3)) + (*this)["_server"]["pieces"].Text();
    ListAt(profile, list)
        .push_back({{"_id", piece},
                    {"type", type},
                    {"equip", false},
                    {"data", {{"level", level}, {"skill", std::move(abilities)}}}});
    if (list == "Gem") ListAt(happenings, "gemid").push_back(engine::Json(piece));
}

}  // namespace devserver
