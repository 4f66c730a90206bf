/*
 * FaultOf reports at most one fault: a type without a class of its own, then the key that the buff
 * itself found bad, then the first value naming a stat or skill that doesn't exist. Skills are
 * looked up in CDataManager, which must be there.
 */
#include "support/BuffFaults.h"

#include "battle/buffs/CBuffBase.h"
#include "battle/entities/EEntityDataFields.h"
#include "tables/CDataManager.h"

namespace {

bool IsSkill(std::string_view item) {
    const std::optional<uint32_t> id = engine::ParseNumber<uint32_t>(item);
    // Only numbers can be looked up, so an item that isn't one passes.
    return !id || CDataManager::Instance()->GetSkillConfig(*id);
}

// A stat, or skills: "30606", "10203|10203", "7-70". A buff says nothing when they don't exist.
bool NamesWhatExists(std::string_view key, std::string_view value) {
    if (key == "datafield" || key.ends_with("DataField"))
        return engine::ParseEnum<VORN::EEntityDataFields>(value).has_value();
    if (key != "skillid" && !key.starts_with("SubSkill") && !key.starts_with("SkillTo")) return true;
    // "7-70" becomes "7|70", and both 7 and 70 must exist.
    const std::string items = engine::Replace(value, "-", "|");
    return std::ranges::all_of(engine::Split(items, '|'), IsSkill);
}

}  // namespace

std::string FaultOf(const CBuffBase& buff) {
    const std::string type = engine::ToText(static_cast<int>(buff.BuffType()));
    if (typeid(buff) == typeid(CBuffBase)) return "there is no buff " + type;
    std::string key = buff.BadKey();
    for (const auto& [name, value] : buff.Values()) {
        if (key.empty() && !NamesWhatExists(name, value)) key = name;
    }
    return key.empty() ? "" : engine::Format("\"{0}\" of buff {1} is missing or wrong", key, type);
}
