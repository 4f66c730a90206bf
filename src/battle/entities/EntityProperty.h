/*
 * Holds the settings of one character's place in a battlefield as plain public data, which the
 * engine reaches by name through Describe.
 */
#pragma once

#include "engine/Enum.h"
#include "engine/scene/Component.h"

#include <vector>

// The values follow from the order, so a kind inserted in the middle renumbers those after it.
enum class CharacterType { Heroes, Pets, Guests, Enemies, Mercenary, Rune, Tower };
BOOST_DESCRIBE_ENUM(CharacterType, Heroes, Pets, Guests, Enemies, Mercenary, Rune, Tower)

// On a place of a battlefield's scene: which character appears there, and when.
class EntityProperty final : public engine::Component {
public:
    static void Describe(engine::ClassTable<EntityProperty>& table);

    int CharacterIndex = 0;
    std::string CharacterID;
    ::CharacterType CharacterType = ::CharacterType::Heroes;
    float EnteredTime = 0;
    int NumDeadAllies = 0;
    std::string Skin;
    int RecallHP = 0;
    std::string RecallIndexes;
    int Level = 0;
    int LevelOffset = 0;
    std::string SkillLV;
    int Quality = 0;
    int Grade = 0;
    int Star = 0;
    // Kept as text like RecallIndexes and SkillLV, so whoever uses it has to parse it.
    std::string Scale;
    bool IsBoss = false;
    std::vector<std::string> Buffs;
};
