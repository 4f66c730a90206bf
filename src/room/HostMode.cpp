/*
 * Runs the host's side of a real-time battle, from loading to the verdict. The loading plan seeds
 * the random numbers, starts the recorder, brings in both teams and their inputs, and ends by
 * moving the state to Intro. While the battle plays, each update steps it and then looks for a
 * beaten side or the end of the time; giving up leads to the same ending. The winner is kept for
 * the room to ask for.
 */
#include "room/HostMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "engine/scene/Scene.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/NodeLayouts.h"
#include "match/ZMultiMatchInfo.h"
#include "match/modes/common/Fighters.h"
#include "match/replay/CReplayManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/ZNodeInfo.h"
#include "tables/CDataManager.h"

using VORN::ETeam;
using CharacterList = CEntityManager::CharacterList;

namespace {

const CMultiMatchInfo& Match() { return *CDataManager::Instance()->MultiMatchInfo; }

const CharacterList& Side(ETeam team) {
    const CEntityManager* entities = CEntityManager::Instance();
    return team == ETeam::TeamA ? entities->OwnerCharacters : entities->EnemyCharacters;
}

// Of the whole side, from 0 to 1.
float HealthLeft(ETeam team) {
    float sum = 0;
    for (const CCharacter* character : Side(team)) sum += character->GetHealthPercentage();
    // A side of three at 1, 0.5 and 0 has 0.5 left. The divisor is at least 1, so an empty side
    // gives 0 and not a division by zero.
    return sum / static_cast<float>(std::max<size_t>(Side(team).size(), 1));
}

ETeam Stronger() {
    const float teamA = HealthLeft(ETeam::TeamA), teamB = HealthLeft(ETeam::TeamB);
    // Two sides that fall in the same step both stand at 0, which makes a draw; so does equal
    // health when the time runs out.
    if (teamA == teamB) return ETeam::Neutral;
    return teamA > teamB ? ETeam::TeamA : ETeam::TeamB;
}

}  // namespace

std::vector<BattleMode::LoadingStep> HostMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    // The order matters: the seed is set before the later steps, the teams come before the inputs,
    // which take the characters of their side, and Finish is last because it leaves the Loading
    // state.
    return {{Beginning, Once(BeginRecording)},
            {Config, [this] { return mLoader.LoadConfig(Match().NodeInfo->LogicID); }},
            {Map, [] { return BattleLoader::LoadPaths(Match().NodeInfo->SceneID); }},
            {CharTeamA, [this] { return LoadTeam(ETeam::TeamA); }},
            {CharTeamB, [this] { return LoadTeam(ETeam::TeamB); }},
            {UserInput, Once(LoadInputs)},
            {Skill, [this] { return mLoader.LoadSkill(); }},
            {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
            {Projectile, BattleLoader::LoadProjectile},
            {FSM, [this] { return mLoader.LoadFSM(); }},
            {MPWaiting, Once([this] { Finish(); })}};
}

void HostMode::BeginRecording() {
    CGameUtility::SetRandomSeed(Match().RandomSeed);
    CReplayManager::Instance()->Init();
}

bool HostMode::LoadTeam(ETeam team) {
    const bool isAttacker = team == ETeam::TeamA;
    const ZMultiMatchInfo& match = *Match().OpponentInfo;
    const ZMultiMatchInfo::HeroList& heroes =
        isAttacker ? match.ListCharacterTeamA() : match.ListCharacterTeamB();
    const CArenaNodeConfig& layout = *CDataManager::Instance()->MultiNodeConfig;
    const Places& places = isAttacker ? layout.ListPosTeamAttack : layout.ListPosTeamDefense;
    // Heroes and places are matched by index, and the shorter list sets the number: three heroes
    // on two places load two.
    return mLoader.OneByOne(std::min(heroes.size(), places.size()), [&](size_t place) {
        const CCharacter* hero = Fighters::LoadOwned(*heroes[place], place, places[place], {.team = team});
        // The players' devices have to know the side of everybody before they get their hands.
        CReplayManager::Instance()->ForceUpdateEntityInfo(hero);
    });
}

void HostMode::LoadInputs() {
    for (const ETeam team : {ETeam::TeamA, ETeam::TeamB}) {
        CInputController* hand = BattleLoader::LoadUserInput(true);
        if (!hand) continue;
        hand->Input->SetTeam(team);
        hand->LoadCharacterUI(Side(team));
        CReplayManager::Instance()->ForceUpdateEntityInfo(hand->Input.Get());
    }
}

void HostMode::Finish() {
    const auto config = CDataManager::Instance()->GameplayConfig();
    CMatchManager::Cameras()->Place(config->Only1PieceCameraPosition);
    PrepareField(engine::Scene::Find("arena_2"), Side(ETeam::TeamB));
    CReplayManager::Instance()->OnMatchStart();
    // This ends the loading for HostedBattle::IsLoaded, so whatever the battle needs has to be in
    // place above.
    State = VORN::EMatchState::Intro;
}

void HostMode::_UpdatePlaying(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    mSeconds += dt;
    // Checked after the step, so that a death in it counts at once. An empty side counts as lost
    // too, for all_of is true of no characters.
    const bool hasLostA = std::ranges::all_of(Side(ETeam::TeamA), &CCharacter::IsDead);
    const bool hasLostB = std::ranges::all_of(Side(ETeam::TeamB), &CCharacter::IsDead);
    if (hasLostA || hasLostB || mSeconds >= LimitSeconds) End(Stronger());
}

void HostMode::GiveUp(ETeam team) {
    // The first verdict stands: a side that leaves once the battle is decided doesn't change the
    // winner.
    if (!mWinner) End(team == ETeam::TeamA ? ETeam::TeamB : ETeam::TeamA);
}

void HostMode::End(ETeam winner) {
    mWinner = winner;
    OnEndMatch(Side(ETeam::TeamB));
    // Nothing that comes later is played.
    CReplayManager* recorder = CReplayManager::Instance();
    for (const CCharacter* character : CEntityManager::Instance()->Characters)
        recorder->ForceUpdateEntityInfo(character);
    // A draw is recorded as false, the same as a win of TeamB.
    recorder->OnEndMatch(winner == ETeam::TeamA);
    State = VORN::EMatchState::Ending;
}

void RegisterHostMode() {
    RegisterMatchMode({.order = VORN::EModeRow::MultiHost,
                       .isPrepared =
                           [] {
                               // HostedBattle sets IsServer; without it, or without a match, this
                               // mode doesn't claim the battle.
                               const auto match = CDataManager::Instance()->MultiMatchInfo;
                               return match && match->OpponentInfo && match->OpponentInfo->IsServer;
                           },
                       .name = [] { return std::string("Multi"); },
                       .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<HostMode>(); }});
}
