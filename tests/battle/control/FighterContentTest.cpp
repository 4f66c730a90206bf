// Follows every name that the shipped fighters' graphs, trees and animation events use, and asks for their
// other files and lines.
#include "app/Registration.h"
#include "battle/control/ai/CNPCHero.h"
#include "battle/control/paths/PathFindSystem.h"
#include "battle/control/trees/ZDataReader.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/controller/CAnimStateConfig.h"
#include "battle/entities/controller/CCharacterController.h"
#include "battle/entities/controller/CCharacterFSM.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "battle/entities/fsm/Command.h"
#include "battle/rules/ParticleRef.h"
#include "battle/skills/ProjectileInfo.h"
#include "data/CDlcUtility.h"
#include "engine/art/ArtBook.h"
#include "engine/device/Files.h"
#include "engine/templates/Template.h"
#include "engine/world/Figure.h"
#include "presentation/effects/CLineRendererUtility.h"
#include "presentation/effects/ZParticleUtility.h"
#include "tables/CDataManager.h"
#include "tables/PreloadList.h"
#include "ui/framework/CUxAssetManager.h"

namespace {

using Node = ZBehaviorTree::CommonData::IOData::Node;
using VORN::NPC::CNPCHero;

// Gives the stem of each entry, so "foo.json" becomes "foo", the form that the lookups below put
// behind a folder or take as an id. The order is whatever the directory iterator yields, so no
// test may lean on it. A folder that does not exist makes the iterator throw, which fails the
// calling test.
std::vector<std::string> FilesOf(const char* folder) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(engine::GameFolders().content / folder)) {
        names.push_back(file.path().stem().string());
    }
    return names;
}

// A failed ASSERT leaves only this function, so the caller still goes on to the tree and the
// animation events of the same fighter.
void CheckStateMachine(const std::string& name) {
    SCOPED_TRACE("state machine " + name);
    const CJsonStateTransitionInfo* graph = CJsonStateTransitionInfo::LoadFromResource("Configs/FSM/" + name);
    ASSERT_TRUE(graph);
    for (const CStateInfo& state : graph->StateList()) {
        // "AnyState" is a word of the graph itself and passes without a state of that name in
        // CCharacterFSM.
        EXPECT_TRUE(state.StateName == "AnyState" || CCharacterFSM::HasState(state.StateName))
            << "no state " << state.StateName.Text();
    }
    for (const CTransitionInfo& transition : graph->TransitionList()) {
        // Function names stand only inside the byte code, so each transition has to be decoded
        // before they can be looked up.
        const ZFSM::Program program = ZFSM::ReadByteCode(transition.ByteCode).value();
        for (const ZFSM::Command& command : program) {
            // A command with an empty DataName calls on no function and passes. EXPECT keeps the
            // loop going, so one run lists each unknown name.
            EXPECT_TRUE(command.DataName.Empty() || CCharacterFSM::HasFunction(command.DataName))
                << "no function " << command.DataName.Text();
        }
    }
}

// Enters the words into a table, and checks that the boxes which use them have their parameters.
void CheckWords(const std::vector<Node>& boxes, const auto& words, auto& table) {
    for (const auto& word : words) {
        // The null entry is enough because the tree is only put together here, never run; what
        // counts is that CreateTree finds the word as a key.
        table[word.name] = nullptr;
        for (const Node& box : boxes) {
            // A box whose name is in neither list is not reported here. It is left to CreateTree,
            // which gets only the words entered above.
            if (box.Name != word.name) continue;
            // Only the presence of the key is asked for; CheckChoices looks at some of the values.
            for (const std::string_view key : word.parameters)
                EXPECT_TRUE(box.FindInfo(key)) << box.Name << " needs " << key;
        }
    }
}

// A mind tells of a word that it does not know only when a battle comes to it.
void CheckChoices(const Node& box) {
    // Built once and shared by the calls. The compare operators are strings because a box keeps
    // its parameters as text.
    static const std::map<std::string_view, std::vector<std::string>> Choices = {
        {"type", {"Hero", "Creep", "Tower", "HeroCreep", "HeroCreepTower"}},
        {"team", {"Enemy", "Ally", "All"}},
        {"mode", {"Local", "Global"}},
        {"compareOperator", {"0", "1", "2", "3", "4", "5"}},
        {"condition",
         {"UserInput", "Closest", "Farthest", "LowestHealth", "HighestHealth", "LowestPercentHP",
          "HighestPercentHP", "Random"}},
    };
    for (const auto& [key, words] : Choices) {
        const std::string* word = box.FindInfo(key);
        // A box without the key passes. The message may dereference the word because it is
        // evaluated only on failure, and failure needs a word: "team" set to "Foe" counts 0
        // matches and prints "no team Foe".
        EXPECT_TRUE(!word || std::ranges::count(words, *word)) << "no " << key << " " << *word;
    }
}

void CheckTree(const std::string& name) {
    SCOPED_TRACE("behaviour tree " + name);
    ZBehaviorTree::IO::ZDataReader reader;
    // A config that is not found reaches Load as empty text. The ASSERT stands first because all
    // the later checks read the boxes that Load has filled in.
    ASSERT_TRUE(reader.Load(CDlcUtility::GetConfig("Configs/FSM/" + name).value_or("")));
    ZBehaviorTree::ActionMap actions;
    ZBehaviorTree::ConditionMap conditions;
    // Both calls must come before CreateTree, since they fill the two tables that it is given.
    CheckWords(reader.GetData(), CNPCHero::Actions(), actions);
    CheckWords(reader.GetData(), CNPCHero::Conditions(), conditions);
    EXPECT_TRUE(reader.CreateTree(actions, conditions));
    for (const Node& box : reader.GetData()) {
        CheckChoices(box);
        // Whatever the box is, its "name" parameter is taken for a state of the fighter, and has
        // to be one that CCharacterFSM has.
        const std::string* state = box.FindInfo("name");
        EXPECT_TRUE(!state || CCharacterFSM::HasState(*state)) << "no state " << *state;
    }
}

// Looks in the skill table, so LoadSkillConfig has to run before the first call.
void CheckSkill(uint32_t skillID) {
    EXPECT_TRUE(CDataManager::Instance()->GetSkillData(skillID)) << "no skill " << skillID;
}

// Goes from the number to the projectile, and from the projectile's particle text to the effect
// with that id and profile. The first check is an ASSERT because the next line dereferences the
// result.
void CheckProjectile(int number) {
    const ProjectileInfo* shot = ZParticleUtility::GetInfoProjectile(number);
    ASSERT_TRUE(shot) << "ProjectileBuilderConfig.txt: no projectile " << number;
    const ParticleRef body = ParticleRef::Parse(shot->particle).value();
    // Exactly one profile must be left: a reference that matches none fails, and so does one that
    // leaves two.
    EXPECT_EQ(ZParticleUtility::GetParticleByID(body.id, body.profile).ListProfile.size(), 1u)
        << "NewParticlesConfig.txt: no effect " << shot->particle << ", the body of projectile " << number;
}

void CheckAnimationEvents(const std::string& id) {
    const auto states = CDataManager::Instance()->GetAnimStateConfig(id);
    ASSERT_TRUE(states);
    for (const char* swing : {"NormalAttack_1", "NormalAttack_2"}) {
        // The projection compares the StateName of each entry with the swing. Several entries of
        // one name pass; only a count of 0 fails.
        EXPECT_TRUE(std::ranges::count(*states, swing, &CAnimStateConfig::StateName))
            << "no events for " << swing;
    }
    // Read once, ahead of the loop, because the clips of all states are looked up in the same
    // file.
    const engine::SharedJson lengths = engine::ParseShared(
        *CDlcUtility::GetConfig("Configs/Gameplay/animation_length"), nullptr, engine::JsonComments::Allow);
    for (const CAnimStateConfig& state : *states) {
        // One entry is tied to two places: its state must be a value of the enum, and its clip a
        // key in the file of lengths.
        EXPECT_TRUE(engine::ParseEnum<VORN::EAnimState>(state.StateName))
            << "no animation " << state.StateName;
        EXPECT_TRUE(engine::Find(*lengths, state.ClipName)) << "no clip " << state.ClipName;
        for (const CAnimStateConfig::Event& event : state.Events) {
            EXPECT_TRUE(CCharacterController::IsAnimationEvent(event.Function))
                << "no event " << event.Function;
            if (event.Function != "OnPlaySubSkill") continue;
            // The arguments can hold several skills: "30200|x" asks for skill 30200 and then, as
            // "x" is no number, for skill 0.
            for (const std::string_view skill : engine::Split(event.Args, '|')) {
                CheckSkill(engine::ParseNumber<uint32_t>(skill).value_or(0));
            }
        }
    }
}

TEST(FighterContent, NamesNothingThatDoesNotExist) {
    // Has to come first, because CheckSkill looks its numbers up in this table.
    CDataManager::Instance()->LoadSkillConfig(false);
    for (const std::string& id : FilesOf("Configs/Characters")) {
        SCOPED_TRACE(id);
        const auto definition = CDataManager::Instance()->GetCharacterData(id, false);
        // Unlike an ASSERT inside the helpers, this one ends the whole test, and the fighters
        // after it are not looked at.
        ASSERT_TRUE(definition);
        CheckStateMachine(definition->GetFSM());
        CheckTree(definition->GetBehaviourTree());
        CheckAnimationEvents(id);
        for (const uint32_t skillID : definition->GetSkillID()) {
            // A 0 in the fighter's own list is passed over, whereas a 0 from an animation event
            // does get looked up.
            if (skillID != 0) CheckSkill(skillID);
        }
    }
}

// A missing file is an error in the log.
TEST(FighterContent, CanBeSeenHeardAndReadied) {
    using VORN::ECharacterAttackType;
    RegisterGame();
    CDataManager& data = *CDataManager::Instance();
    for (const std::string& id : FilesOf("Configs/Characters")) {
        const auto definition = data.GetCharacterData(id, false);
        ASSERT_TRUE(definition) << id;
        // The results of these three calls are dropped; they are made for the files that they ask
        // for.
        data.GetPreloadFSM(id);
        data.GetPreloadParticles(id);
        data.GetPreloadSfx(id, definition->GetModel());

        engine::SceneObject* model = engine::Build("Prefabs/Characters/" + definition->GetModel());
        ASSERT_TRUE(model) << "no Prefabs/Characters/" << definition->GetModel() << ".json";
        const auto* figure = model->GetBelow<engine::Figure>();
        // The figure is tested first, so a model without one fails the check instead of being
        // dereferenced.
        EXPECT_TRUE(figure && engine::ArtBook::Find(engine::ArtBook::Section::Figures, figure->look))
            << "Art/Figures.txt does not say what " << id << " looks like";
        EXPECT_TRUE(CUxAssetManager::LoadAvatar(definition->GetAvatarID()))
            << "Pictures.json: \"" << definition->GetAvatarID() << "\": \"bust " << id << "\"";

        const ECharacterAttackType attack = definition->GetCharacterAttackType();
        const EntityProjectile* shooter = ZParticleUtility::GetEntityProjectile(id);
        // Reads as "if Range, then a shooter". Other attack types may have an entry too, and its
        // projectile is then followed all the same.
        EXPECT_TRUE(attack != ECharacterAttackType::Range || shooter)
            << "EntityProjectileConfig.txt does not say what " << id << " shoots";
        if (shooter) CheckProjectile(shooter->normal);
        // What follows concerns only fighters that attack with a beam, which need both an entry
        // for the line and a preload list.
        if (attack != ECharacterAttackType::RangeLineRenderer) continue;
        EXPECT_TRUE(CLineRendererUtility::GetEntityLineRenderer(id))
            << "EntityLineRendererConfig.txt does not say what the beam of " << id << " is";
        EXPECT_FALSE(data.GetPreloadLineRenderer(id).empty())
            << "preload_linerenderer_index.txt does not name " << id;
    }
}

TEST(FighterContent, GridsLieEvenlyAroundTheOrigin) {
    for (const std::string& name : FilesOf("Configs/PathFind")) {
        NodeGrid* grid = PathFindSystem::GetInstance(name)->Grid();
        ASSERT_TRUE(grid) << name;
        // Looks up the last node by its own position. If the grid were shifted against the origin
        // that Under reckons from, the position would lead to another node; checking both ends
        // catches a shift either way.
        EXPECT_EQ(grid->Under(grid->nodes.back().Position).ID, grid->nodes.back().ID) << name;
        EXPECT_EQ(grid->Under(grid->nodes.front().Position).ID, 0) << name;
        // Drops the instance before the next name is asked for. The grid pointer must not be used
        // after this.
        PathFindSystem::DestroyInstance();
    }
}

}  // namespace
