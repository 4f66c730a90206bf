/*
 * Runs a battle as a state machine: each fixed update takes one step of the current state, and a
 * state set during a step acts from the next one. Loading works through the mode's plan, whose
 * last step must move State on; Pause and Ending have handling here, while the playing step is the
 * mode's own. The way out has an order: Decide, then WaitForLastSnapshot until it is true, then
 * UploadReplay until it is true. These keep their progress in members, so they must be called
 * again each step rather than waited for.
 */
#include "match/modes/common/BattleMode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Text.h"
#include "data/CLanguageManager.h"
#include "engine/Frame.h"
#include "engine/Numbers.h"
#include "engine/Random.h"
#include "match/CVORN.h"
#include "match/MatchRecords.h"
#include "match/hud/CPausePopup.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/common/BattleEnding.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayManager.h"
#include "model/nodes/ZNodeInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/dialogs/Dialogs.h"

using VORN::EMatchState;

namespace {

// Without an overlay the answer is false, so a scene that has none does not hold up loading.
bool IsOverlayBeingEntered() {
    const CPlayPanel* overlay = CPlayPanel::Current();
    return overlay && !overlay->IsOpen();
}

}  // namespace

void BattleMode::StartMatch() {
    State = EMatchState::Loading;
    mPlan = LoadingPlan();
}

void BattleMode::FixedUpdate(float dt) {
    switch (State) {
        case EMatchState::Loading: return _UpdateLoading();
        case EMatchState::Intro: return _UpdateIntro(dt);
        case EMatchState::Moving: return _UpdateMoving(dt);
        case EMatchState::Playing: return _UpdatePlaying(dt);
        case EMatchState::Pause: return _UpdatePause();
        case EMatchState::Ending: CalmField(dt); return _UpdateEnding(dt);
        case EMatchState::Event: return;
    }
}

// The closure owns the work and answers true after one call, which moves the plan on at once.
std::function<bool()> BattleMode::Once(std::function<void()> work) {
    return [work = std::move(work)] {
        work();
        return true;
    };
}

// Past the end it still answers Ending: in a plan of four steps, mPlanStep 4 has no entry to name.
VORN::EMatchLoading BattleMode::LoadingState() const {
    return mPlanStep < mPlan.size() ? mPlan[mPlanStep].name : VORN::EMatchLoading::Ending;
}

ZNodeInfo BattleMode::NodeOf(const MatchRecord& record) {
    return record.NodeInfo ? *record.NodeInfo : ZNodeInfo();
}

// Any side but TeamA gets profile B. The data manager keeps the profile, so the pointer lasts only
// as long as it is held there.
const ZUserProfile* BattleMode::PlayerOf(VORN::ETeam side) {
    const CDataManager* data = CDataManager::Instance();
    return (side == VORN::ETeam::TeamA ? data->FakeProfileA : data->FakeProfileB).get();
}

void BattleMode::_UpdateLoading() {
    if (mLoader.HasFailed() || mPlanStep == mPlan.size()) return;
    if (LoadingState() == VORN::EMatchLoading::Ending && IsOverlayBeingEntered()) return;
    // At most one entry is finished in a step. A loader that answers false is called again in the
    // next one.
    if (mPlan[mPlanStep].load()) ++mPlanStep;
    // Asked right after the load, so the dialog opens in the step that failed; the check at the
    // top then keeps it from opening again.
    if (mLoader.HasFailed()) {
        Dialogs::Tell(CLanguageManager::LoadKey("_battle_cannotLoad"), {this, &BattleMode::_ClickButtonQuit});
    }
}

// It stands still from now on, so nothing there would end by itself, however long the server thinks. What the
// enemies have left behind may still be collected.
void BattleMode::CalmField(float dt) {
    using BattleEnding::ResultDelay;
    // True in just one step, the one that crosses the delay. Were it 2 seconds with a dt of 0.5,
    // the fourth step would reach 2 and stop the particles; from the fifth on, the first
    // comparison fails and nothing more is added.
    if (mSecondsOver < ResultDelay && (mSecondsOver += dt) >= ResultDelay)
        CPoolerManager::Instance()->StopParticles();
}

void BattleMode::_UpdatePause() {
    if (MatchPause != VORN::EMatchPause::Beginning) return;
    if (!ShowPauseDialog()) return _ClickResume();
    // Time stops only after the dialog is up. Without a dialog there would be no button to set it
    // going again.
    engine::Frame::SetTimeScale(0);
    MatchPause = VORN::EMatchPause::Pause;
}

bool BattleMode::ShowPauseDialog() {
    CUxManager* screens = CUxManager::Existing();
    const auto popup = screens ? screens->ShowPopup<CPausePopup>("PopupPause") : nullptr;
    if (!popup) return false;
    const engine::Callback<> resume(this, &BattleMode::_ClickResume);
    popup->SetAction({this, &BattleMode::_ClickButtonQuit}, resume, resume);
    return true;
}

// Always returns to Playing, whichever state came before the pause. MatchPause stays as it is, and
// _UpdatePause opens a dialog only when it finds Beginning there.
void BattleMode::_ClickResume() {
    CPlayPanel::RestoreSpeed();
    State = EMatchState::Playing;
}

void BattleMode::LeaveTo(std::string_view panel, bool keepPanels, engine::Callback<> shown) {
    CPlayPanel::RestoreSpeed();
    CAudioManager::Instance()->OnActionpharseEnd();
    CUxManager* screens = CUxManager::Existing();
    // Speed and sound are already restored by now, so that happens even when there are no screens
    // to switch.
    if (!screens) return;
    // A game without that panel still has its lobby.
    if (!screens->GetSceneOfPanel(panel)) return screens->SwitchScene("MainMenuScene");
    screens->ShowPanelOfScene(screens->PopFlow(panel), std::move(shown), keepPanels);
}

void BattleMode::FrozenStep() { CVORN::Instance()->FixedUpdate(0); }

CPlayPanel* BattleMode::PlayPanel() const { return mPlayPanel.Get(); }

CPlayPanel* BattleMode::TakePlayPanel() {
    mPlayPanel = CPlayPanel::Current();
    return mPlayPanel.Get();
}

void BattleMode::SetSpeed(int rate) {
    if (mPlayPanel) mPlayPanel->SetSpeed(rate);
}

void BattleMode::UpdateUITime(int limit, float passed) {
    // Whole seconds, rounded down: a limit of 90000 with 1500.5 passed leaves 88499 and shows 88.
    // The last second therefore reads 0.
    const int secondsLeft = engine::Truncate(static_cast<float>(limit) - passed) / 1000;
    if (mPlayPanel) mPlayPanel->SetTime(CGameUtility::ConvertTime(secondsLeft, false));
}

void BattleMode::PrepareField(const engine::SceneObject* field, std::span<CCharacter* const> enemies) {
    mZone.UpdateBehaviourBoundary(field);
    if (const auto fates = CDataManager::Instance()->FateInfoConfig()) mFates.UpdateFateBuff(*fates, enemies);
}

void BattleMode::Decide(bool won) {
    mResult = won ? "win" : "lose";
    const auto& pieces = won ? CDataManager::BGM_MISSION_VICTORY : CDataManager::BGM_MISSION_LOSE;
    // The size itself is no valid index, so this relies on Random leaving out its upper bound.
    const char* music = pieces[engine::Random(0, static_cast<int>(std::size(pieces)))];
    CAudioManager::Instance()->StopMusic2D(true);
    CAudioManager::Instance()->PlayMusic2D(CDataManager::BGM_COMMON_BASE_PATH, music, "", "");
    SetSpeed(1);
}

void BattleMode::OnEndMatch(std::span<CCharacter* const> enemies) {
    for (CCharacter* character : CEntityManager::Instance()->OwnerCharacters) character->OnEndMatch();
    for (CCharacter* character : enemies) character->OnEndMatch();
}

bool BattleMode::WaitForLastSnapshot(float dt) {
    // The first call adds its own dt because the Update below takes it off again at once. A full
    // snapshot interval is then still to come.
    if (!mTimerFixReplay) mTimerFixReplay.emplace().SetCountDown(CReplayManager::INFO_SNAPSHOT_INTERVAL + dt);
    mTimerFixReplay->Update(dt);
    return mTimerFixReplay->IsDone();
}

bool BattleMode::UploadReplay(const std::string& name, bool recordsOutcome) {
    CReplayManager* recorder = CReplayManager::Instance();
    switch (mUploadStep) {
        case UploadStep::Statistics:
            SetSpeed(1);
            BattleRecording::RecordStatistics();
            mUploadStep = UploadStep::Stop;
            return false;
        case UploadStep::Stop:
            // The outcome has to reach the recorder before Stop ends the recording.
            if (recordsOutcome) recorder->OnEndMatch(IsWon());
            // Set before Stop: should the callback run inside that call, it sets Done, and a later
            // assignment of Wait would overwrite it and leave the mode waiting forever.
            mUploadStep = UploadStep::Wait;
            // A match without an ID has no name for its replay, and ends without an upload.
            recorder->Stop(!name.empty(), name, {this, &BattleMode::_OnUploadReplayComplete});
            return false;
        case UploadStep::Wait: return false;
        case UploadStep::Done: break;
    }
    return true;
}

void BattleMode::_OnUploadReplayComplete(const std::string& key) {
    // An empty key ends the wait as well, so a failed upload does not hold up the ending.
    mReplayID = key;
    mUploadStep = UploadStep::Done;
}

void BattleMode::KeepReplay() {
    SetSpeed(1);
    // Not empty, and thus distinct from the key of a failed upload. Stop gets no callback here
    // that could replace it.
    mReplayID = "missing";
    CReplayManager::Instance()->Stop(false, "");
}
