#pragma once

#include "core/ZTimer.h"
#include "engine/Object.h"

#include <string>
#include <vector>

class CCharacter;
class CPoolerObjectParticle;
class CPoolerObjectUx_FilledChase;
namespace engine {
class Camera;
class ColorGrading;
class SceneObject;
class Sprite;
}  // namespace engine

// The cinematic of an ultimate that the player or a lesson orders: the field drains to grey, those who cast
// stay in colour and shine, and time slows down. The input controller owns it and advances it every frame.
class CSpecialCharEffectCompoment {
public:
    enum class EffectState { IDLE, FADE_IN, FADING_IN, FADE_OUT };

    // That of the caster's player. Nobody plays the enemies of the campaign: theirs is that of this device's
    // player, who is to see it.
    static CSpecialCharEffectCompoment* Of(CCharacter& caster);

    // Looks up the cameras' place and the health bars of the battle's scene.
    CSpecialCharEffectCompoment();

    // Begins it, or lets one more character take part.
    void SetupScene(CCharacter* character);
    // With the frame's scaled seconds.
    void UpdateData(float dt);
    // Puts the particles that were shown in colour back on their layers.
    void ResetOccupiedParticle();
    // Ends it at once.
    void ResetAll();
    EffectState State() const { return mEffectState; }

    // Objects named "Distortion" keep their layer; their children do not.
    static void SetLayerRecursively(engine::SceneObject& object, int layer);

    // The seconds of the fade to grey, of the slow motion, and of the fade back.
    float FadeInDuration = 0;
    float FadingDuration = 0;
    float FadeOutDuration = 0;
    // A combination skill has shortened FadingDuration, for this cinematic.
    bool ModifiedFadingDuration = false;

private:
    struct MovedParticle {
        engine::Ref<CPoolerObjectParticle> particle;
        int layer;  // the one it had
    };
    using Characters = std::vector<engine::Ref<CCharacter>>;

    void Enter(EffectState state, float seconds);
    bool TakesPart(const CCharacter* character) const;
    void SetupCamera();
    void BuildSpecialCamera();
    void FollowMainCamera();
    void Blend(float change);
    void StepFadeIn(float dt);
    void StepHold();
    void StepFadeOut(float dt);
    void Highlight(CCharacter& character);
    void AddParticle(CCharacter& character, uint16_t particleID);
    void MoveToSpecialLayer(engine::SceneObject& particle);
    void HighlightParticles();
    void FocusBars(bool everybody);

    EffectState mEffectState = EffectState::IDLE;
    ZCore::ZTimer mEffectStateTimer;
    float mSlowMotionValue = 1;
    float mConfiguredFadingDuration = 0;

    Characters mCharacterList;         // everybody who has taken part in this cinematic
    Characters mEnableEffectCharList;  // those of the running fade
    std::vector<engine::Ref<CPoolerObjectUx_FilledChase>> mUIBarList;
    std::vector<MovedParticle> mMovedParticles;
    std::vector<engine::Ref<engine::SceneObject>> mAddedParticles;  // shines and elements
    engine::Ref<engine::SceneObject> mPoolerParticle;

    std::string mSpecialCameraName = "Prefabs/PlayScene/SpecialCharCamera";
    engine::Ref<engine::SceneObject> mParentCamera;
    engine::Ref<engine::Camera> mMainCamera;
    engine::Ref<engine::Camera> mEffectCharCamara;
    engine::Ref<engine::ColorGrading> mColorGradingEffect;
    engine::Ref<engine::Sprite> mGrayTexture;
    engine::Ref<engine::Sprite> mChapterTexture;
};
