#include "battle/skills/SubSkills.h"

#include "battle/entities/character/CCharacter.h"

SubSkills::SubSkills(std::string_view text, char separator) {
    std::vector<uint32_t> ids;
    for (const std::string_view item : engine::Split(text, separator)) {
        const std::optional<uint32_t> id = engine::ParseNumber<uint32_t>(item);
        if (!id) break;
        ids.push_back(*id);
    }
    if (ids.empty()) return;
    skillID = ids.front();
    subSkillIDs.assign(ids.begin() + 1, ids.end());
}

void SubSkills::Cast(CCharacter& caster, const CCharacter* target,
                     const CCharacter::SkillParameters& parameters) const {
    for (const uint32_t subSkillID : subSkillIDs)
        caster.ActiveSubSkill(skillID, subSkillID, target ? target->UDID() : 0, parameters);
}
