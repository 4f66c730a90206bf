/*
 * Loads the two sides of an arena battle and picks the defence team from all the characters that
 * the data holds. LoadPlayer reads the common fields and builds the characters; each side then
 * filters them by the IDs in Arena, the attacker by slot and the opponent by order of ownership.
 * Team power is computed from the filtered list at each call.
 */
#include "model/arena/ArenaPlayers.h"

#include "model/heroes/ZCharacter.h"
#include "model/modes/TeamPower.h"

#include <boost/json.hpp>

using engine::Json;

std::optional<engine::ParseError> ArenaPlayer::LoadPlayer(const Json& data, Characters& owned) {
    static const engine::JsonField<ArenaPlayer> Fields[] = {
        {"_id", &ArenaPlayer::_ID},     {"Name", &ArenaPlayer::Name},   {"AvatarID", &ArenaPlayer::AvatarID},
        {"Level", &ArenaPlayer::Level}, {"Arena", &ArenaPlayer::Arena},
    };
    // Otherwise data without "Arena" would be filtered by the team of an earlier load.
    Arena = {};
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    for (const char* kind : {"ListHero", "ListPet"}) {
        const Json* list = engine::Find(data, kind);
        if (!list) continue;
        for (const Json& character : engine::Items(*list))
            owned.push_back(std::make_shared<ZCharacter>(character));
    }
    return std::nullopt;
}

std::optional<engine::ParseError> ZArenaAttackerInfo::LoadJSON(const Json& data) {
    Characters owned;
    if (auto error = LoadPlayer(data, owned)) return error;
    ListAttackCharacter.clear();
    // Slots lead: with the team "b", "", "a" and the characters a, b owned, the result is b, a. An
    // ID that no character has adds nothing, so a place in this list is not a slot number.
    for (const std::string& id : Arena.ListDefenseCharacterID) {
        for (const auto& character : owned) {
            if (character->_ID() == id) ListAttackCharacter.push_back(character);
        }
    }
    return std::nullopt;
}

int ZArenaAttackerInfo::GetAttackTeamPower() const { return TeamPower(ListAttackCharacter); }

std::optional<engine::ParseError> ZArenaOpponentInfo::LoadJSON(const Json& data) {
    Characters owned;
    if (auto error = LoadPlayer(data, owned)) return error;
    // Checked after LoadPlayer, so on this error the name and level may be new while the former
    // team stays.
    if (!engine::Find(data, "Arena")) return engine::ParseError{"Arena is missing"};
    // Here ownership leads: the same team gives a, b, and an ID named twice does not double its
    // character.
    std::erase_if(owned, [this](const std::shared_ptr<ZCharacter>& character) {
        return std::ranges::count(Arena.ListDefenseCharacterID, character->_ID()) == 0;
    });
    ListDefenseCharacter = std::move(owned);
    return std::nullopt;
}

engine::JsonObject ZArenaOpponentInfo::SaveJSON() const {
    engine::JsonArray team;
    for (const auto& character : ListDefenseCharacter) team.push_back(character->SaveJSON());
    return {{"_id", _ID},
            {"Name", Name},
            {"AvatarID", AvatarID},
            {"Level", Level},
            {"Arena", Arena.SaveJSON()},
            {"ListDefenseCharacter", team}};
}

int ZArenaOpponentInfo::GetDefenseTeamPower() const { return TeamPower(ListDefenseCharacter); }
