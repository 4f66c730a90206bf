/*
 * Reads one arena battle: its result, its time and both players with their teams and characters.
 * Each side is parsed as a record of its own and then gets its ID from the battle, so the IDs have
 * to be known before the sides. Heroes and pets are kept in separate lists, and GetCharacter asks
 * IsHeroID which of them to search.
 */
#include "model/arena/ZArenaV1HistoryInfo.h"

#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacter.h"

using engine::Json;

namespace {

using Battle = ZArenaV1HistoryInfo;
using Side = ZArenaV1HistoryInfo::PlayerInfo;

void ReadTeam(const Json& arena, Side& side) {
    const Json* team = engine::Find(arena, "ListDefenseCharacterID");
    if (!team) return;
    side.ListCharID = Reading::Texts(*team, '_');
    // Unlike in ZArena, empty slots are dropped: "5__9" becomes 5 and 9, so positions here are not
    // slot numbers.
    std::erase(side.ListCharID, "");
}

template <auto List>
void ReadCharacters(const Json& list, Side& side) {
    for (const Json& data : engine::Items(list)) {
        const Json* id = engine::Find(data, "_ID");
        if (!id) throw engine::ParseError{"_ID is missing"};
        // A character that is already listed is updated in place, so a repeated ID gives one
        // entry. An empty ID finds nobody, and its character is added as new.
        if (const auto known = side.GetCharacter(engine::Text(*id))) {
            known->LoadJSON(data);
        } else {
            (side.*List).push_back(std::make_shared<ZCharacter>(data));
        }
    }
}

// Replaces the side with a new one and copies the battle's ID into it as it stands at that moment;
// an ID read later would not reach the side.
template <auto Info, auto ID>
void ReadSide(const Json& value, Battle& battle) {
    battle.*Info = Reading::Value<Side>(value);
    (battle.*Info)->_ID = battle.*ID;
}

}  // namespace

std::optional<engine::ParseError> Side::LoadJSON(const Json& data) {
    static const engine::JsonField<Side> Fields[] = {
        {"Name", Reading::AsShownName<&Side::Name>},
        {"Level", &Side::AccountLevel},
        {"Arena", ReadTeam},
        {"ListHero", ReadCharacters<&Side::ListHero>},
        {"ListPet", ReadCharacters<&Side::ListPet>},
    };
    const std::optional<engine::ParseError> error = engine::ReadRecord(data, *this, Fields);
    // Runs after an error too, so the heroes read up to then also have their power. Pets are left
    // out.
    for (const auto& hero : ListHero) hero->UpdatePower();
    return error;
}

std::shared_ptr<ZCharacter> Side::GetCharacter(std::string_view id) const {
    if (id.empty()) return nullptr;
    return IsHeroID(id) ? GetHero(id) : GetPet(id);
}

std::shared_ptr<ZCharacter> Side::GetHero(std::string_view id) const { return FindByID(ListHero, id); }

std::shared_ptr<ZCharacter> Side::GetPet(std::string_view id) const { return FindByID(ListPet, id); }

std::optional<engine::ParseError> ZArenaV1HistoryInfo::LoadJSON(const Json& data) {
    // "mejid" and "targetjid" stand before "me" and "target", because ReadSide copies the IDs that
    // they fill.
    static const engine::JsonField<Battle> Fields[] = {
        {"replay", Reading::UnlessNull<&Battle::ReplayKey>},
        {"status", &Battle::MatchResult},
        {"time", &Battle::Time},
        {"mejid", &Battle::UserID},
        {"targetjid", &Battle::EnemyID},
        {"me", ReadSide<&Battle::AttackerInfo, &Battle::UserID>},
        {"target", ReadSide<&Battle::DefenderInfo, &Battle::EnemyID>},
        {"pokeID", Reading::UnlessNull<&Battle::PokeID>},
    };
    return engine::ReadRecord(data, *this, Fields);
}
