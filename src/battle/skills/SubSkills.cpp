/*
 * Reads a skill ID and its sub-skill IDs from one text, and casts those sub-skills in their
 * written order.
 */
#include "battle/skills/SubSkills.h"

#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"

SubSkills::SubSkills(std::string_view text, char separator) {
    const std::vector<std::string_view> items = engine::Split(text, separator);
    std::vector<uint32_t> ids;
    for (const std::string_view item : items) {
        const std::optional<uint32_t> id = engine::ParseNumber<uint32_t>(item);
        if (!id) break;
        ids.push_back(*id);
    }
    // "7|70|x|71" keeps skill 7 with sub-skill 70 and sets this, as 2 IDs came from 4 items. A
    // lone item that is no ID does not set it, and leaves skillID at 0.
    endsEarly = items.size() > 1 && ids.size() < items.size();
    if (ids.empty()) return;
    skillID = ids.front();
    subSkillIDs.assign(ids.begin() + 1, ids.end());
}

void SubSkills::Cast(CCharacter& caster, const CCharacter* target,
                     const CCharacter::SkillParameters& parameters) const {
    for (const uint32_t subSkillID : subSkillIDs)
        caster.ActiveSubSkill(skillID, subSkillID, UDIDOf(target), parameters);
}
