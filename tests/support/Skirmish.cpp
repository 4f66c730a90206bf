/*
 * Sets up a battle in the constructor and then moves it on in fixed steps. The game is registered
 * and the mode started first, then come the seed, the skill tables and the paths, then both sides
 * are enlisted, and at last the loader runs to its end. After that, time passes through Step, on
 * which Pass, PassUntil and FightToTheEnd are built. The fighters are kept by name with their
 * first health, and Find is the common way to them.
 */
#include "support/Skirmish.h"

#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CharacterDefinition.h"
#include "core/CGameUtility.Random.h"
#include "data/CDlcUtility.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/IMatchMode.h"
#include "match/ModeTable.h"
#include "match/modes/common/BattleLoader.h"
#include "match/modes/common/Fighters.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using VORN::EElemental;
using VORN::ETeam;

namespace {

constexpr float ColumnX = 150;
constexpr float RowGap = 80;

// True only while StartMode asks for the match manager, so the skirmish mode reports itself as
// prepared during that call and at no other time.
bool isBeginning = false;

class SkirmishMode final : public IMatchMode {
    void StartMatch() override {
        // Goes straight to playing, with no phase before it.
        State = VORN::EMatchState::Playing;
        PlayingState = VORN::EMatchPlaying::Playing;
    }
    void FixedUpdate(float dt) override { CVORN::Instance()->FixedUpdate(dt); }
};

void StartMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::Skirmish,
         .isPrepared = [] { return isBeginning; },
         .name = [] { return std::string("Skirmish"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<SkirmishMode>(); },
         .startDelay = 0});
    isBeginning = true;
    CMatchManager::Instance();
    isBeginning = false;
}

// "h2" is shipped because "2" is a number, "guard" is not because "uard" is none. The first letter
// is not looked at, so a made-up fighter must not be called "a1".
bool IsShipped(std::string_view name) { return name.size() > 1 && engine::ParseNumber<int>(name.substr(1)); }

std::string BodyOf(const Fighter& fighter) {
    if (IsShipped(fighter.name)) return fighter.name;
    // The body that was asked for goes before the one that the name suggests.
    if (!fighter.like.empty()) return fighter.like;
    return fighter.name.starts_with("archer") ? "c5" : "c1";
}

engine::Json ReadConfig(const std::string& path) {
    // Throws when the file is missing or cannot be parsed, so a broken configuration stops the
    // test at once.
    return engine::ParseJson(CDlcUtility::GetConfig(path).value(), nullptr, engine::JsonComments::Allow)
        .value();
}

// The zeros for every element come first and the plain figures after them, so Damage_Physical ends
// at 10. The other way round it would be wiped out again.
void MakePlain(engine::JsonObject& keys) {
    for (int index = 0; index < static_cast<int>(EElemental::Count); ++index) {
        const std::string element = engine::EnumName(static_cast<EElemental>(index));
        for (const char* stat : {"Damage_", "DamagePower_", "Resistance_", "CounterResistance_"})
            keys[stat + element] = 0;
    }
    const engine::JsonObject plain{{"Elemental", "Physical"},
                                   {"HP", 1000},
                                   {"Damage_Physical", 10},
                                   {"DamagePower_Physical", 1},
                                   {"DamageCriticalPower_Physical", 1.5},
                                   {"Chance_Accuracy", 1},
                                   {"Chance_Critical", 0},
                                   {"ResistancePower", 0}};
    for (const auto& [key, value] : plain) keys[key] = value;
    keys.erase("SkillID");
}

// The order decides who wins: the plain figures replace those of the body, the fighter's own stats
// replace the plain ones, and standsStill comes last. So "SkillID" among the stats gives a plain
// fighter skills again.
std::shared_ptr<CCharacterData> DefinitionOf(const Fighter& fighter) {
    engine::Json definition = ReadConfig("Configs/Characters/" + BodyOf(fighter)).at("Character");
    engine::JsonObject& keys = definition.as_object();
    if (!IsShipped(fighter.name)) MakePlain(keys);
    for (const auto& [key, text] : fighter.stats) keys[key] = text;
    if (fighter.standsStill) keys["BehaviourTree_v002"] = "";

    const engine::Json traits = ReadConfig("Configs/Gameplay/character_traits");
    const auto data = CharacterDefinition(&definition, &traits).Read(BodyOf(fighter));
    if (!data) throw std::runtime_error("the stats of " + fighter.name + " cannot be read");
    return data;
}

// From the middle outwards.
engine::Vector3 PlaceInColumn(size_t row, bool ours) {
    // Rows 0 to 4 stand at 0, 80, -80, 160 and -160, since the whole-number division gives 0, 1,
    // 1, 2 and 2 gaps.
    const auto distance = static_cast<float>((row + 1) / 2) * RowGap;
    return {ours ? -ColumnX : ColumnX, 0, row % 2 == 1 ? distance : -distance};
}

// Calls the loader again and again until it returns true, with no limit and without advancing a
// frame.
void Finish(const std::function<bool()>& loader) {
    while (!loader()) {
    }
}

}  // namespace

Skirmish::Skirmish(const std::vector<Fighter>& ours, const std::vector<Fighter>& theirs, int seed) {
    RegisterGame();
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    StartMode();
    // Seeded before any fighter is made, so that random draws during the setup depend on the seed
    // too.
    CGameUtility::SetRandomSeed(seed);
    CDataManager::Instance()->LoadSkillConfig(false);
    BattleLoader::LoadPaths("ArenaScene01");
    Enlist(ours, true);
    Enlist(theirs, false);

    BattleLoader loader;
    Finish([&] { return loader.LoadSkill(); });
    Finish([&] { return loader.LoadNativeSkill(); });
    Finish([&] { return loader.LoadAudio(""); });
    BattleLoader::LoadProjectile();
    BattleLoader::LoadUserInput();
}

Skirmish::~Skirmish() { engine::Scene::Clear(); }

void Skirmish::Enlist(const std::vector<Fighter>& fighters, bool ours) {
    for (size_t row = 0; row < fighters.size(); ++row) {
        const Fighter& fighter = fighters[row];
        const std::shared_ptr<CCharacterData> data = DefinitionOf(fighter);
        // One entry for each skill of the character, all at the same level.
        const CNodeCharacterInfo::Numbers levels(data->GetSkillID().size(),
                                                 static_cast<uint16_t>(fighter.skillLevel));
        const auto unit =
            std::make_shared<CNodeCharacterInfo>(BodyOf(fighter), fighter.level, 1, 1, 1, levels);
        // Counts on from 1 across both sides: after two of ours, the first of theirs gets 3.
        unit->Base.Index = static_cast<uint16_t>(mFighters.size() + 1);
        unit->Base.Position = fighter.position.value_or(PlaceInColumn(row, ours));

        CCharacter* character = Fighters::LoadCharacter(unit, {.team = ours ? ETeam::TeamA : ETeam::TeamB,
                                                               .castsByItself = fighter.castsByItself,
                                                               .data = data});
        if (!character) throw std::runtime_error("could not create " + fighter.name);
        Fighters::Enlist(*character);

        std::string name = fighter.name;
        // Names are shared by both sides. With a "guard" on each, theirs becomes "guard#2", and a
        // third would be "guard#3".
        for (int count = 2; mFighters.contains(name); ++count)
            name = fighter.name + "#" + std::to_string(count);
        // The health at this moment is what HealthLost later counts from.
        mFighters[name] = {character, character->GetHealth()};
    }
}

const Skirmish::Entry& Skirmish::Find(std::string_view name) const {
    const auto found = mFighters.find(name);
    if (found == mFighters.end()) throw std::runtime_error("nobody here is called " + std::string(name));
    return found->second;
}

CCharacter& Skirmish::operator[](std::string_view name) const { return *Find(name).character; }

int Skirmish::Health(std::string_view name) const { return (*this)[name].GetHealth(); }

int Skirmish::HealthLost(std::string_view name) const { return Find(name).firstHealth - Health(name); }

void Skirmish::Step(int count) {
    for (int step = 0; step < count; ++step) {
        engine::Frame::Advance(StepSeconds);
        ++mSteps;
    }
}

// Rounded to the nearest step: 3 seconds are 120 steps, and 0.01 seconds are none. Rounding also
// keeps a division that comes out slightly too small from losing a step.
void Skirmish::Pass(Seconds time) { Step(engine::Round(time.count() / StepSeconds)); }

// The condition is asked before the first step and once more after the last, so one that already
// holds costs no time. With a limit of 1 second it gets up to 40 steps. It must not pass time
// itself, because mSteps is compared for equality and could jump over the last step.
bool Skirmish::PassUntil(const std::function<bool()>& done, Seconds limit) {
    const int last = mSteps + engine::Round(limit.count() / StepSeconds);
    while (!done()) {
        if (mSteps == last) return false;
        Step();
    }
    return true;
}

bool Skirmish::FightToTheEnd(Seconds limit) {
    const CEntityManager* entities = CEntityManager::Instance();
    // For an empty list all_of is true, so a side without characters counts as fallen from the
    // start.
    const auto hasFallen = [](const CEntityManager::CharacterList& side) {
        return std::ranges::all_of(side, &CCharacter::IsDead);
    };
    return PassUntil(
        [&] { return hasFallen(entities->OwnerCharacters) || hasFallen(entities->EnemyCharacters); }, limit);
}
