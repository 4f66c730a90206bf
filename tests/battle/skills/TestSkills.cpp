/*
 * Lets tests write skills and their state graphs as JSON text and cast them like shipped ones.
 * DefineGraph stores a graph under a new name and returns that name, which DefineSkill puts into
 * the skill table. The other functions supply plain fighters, count running casts and read the
 * owner and slot out of a skill's number.
 */
#include "battle/skills/TestSkills.h"

#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/skills/CSkill.h"
#include "data/CDlcUtility.h"
#include "presentation/pools/CPoolerSkill.h"
#include "tables/CDataManager.h"

void DefineSkill(std::string_view graph, std::string_view figures) {
    // The figures are pasted in as they are, so they must be JSON members without braces around
    // them. The comma is added only if there are some.
    const std::string level =
        R"({"level": 1, "size": 50)" + std::string(figures.empty() ? "" : ",") + std::string(figures) + "}";
    CDataManager::Instance()->ParseSkillConfig(R"([{"Skill_ID": 1, "Skill_Type": "UNIT", "Skill_FSM": ")" +
                                               std::string(graph) + R"(", "Data": [)" + level + "]}]");
}

std::string DefineGraph(std::string_view states) {
    // A graph that was read once is kept for good, so each gets a name of its own.
    static std::map<std::string, std::string> graphs;
    // Entries are never removed, so the size of the map gives a number not used before.
    const std::string name = "made_up_" + std::to_string(graphs.size());
    const std::string first = engine::Trim(states).starts_with(R"("Wait")") ? "" : R"("Wait": {}, )";
    graphs["Configs/FSM/" + name] = R"({"States": {)" + first + std::string(states) + "}}";
    // Made-up graphs come from the map, any other path from the usual configuration, so shipped
    // graphs can still be used beside them.
    CJsonStateTransitionInfo::SetTextSource([](const std::string& path) {
        return graphs.contains(path) ? graphs[path] : CDlcUtility::GetConfig(path);
    });
    return name;
}

std::string DefineOneAction(std::string_view action, std::string_view fields) {
    // Doubled braces come out as single ones. A comma follows the fields, so there has to be at
    // least one.
    return DefineGraph(engine::Format(
        R"("OnActivate": {{"> {0}": "True"}}, "{0}": {{{1}, "> FuncDestroy": "True"}}, "FuncDestroy": {{}})",
        action, fields));
}

Fighter Post(std::string name, engine::Vector3 position) {
    return {.name = std::move(name),
            .stats = {{"SkillPower_Physical", "100"},
                      {"BodyRadius", "20"},
                      {"FuryMax", "1000"},
                      {"FuryRegen", "0"}},
            .position = position,
            .standsStill = true};
}

int CastsUnderWay() {
    return static_cast<int>(CPoolerSkill::GetInstance()->Pooler().UsingCollection().size());
}

std::string OwnerOfSkill(uint32_t skillID) {
    constexpr std::string_view Kinds = "hpct";
    // 10203 gives kind 0 and number 2, hence "h2". Below 10000 the subtraction wraps round to a
    // huge value, which the range check turns into an empty name, as it does from 50000 on.
    const size_t kind = skillID / 10000 - 1;
    return kind < Kinds.size() ? Kinds[kind] + engine::ToText(skillID / 100 % 100) : "";
}

// 10207 is one, 10203 is not because of its slot, and 100007 is not because it has no owner.
bool IsHabit(uint32_t skillID) {
    constexpr uint32_t FirstSlot = 6, LastSlot = 9;
    const uint32_t slot = skillID % 100;
    return slot >= FirstSlot && slot <= LastSlot && !OwnerOfSkill(skillID).empty();
}
