// Follows everything that the shipped skills name: actions, keys of buffs, effects, sounds and figures in
// texts.
#include "battle/buffs/CBuffBase.h"
#include "battle/buffs/CBuffManager.h"
#include "battle/buffs/SoundKeys.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/CSkillComponentData.h"
#include "battle/skills/TestSkills.h"
#include "battle/skills/actions/SkillActions.h"
#include "data/CLanguageManager.h"
#include "model/skills/CAbility.h"
#include "model/skills/SkillRows.h"
#include "presentation/effects/ZParticleUtility.h"
#include "support/BuffFaults.h"
#include "support/TestLog.h"
#include "tables/CDataManager.h"
#include "tables/PreloadList.h"

namespace {

// Loads on each call, so no test depends on another having run first. CheckEffects calls it while
// a test is walking the list of skills, so a repeated load has to leave that list in place.
CDataManager& SkillTables() {
    CDataManager::Instance()->LoadSkillConfig(false);
    return *CDataManager::Instance();
}

bool Lists(const PreloadList& list, std::string_view id) {
    return std::ranges::count(list, id, &CPoolerManager::PreloadItem::ID) > 0;
}

void CheckGraph(const std::string& name) {
    const CJsonStateTransitionInfo* graph = CJsonStateTransitionInfo::LoadFromResource("Configs/FSM/" + name);
    // Leaves only this function, and the caller goes on with the next skill.
    ASSERT_TRUE(graph) << "no graph " << name;
    for (const CStateInfo& state : graph->StateList()) {
        const std::string action = state.StateName.Text();
        // Only states named Func... have to be actions, and other names pass unchecked.
        EXPECT_TRUE(!action.starts_with("Func") || FindSkillAction(state.StateName))
            << "no action " << action;
    }
}

// They exist, and a battle has them ready for whoever casts the skill.
void CheckEffects(const std::string& owner, const CSkillComponentData& skill) {
    EXPECT_TRUE(Lists(SkillTables().GetPreloadFSM(owner), skill.SkillFSM))
        << "not preloaded: " << skill.SkillFSM;
    // Looks at the keys of level 1. value() throws for a skill without any figures.
    const SkillValues figures = CAbility::GetSkillConfig(skill.SkillID, 1).value();
    for (const auto& [key, value] : figures) {
        // Keys are spelt in mixed case, so ParticleAOE is found as well. The first branch that
        // fits decides.
        const std::string kind = engine::ToLower(key);
        if (kind.find("particle") != kind.npos) {
            for (const auto [id, profile] : ParticleList(value)) {
                EXPECT_THAT(ZParticleUtility::GetParticleByID(id, profile).ListProfile, testing::SizeIs(1))
                    << key;
                EXPECT_TRUE(Lists(SkillTables().GetPreloadParticles(owner), engine::ToText(id)))
                    << "not preloaded: " << id;
            }
        } else if (kind.find(".sound") != kind.npos) {
            // The dot limits this to keys inside a group: buff.SoundStart counts, a bare
            // SoundStart does not.
            EXPECT_TRUE(Lists(SkillTables().GetPreloadSfx(owner, owner), value))
                << "not preloaded: " << value;
        } else if (kind.find("projectile") != kind.npos && !kind.ends_with("count")) {
            // Keys ending in count hold a number of projectiles, not the number of one. A value
            // that cannot be read is looked up as 0.
            EXPECT_TRUE(ZParticleUtility::GetInfoProjectile(engine::ParseNumber<int>(value).value_or(0)))
                << key;
        }
    }
}

// "{hit}" and "{buff.BuffTime}" of a text.
std::set<std::string> FiguresIn(std::string_view text) {
    // "Hits for {hit}, {buff.BuffTime}s" is cut at each opening brace, and the pieces with a
    // closing one give hit and buff.BuffTime. In a set, order and repetition do not matter, so
    // translators may move the figures about.
    std::set<std::string> figures;
    for (const std::string_view piece : engine::Split(text, '{')) {
        if (piece.find('}') != piece.npos) figures.emplace(piece.substr(0, piece.find('}')));
    }
    return figures;
}

TEST(ShippedSkills, NameNothingThatDoesNotExist) {
    std::set<uint32_t> known;
    for (const auto& skill : SkillTables().ListSkillComponentData()) {
        SCOPED_TRACE(skill->SkillID);
        EXPECT_TRUE(known.insert(skill->SkillID).second) << "it stands twice";
        CheckGraph(skill->SkillFSM);
        // Skills without an owner have no preload lists to be found in, so only their graph is
        // checked.
        if (const std::string owner = OwnerOfSkill(skill->SkillID); !owner.empty())
            CheckEffects(owner, *skill);
    }
}

// Most buffs say nothing about a bad key, so this does. A whole number that grows by a fraction is one.
// The foe lives on after the hit that comes before its buff, and what is tossed has two seconds to fall.
TEST(ShippedSkills, GiveBuffsThatCanReadTheirKeysAtEveryLevel) {
    AllowErrors("Audios/");  // the mage has none of the sounds ready
    for (const auto& skill : SkillTables().ListSkillComponentData()) {
        Skirmish fight({Post("mage", {}), Post("ally", {-60, 0, 0})}, {Post("foe", {60, 0, 0})});
        fight["foe"].AddImmortal();
        // The lowest and a high level, since a figure that is whole at one may have a fraction at
        // the other. Each is cast at nobody, at the caster and at the foe, six casts in all.
        for (const uint16_t level : {uint16_t{1}, uint16_t{100}}) {
            for (const char* target : {"", "mage", "foe"}) fight.Cast("mage", skill->SkillID, target, level);
        }
        for (int step = 0; step < 80; ++step) {
            fight.Step();
            for (const char* name : {"mage", "ally", "foe"}) {
                // Looked at after each step, as a short buff would be gone by the end. The first
                // fault ends the whole test.
                for (const auto& buff : fight[name].BuffManager()->Buffs())
                    ASSERT_EQ(FaultOf(*buff), "") << "in skill " << skill->SkillID;
            }
        }
    }
}

// Nobody would miss a key that may be left out, so a misspelt one shows here: all that actions and buffs read
// are those that buffs need, and these.
TEST(ShippedSkills, HaveNoKeyThatNothingReads) {
    // Compared with case, so range and Range are two different keys.
    const std::vector<std::string_view> optional =
        engine::Split("Thick SoundAOE SoundHeal KeyOfReadDamage dummytype range scanmode passive isDisplay IsFollow "
                      "ParticleOutofSleeping Element IsCheckElementOfTarget ElementOfTarget "
                      "IsCheckAllianceOfElement AllianceCount AllianceElement isImmuneCharm isImmuneDisarm "
                      "isImmuneEntangle isImmuneFreeze isImmuneSilent isImmuneSleep isImmuneStun isImmuneTie",
                      ' ');
    const Params needed = SoundKeys(BuffType::ActiveSkill);
    for (const auto& skill : SkillTables().ListSkillComponentData()) {
        const SkillValues figures = CAbility::GetSkillConfig(skill->SkillID, 1).value();
        for (const auto& [figure, value] : figures) {
            // Only keys in a group belong to an action or a buff: of buff.BuffTime, BuffTime is
            // looked up. Keys without a dot are passed over.
            const size_t dot = figure.find('.');
            if (dot == figure.npos) continue;
            const std::string key = figure.substr(dot + 1);
            EXPECT_TRUE(needed.contains(key) || std::ranges::count(optional, key) > 0)
                << figure << " of " << skill->SkillID;
        }
    }
}

TEST(ShippedSkills, AreDescribedWithTheSameFiguresInEveryLanguage) {
    std::map<std::string, std::set<std::string>> figuresOf;
    for (const VORN::ELanguage language : {VORN::ELanguage::EN, VORN::ELanguage::VI, VORN::ELanguage::CN}) {
        CLanguageManager::LoadLanguage(language);
        for (const auto& row : SkillTables().ListSkillInfo()) {
            const std::set<std::string> figures = FiguresIn(row->Description());
            // try_emplace keeps the set of the first language, so English sets the figures and the
            // others are held against it. A figure that only one translation lacks fails in that
            // language.
            EXPECT_EQ(figuresOf.try_emplace(row->_ID(), figures).first->second, figures) << row->_ID();
            // Nothing is missing, and no sum has a tail of digits.
            for (uint16_t level = 1; level <= 30; ++level) {
                const CAbility ability(nullptr, engine::ParseNumber<uint32_t>(row->_ID()).value(), level);
                // Refuses an empty text, the word missing, and three digits after a point: 12.5
                // passes, 12.500 does not.
                ASSERT_THAT(ability.Description(),
                            testing::Not(testing::ContainsRegex(R"(^$|missing|\.[0-9]{3})")))
                    << row->_ID();
            }
        }
    }
}

TEST(ShippedSkills, StandInTheSlotsOfTheirRows) {
    constexpr size_t FirstSlotOfPets = 2;
    std::map<std::string, size_t> rowsOf;
    for (const auto& row : SkillTables().ListSkillInfo()) {
        const std::string& owner = row->HeroID();
        if (owner.empty()) continue;
        // The rows of an owner are counted as they come, so their order in the table is the order
        // of the slots. A hero's first row goes to slot 0, a pet's first to slot 2 and its next to
        // slot 3.
        const size_t slot = rowsOf[owner]++ + (owner.starts_with('p') ? FirstSlotOfPets : 0);
        EXPECT_EQ(engine::ToText(SkillTables().GetCharacterData(owner, false)->GetSkillID().at(slot)),
                  row->_ID());
    }
}

}  // namespace
