#pragma once

#include "battle/entities/EEntityDataFields.h"
#include "battle/skills/SkillTypes.h"

#include <memory>
#include <optional>

class ZCharacter;
class ZSkillInfo;

// An ability of a gem or tablet at one level, in words.
class CAbility {
public:
    // The hero may be none.
    CAbility(std::shared_ptr<ZCharacter> character, uint32_t abilityID, uint16_t abilityLevel);

    // With the values of this level filled in; "" without a row or a definition.
    const std::string& Description() const { return m_strDescription; }
    // The stat that it raises, and by how much at this level and the next: "+3%". Dots for other abilities.
    const std::string& Field() const { return m_strField; }
    const std::string& LeftValue() const { return m_strLeftValue; }
    const std::string& RightValue() const { return m_strRightValue; }

    // So many percent of the hero's stat, in points.
    int ConvertPercentValueToValue(VORN::EEntityDataFields field, std::string_view percent) const;

    // The values of a skill at a level and a quality; none without a definition.
    static std::optional<SkillValues> GetSkillConfig(uint32_t skillID, int level, int quality = 1);
    // The name of a stat in the player's language.
    static std::string GetFieldLocalize(VORN::EEntityDataFields field);

private:
    void GetSkillDescription(const ZSkillInfo& ability);
    void GetStatDescription();

    std::shared_ptr<ZCharacter> m_pCharacter;
    uint32_t m_nAbilityID;
    uint16_t m_nAbilityLevel;
    std::string m_strDescription;
    std::string m_strField = "...............";
    std::string m_strLeftValue = "...";
    std::string m_strRightValue = "...";
};
