/*
 * Fights battles without a player at the screen and sums each up in an Outcome. The teams are
 * first written as the account records that the game loads, then the mode is chosen from the node
 * and the neighbours, and the match advances in equal steps until it is decided. FightAll deals
 * the battles out to child processes, which put their results into one shared block at the
 * battle's own index. Within a process the fights follow one another, so the game's state is
 * dropped after each.
 */
#include "Battle.h"

#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/OwnFolders.h"
#include "match/CMatchManager.h"
#include "match/modes/boss/CBossMode.h"
#include "model/assault/ZAssaultV2Info.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/items/ZItemInfo.h"
#include "referee/Unattended.h"
#include "tables/CDataManager.h"
#include "ui/screens/common/Parties.h"

#include <boost/json.hpp>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace Unattended;

// Ends a fight that nobody wins. It then counts as not fought.
constexpr int MostSteps = 20000;

// Set by the log sink and cleared at the start of each fight. Every process has its own after the
// fork.
bool hasLoggedError = false;

void KeepErrors(engine::LogLevel level, std::string_view text) {
    if (level != engine::LogLevel::Error) return;
    hasLoggedError = true;
    // The length is passed along because a string_view need not end with a zero.
    std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
}

// Adds up what the items of the member's present grade give, stat by stat: two items with 10 and
// 15 points of one stat make 25.
engine::JsonObject BonusOfItems(const Member& member) {
    CDataManager& tables = *CDataManager::Instance();
    StatBonus sum;
    for (const std::string& item : tables.GetCharacterInfo(member.id)->GetGradeItemIDs(member.grade)) {
        for (const auto& [stat, points] : *tables.GetItemInfo(item)->Attributes()) sum[stat] += points;
    }
    engine::JsonObject bonus;
    for (const auto& [stat, points] : sum) bonus[stat] = points;
    return bonus;
}

engine::JsonObject RecordOf(const Member& member) {
    // A skill that the grade has not opened yet is written as level 0. At grade 2 and skill level
    // 9 the list is 9, 9, 9, 0, 1, and with all skills known it is 9, 9, 9, 9, 1.
    const auto levelFrom = [&](int grade) {
        return member.knowsAllSkills || member.grade >= grade ? member.skillLevel : 0;
    };
    return {{"_ID", member.id},
            {"Level", member.level},
            {"Star", member.star},
            {"Grade", member.grade},
            {"Quality", 1},
            {"Skills", {levelFrom(1), levelFrom(1), levelFrom(2), levelFrom(3), 1}},
            {"BonusAttribute", member.wearsItems ? BonusOfItems(member) : engine::JsonObject()}};
}

// In the order in which the game's screens put them.
Parties::Members PartyOf(const Team& team) {
    Parties::Members party;
    for (const Member& member : team) Parties::Join(party, member.id);
    return party;
}

// Rows tell what the next level takes.
template <class Row>
int HighestFor(int accountLevel, std::shared_ptr<Row> (ZAssaultV2Info::*rowOf)(int) const) {
    const auto tables = CDataManager::Instance()->AssaultV2Info();
    // Since a row asks for what the level after it needs, the first row that is missing, empty or
    // too demanding is the level reached. With demands of 5, 10 and 15, an account of level 12
    // passes two rows and gets 3.
    for (int level = 1;; ++level) {
        const auto row = (*tables.*rowOf)(level);
        if (!row || row->RequiredAccLv == 0 || row->RequiredAccLv > accountLevel) return level;
    }
}

// Three heroes for each base, and the pets for the innermost.
engine::JsonObject BasesOf(const Team& team) {
    constexpr size_t HeroesInBase = 3;
    // The first member's level stands for the account's, so the team must not be empty.
    const int level = team.front().level;
    std::vector<Parties::Members> bases(static_cast<size_t>(HighestFor(level, &ZAssaultV2Info::GetBase)));
    size_t heroes = 0;
    for (const Member& member : team) {
        // Heroes 0 to 2 go to base 0, 3 to 5 to base 1, and so on. Pets do not move the count.
        const size_t base = member.id.starts_with('p') ? 0 : heroes++ / HeroesInBase;
        // Whoever finds no base at this level stays out.
        if (base < bases.size()) Parties::Join(bases[base], member.id);
    }
    engine::JsonArray defends;
    for (const Parties::Members& base : bases) defends.push_back(engine::JsonArray(base.begin(), base.end()));
    return {{"BaseLevel", bases.size()},
            {"TowerLevel", HighestFor(level, &ZAssaultV2Info::GetTower)},
            {"Defends", defends}};
}

// Dealt like cards: the heroes from the first team on, the pets from the last one back.
engine::JsonObject GarrisonOf(const Team& team) {
    std::vector<Parties::Members> teams(3);
    size_t heroes = 0, pets = 0;
    for (const Member& member : team) {
        const bool isPet = member.id.starts_with('p');
        // Heroes go to teams 0, 1, 2, 0 and pets to 2, 1, 0, 2. The remainder is at most 2, so the
        // subtraction cannot fall below zero.
        const size_t place = isPet ? teams.size() - 1 - pets++ % teams.size() : heroes++ % teams.size();
        Parties::Join(teams[place], member.id);
    }
    engine::JsonArray defends;
    for (const Parties::Members& members : teams)
        defends.push_back(engine::JsonArray(members.begin(), members.end()));
    return {{"Defends", defends}};
}

// Of a player who also defends the arena, his larder, his bases and perhaps a castle with this team.
engine::Json ProfileOf(const Team& team, int nodeID) {
    const engine::JsonObject defence{{"ListDefenseCharacterID", engine::Join(PartyOf(team), "_")}};
    engine::JsonArray heroes, pets;
    for (const Member& member : team)
        (member.id.starts_with('p') ? pets : heroes).push_back(RecordOf(member));
    engine::JsonObject profile{
        {"Level", team.front().level}, {"Tutorial", TutorialOver}, {"ListHero", heroes}, {"ListPet", pets},
        {"Assault", BasesOf(team)},    {"Arena", defence},         {"Rob", defence}};
    if (IsCastle(nodeID)) profile["Castle"] = {{engine::ToText(nodeID), GarrisonOf(team)}};
    return profile;
}

VORN::EGameMode ModeOf(const Battle& battle) {
    using enum VORN::EGameMode;
    // Has to come first: a fight against the boss has no neighbours and would otherwise pass for
    // the campaign. At the end, neighbours at a node with no mode of its own mean the arena.
    if (battle.nodeID == BossNode) return Boss;
    if (battle.neighbours.empty()) return Campaign;
    if (battle.nodeID == AssaultNode) return AssaultV2;
    if (battle.nodeID == OrchardNode) return Robbery;
    return IsCastle(battle.nodeID) ? Castle : ArenaV1_Attack;
}

bool Begin(const Battle& battle) {
    const engine::Json team = ProfileOf(battle.team, battle.nodeID);
    // ProfileOf reads the first member, so an empty team must not reach it.
    const engine::Json neighbours =
        battle.neighbours.empty() ? engine::Json() : ProfileOf(battle.neighbours, battle.nodeID);
    // The defender is passed as the address of a local, which is good only during this call.
    return Unattended::Begin({.mode = ModeOf(battle),
                              .seed = battle.seed,
                              .attacker = team,
                              .defender = &neighbours,
                              .party = PartyOf(battle.team),
                              .nodeID = battle.nodeID});
}

Outcome Fight(const Battle& battle) {
    // Cleared before anything loads, so that errors from loading count against this battle too.
    hasLoggedError = false;
    RegisterGame();
    if (!Begin(battle)) return {};
    const CEntityManager& field = *CEntityManager::Instance();
    // A copy, because heroes are struck off it as they cast.
    std::vector<CCharacter*> yetToCast = field.OwnerHeroes;
    const auto isCasting = [](const CCharacter* hero) {
        return hero->GetSkillType() != VORN::ESkillSlotType::None;
    };

    Outcome outcome;
    for (int step = 0; step < MostSteps && !IsDecided(); ++step) {
        engine::Frame::Advance(StepSeconds);
        const IMatchMode& mode = *CMatchManager::Mode();
        // A hero is struck off when he is first seen casting. The time is written only in the step
        // that empties the list, and without the first condition every later step would overwrite
        // it.
        if (std::erase_if(yetToCast, isCasting) > 0 && yetToCast.empty())
            outcome.lastFirstUltimate = (mode.TotalNodeTime + mode.CurrentPieceTime) / 1000;
    }
    outcome.isFought = IsDecided() && !hasLoggedError;
    outcome.isWon = CMatchManager::Mode<BattleMode>()->IsWon();
    outcome.seconds = CMatchManager::Mode()->TotalNodeTime / 1000;
    // Turns the total into the average of a round: 90 seconds over 3 rounds give 30.
    if (CDataManager::Instance()->CastleMatchInfo)
        outcome.seconds /= static_cast<float>(CMatchManager::Mode()->CurrentPieceIndex);
    if (const CBossMode* boss = CBossMode::Instance()) outcome.score = boss->Score();
    return outcome;
}

// Every nth battle, as a device of its own that keeps nothing.
void Work(const std::vector<Battle>& battles, size_t first, size_t stride, Outcome* outcomes) {
    // Lives until the last battle is done. Work has to return before _exit, which runs no
    // destructors.
    const engine::OwnFolders folders("balance");
    engine::SetLogSink(KeepErrors);
    // Of four processes the second takes 1, 5, 9 and so on. No two ever write to the same outcome,
    // so no lock is needed.
    for (size_t index = first; index < battles.size(); index += stride) {
        outcomes[index] = Fight(battles[index]);
        engine::Frame::Reset();
        engine::DropAllSingletons();
    }
}

}  // namespace

// A process has room for one game, so there are several, and they write into memory that they share.
std::vector<Outcome> FightAll(const std::vector<Battle>& battles, int processes) {
    std::vector<Outcome> outcomes(battles.size());
    const size_t bytes = battles.size() * sizeof(Outcome);
    // Mapped before the fork, so that all children write to the same pages. They start as zeros,
    // so a battle whose process dies reads as not fought. Without battles the length is 0, the
    // mapping fails and the empty list is returned.
    void* memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) return outcomes;
    auto* shared = static_cast<Outcome*>(memory);
    // A child would otherwise inherit text that is still buffered and might print it again.
    std::fflush(nullptr);
    for (int process = 0; process < processes; ++process) {
        // The parent only goes on forking. If a fork fails, that share of the battles stays at
        // zeros.
        if (fork() != 0) continue;
        Work(battles, static_cast<size_t>(process), static_cast<size_t>(processes), shared);
        // Leaves without the exit handlers and static destructors inherited from the parent, and
        // keeps the child from forking in its turn.
        _exit(EXIT_SUCCESS);
    }
    // Fails only when no child is left, and until then the shared results are incomplete.
    while (wait(nullptr) > 0) {
    }
    std::copy_n(shared, outcomes.size(), outcomes.begin());
    munmap(memory, bytes);
    return outcomes;
}
