/*
 * Loads and runs a duel in which two stored teams fight by themselves. The loading plan builds
 * both teams from the record and ends in StartBattle; from then on _UpdatePlaying goes through the
 * opening, the fight, the closing of the replay, its upload and a last wait. The derived class
 * supplies the teams, the layout and the verdict, and Judge is asked at intervals rather than at
 * each step. mTimerPlaying is shared by the opening, the checks and the last wait, so whoever
 * changes the state must leave it set for what follows.
 */
#include "match/modes/common/TeamDuelMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "engine/scene/Scene.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/Fighters.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayManager.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

using VORN::EMatchPlaying;
using VORN::ETeam;

namespace {

constexpr int ParticleBatch = 30, LineRendererBatch = 15;
constexpr float SecondsToBanner = 0.5f, SecondsOfBanner = 2.5f;
constexpr float SecondsToFirstCheck = 0.5f;
constexpr float SecondsToCheer = 2, SecondsToMourn = 1;

CDataManager& Data() { return *CDataManager::Instance(); }

}  // namespace

TeamDuelMode::TeamDuelMode(Terms terms) : mTerms(std::move(terms)) {}

std::vector<BattleMode::LoadingStep> TeamDuelMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    const ZNodeInfo node = NodeOf(*mTerms.record);
    // The steps run after this function has returned, so they hold copies of the node's values.
    // The hero lists are read through this pointer when their step runs, which is why the teams
    // must stand earlier in the plan than the extra skills.
    const CEntityManager* entities = CEntityManager::Instance();
    return {
        {Beginning, Once([this] { SetUp(); })},
        {Replay, Once([this] { LoadReplayManager(); })},
        {Config, [this, layout = node.LogicID] { return mLoader.LoadConfig(layout); }},
        {Map, [scene = node.SceneID] { return BattleLoader::LoadPaths(scene); }},
        {CharTeamA, [this] { return LoadTeam(ETeam::TeamA); }},
        {CharTeamB, [this] { return LoadTeam(ETeam::TeamB); }},
        {Skill, [this] { return mLoader.LoadSkill(); }},
        {ExtraSkill,
         [=, this] { return mLoader.LoadExtraSkill(entities->OwnerHeroes, PlayerOf(ETeam::TeamA)); }},
        {ExtraSkill,
         [=, this] { return mLoader.LoadExtraSkill(entities->EnemyHeroes, PlayerOf(ETeam::TeamB)); }},
        {NativeSkill, [this] { return mLoader.LoadNativeSkill(); }},
        {Ux,
         [this, music = node.BGMusic] {
             return mLoader.LoadAppearance(music, ParticleBatch, LineRendererBatch);
         }},
        {UserInput, Once([this] {
             mInputController = BattleLoader::LoadUserInput();
             // The teams cast by themselves, so the player's control is switched off as soon as it
             // exists.
             if (mInputController) mInputController->SetEnableControl(false);
         })},
        {Ending, Once([this] { StartBattle(); })},
    };
}

bool TeamDuelMode::StepsControllers() const {
    // These are the three states whose step calls FixedUpdate of CVORN. A new state that moves the
    // simulation belongs here too.
    return State == VORN::EMatchState::Playing &&
           (PlayingState == EMatchPlaying::Playing || PlayingState == EMatchPlaying::StopRecording ||
            PlayingState == EMatchPlaying::WaitToEnding);
}

void TeamDuelMode::SetUp() {
    CMatchManager::Cameras()->Place({});
    mPiece = engine::Scene::Find("arena_2");
    // The seed comes from the record, so the same record starts its random numbers from the same
    // point, and it is set before any character is loaded.
    CGameUtility::SetRandomSeed(mTerms.record->RandomSeed);
}

void TeamDuelMode::LoadReplayManager() const {
    const auto teamOf = [this](ETeam team) {
        const ZUserProfile* player = PlayerOf(team);
        // A side without a player is recorded as an empty team, and a record without a node as
        // node 0.
        return player ? TeamOf(*player) : std::vector<std::string>();
    };
    const int nodeID = mTerms.record->NodeInfo ? mTerms.record->NodeInfo->_ID : 0;
    BattleRecording::LoadReplayManager(mTerms.replayType, nodeID, teamOf(ETeam::TeamA), teamOf(ETeam::TeamB));
    BattleRecording::RecordPlayers();
}

// Whom the player does not own leaves his place empty, and there is room for as many as the layout has
// places.
bool TeamDuelMode::LoadTeam(ETeam team) {
    const ZUserProfile* player = PlayerOf(team);
    // True means that the step is finished, so a missing player does not hold up the loading.
    if (!player) return true;
    const Places& places = team == ETeam::TeamA ? Layout().ListPosTeamAttack : Layout().ListPosTeamDefense;
    const std::vector<std::string> ids = TeamOf(*player);
    // With five IDs and three places, the first three are loaded. The index counts from 0 but
    // LoadOwned gets the place counted from 1, so index 0 becomes place 1. An ID that is not owned
    // is passed over, and those after it keep their places.
    return mLoader.OneByOne(std::min(ids.size(), places.size()), [&](size_t place) {
        const auto owned = player->GetCharacter(ids[place]);
        if (owned)
            Fighters::LoadOwned(*owned, place + 1, places[place], {.team = team, .castsByItself = true});
    });
}

void TeamDuelMode::StartBattle() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        overlay->HideLoadingTheme();
        overlay->SetAuto(true);
        overlay->SetSpeed(mTerms.speed);
    }
    CMatchManager::Cameras()->Adjust("Arena");
    CMatchManager::ShowPlayPanel();
    CReplayManager::Instance()->OnMatchStart();
    PlayingState = EMatchPlaying::Beginning;
    // Comes last, once the panel, the camera and the replay have been prepared.
    State = VORN::EMatchState::Playing;
}

void TeamDuelMode::_UpdatePlaying(float dt) {
    switch (PlayingState) {
        case EMatchPlaying::Beginning: return BeginFight();
        case EMatchPlaying::Entering: return UpdateStart(dt);
        case EMatchPlaying::Playing: return Fight(dt);
        case EMatchPlaying::StopRecording: return CloseReplay(dt);
        case EMatchPlaying::WaitingToUploadReplay: return WaitForUpload();
        case EMatchPlaying::WaitToEnding:
            CVORN::Instance()->FixedUpdate(dt);
            mTimerPlaying.Update(dt);
            if (mTimerPlaying.IsDone()) State = VORN::EMatchState::Ending;
            return;
        default: return;
    }
}

void TeamDuelMode::BeginFight() {
    CMatchManager::Cameras()->Place(Data().GameplayConfig()->Only1PieceCameraPosition);
    PrepareField(mPiece.Get(), CEntityManager::Instance()->EnemyCharacters);
    // The players' names bring a clock of their own.
    if (PlayPanel()) PlayPanel()->SetPlayersInfo();
    UpdateUITime(mTerms.matchTimeMs, 0);
    mTimerPlaying.SetCountDown(SecondsToBanner);
    PlayingState = EMatchPlaying::Entering;
}

// Both teams stand still until the banner has gone.
void TeamDuelMode::UpdateStart(float dt) {
    mTimerPlaying.Update(dt);
    if (!mTimerPlaying.IsDone()) return;
    // The function waits on the timer twice, and the exchange tells the two ends apart: the first,
    // after 0.5 seconds, finds false and shows the banner; the second, 2.5 seconds later, finds
    // true and starts the fight. The first check follows another 0.5 seconds after that.
    if (!std::exchange(mIsAnnounced, true)) {
        constexpr char Text[] = "_main_txtAPStart";
        CReplayManager::Instance()->OnShowStartingContent(Text);
        if (PlayPanel()) PlayPanel()->SetStartingMatch(Text);
        mTimerPlaying.SetCountDown(SecondsOfBanner);
        return;
    }
    mTimerPlaying.SetCountDown(SecondsToFirstCheck);
    CReplayManager::Instance()->OnUpdateTimeEnable();
    PlayingState = EMatchPlaying::Playing;
}

void TeamDuelMode::Fight(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    mTimerPlaying.Update(dt);
    if (!mTimerPlaying.IsDone()) return;
    // Taken at the checks alone, and before UpdateEndGame, so that IsTimeUp compares the time of
    // this very check.
    TotalNodeTime = CVORN::Instance()->GetSimulateTime();
    UpdateUITime(mTerms.matchTimeMs, TotalNodeTime);
    UpdateEndGame();
}

void TeamDuelMode::UpdateEndGame() {
    const std::optional<bool> isWon = Judge();
    // No verdict yet: the state stays, and the next check is due after the interval from the
    // terms.
    if (!isWon) return mTimerPlaying.SetCountDown(mTerms.secondsBetweenChecks);
    Decide(*isWon);
    // The timer is set here but does not run while the replay is closed and uploaded. It is next
    // updated in WaitToEnding, so the 2 seconds after a victory or the 1 after a defeat are
    // counted in full there, however long the upload takes.
    mTimerPlaying.SetCountDown(*isWon ? SecondsToCheer : SecondsToMourn);
    PlayingState = EMatchPlaying::StopRecording;
}

// Simulation time is in milliseconds here, and the limit itself counts as over: with 60000, a time
// of 60000 is up.
bool TeamDuelMode::IsTimeUp() const { return TotalNodeTime >= static_cast<float>(mTerms.matchTimeMs); }

bool TeamDuelMode::AreAllDown(std::span<CCharacter* const> side) {
    // A side with nobody in it counts as down.
    return std::ranges::none_of(side, &CCharacter::IsAlive);
}

void TeamDuelMode::CloseReplay(float dt) {
    CVORN::Instance()->FixedUpdate(dt);
    SetSpeed(1);
    // Until the last snapshot is taken the state stays, and the simulation moves on at speed 1.
    if (!WaitForLastSnapshot(dt)) return;
    CReplayManager::Instance()->OnUpdateTimeDisable();
    // A step of no length, run after the replay's time has been switched off and before the upload
    // begins.
    CVORN::Instance()->FixedUpdate(0);
    PlayingState = EMatchPlaying::WaitingToUploadReplay;
}

void TeamDuelMode::WaitForUpload() {
    // Asked again at each step until it answers true; the simulation is not stepped meanwhile.
    if (UploadReplay(mTerms.replayName, false)) PlayingState = EMatchPlaying::WaitToEnding;
}

void TeamDuelMode::KeepOwnedCharacters() {
    const auto dismiss = [](std::vector<CCharacter*>& side, const ZUserProfile* player) {
        // Ownership is looked up by name, and a side without a player loses everybody. This takes
        // pointers out of the list and does not delete the characters.
        std::erase_if(
            side, [player](const CCharacter* one) { return !player || !player->GetCharacter(one->Name()); });
    };
    CEntityManager* entities = CEntityManager::Instance();
    dismiss(entities->OwnerCharacters, PlayerOf(ETeam::TeamA));
    dismiss(entities->EnemyCharacters, PlayerOf(ETeam::TeamB));
}
