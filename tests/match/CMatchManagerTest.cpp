/*
 * Runs CMatchManager with a mode and controllers that just write a letter when they have their
 * turn. Start registers the mode and brings the manager to life, and Step advances the frames and
 * returns the letters written meanwhile, so one string shows who had a turn, how often and in
 * which order. The tests set the mode's State by hand and watch how that changes the turns. Others
 * look at pausing, at the cameras and at what remains once the battle's scene object is gone.
 */
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/CVORN.h"
#include "match/IMatchMode.h"
#include "match/ModeTable.h"
#include "match/replay/CReplayManager.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "support/TestLog.h"

using VORN::EMatchState;

namespace {

std::string turns;

class CountingMode final : public IMatchMode {
    void StartMatch() override {}
    void FixedUpdate(float /*dt*/) override { turns += 'M'; }
};

class Controller final : public engine::Object, public IVornFixupdate {
public:
    explicit Controller(char letter) : mLetter(letter) {}
    void ManualFixupdate() override {
        turns += mLetter;
        // Adds another controller in the middle of a round. The exchange makes sure that this
        // happens once.
        if (brings) CMatchManager::AddController(std::exchange(brings, nullptr));
    }
    bool IsActive() const override { return isActive; }
    void EnableAnimator(bool enable) override { animates = enable; }

    bool isActive = true, animates = true;
    Controller* brings = nullptr;

private:
    char mLetter;
};

class Match : public testing::Test {
protected:
    Match() {
        RegisterGame();
        ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    }

    static IMatchMode& Start(float delay = 0, bool canPause = true) {
        RegisterMatchMode(
            {.order = VORN::EModeRow::Skirmish,
             .isPrepared = [] { return true; },
             .name = [] { return std::string("Counting"); },
             .make = []() -> std::shared_ptr<IMatchMode> { return std::make_shared<CountingMode>(); },
             .canPause = canPause,
             .startDelay = delay});
        // The mode must be registered before the manager is first asked for, as the one returned
        // below is made from that entry.
        CMatchManager::Instance();
        return *CMatchManager::Mode();
    }

    // Who had a turn in these steps.
    static std::string Step(int count = 1) {
        turns.clear();
        for (int step = 0; step < count; ++step) engine::Frame::Advance(0.025f);
        return turns;
    }
};

TEST_F(Match, QuestionsStartNoBattle) {
    // Asking, quitting and shaking must not create a manager as a side effect. It comes into being
    // with Instance(), and without a mode nobody gets a turn.
    EXPECT_FALSE(CMatchManager::IsPlaying() || CMatchManager::IsEnding() || CMatchManager::IsTutorial());
    CMatchManager::Quit();
    CMatchManager::ShakeIntensity(5);
    EXPECT_FALSE(CMatchManager::Existing());

    ExpectError("Should Call this function in Multi Mode only");
    CMatchManager::Instance()->MultiplayerGoToPlaying();
    EXPECT_EQ(Step(50), "");
    EXPECT_TRUE(CMatchManager::MainCamera() && CMatchManager::UICamera());
    EXPECT_FALSE(CMatchManager::ClipshareCamera()->IsEnabled());
}

TEST_F(Match, TheModeWaitsASecond) {
    Start(ModeRow::UsualStartDelay);
    EXPECT_EQ(CMatchManager::GameMode(), "Counting");
    // A step is 25 ms, so 39 of them make 0.975 s and the mode still waits. The 40th completes the
    // second, and from there on each step is a turn.
    EXPECT_EQ(Step(39), "");
    EXPECT_EQ(Step(2), "MM");
}

TEST_F(Match, ControllersFollowTheModeBetweenLoadingAndEnding) {
    IMatchMode& mode = Start();
    Controller first('a'), resting('b'), late('c');
    auto mortal = std::make_unique<Controller>('d');
    for (Controller* controller : {&first, &resting, mortal.get()}) CMatchManager::AddController(controller);
    resting.isActive = false;
    first.brings = &late;
    EXPECT_EQ(Step(), "M");

    mode.State = EMatchState::Moving;
    // The mode comes first, then the controllers in the order they were added. The resting one is
    // left out, and the one brought along by the first has its turn in the same round.
    EXPECT_EQ(Step(), "Madc");
    // Destroyed without being taken off the list: the manager has to notice this by itself.
    mortal.reset();
    CMatchManager::SetAnimator(false);
    // The resting controller keeps its animator, because the call reaches only active ones.
    EXPECT_TRUE(!first.animates && resting.animates);
    resting.isActive = true;
    EXPECT_EQ(Step(), "Mabc");

    mode.State = EMatchState::Ending;
    EXPECT_EQ(Step(), "M");
    EXPECT_TRUE(CMatchManager::IsEnding());
}

TEST_F(Match, OnlyAPlayingModeThatCanPauseIsPaused) {
    const std::tuple<bool, EMatchState, EMatchState> cases[] = {
        {true, EMatchState::Playing, EMatchState::Pause},
        {true, EMatchState::Moving, EMatchState::Moving},
        {false, EMatchState::Playing, EMatchState::Playing},
    };
    for (const auto& [canPause, before, after] : cases) {
        IMatchMode& mode = Start(0, canPause);
        mode.State = before;
        CMatchManager::Quit();
        EXPECT_EQ(mode.State, after);
        // Takes the manager away, so that the next case starts with a new one and its own
        // canPause.
        engine::Scene::Clear();
    }
}

TEST_F(Match, AShakeTurnsTheRigButNotTheRestingView) {
    Start();
    CUserCache::SetEffect(1);
    CUserCache::SetVibrate(1);
    BattleCameras& cameras = *CMatchManager::Cameras();
    const engine::Ray before = cameras.RestingView().value();
    cameras.Move({1000, 0, 0}, 1);
    CMatchManager::ShakeIntensity(20);
    CMatchManager::ShakeIntensity(0);
    // Both calls vibrate, even the one with an intensity of 0.
    EXPECT_EQ(engine::DeviceRecorder::Instance()->vibrations, 2);

    // After 0.25 s of a move that takes a second the rig is not yet halfway, while the resting
    // view already stands at the goal and knows nothing of the shake.
    Step(10);
    EXPECT_NE(cameras.Rig()->LocalRotation(), engine::Quaternion());
    EXPECT_LT(cameras.Rig()->LocalPosition().x, 500);
    EXPECT_EQ(cameras.RestingView()->origin, (before.origin + engine::Vector3{1000, 0, 0}));
    EXPECT_EQ(cameras.RestingView()->direction, before.direction);

    Step(10);
    // Half a second after the shake the rotation has come to rest: 30 steps more do not change it,
    // and by then the move is complete.
    const engine::Quaternion last = cameras.Rig()->LocalRotation();
    Step(30);
    EXPECT_EQ(cameras.Rig()->LocalRotation(), last);
    EXPECT_FLOAT_EQ(cameras.Rig()->LocalPosition().x, 1000);
}

TEST_F(Match, LeavingTheSceneLeavesNothingOfTheBattle) {
    // This reference does not keep the mode alive, so it turns empty when the mode is destroyed.
    const engine::Ref<IMatchMode> mode = &Start();
    CReplayManager::Instance()->Init();
    // Time scale and bars outlive the scene. They are changed here so that the end of the battle
    // has something to put back.
    engine::Frame::SetTimeScale(3);
    CPoolerManager::Instance()->isShowBar = false;
    CMatchManager::Instance()->Owner()->DestroyNow();

    EXPECT_FALSE(mode || CMatchManager::Existing() || CVORN::Existing() || CEntityManager::Existing());
    EXPECT_FALSE(CReplayManager::Instance()->IsEnable());
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
    EXPECT_TRUE(CPoolerManager::Instance()->isShowBar);
}

}  // namespace
