#pragma once

#include "engine/scene/Component.h"

#include <string>

// Owns the graphics quality, the frame rate and the length of a fixed step. It can also follow the measured
// frame rate with the quality, which the game leaves switched off.
class ZAutoQualitySetting : public engine::Component {
public:
    enum class EECharacterLOD { LOD1 = 1, LOD2, LOD3 };  // the first is the finest
    enum class EEnviromentParticles { Level1, Level2, Level3 };
    enum class EEnviromentQuality { Low, Med, High };
    enum class EDynamicShadow { Real, Blob, Disable };
    enum class EParticleSystem { Low, Medium, High };
    enum class EGameState { Mainmenu, Gameplay };

    static ZAutoQualitySetting* GetInstance();
    // Makes sure that it exists.
    static void Init() { GetInstance(); }

    // What the level means for those who draw.
    EECharacterLOD QualityCharacterLOD = EECharacterLOD::LOD3;  // of bosses
    EECharacterLOD QualityShopLOD = EECharacterLOD::LOD1;       // of characters in menus
    EEnviromentParticles QualityEnviromentParticlesLevel = EEnviromentParticles::Level3;
    EEnviromentQuality QualityEnviroment = EEnviromentQuality::Med;
    EDynamicShadow DynamicShadow = EDynamicShadow::Blob;
    EParticleSystem QualityParticleSystemLevel = EParticleSystem::Medium;

    // The shape of the screen: "16:9", "16:10", "3:2" or "4:3".
    std::string Ratio;
    bool isLowMemDevice = false;
    bool cacheGUIPanel = false;
    // Measured once a second.
    float currentFramerate = 0;
    bool autoAdjustQualityChange = false;

    // From 0 to 5. It is remembered for the next start.
    int getQuality() const { return currQuality; }
    void setQuality(int value);
    // Up or down, as far as there are levels.
    void changeQuality(int amount);
    void IncreaseQuality() { changeQuality(1); }
    void DecreaseQuality() { changeQuality(-1); }
    // Forgets how often the level has gone back and forth.
    void restartComponent();

    // Menus run slower than battles, and let the screen sleep.
    void NotifyGameState(EGameState state);
    // For when power saving was switched.
    void updateTargetFPS();
    static bool IsPowerSavingMode();
    static bool IsLowMemDevice();

protected:
    void Created() override;
    void Started() override;
    void FrameStep(float seconds) override;

private:
    void Apply(int level);
    void afterQualityChange();
    // Judges one measurement.
    void Adjust();

    EGameState GameState = EGameState::Mainmenu;
    int currQuality = 0;
    int previousQuality = -1;

    // How far the frame rate has to lie above the acceptable one before the level rises. The margin widens
    // whenever the level returns to where it came from, so that it does not swing for ever.
    float threshold = 5;
    float minThreshold = 5;
    float maxThreshold = 5;

    int frameCount = 0;
    double nextUpdate = 0;
    bool ignoreOneIteration = true;  // the first measurement after a change is not judged
    bool disabled = false;           // somebody else has set the level
};
