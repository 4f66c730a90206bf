/*
 * Runs the intro as a chain of states. Beginning waits a moment and starts the camera, Storyline
 * waits until the camera's animation calls Begin, Entering walks the teams in, and Playing steps
 * the battle and its cues until the camera calls _End. OnEndMatch then shows the closing words,
 * and WaitToEnding leaves for the next screen and sets Done. A skip jumps straight to
 * WaitToEnding. Begin and _End check the state first, so a camera event that comes at another time
 * changes nothing.
 */
#include "match/modes/intro/CHookMode.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "data/CLanguageManager.h"
#include "engine/Frame.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Template.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/intro/HookCamera.h"
#include "match/modes/intro/HookWords.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "presentation/audio/Narration.h"
#include "presentation/pools/CPoolerManager.h"
#include "tables/CDataManager.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/CUxManager.h"

using engine::Need;
using VORN::EMatchPlaying;

namespace {

constexpr float OpeningDelay = 0.75f;
constexpr float ArrivalDistance = 5;
// The closing words: when they begin, and how long they take.
constexpr float ClosingDelay = 0.5f;
// Both the typing time of the closing words and the wait after they appear.
constexpr float ClosingSeconds = 2;
constexpr char ClosingKey[] = "_hook_script7";

// A missing character counts as arrived, or the show would wait for it forever.
bool HasArrived(const CCharacter* character) {
    return !character || Distance(character->GetPosition(), character->GetTargetPoint()) <= ArrivalDistance;
}

}  // namespace

// Entering and Playing are the two states whose updates step the battle.
bool CHookMode::StepsControllers() const {
    return !mIsPause && (PlayingState == EMatchPlaying::Entering || PlayingState == EMatchPlaying::Playing);
}

void CHookMode::_UpdatePlaying(float dt) {
    switch (PlayingState) {
        case EMatchPlaying::Beginning: return UpdateBeginning(dt);
        case EMatchPlaying::Entering: return UpdateStart();
        case EMatchPlaying::Playing: return UpdateMatch(dt);
        case EMatchPlaying::OnEndMatch: return UpdateStoryline(dt);
        case EMatchPlaying::WaitToEnding: return _ClickButtonQuit();
        // Storyline and Done end up here: the first waits for the camera's event, the second has
        // nothing left to do.
        default: return;
    }
}

void CHookMode::UpdateBeginning(float dt) {
    // The empty timer marks the first call, which starts the camera; later calls count down.
    if (!mTimerPlaying) {
        mTimerPlaying.emplace().SetCountDown(OpeningDelay);
        return StartCamera();
    }
    mTimerPlaying->Update(dt);
    if (!mTimerPlaying->IsDone()) return;
    PlayingState = EMatchPlaying::Storyline;
    Narrate("_intro_script1");
    CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport("02001_WatchIntro_Playing");
}

void CHookMode::StartCamera() {
    engine::SceneObject* rig = CMatchManager::Cameras()->Rig();
    mCameraAnimator = Need<engine::Animator>(rig, "");
    mCameraAnimator->SetEnabled(true);
    // The animation's events reach the show through this component, so without the link neither
    // Begin nor _End would be called.
    mCameraAnimator.Owner()->GetOrAdd<CHookCameraEvent>()->mHookMode = this;
    mHookSkybox = Need<CHookSkybox>(rig, "//Main Camera");
    if (PlayPanel()) PlayPanel()->FadeOut(0);
    _SetCamera(Prologue);
}

void CHookMode::_SetCamera(CameraState state) { mCameraAnimator->SetInteger("State", state); }

// The time scale belongs to the whole engine, not to this mode, which is why _ClickButtonQuit sets
// it back to 1.
void CHookMode::_SetSpeed(float speed) { engine::Frame::SetTimeScale(speed); }

void CHookMode::Begin() {
    if (PlayingState != EMatchPlaying::Storyline) return;
    PlayingState = EMatchPlaying::Entering;
    // The sides walk towards each other along x. With a MoveAtStarting of 10, one of ours at x =
    // -30 goes to -20 and an enemy at 30 goes to 20.
    const engine::Vector3 way{CDataManager::Instance()->HookNodeConfig->MoveAtStarting, 0, 0};
    for (CCharacter* own : CEntityManager::Instance()->OwnerCharacters) _Move(own, own->GetPosition() + way);
    for (CCharacter* enemy : CEntityManager::Instance()->EnemyCharacters)
        _Move(enemy, enemy->GetPosition() - way);
    _SetCamera(WalkIn);
}

// The clock of the battle stands still meanwhile.
void CHookMode::UpdateStart() {
    CVORN::Instance()->FixedUpdate(0);
    // Only the first of each side is watched; when both are there, all the others are halted
    // wherever they are.
    if (!mIsMoved && !(HasArrived(Own(0)) && HasArrived(Enemy(0)))) return;
    for (CCharacter* character : CEntityManager::Instance()->Characters) {
        if (!mIsMoved) Halt(character);
        _Idle(character);
    }
    // They take a step to come to a halt.
    if (!std::exchange(mIsMoved, true)) return;
    // The enemy's line opens and sets the pause, ours queues behind it, and so Playing begins with
    // the battle held until both are tapped away.
    _AddTalk(Enemy(0), "_hook_script1");
    _AddTalk(Own(0), "_hook_script2");
    PlayingState = EMatchPlaying::Playing;
}

void CHookMode::UpdateMatch(float dt) {
    if (mIsPause) return;
    CVORN::Instance()->FixedUpdate(dt);
    // After the step, so that cues falling due within it are played in the same frame.
    PlayCuesUpTo(CVORN::Instance()->GetSimulateTime());
}

void CHookMode::_End() {
    if (PlayingState != EMatchPlaying::Playing) return;
    PlayingState = EMatchPlaying::OnEndMatch;
    mTimerPlaying.emplace().SetCountDown(ClosingDelay);
    mHookStoryline.Show();
    CPoolerManager::Instance()->isShowText = true;
}

// Runs through its timer twice: ClosingDelay before the words and ClosingSeconds while they are
// typed, so the show ends about 2.5 seconds after _End.
void CHookMode::UpdateStoryline(float dt) {
    mTimerPlaying->Update(dt);
    if (!mTimerPlaying->IsDone()) return;
    if (std::exchange(mIsLastTextShown, true)) {
        PlayingState = EMatchPlaying::WaitToEnding;
        return;
    }
    Narrate(ClosingKey);
    mHookStoryline->SetLastText(CLanguageManager::LoadKey(ClosingKey), ClosingSeconds);
    mTimerPlaying->SetCountDown(ClosingSeconds);
}

void CHookMode::_OnClickSkip() {
    StopAllSound2DAnd3D();
    // The next update does the leaving. Done is spared, or a late tap would leave a second time.
    if (PlayingState != EMatchPlaying::Done) PlayingState = EMatchPlaying::WaitToEnding;
}

void CHookMode::_ClickButtonQuit() {
    PlayingState = EMatchPlaying::Done;
    mCameraAnimator->speed = 0;
    // A skip may come in the middle of slow motion, which must not last into the menus.
    _SetSpeed(1);
    // Without a profile the player does not count as new and gets the main menu.
    const bool isNew = ZUserProfile::Instance() && TutorialSteps::IsBrandNew(*ZUserProfile::Instance());
    if (CUxManager* screens = CUxManager::Existing())
        screens->ShowPanelOfScene(isNew ? "StartingHeroPanel" : "MainMenuPanel", false);
    CAnalyticTrackingMethod::_SendProgressionTutorialAnalyticReport("02001_WatchIntro_Done");
}
