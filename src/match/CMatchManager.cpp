/*
 * Runs one battle scene from its creation to its end. Created finds the prepared mode, starts it
 * and builds the cameras; after a start delay, FixedStep moves the mode, then the controllers, the
 * camera shake and the replay recorder. A hosted real-time battle is moved by
 * MultiplayerUpdateTurn instead. The static functions reach the running battle through the one
 * shared instance and fall back to null, false or nothing when there is none.
 */
#include "match/CMatchManager.h"

#include "battle/rules/ResetBattle.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CVORN.h"
#include "match/IMatchMode.h"
#include "match/MatchRecords.h"
#include "match/ModeTable.h"
#include "match/ZMultiMatchInfo.h"
#include "match/hud/CPlayPanel.h"
#include "match/replay/CReplayManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"

using VORN::EMatchState;
using VORN::EModeRow;

namespace {

constexpr const char* ObjectName = "GameManager";

engine::Ref<CMatchManager> instance;

IMatchMode* NeedMultiMode() {
    IMatchMode* mode = CMatchManager::GetMultiMode();
    if (!mode) engine::LogError("Should Call this function in Multi Mode only");
    return mode;
}

void LoadPostEffectPrefab() {
    const auto level = ZAutoQualitySetting::GetInstance()->QualityParticleSystemLevel;
    if (level == ZAutoQualitySetting::EParticleSystem::High) BuildPlayScenePart("DistortionMobile");
}

}  // namespace

// Defined here, where BattleCameras and ModeRow are complete types: the header only declares them,
// and the unique_ptr members must be able to destroy them.
CMatchManager::CMatchManager() = default;
CMatchManager::~CMatchManager() = default;

CMatchManager* CMatchManager::Instance() {
    return instance ? instance.Get() : engine::SceneObject::Create(ObjectName)->Add<CMatchManager>();
}

CMatchManager* CMatchManager::Existing() { return instance.Get(); }

// The order matters. The instance is set first, so that the static questions already answer while
// the mode starts, and Init needs the mode name that StartGame finds. Cameras() is still null
// during StartMatch.
void CMatchManager::Created() {
    instance = this;
    Owner()->SetName(ObjectName);
    CVORN::Instance()->IsSingleMode = true;
    StartGame();
    Init();
}

void CMatchManager::StartGame() {
    if (const std::optional<ModeRow> row = FindPreparedMode()) mRow = std::make_unique<ModeRow>(*row);
    mStartDelayTimer.SetCountDown(mRow ? mRow->startDelay : ModeRow::UsualStartDelay);
    // Without a prepared mode the manager still gets its cameras, but Mode() stays null.
    if (!mRow) return;
    mGameMode = mRow->name();
    mMode = mRow->make();
    mMode->StartMatch();
}

void CMatchManager::Init() {
    // With a camera of its own, the mode "Boss01" takes the template "Camera_Boss01".
    const std::string rig = mRow && mRow->hasOwnCamera ? "Camera_" + mGameMode : "Camera";
    mCameras = std::make_unique<BattleCameras>(*Owner(), rig);
    if (!engine::Scene::Find("UI")) BuildPlayScenePart("UI");
    LoadPostEffectPrefab();
}

void CMatchManager::FixedStep(float seconds) {
    mStartDelayTimer.Update(seconds);
    // The host's battle does not move here, or it would be stepped a second time beside
    // MultiplayerUpdateTurn.
    if (!mStartDelayTimer.IsDone() || ModeOf(EModeRow::MultiHost)) return;

    // The mode may leave the battle in its step.
    if (const std::shared_ptr<IMatchMode> mode = mMode) {
        // The local shared pointer keeps the mode alive until its step returns, even if Reset
        // drops mMode meanwhile.
        mode->FixedUpdate(seconds);
        // Once this manager is no longer the current one, the rest of the step must not run on its
        // members.
        if (instance != this) return;
        if (mode->StepsControllers()) _ManualUpdateController();
    }
    // In real-time battles neither the shake nor the replay recorder advances in this step.
    if (GetMultiMode()) return;
    if (mCameras) mCameras->UpdateShakeEffect();
    if (CReplayManager* recorder = CReplayManager::Existing()) recorder->UpdateReplayRecorder(seconds);
}

void CMatchManager::_ManualUpdateController() {
    // By index: controllers that are added meanwhile have their turn in this step.
    for (size_t index = 0; index < mListController.size(); ++index) {
        // A controller that is gone leaves an empty reference, which is skipped but stays in the
        // list until Reset.
        IVornFixupdate* controller = mListController[index].Get();
        if (controller && controller->IsActive()) controller->ManualFixupdate();
    }
}

// Runs during the start delay too, which holds back only the fixed step.
void CMatchManager::LateStep(float seconds) {
    if (mMode) mMode->Update(seconds);
    if (mCameras) mCameras->FollowWindow();
}

void CMatchManager::Destroyed() { Reset(); }

void CMatchManager::Reset() {
    // The controllers and the mode go before ResetBattle, so Mode() no longer hands out this mode
    // while the battle data is reset.
    mListController.clear();
    mMode.reset();
    if (CReplayManager* recorder = CReplayManager::Existing()) recorder->Abandon();
    ResetBattle();
    engine::Frame::SetTimeScale(1);
}

IMatchMode* CMatchManager::Mode() { return instance ? instance->mMode.get() : nullptr; }

IMatchMode* CMatchManager::ModeOf(EModeRow row) {
    // mRow needs no check of its own, since StartGame makes a mode only when it has a row.
    return Mode() && instance->mRow->order == row ? Mode() : nullptr;
}

IMatchMode* CMatchManager::GetMultiMode() {
    IMatchMode* host = ModeOf(EModeRow::MultiHost);
    return host ? host : ModeOf(EModeRow::Multi);
}

std::string CMatchManager::GameMode() { return instance ? instance->mGameMode : ""; }

bool CMatchManager::IsPlaying() { return Mode() && Mode()->IsPlaying(); }

bool CMatchManager::IsEnding() { return Mode() && Mode()->State == EMatchState::Ending; }

bool CMatchManager::IsTutorial() { return Mode() && Mode()->PlayingState == VORN::EMatchPlaying::Tutorial; }

bool CMatchManager::IsMPMode() { return CDataManager::Instance()->MultiMatchInfo != nullptr; }

bool CMatchManager::IsMPClient() {
    const auto match = CDataManager::Instance()->MultiMatchInfo;
    return match && !(match->OpponentInfo && match->OpponentInfo->IsServer);
}

std::string CMatchManager::GetDebugInfo() { return IsMPMode() && Mode() ? Mode()->GetDebugInfo() : ""; }

void CMatchManager::AddController(IVornFixupdate& controller, const engine::Object& owner) {
    if (instance) instance->mListController.emplace_back(&controller, owner);
}

void CMatchManager::SetAnimator(bool enable) {
    if (!instance) return;
    for (const engine::Ref<IVornFixupdate>& controller : instance->mListController) {
        if (controller && controller->IsActive()) controller->EnableAnimator(enable);
    }
}

BattleCameras* CMatchManager::Cameras() { return instance ? instance->mCameras.get() : nullptr; }

engine::Camera* CMatchManager::MainCamera() { return Cameras() ? Cameras()->MainCamera.Get() : nullptr; }

engine::Camera* CMatchManager::UICamera() { return Cameras() ? Cameras()->UICamera.Get() : nullptr; }

engine::Camera* CMatchManager::ClipshareCamera() {
    return Cameras() ? Cameras()->ClipshareCamera.Get() : nullptr;
}

void CMatchManager::ShakeIntensity(uint16_t intensity) {
    if (Cameras()) Cameras()->Shake(intensity);
}

void CMatchManager::ShowPlayPanel() {
    if (CPlayPanel* panel = SwitchedPanel()) panel->SetActiveUI(*instance->mRow->hud);
}

void CMatchManager::HidePlayPanel() {
    if (CPlayPanel* panel = SwitchedPanel()) panel->SetActiveUI({.skip = true});
}

// Null for a mode without hud switches, which is why ShowPlayPanel may dereference hud unchecked.
CPlayPanel* CMatchManager::SwitchedPanel() {
    return Mode() && instance->mRow->hud ? Mode()->PlayPanel() : nullptr;
}

void CMatchManager::Quit() {
    IMatchMode* mode = Mode();
    // Only a match in Playing can be paused, so a second call during the pause does not set it
    // back to its beginning.
    if (!mode || !instance->mRow->canPause || mode->State != EMatchState::Playing) return;
    mode->MatchPause = VORN::EMatchPause::Beginning;
    mode->State = EMatchState::Pause;
}

void CMatchManager::MultiplayerGoToPlaying() {
    IMatchMode* mode = NeedMultiMode();
    if (!mode) return;
    mode->PlayingState = VORN::EMatchPlaying::Beginning;
    mode->State = EMatchState::Playing;
    CReplayManager::Instance()->OnMPMatchStart2();
}

void CMatchManager::MultiplayerUpdateTurn(uint32_t turn, float /*gameTimeSec*/) {
    IMatchMode* mode = NeedMultiMode();
    if (!mode) return;
    // The controllers come before the mode here, the reverse of FixedStep, and run whatever
    // StepsControllers says.
    _ManualUpdateController();
    mode->FixedUpdate(engine::Frame::FixedSeconds());
    // Stored last: while turn 7 is worked out after turn 6, CurrentlyTurn() still gives 6.
    mCurrentlyTurn = turn;
}
