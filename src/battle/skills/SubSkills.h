#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class CCharacter;
class Value;

// Sub-skills of one skill, as content writes them: "7|70|71" are 70 and 71 of skill 7. The list ends before
// the first item that is no ID, so every text is such a list.
struct SubSkills {
    SubSkills() = default;
    explicit SubSkills(std::string_view text, char separator = '|');
    static std::optional<SubSkills> Parse(std::string_view text) { return SubSkills(text); }

    bool Empty() const { return subSkillIDs.empty(); }
    // One after the other, at the level that the caster has in the skill. Without a target they choose their
    // own.
    void Cast(CCharacter& caster, const CCharacter* target,
              const std::shared_ptr<std::map<std::string, Value>>& parameters = nullptr) const;

    uint32_t skillID = 0;
    std::vector<uint32_t> subSkillIDs;
    bool endsEarly = false;  // of its two items or more, one is no ID
};

// The same where only the first sub-skill counts: OneSubSkill<'-'> reads "7-70".
template <char Separator>
struct OneSubSkill : SubSkills {
    static std::optional<OneSubSkill> Parse(std::string_view text) {
        OneSubSkill one{SubSkills(text, Separator)};
        if (!one.Empty()) one.subSkillIDs.resize(1);
        return one;
    }
};
