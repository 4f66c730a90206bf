/*
 * Runs three fights from one seed and collects the skills cast in them. The fights share one Dice
 * in a fixed order, so an extra roll in an early one changes all that follows. Helpers posted into
 * the game do their work while it runs: one rewrites the enemies of a campaign node, the other
 * notes casts in mSkillsCast. That map grows over all calls of Fight, and SkillsNeverCast compares
 * it with the skill table.
 */
#include "support/chance/RandomTeams.h"

#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/skills/CSkill.h"
#include "battle/skills/CSkillComponentData.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Component.h"
#include "match/CMatchManager.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "model/campaign/CFateInfoConfig.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/skills/SkillRows.h"
#include "presentation/pools/CPoolerSkill.h"
#include "referee/Unattended.h"
#include "room/EvenField.h"
#include "room/HostMode.h"
#include "room/HostedBattle.h"
#include "support/Campaigner.h"
#include "support/NewDevice.h"
#include "support/Road.h"
#include "support/Skirmish.h"
#include "support/chance/Dice.h"
#include "support/chance/Gestures.h"
#include "support/chance/RandomProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using Names = std::vector<std::string>;

namespace {

constexpr int LessonNodeID = 20005;
constexpr int Castles[] = {22008, 22016, 22024};
constexpr size_t MostHeroes = 3;
constexpr int MostPets = 2, LargestGang = 7;
constexpr float LongestBattle = 400;
constexpr auto LongestBrawl = 90s;
// About so many steps lie between two things that the player does.
constexpr int StepsOfIdleness = 60;

// Heroes, pets, creeps, bosses and towers.
Names Everybody() {
    Names ids;
    for (const auto& file :
         std::filesystem::directory_iterator(engine::GameFolders().content / "Configs/Characters"))
        ids.push_back(file.path().stem());
    // The order of directory_iterator is unspecified; without sorting, one seed could pick
    // different characters on different machines.
    std::ranges::sort(ids);
    return ids;
}

Names Collectable(bool (ZCharacterInfo::*isOfKind)() const, Dice& dice) {
    Names ids;
    for (const auto& info : CDataManager::Instance()->ListCharacterInfo()) {
        if (info->VisibleState() && (*info.*isOfKind)()) ids.push_back(info->_ID());
    }
    // Shuffled, so that callers get a random choice by taking the front.
    dice.Shuffle(ids);
    return ids;
}

// Those of a fate or a pair, who would seldom meet by chance.
Names Companions(Dice& dice) {
    CDataManager& tables = *CDataManager::Instance();
    if (dice.OneIn(2)) return dice.Pick(tables.FateInfoConfig()->FateTeamAList);
    const ZCombinationSkillMapping& pair = *dice.Pick(tables.ListCombinationSkillMapping());
    return {pair.CharacterAlphaID, pair.CharacterBetaID};
}

Names RandomMembers(Dice& dice) {
    Names members = dice.OneIn(2) ? Companions(dice) : Names();
    // Companions count towards the three: a pair is joined by the first shuffled hero who is
    // neither of them.
    for (const std::string& hero : Collectable(&ZCharacterInfo::IsHero, dice)) {
        if (members.size() < MostHeroes && std::ranges::count(members, hero) == 0) members.push_back(hero);
    }
    // Mixes the companions in among the heroes; pets are added afterwards and so stay behind them.
    dice.Shuffle(members);
    // copy_n does not check the length, so the tables must hold at least MostPets visible pets.
    // The temporary list lives until the end of the statement.
    std::ranges::copy_n(Collectable(&ZCharacterInfo::IsPet, dice).begin(), dice.Between(0, MostPets),
                        std::back_inserter(members));
    return members;
}

Party RandomParty(Dice& dice) {
    Party party{.members = RandomMembers(dice), .level = dice.Between(1, HighestLevel)};
    do {
        party.node = dice.Between(Road::FirstNodeID, Road::LastNodeID());
    } while (party.node == LessonNodeID);
    // Captures copies and a seed, so the change stays valid and rolls the same after this function
    // and its dice have moved on.
    party.change = [members = party.members, seed = dice.NewSeed()](devserver::Player& account) {
        Dice own(seed);
        for (const std::string& id : members) RaiseAtRandom(account, id, own);
    };
    return party;
}

// Changes the enemies of a layout between its reading and their creation. Bosses stay who they are.
class Recruiter : public engine::Component {
public:
    // Set right after Post, before the first FixedStep uses it; it is the fight's own dice and is
    // not owned here.
    Dice* dice = nullptr;
    int highestLevel = 1;

private:
    // Waits step by step until a layout has been read, rewrites it once and destroys its own
    // object. If it stayed, every further step would roll the enemies anew.
    void FixedStep(float) override {
        const std::shared_ptr<CCampaignNodeConfig>& layout = CDataManager::Instance()->CampaignNodeConfig;
        if (!layout) return;
        const Names everybody = Everybody();
        for (const CCampaignNodeConfig::PieceInfo& piece : layout->Pieces) {
            // An id is picked for bosses too, though Replace ignores it for them, so they use up a
            // roll like the rest.
            for (const auto& enemy : piece.Enemies) Replace(enemy->Base, dice->Pick(everybody));
        }
        Owner()->Destroy();
    }

    void Replace(CNodeCharacterInfo::BaseInfo& unit, const std::string& id) const {
        if (!unit.IsBoss) unit.ID = id;
        unit.Level = dice->Between(1, highestLevel);
        // Integer division: 7 / 2 allows at most 3 stars.
        unit.Star = dice->Between(1, MostStars / 2);
        // Has to follow the change of ID, because the list gets as many levels as the new
        // character has skills.
        unit.ListSkillLevel.resize(
            CDataManager::Instance()->GetCharacterData(unit.ID, false)->GetSkillID().size());
        for (uint16_t& level : unit.ListSkillLevel)
            level = static_cast<uint16_t>(dice->Between(1, unit.Level));
        engine::LogInfo(engine::Format("Enemy {0}: {1} of level {2}", unit.Index, unit.ID, unit.Level));
    }
};

// Counts its battle for every skill that is cast in it.
class SkillWatcher : public engine::Component {
public:
    std::map<uint32_t, int>* battles = nullptr;

private:
    void LateStep(float) override {
        const CPoolerSkill* casts = CPoolerSkill::Instance();
        if (!casts) return;
        for (const auto& cast : casts->Pooler().UsingCollection()) {
            const uint32_t skillID = cast->GetSkillID();
            // insert reports true at the first sight only, so a skill that is seen in fifty steps
            // or cast five times adds 1 to its count.
            if (skillID != 0 && mSeen.insert(skillID).second) ++(*battles)[skillID];
        }
    }

    // Starts empty with each watcher, which is why each fight posts one of its own.
    std::set<uint32_t> mSeen;
};

// It stays until the game ends.
template <class Helper>
Helper& Post() {
    engine::SceneObject* object = engine::SceneObject::Create("Helper");
    // The scene of a battle may load after the helper is posted, which would otherwise remove it.
    object->SurviveSceneLoads();
    return *object->Add<Helper>();
}

std::vector<Fighter> RandomGang(Dice& dice) {
    const Names everybody = Everybody();
    std::vector<Fighter> gang(static_cast<size_t>(dice.Between(1, LargestGang)));
    for (Fighter& fighter : gang) {
        fighter = {.name = dice.Pick(everybody),
                   .castsByItself = true,
                   .level = dice.Between(1, HighestLevel),
                   .skillLevel = dice.Between(1, HighestLevel)};
    }
    return gang;
}

// Pairs wait for their button, so automatic skills go on and off.
void Meddle(const std::function<void()>& frame, Dice& dice) {
    // One deed at most per call: the pair's button first, then an order, then the automatic
    // switch. The frame function lets the gestures advance whichever game is running.
    Gestures hand(frame, dice);
    if (hand.TapIfThere("Skill_Combination")) return;
    if (dice.OneIn(4)) return hand.OrderHero();
    if (CPlayPanel* overlay = CPlayPanel::Current(); overlay && dice.OneIn(4))
        overlay->SetAuto(dice.OneIn(2));
}

// Somebody who has all heroes and pets. Some of them defend what is his, in up to three teams.
engine::Json RandomOwner(int level, Dice& dice) {
    constexpr size_t Teams = 3;
    const Names heroes = Collectable(&ZCharacterInfo::IsHero, dice),
                pets = Collectable(&ZCharacterInfo::IsPet, dice);
    std::array<Names, Teams> teams;
    engine::JsonObject owner{
        {"Name", "s1:Anybody"}, {"Level", level}, {"Tutorial", Unattended::TutorialOver}};
    for (const auto& [list, ids] : {std::pair("ListHero", &heroes), {"ListPet", &pets}}) {
        engine::JsonArray& records = owner[list].emplace_array();
        for (size_t place = 0; place < ids->size(); ++place) {
            engine::JsonObject record{{"_ID", (*ids)[place]}};
            RaiseAtRandom(record, (*ids)[place], level, dice);
            records.push_back(std::move(record));
            // Deals out the first nine of each shuffled list in turn: places 0, 3 and 6 go to the
            // first team, 1, 4 and 7 to the second. Later ones are owned but defend nothing.
            if (place < Teams * MostHeroes) teams[place % Teams].push_back((*ids)[place]);
        }
    }
    engine::JsonArray defends;
    for (const Names& team : teams) defends.push_back(engine::JsonArray(team.begin(), team.end()));
    // Arena and Rob get one team, as ids joined by "_"; Assault and each castle get all three as
    // lists.
    const engine::JsonObject defence{{"ListDefenseCharacterID", engine::Join(teams[0], "_")}};
    owner["Arena"] = owner["Rob"] = defence;
    owner["Assault"] = {
        {"BaseLevel", dice.Between(1, 3)}, {"TowerLevel", dice.Between(1, 5)}, {"Defends", defends}};
    engine::JsonObject& castles = owner["Castle"].emplace_object();
    for (const int castle : Castles) castles[engine::ToText(castle)] = {{"Begin", 1}, {"Defends", defends}};
    return owner;
}

struct Mode {
    const char* name;
    VORN::EGameMode mode;
    // Modes without a choice of node keep this 0, so that FightMode has something to pick.
    std::vector<int> nodes = {0};
};
const Mode Modes[] = {
    {"duel", VORN::EGameMode::ArenaV1_Attack},
    {"robbery", VORN::EGameMode::Robbery},
    {"assault", VORN::EGameMode::AssaultV2},
    {"guild war", VORN::EGameMode::GuildWar},
    {"siege", VORN::EGameMode::Castle, {std::begin(Castles), std::end(Castles)}},
    {"boss", VORN::EGameMode::Boss, {30001}},
    {"crusade", VORN::EGameMode::Crusade, {50101, 50102, 50103, 50201, 50202, 50203, 50301, 50302, 50303}},
};

}  // namespace

void RandomTeams::Fight(uint32_t seed) {
    Dice dice(seed);
    FightNode(dice);
    EndGame();
    // Taken from the seed and not rolled, so eight consecutive seeds go through all seven modes
    // and the live match: seed 12 gives 12 % 8 = 4, the siege, and seed 7 the live match.
    const size_t mode = seed % (std::size(Modes) + 1);
    mode < std::size(Modes) ? FightMode(mode, dice) : FightLive(dice);
    EndGame();
    Brawl(dice);
    EndGame();
}

void RandomTeams::FightNode(Dice& dice) {
    const Party party = RandomParty(dice);
    engine::LogInfo(engine::Format("Node {0}: {1}", party.node, engine::Join(party.members, " ")));
    Campaigner player(party);
    // Posted before Enter, so that it is there when the layout has been read and the enemies are
    // not yet created.
    Recruiter& recruiter = Post<Recruiter>();
    recruiter.dice = &dice;
    recruiter.highestLevel = party.level;
    Post<SkillWatcher>().battles = &mSkillsCast;

    const auto isOver = [&] {
        // The condition is asked while the battle runs, so it also plays: about once in sixty
        // checks the player does something.
        if (dice.OneIn(StepsOfIdleness)) Meddle([&] { player.Step(); }, dice);
        return player.Screen().ends_with("VictoryPopup") || player.Screen().ends_with("DefeatPopup");
    };
    player.Enter().WaitUntil(isOver, LongestBattle);
}

// Up to its decision, which would go to the server.
void RandomTeams::FightMode(size_t mode, Dice& dice) {
    RegisterGame();
    const int level = dice.Between(1, HighestLevel);
    const engine::Json me = RandomOwner(level, dice), them = RandomOwner(level, dice);
    engine::LogInfo(engine::Format("A {0}: {1}", Modes[mode].name, engine::WriteJson(me)));
    // ASSERT_TRUE returns from this function alone; Fight still ends the game and goes on to the
    // brawl. The defender is passed by address and must live until the battle is over.
    ASSERT_TRUE(Unattended::Begin({.mode = Modes[mode].mode,
                                   .seed = dice.Between(1, 1'000'000),
                                   .attacker = me,
                                   .defender = &them,
                                   .party = RandomMembers(dice),
                                   .nodeID = dice.Pick(Modes[mode].nodes)}))
        << "The " << Modes[mode].name << " does not begin.";
    Post<SkillWatcher>().battles = &mSkillsCast;
    const auto step = [] { engine::Frame::Advance(Unattended::StepSeconds); };
    // Counts only the steps made here; frames that a gesture takes in Meddle come on top of the
    // limit.
    for (float seconds = 0; seconds < LongestBattle && !Unattended::IsDecided();
         seconds += Unattended::StepSeconds) {
        if (dice.OneIn(StepsOfIdleness)) Meddle(step, dice);
        step();
    }
    EXPECT_TRUE(Unattended::IsDecided()) << "The " << Modes[mode].name << " does not end.";
}

// As the host of a real-time match, whose players only watch.
void RandomTeams::FightLive(Dice& dice) {
    constexpr int Green = 10001;
    constexpr float Turns = HostMode::LimitSeconds / HostedBattle::TurnSeconds;
    RegisterGame();
    RegisterHostMode();
    const auto choose = [&dice] {
        Names heroes = Collectable(&ZCharacterInfo::IsHero, dice);
        // Cuts the shuffled list to 1 to 3 heroes. If the tables held fewer, resize would append
        // empty names.
        heroes.resize(static_cast<size_t>(dice.Between(1, static_cast<int>(MostHeroes))));
        return engine::Join(heroes, ",");
    };
    const std::string ours = choose(), theirs = choose();
    engine::LogInfo(engine::Format("Live: {0} against {1}", ours, theirs));
    HostedBattle battle({{"_s", dice.Between(1, 1'000'000)},
                         {"_mid", "m1"},
                         {"0", EvenField::TeamOf(ours)},
                         {"1", EvenField::TeamOf(theirs)}},
                        Green);
    Post<SkillWatcher>().battles = &mSkillsCast;
    // Loading takes several calls; the bound keeps a load that never finishes from looping
    // forever.
    for (int step = 0; step < 1000 && !battle.IsLoaded(); ++step) battle.Load();
    for (const VORN::ETeam team : {VORN::ETeam::TeamA, VORN::ETeam::TeamB}) battle.LeaveToItself(team);
    battle.Begin();
    // Turn 0 counts too: a quotient of 10 would allow eleven turns.
    for (int turn = 0; turn <= Turns && !battle.Winner(); ++turn) battle.PlayTurn();
    EXPECT_TRUE(battle.Winner()) << "The live match does not end.";
}

void RandomTeams::Brawl(Dice& dice) {
    const std::vector<Fighter> ours = RandomGang(dice), theirs = RandomGang(dice);
    for (const std::vector<Fighter>* gang : {&ours, &theirs}) {
        std::string names = "A side of the brawl:";
        for (const Fighter& fighter : *gang) names += " " + fighter.name;
        engine::LogInfo(names);
    }
    Skirmish brawl(ours, theirs, dice.Between(1, 1'000'000));
    Post<SkillWatcher>().battles = &mSkillsCast;
    brawl.FightToTheEnd(LongestBrawl);
}

std::vector<uint32_t> RandomTeams::SkillsNeverCast() const {
    CDataManager::Instance()->LoadSkillConfig(false);
    // Slots 6 to 9 hold the habits of elites, which only their own line-ups give.
    const auto isHabit = [](uint32_t id) { return id % 100 >= 6 && id % 100 <= 9; };
    std::vector<uint32_t> skillIDs;
    for (const auto& skill : CDataManager::Instance()->ListSkillComponentData()) {
        const uint32_t id = skill->SkillID;
        // The last two digits are the slot: an id ending in 07 is left out, one ending in 10 is
        // reported unless it was cast.
        if (!isHabit(id) && !mSkillsCast.contains(id)) skillIDs.push_back(id);
    }
    return skillIDs;
}
