/*
 * Plays a recording against a running clock. Each playing step pops the keyframes that are due,
 * offers them to ReplayStage for the field, and handles what that leaves over itself: camera,
 * countdown, overlay and statistics. mClock decides what is due, while mPieceTime just feeds the
 * countdown and is set back by commands. The overlay is missing until a MatchStart command fetches
 * it, and drawing on it is skipped before that. Once the recording is over, the steps go on in
 * EndPhase, which counts down to the statistics popup. The popups lead home or start the replay
 * again.
 */
#include "match/modes/replay/CReplayViewerMode.h"

#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/widgets/Image.h"
#include "features/replays/ZArenaReplayManager.h"
#include "match/BattleCameras.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "match/ModeTable.h"
#include "match/hud/CPausePopup.h"
#include "match/hud/CPlayPanel.h"
#include "match/hud/CStatisticalDamagePopup.h"
#include "match/modes/common/BattleLoader.h"
#include "model/constants/ZGeneralInfo.h"
#include "platform/CClipshareManager.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/assault/CAssaultV2Panel.h"
#include "ui/screens/castle/CCastlePanel.h"
#include "ui/screens/robbery/CRobberyPanel.h"

using VORN::EMatchState;
using enum EReplayCommandHeader;

namespace {

// Counted in calls of EndPhase, one for each playing step after the recording is over, and not in
// seconds.
constexpr int StepsToStatistics = 60;
constexpr float PauseSpeed = 0.5f;

CDataManager& Data() { return *CDataManager::Instance(); }

// Where a battle of this kind is begun, when it is not on a tab of its own.
const char* HomeOf(EReplayGameType type) {
    switch (type) {
        case EReplayGameType::Campaign: return "CampaignMapPanel";
        case EReplayGameType::Crusade: return "CrusadePanel";
        case EReplayGameType::GuildWar: return "GuildWarPanel";
        case EReplayGameType::ArenaV1:
            if (CUserCache::GetGameMode() == VORN::EGameMode::ArenaV1_GuildPK) return "GuildPanel";
            return "MainMenuPanel";
        default: return "MainMenuPanel";
    }
}

// `select` chooses what the panel shows first, once it is there.
template <class Panel>
void ShowTab(const char* name, void (*select)(Panel&)) {
    CUxManager* screens = CUxManager::Instance();
    // The lambda copies what it needs, because it can run after ShowTab has returned. Of the name
    // it copies just the pointer, so callers must pass text that stays alive, such as a literal.
    const auto choose = [=] {
        if (auto* panel = screens->GetPanel<Panel>(name)) select(*panel);
    };
    screens->ShowPanelOfScene(name, {screens, choose});
}

void GoHome(EReplayGameType type) {
    // The game kind alone does not settle the way home for ArenaV1: the game mode still tells a
    // tournament, a defense and a guild fight apart. The first two open a tab here, and the guild
    // fight falls through to HomeOf, which gives GuildPanel.
    const VORN::EGameMode mode = CUserCache::GetGameMode();
    if (type == EReplayGameType::ArenaV1 && mode == VORN::EGameMode::ArenaV1_Tournament)
        return CArenaV1Panel::Open(CArenaV1Panel::EPanel::Tournament);
    if (type == EReplayGameType::ArenaV1 && mode == VORN::EGameMode::ArenaV1_Defense)
        return CArenaV1Panel::Open(CArenaV1Panel::EPanel::Single);
    if (type == EReplayGameType::AssaultV2)
        return ShowTab<CAssaultV2Panel>(
            "AssaultV2Panel", [](CAssaultV2Panel& home) { home.SetTab(CAssaultV2Panel::ETab::History); });
    if (type == EReplayGameType::Robbery)
        return ShowTab<CRobberyPanel>(
            "RobberyPanel", [](CRobberyPanel& home) { home._SetTab(CRobberyPanel::ETab::History); });
    if (type == EReplayGameType::Castle)
        return ShowTab<CCastlePanel>("CastlePanel",
                                     [](CCastlePanel& home) { home.SetTab(CCastlePanel::ETab::History); });
    CUxManager* screens = CUxManager::Instance();
    const char* home = HomeOf(type);
    // A game without that panel still has its lobby.
    screens->ShowPanelOfScene(screens->GetSceneOfPanel(home) ? home : "MainMenuPanel");
}

}  // namespace

void RegisterReplayViewerMode() {
    RegisterMatchMode(
        {.order = VORN::EModeRow::ReplayViewer,
         .isPrepared = [] { return Data().ReplayViewerInfo != nullptr; },
         .name = [] { return std::string("ReplayViewer"); },
         .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CReplayViewerMode>(); },
         // There is nobody to command, and nothing to win.
         .hud = HudParts{.pooler = true, .time = true, .speed = true},
         .canPause = true});
}

// The recording is used without a null test from here on. The isPrepared condition of the mode's
// row is what stands for its presence.
CReplayViewerMode::CReplayViewerMode() : mReplay(Data().ReplayViewerInfo) {}

void CReplayViewerMode::StartMatch() {
    State = EMatchState::Playing;
    if (mReplay->NodeInfo) BattleLoader::PlaceInLand(*mReplay->NodeInfo);
    CClipshareManager::Instance()->StartRecording();
}

void CReplayViewerMode::FixedUpdate(float dt) {
    // Both clocks advance before the state is looked at, so they also run during a pause, when no
    // command is applied. Commands that fell due meanwhile are all applied in the first playing
    // step afterwards.
    mClock += dt;
    mPieceTime += dt;
    if (State == EMatchState::Pause) return _UpdatePause();
    if (State == EMatchState::Playing) _UpdatePlaying(dt);
}

void CReplayViewerMode::_UpdatePlaying(float dt) {
    // The limit has to be there before the commands are applied, because a MatchStart or ResetTime
    // among them shows it at once. Zero means not loaded yet.
    if (mPieceMaxTime == 0) LoadPieceMaxTime();
    ApplyDueCommands(dt);
    // Tested after the commands, so the last ones still take effect in this step. The state stays
    // Playing, and EndPhase is therefore called again in the following steps.
    if (mReplay->IsOver()) return EndPhase();
    if (mPlayPanel) UpdateHud();
}

void CReplayViewerMode::ApplyDueCommands(float dt) {
    Command command;
    while (mReplay->PopKeyFrame(mClock, command)) {
        _ProcessKeyFrame(command);
        // The skip moves mClock forward, so the loop around it goes on with the later time.
        if (command.Header == SkipStart) FastForward(dt);
    }
}

void CReplayViewerMode::FastForward(float dt) {
    for (bool isSkipping = true; isSkipping && !mReplay->IsOver();) {
        // Time is moved on in the usual step size, so commands keep their order and see a clock
        // close to their own. With a dt of 0.02, a span of 3 seconds takes about 150 rounds within
        // one step of the game. mPieceTime is left alone, so the countdown does not lose the
        // skipped span. A recording without SkipEnd ends the loop through IsOver.
        mClock += dt;
        Command command;
        while (mReplay->PopKeyFrame(mClock, command)) {
            _ProcessKeyFrame(command);
            // The inner loop still drains what is due at this time. The flag just prevents another
            // round.
            if (command.Header == SkipEnd) isSkipping = false;
        }
    }
}

void CReplayViewerMode::_ProcessKeyFrame(const Command& command) {
    // The stage answers true for what it has shown and also for what it has dropped, so a broken
    // field command does not reach Direct.
    if (mStage.Play(command, mClock)) return;
    try {
        Direct(command);
    } catch (const engine::ParseError&) {
        // A command without sense is left out.
    }
}

// What does not happen on the field: clock, camera and overlay.
void CReplayViewerMode::Direct(const Command& command) {
    switch (command.Header) {
        case MatchStart: return _HideLoading();
        // This command leaves for home at once, without a popup. Statistics_V2 keeps its data for
        // the popup that EndPhase opens.
        case Statistics: return _ClickButtonYes();
        case CameraChange:
            return CMatchManager::Cameras()->Move(
                {command.GetAsFloat(0), command.GetAsFloat(1), command.GetAsFloat(2)}, command.GetAsFloat(3));
        case BattlePiece: return ProcessOnBattlePiece(command.GetAsByte(0));
        case UpdateTimeEnable:
            mPieceTime = 0;
            mIsUpdateTime = true;
            return;
        case UpdateTimeDisable: mIsUpdateTime = false; return;
        case ResetTime: mPieceTime = 0; return UpdateNodeTime();
        case PlayerInfo: mPlayerInfo = engine::ParseShared(command.GetAsString(0)); return;
        case Statistics_V2:
            mStatisticalInfo = engine::ParseShared(command.GetAsString(0));
            // Set after the parsing, so text that cannot be parsed leaves the countdown as it was.
            mDelayStatisticalPopup = StepsToStatistics;
            return;
        case ShowStartingContent:
            if (mPlayPanel) {
                // The round is optional in the recording, and without it 0 is passed on.
                const int round = command.IsOutOfParams(1) ? 0 : command.GetAsInt(1);
                mPlayPanel->SetStartingMatch(command.GetAsString(0), round);
            }
            return;
        case ShowScore:
            if (mPlayPanel)
                mPlayPanel->SetScore(command.GetAsInt(0), command.GetAsInt(1), command.GetAsString(2) == "1");
            return;
        default: return;
    }
}

void CReplayViewerMode::LoadPieceMaxTime() {
    constexpr int Otherwise = 90'000;
    const ZGeneralInfo& rules = Data().GeneralInfo();
    const auto limit = [&] {
        switch (mReplay->GameType) {
            case EReplayGameType::Campaign:
            case EReplayGameType::Crusade: return rules.Campaign.PieceTimeMs;
            case EReplayGameType::AssaultV2:
            case EReplayGameType::GuildWar: return rules.AssaultV2.PieceTimeMs;
            case EReplayGameType::Multi:
            case EReplayGameType::ArenaV1: return rules.Arena.MatchTimeMs;
            case EReplayGameType::Robbery: return rules.Robbery.MatchTimeMs;
            case EReplayGameType::Castle: return rules.Castle.PieceTimeMs;
            default: return Otherwise;
        }
    };
    // The division is done in whole numbers, so parts of a second are lost: 90'000 gives 90, and
    // 90'500 gives 90 as well. A limit below 1000 would give 0, which counts as not loaded.
    mPieceMaxTime = static_cast<float>(limit() / 1000);
    const bool hasOnePiece = mReplay->GameType == EReplayGameType::Multi ||
                             mReplay->GameType == EReplayGameType::ArenaV1 ||
                             mReplay->GameType == EReplayGameType::Robbery;
    // Battles of one piece get a fixed camera place here. The other kinds are left to the camera
    // commands of the recording.
    if (!hasOnePiece) return;
    CMatchManager::Cameras()->Place(Data().GameplayConfig()->Only1PieceCameraPosition);
    CMatchManager::Cameras()->Adjust("Arena");
}

void CReplayViewerMode::UpdateHud() {
    // The exchange empties the field, so the header is filled once for each PlayerInfo command.
    // One that came before the overlay waits here until the overlay exists.
    if (const engine::SharedJson players = std::exchange(mPlayerInfo, nullptr)) {
        mPlayPanel->SetReplayPlayersInfo(*players);
        ShowTime(mPieceMaxTime);  // their header has a clock of its own
    }
    if (mIsUpdateTime) UpdateNodeTime();
    mStage.Sweep(mClock);
}

// With a limit of 90 and 12.5 seconds in the piece, 77.5 goes to ShowTime.
void CReplayViewerMode::UpdateNodeTime() const { ShowTime(mPieceMaxTime - mPieceTime); }

void CReplayViewerMode::ShowTime(float seconds) const {
    if (mPlayPanel) mPlayPanel->SetTime(CGameUtility::ConvertTime(engine::Truncate(seconds), false));
}

void CReplayViewerMode::EndPhase() {
    mStage.Sweep(mClock, /*all=*/true);
    // What still plays has no command that would end it.
    CPoolerManager::Instance()->StopParticles();
    if (mPlayPanel) mPlayPanel->SetSpeed(1);
    // The counter goes down just while there are statistics to show. From 60, the first 59 calls
    // return here and the 60th opens the popup. Clearing mStatisticalInfo below keeps later steps
    // from opening it again.
    if (!mStatisticalInfo || --mDelayStatisticalPopup > 0) return;
    CClipshareManager::Instance()->StopRecording();
    ShowStatisticalPopup();
    mStatisticalInfo = nullptr;
}

void CReplayViewerMode::_HideLoading() {
    CPlayPanel* overlay = CPlayPanel::Current();
    if (!overlay) return;
    // Set before ShowTime is called below, since that draws on mPlayPanel and would do nothing
    // without it.
    mPlayPanel = overlay;
    overlay->HideLoadingTheme();
    overlay->LoadingBackground().Owner().Hide();
    CMatchManager::ShowPlayPanel();
    overlay->ShowSpeed();
    ShowTime(mPieceMaxTime);
    overlay->SetPause(CMatchManager::Quit);
    CAudioManager::Instance()->StopMusic2D(true);
}

// Files of older forms name the piece, and not the camera's place.
void CReplayViewerMode::ProcessOnBattlePiece(int piece) const {
    const std::vector<engine::Vector3>& places = Data().GameplayConfig()->ListPieceCameraPosition;
    // Pieces count from 1: piece 1 takes places[0], and with three places both 0 and 4 are
    // ignored. The check also covers an empty list.
    if (piece < 1 || piece > std::ssize(places)) return;
    CMatchManager::Cameras()->Move(places[static_cast<size_t>(piece - 1)], mPlayPanel ? 1.0f : 0.0f);
}

void CReplayViewerMode::ShowStatisticalPopup() {
    const auto popup =
        CUxManager::Instance()->ShowPopupOnTop<CStatisticalDamagePopup>("StatisticalDamagePopup");
    if (!popup) return;
    popup->SetData(*mStatisticalInfo);
    popup->SetShareable(CClipshareManager::Instance()->IsRecordingSupported());
    popup->SetActionQuit({this, &CReplayViewerMode::_ClickButtonYes});
}

// The film runs on behind the popup at half its speed, and catches up afterwards.
void CReplayViewerMode::_UpdatePause() {
    // Beginning is used up here, so one pause opens one popup although this runs in every paused
    // step.
    if (MatchPause != VORN::EMatchPause::Beginning) return;
    MatchPause = VORN::EMatchPause::Pause;
    const auto popup = CUxManager::Instance()->ShowPopup<CPausePopup>("PopupPause");
    // Without a popup there would be no button to end the pause, so the battle goes on at once.
    if (!popup) return _ClickButtonResume();
    // The order decides what the buttons do: the first action goes home, the second plays the
    // battle again and the third resumes.
    popup->SetAction({this, &CReplayViewerMode::_ClickButtonYes}, {this, &CReplayViewerMode::_ClickButtonNo},
                     {this, &CReplayViewerMode::_ClickButtonResume});
    popup->SetDecorImg(CUxAssetManager::LoadAtlas_General("Retry"));
    popup->SetPlayText(CLanguageManager::LoadKey("_battle_playAgain"));
    engine::Frame::SetTimeScale(PauseSpeed);
}

void CReplayViewerMode::_ClickButtonResume() {
    CPlayPanel::RestoreSpeed();
    State = EMatchState::Playing;
}

// Plays the battle again from its beginning.
void CReplayViewerMode::_ClickButtonNo() {
    CPlayPanel::RestoreSpeed();
    // The launch can fail, for instance when the file can no longer be played. Then nothing
    // restarts, and the dialog's button leads home.
    if (ZArenaReplayManager::LaunchReplay(mReplay->LocalFilePath)) return CUxManager::Instance()->Restart();
    Dialogs::Refuse("_main_titleReplayExpired", CLanguageManager::LoadKey("_main_contentReplayExpired"),
                    {this, &CReplayViewerMode::_ClickButtonYes});
}

void CReplayViewerMode::_ClickButtonYes() {
    // The pause popup, the statistics popup, the expired dialog and the Statistics command all end
    // here. After the statistics popup the recording has already been stopped by EndPhase, while
    // the other ways may come with it still running.
    CClipshareManager::Instance()->StopRecording();
    CPlayPanel::RestoreSpeed();
    CAudioManager::Instance()->OnActionpharseEnd();
    GoHome(mReplay->GameType);
}
