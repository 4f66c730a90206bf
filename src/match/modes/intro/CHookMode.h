#pragma once

#include "engine/scene/Bound.h"
#include "match/modes/common/BattleMode.h"

#include <deque>

namespace engine {
class Animator;
}
namespace VORN {
enum class ETeam : uint8_t;
}
class CBubbleTalk;
class CHookMatchInfo;
class CHookSkybox;
class CHookStoryline;
class CInputController;
struct HookCue;

// The intro: a show, which a new account sees once. Two fixed teams walk in, trade words, cast and fall on a
// timeline, while the camera's animation frames them and calls the beginning and the end. The player only
// taps the speech bubbles away, or skips it all. Nothing is recorded or sent.
class CHookMode final : public BattleMode {
public:
    // The values of the camera animator's "State".
    enum CameraState { Resting = 0, Clash = 1, WalkIn = 2, Prologue = 11, Duel = 12 };

    CHookMode();
    // The one that is being shown, or none.
    static CHookMode* Instance();

    // Only while the characters' entities are stepped too, or their orders would pile up.
    bool StepsControllers() const override;
    // A bubble waits for a tap, and all stands still.
    bool IsPause() const { return mIsPause; }
    CHookSkybox* GetSkybox() const { return mHookSkybox.Get(); }

    // For the camera's events: the teams walk in; the closing words appear.
    void Begin();
    void _End();
    void _SetCamera(CameraState state);
    static void _SetSpeed(float speed);

private:
    struct Line {
        CCharacter* speaker;
        std::string key;  // of its text and its voice
    };

    // Loading.
    std::vector<LoadingStep> LoadingPlan() override;
    bool SetUp();
    bool LoadTeam(VORN::ETeam team);
    bool LoadTexts();
    bool LoadBubbleTalks();
    bool LoadStoryline();
    bool LoadUserInput();
    void StartShow();

    // Playing.
    void _UpdatePlaying(float dt) override;
    void UpdateBeginning(float dt);
    void StartCamera();
    void UpdateStart();
    void UpdateMatch(float dt);
    void UpdateStoryline(float dt);
    void _OnClickSkip();
    void _ClickButtonQuit() override;

    // The script. It passes over whom the line-up lacks.
    void PlayCuesUpTo(float time);
    void Play(const HookCue& cue);
    static CCharacter* Own(size_t index);
    static CCharacter* Enemy(size_t index);
    static void _Move(CCharacter* character, engine::Vector3 pos);
    static void Halt(CCharacter* character);
    static void _Idle(CCharacter* character);
    void _Ultimate(CCharacter* character);
    static void _Suicide(CCharacter* character);
    // Shown at once, or when the lines before it have been tapped away.
    void _AddTalk(CCharacter* character, std::string_view key);
    void _OnClickTalk();
    static void StopAllSound2DAnd3D();

    const std::shared_ptr<const CHookMatchInfo> mRecord;
    engine::Ref<CInputController> mInputController;
    engine::Bound<CBubbleTalk> mBubbleTalkLeft, mBubbleTalkRight;
    engine::Bound<CHookStoryline> mHookStoryline;
    engine::Bound<engine::Animator> mCameraAnimator;
    engine::Ref<CHookSkybox> mHookSkybox;

    std::optional<ZCore::ZTimer> mTimerPlaying;  // of the opening, and then of the closing words
    std::deque<Line> mTalk;
    size_t mStep = 0;  // the next cue
    bool mIsMoved = false;
    bool mIsPause = false;
    bool mIsLastTextShown = false;
};

// Adds its row to the table of modes, and its scene components to those that templates know.
void RegisterHookMode();
