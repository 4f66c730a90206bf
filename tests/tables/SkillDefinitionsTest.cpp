/*
 * Tests how skill definitions are parsed, how their figures grow, and whether the shipped ones can
 * run. The first test feeds CDataManager a list that breaks off in the middle, the second calls
 * its static functions on a made-up skill, and the third loads the real skills and follows each to
 * its graph and actions.
 */
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/skills/CSkillComponentData.h"
#include "battle/skills/actions/SkillActions.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

TEST(SkillDefinitions, AFaultKeepsTheSkillsBeforeIt) {
    ExpectError("Configs/Skills/skill: skill 8 stops at Data_Damge");
    CDataManager& data = *CDataManager::Instance();
    // The number 7 and the text "7" are the same ID. Skill 8 stops the parse at its damage of
    // 70000, so skill 9 is never reached.
    data.ParseSkillConfig(R"([
        {"Skill_ID": 7, "Skill_FSM": "first", "Skill_Type": "PASSIVE", "Data": [{"size": 2.5}], "Target_Selector": [{}, 3]},
        {"Skill_ID": "7", "Skill_FSM": "second", "Data": [], "Target_Selector": [{"type": "NearestSelector"}]},
        {"Skill_ID": 8, "Data": [{"damage": 70000}]},
        {"Skill_ID": 9}])");
    EXPECT_NE(TestLog::Text().find("exception value = Data_Damge."), std::string::npos);
    // With two entries for one ID, GetSkillComponentData gives the first and GetSkillData the
    // last.
    const auto first = data.GetSkillComponentData(7), second = data.GetSkillData(7);
    EXPECT_EQ(first->SkillType, VORN::ESkillSlotType::PASSIVE);
    EXPECT_EQ(first->ListSkillLevelData->at(0).Size, 2.5f);
    // An empty selector and one that is no object are both dropped without a fault.
    EXPECT_EQ(first->ListTargetSelector.size(), 0u);
    EXPECT_EQ(second->ListTargetSelector.size(), 1u);
    EXPECT_EQ(engine::Get<std::string>(*data.GetSkillConfig(7), "Skill_FSM"), "first");
    EXPECT_FALSE(data.GetSkillData(8) || data.GetSkillConfig(9));
    // The raw entry is kept before its data is parsed, so skill 8 has a config but no data.
    EXPECT_TRUE(data.GetSkillConfig(8));
}

TEST(SkillDefinitions, FiguresGrowByLevelAndQuality) {
    const engine::SharedJson skill =
        engine::ParseShared(R"({"LevelData": [{"damage": 2, "other": 1}, {"damage": 3.125}],
        "Data": [{"damage": 100, "level": 1}, {"damage": 200, "level": 5}, {"damage": 300, "level": 10}]})");
    const struct {
        int level, quality;
        const char *damage, *from;
    } cases[] = {{0, 2, "100", "1"},
                 {4, 0, "108", "1"},
                 {4, 5, "112.5", "1"},
                 {7, 1, "214", "5"},
                 {12, 1, "324", "10"}};
    for (const auto& [level, quality, damage, from] : cases) {
        const engine::Json& entry = *CDataManager::ChoiceBaseSkillLevel(*skill, static_cast<uint32_t>(level));
        EXPECT_EQ(CDataManager::SkillLevelup(*skill, entry, level, quality),
                  (SkillValues{{"damage", damage}, {"level", from}}));
    }
}

TEST(SkillDefinitions, EveryShippedSkillHasAGraphOfKnownActions) {
    CDataManager& data = *CDataManager::Instance();
    data.LoadSkillConfig(false);
    EXPECT_EQ(TestLog::Text().find("Parsing error"), std::string::npos) << TestLog::Text();
    ASSERT_FALSE(data.ListSkillComponentData().empty());
    for (const auto& skill : data.ListSkillComponentData()) {
        // Of two skills with one ID the lookup gives only one, so the other differs from it.
        EXPECT_EQ(data.GetSkillData(skill->SkillID), skill) << "two skills are " << skill->SkillID;
        const auto* graph = CJsonStateTransitionInfo::LoadFromResource("Configs/FSM/" + skill->SkillFSM);
        ASSERT_TRUE(graph) << skill->SkillID;
        for (const CStateInfo& state : graph->StateList()) {
            EXPECT_TRUE(state.StateFunction == "False" || FindSkillAction(state.StateName))
                << state.StateName.Text();
        }
    }
}

}  // namespace
