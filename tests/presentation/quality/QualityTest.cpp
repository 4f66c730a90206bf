/*
 * Drives the quality setting by hand through frames, screens and a clock, and checks the level it
 * chooses, the frame rates it sets and what it remembers. Start makes a setting for each test.
 * Where a test needs a second one it destroys the first at once, so that the next Start begins
 * anew from the saved choice.
 */
#include "data/CUserCache.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "support/GameTime.h"

namespace {

using engine::Frame;
using Setting = ZAutoQualitySetting;

// One frame passes before the setting is handed out, so it has begun its work when a test first
// asks it.
Setting& Start() {
    Setting::Init();
    Frame::Advance(0.01f);
    return *Setting::GetInstance();
}

TEST(Quality, BeginsInTheMiddleAndRemembersWhatWasChosen) {
    Setting& setting = Start();
    EXPECT_EQ(CUserCache::GetGraphicQuality(), 2);
    // Levels above the range are cut to the highest, 5.
    setting.setQuality(9);
    EXPECT_EQ(setting.getQuality(), 5);
    EXPECT_EQ(setting.DynamicShadow, Setting::EDynamicShadow::Real);

    setting.setQuality(0);
    // Only the saved choice survives this, so the low particle level of the next setting must come
    // from there.
    setting.Owner()->DestroyNow();
    EXPECT_EQ(Start().QualityParticleSystemLevel, Setting::EParticleSystem::Low);
}

TEST(Quality, PacesMenusAndBattles) {
    const auto rates = [] { return std::pair(Frame::Rate(), Frame::FixedSeconds()); };
    Setting& setting = Start();
    // Each pair is frames a second and the length of a fixed step. The step is longer than a frame
    // in menus (0.05 against 0.033) and in battle (0.025 against 0.017), but equals it when saving
    // power.
    EXPECT_EQ(rates(), std::pair(30, 0.05f));
    setting.NotifyGameState(Setting::EGameState::Gameplay);
    EXPECT_EQ(rates(), std::pair(60, 0.025f));
    EXPECT_TRUE(engine::DeviceRecorder::Instance()->neverSleeps);
    CUserCache::SetPowerSaving(1);
    setting.updateTargetFPS();
    EXPECT_EQ(rates(), std::pair(30, 1 / 30.0f));
}

TEST(Quality, TellsTheShapeOfTheScreenAndASmallMemory) {
    // Widths for a height of 1152. An exact 16:10 would need 1843.2, so the ratio has to be
    // matched with some tolerance.
    const std::pair<float, const char*> shapes[] = {
        {2048, "16:9"}, {1843, "16:10"}, {1728, "3:2"}, {1536, "4:3"}};
    for (const auto& [width, name] : shapes) {
        // The screen is fed before the start, because that is when its shape is named.
        engine::Input::FeedScreen({width, 1152}, 0);
        Setting& setting = Start();
        EXPECT_EQ(setting.Ratio, name);
        setting.Owner()->DestroyNow();
    }
    engine::DeviceRecorder::Instance()->memory = 512;
    EXPECT_TRUE(Setting::IsLowMemDevice());
    engine::DeviceRecorder::Instance()->memory = 513;
    EXPECT_FALSE(Setting::IsLowMemDevice());
}

TEST(Quality, FollowsTheFrameRateOnlyWhenAskedAndThenGrowsCautious) {
    HandClock clock;
    Setting& setting = Start();
    // Frames of no length are counted while the clock stands still; the last one comes after 1.01
    // seconds and closes the second. So exactly the given number of frames falls into it.
    const auto levelAfterASecondOf = [&](int frames) {
        for (int frame = 1; frame < frames; ++frame) Frame::Advance(0);
        clock.Pass(1.01);
        Frame::Advance(0);
        return setting.getQuality();
    };
    // Five frames a second are far too few, yet the level stays until automatic changes are
    // allowed.
    for (int second = 0; second < 3; ++second) EXPECT_EQ(levelAfterASecondOf(5), 2);

    setting.autoAdjustQualityChange = true;
    // The first second after a change is not judged; after going back, 37 frames are not enough for a while.
    const std::pair<int, int> story[] = {{37, 2}, {37, 3}, {25, 3}, {25, 2},
                                         {37, 2}, {37, 2}, {37, 2}, {37, 3}};
    // 37 frames raise the level in the second round and 25 lower it in the fourth. After that it
    // takes until the eighth for 37 to raise it again.
    for (const auto& [frames, level] : story) EXPECT_EQ(levelAfterASecondOf(frames), level);
}

}  // namespace
