#pragma once

#include "engine/Json.h"
#include "model/heroes/HeroTypes.h"

#include <array>
#include <vector>

namespace VORN {
enum class EEntityDataFields : uint8_t;
}
class ZCharacter;
class ZUserProfile;

// What training has added to a hero.
class CTrainingData {
public:
    // Replaces the table; null changes nothing.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    const StatBonus& Data() const { return m_dicTrainingBonus; }
    // The four that the training screen knows. Each stays until a document names it again.
    float HP() const { return m_fHP; }
    float Damage() const { return m_fDamage; }
    float Defence() const { return m_fDefence; }
    float SkillPower() const { return m_fSkillPower; }

private:
    StatBonus m_dicTrainingBonus;
    float m_fHP = 0;
    float m_fDamage = 0;
    float m_fDefence = 0;
    float m_fSkillPower = 0;
};

// What the items that a hero wears add to it.
class CCharacterAdditionalAttributes {
public:
    explicit CCharacterAdditionalAttributes(const ZCharacter& hero) : mHero(hero) {}

    // Sets the stats that it names and keeps the others; null changes nothing.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Null for an empty table.
    engine::Json SaveJSON() const;

    const StatBonus& GetData() const { return m_dicData; }
    // A base resistance reads its resistance.
    float GetAttributeData(VORN::EEntityDataFields field) const;
    // Adds to what there is.
    void UpdateAttribute(VORN::EEntityDataFields field, float value);
    void RemoveAttributes() { m_dicData.clear(); }
    // Works the table out anew from the rows of what the player's hero wears.
    void ReCalculate();

private:
    const ZCharacter& mHero;  // owns this
    StatBonus m_dicData;
};

// A hero's five gem slots and its tablet, and the abilities that the server grants for them.
class CGemTabletData {
public:
    static constexpr size_t SlotCount = 5;

    // Replaces everything, but only when the data holds "_v".
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    // Hands the level that the hero's document gave for the tablet to its owner's inventory.
    void PassRecipeLevel(const ZUserProfile& owner);

    // "" for what is free.
    const std::array<std::string, SlotCount>& ListGemID() const { return m_lsGemID; }
    const std::string& RecipeID() const { return m_strRecipeID; }
    int GemCount() const;
    // The first free slot, or -1.
    int CalculateSlotToEquipGem() const;

    // Skills and their levels, in the same order.
    const std::vector<uint32_t>& ListAbilityID() const { return m_lsAbilityID; }
    const std::vector<uint16_t>& ListAbilityLevel() const { return m_lsAbilityLevel; }
    // What they add to the hero's stats, under names such as "HP_Value" and "HP_Percent".
    StatBonus DisplayCalculateAttributeBonus(const ZCharacter& hero) const;

private:
    static void ReadAbilities(const engine::Json& abilities, CGemTabletData& tablet);
    static void ReadGems(const engine::Json& gems, CGemTabletData& tablet);
    static void ReadTablet(const engine::Json& recipe, CGemTabletData& tablet);

    std::array<std::string, SlotCount> m_lsGemID;
    std::string m_strRecipeID;
    std::optional<uint16_t> mRecipeLevel;  // until it is passed on
    std::vector<uint32_t> m_lsAbilityID;
    std::vector<uint16_t> m_lsAbilityLevel;
};
