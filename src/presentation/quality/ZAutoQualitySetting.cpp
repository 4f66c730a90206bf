/*
 * Picks a quality level by the measured frame rate and derives the other settings from it. Started
 * applies the stored level; from then on FrameStep counts frames and about once a second lets
 * Adjust compare the rate with its thresholds. Each change of level runs through Apply, which sets
 * the platform's level, stores it, and copies its row of the table into the public settings. The
 * frame rate itself depends on the game state and on power saving, not on the level.
 */
#include "presentation/quality/ZAutoQualitySetting.h"

#include "data/CUserCache.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/drawing/Quality.h"
#include "engine/scene/ComponentSingleton.h"

namespace {

using Setting = ZAutoQualitySetting;
using Particles = Setting::EEnviromentParticles;
using Environment = Setting::EEnviromentQuality;
using Shadow = Setting::EDynamicShadow;
using Effects = Setting::EParticleSystem;
using Detail = Setting::EECharacterLOD;

struct Level {
    Particles environmentParticles;
    Environment environment;
    Shadow shadow;
    Effects effects;
    Detail menuDetail;
};

// Indexed by the platform's level, so the rows have to stay in its order, one for each level. The
// fourth and the fifth are alike here and differ only in what the platform makes of them.
constexpr Level Levels[engine::Quality::Levels] = {
    {Particles::Level3, Environment::Low, Shadow::Disable, Effects::Low, Detail::LOD2},
    {Particles::Level3, Environment::Med, Shadow::Blob, Effects::Medium, Detail::LOD2},
    {Particles::Level3, Environment::Med, Shadow::Blob, Effects::Medium, Detail::LOD1},
    {Particles::Level2, Environment::Med, Shadow::Blob, Effects::Medium, Detail::LOD1},
    {Particles::Level2, Environment::Med, Shadow::Blob, Effects::Medium, Detail::LOD1},
    {Particles::Level1, Environment::High, Shadow::Real, Effects::High, Detail::LOD1},
};
constexpr int LevelOfFirstStart = 2;

// A second's frames and fixed steps.
struct Rates {
    int frames;
    int steps;
};
constexpr Rates MenuRates{30, 20};
constexpr Rates BattleRates{60, 40};
// One fixed step a frame, where the other rates have two steps to three frames.
constexpr Rates SavingBattleRates{30, 30};

constexpr float MinAcceptableFramerate = 30;
constexpr double SecondsBetweenMeasurements = 1;
constexpr int LowMemoryMegabytes = 512;

const char* RatioOfScreen() {
    const engine::Vector2 screen = engine::Input::ScreenSize();
    const double aspect = static_cast<double>(screen.x) / screen.y;
    // The limits lie a little below the true ratios, to allow for odd sizes. 1920 by 1080 is 1.78
    // and gives "16:9", 1280 by 800 is 1.6 and gives "16:10"; anything wider counts as "16:9",
    // anything narrower than 1.45 as "4:3".
    if (aspect >= 1.69) return "16:9";
    if (aspect >= 1.59) return "16:10";
    return aspect >= 1.45 ? "3:2" : "4:3";
}

engine::Quality& Platform() { return *engine::Quality::Instance(); }

}  // namespace

ZAutoQualitySetting* ZAutoQualitySetting::GetInstance() {
    return engine::OnlyComponent<ZAutoQualitySetting>("ZAutoQualitySetting");
}

bool ZAutoQualitySetting::IsPowerSavingMode() { return CUserCache::GetPowerSaving() == 1; }

bool ZAutoQualitySetting::IsLowMemDevice() {
    return CUserCache::GetCustomData("IsLowMemDevice") == "1" ||
           engine::GameDevice().SystemMemory() <= LowMemoryMegabytes;
}

void ZAutoQualitySetting::Created() {
    // Has to be known before the first Apply, which sets the texture limit by it.
    isLowMemDevice = IsLowMemDevice();
    Ratio = RatioOfScreen();
}

void ZAutoQualitySetting::Started() {
    // By now the window has told its size.
    Ratio = RatioOfScreen();
    const int stored = CUserCache::GetGraphicQuality();
    Apply(stored == -1 ? LevelOfFirstStart : stored);
    nextUpdate = engine::SecondsSinceStart() + SecondsBetweenMeasurements;
}

void ZAutoQualitySetting::setQuality(int value) {
    // Going back to the level that was just left means that the quality swings to and fro. After
    // 3, 2, and 3 again, a maxThreshold of 10 becomes 20, so the next rise needs over 50 frames a
    // second at first, and less as the threshold wears off.
    if (value == previousQuality) {
        maxThreshold *= 2;
        threshold = maxThreshold;
        minThreshold += 0.5f;
    }
    // Has to come before Apply, which overwrites currQuality.
    previousQuality = currQuality;
    // The next measurement still covers frames around the change, so Adjust passes over it.
    ignoreOneIteration = true;
    Apply(value);
}

void ZAutoQualitySetting::changeQuality(int amount) {
    const int level = currQuality + amount;
    // A step beyond either end is dropped, and leaves the thresholds as they are.
    if (level >= 0 && level < engine::Quality::Levels) setQuality(level);
}

void ZAutoQualitySetting::restartComponent() {
    // Forgets the doubled threshold, but keeps what setQuality has added to the minimum.
    threshold = maxThreshold = minThreshold;
    currQuality = Platform().Level();
}

void ZAutoQualitySetting::Apply(int level) {
    Platform().SetLevel(level);
    // Read back from the platform, as this number picks the row of the table.
    currQuality = Platform().Level();
    afterQualityChange();
}

void ZAutoQualitySetting::afterQualityChange() {
    CUserCache::SetGraphicQuality(currQuality);
    const Level& level = Levels[currQuality];
    QualityEnviromentParticlesLevel = level.environmentParticles;
    QualityEnviroment = level.environment;
    DynamicShadow = level.shadow;
    QualityParticleSystemLevel = level.effects;
    QualityShopLOD = level.menuDetail;
    updateTargetFPS();
    Platform().textureLimit = isLowMemDevice ? 1 : 0;
}

// Repeats the last state, so that the power saving setting is read again.
void ZAutoQualitySetting::updateTargetFPS() { NotifyGameState(GameState); }

void ZAutoQualitySetting::NotifyGameState(EGameState state) {
    GameState = state;
    Ratio = RatioOfScreen();
    const bool isBattle = state == EGameState::Gameplay;
    const Rates battleRates = IsPowerSavingMode() ? SavingBattleRates : BattleRates;
    const Rates rates = isBattle ? battleRates : MenuRates;
    engine::Frame::SetRate(rates.frames);
    engine::Frame::SetFixedSeconds(1 / static_cast<float>(rates.steps));
    engine::GameDevice().SetNeverSleep(isBattle);
}

void ZAutoQualitySetting::FrameStep(float) {
    ++frameCount;
    // A window may be given another shape at any time.
    Ratio = RatioOfScreen();
    const double now = engine::SecondsSinceStart();
    if (now <= nextUpdate) return;
    // Counted from now, so a long pause is followed by one measurement, not by several to make up
    // for it.
    nextUpdate = now + SecondsBetweenMeasurements;
    currentFramerate = static_cast<float>(std::exchange(frameCount, 0) / SecondsBetweenMeasurements);
    if (autoAdjustQualityChange) Adjust();
}

void ZAutoQualitySetting::Adjust() {
    // Wears off by one a measurement, so that a rise becomes possible again some time after the
    // quality has swung.
    if (threshold > minThreshold) threshold -= 1;
    // The level was set by other means than Apply. It is taken over, and from then on left alone.
    if (Platform().Level() != currQuality) {
        currQuality = Platform().Level();
        disabled = true;
    }
    if (disabled || std::exchange(ignoreOneIteration, false)) return;
    if (currentFramerate < MinAcceptableFramerate) {
        DecreaseQuality();
    } else if (currentFramerate - threshold > MinAcceptableFramerate) {
        IncreaseQuality();
    }
}
