#pragma once

#include "engine/world/LineRenderer.h"

#include <string_view>
#include <vector>

namespace engine {
class AudioSource;
}

// A ribbon behind the tip of a weapon, which is its object.
class WeaponTrail final : public engine::LineRenderer {
public:
    void Activate();
    void Deactivate();
    void FadeOut(float seconds);

private:
    void LateStep(float seconds) override;

    float mLength = 0;  // 1 while it is active; less as it fades
    float mFadePerSecond = 0;
};

// On a model: what the states of its animator can call, for the looks and sounds only. Nothing here touches a
// battle, whose events are those of CAnimEventController. Numbers that a list does not have are ignored.
class CAnimationEvent final : public engine::Component {
public:
    static void Describe(engine::ClassTable<CAnimationEvent>& table);

    // With all that lies below it.
    void PlayParticle(int index);
    void StopParticle(int index);
    void DeactiveParticle(int index);
    // These two only while a panel is the current one: "2|HeroPanel".
    void ActiveParticle(std::string_view indexAndPanel);
    void PlayParticleInsideScene(std::string_view indexAndPanel);

    // The file stands behind a bar: "1|h2_cry".
    void PlaySFXHero(std::string_view text);
    void PlayVoiceHero(std::string_view text);
    void PlaySoundFXUI(std::string_view clip);

    void ActiveWeaponTrail(int index);
    void DeactiveWeaponTrail(int index);
    // "0|0.3".
    void DeactiveSmoothlyWeaponTrail(std::string_view indexAndSeconds);

    std::vector<engine::Ref<engine::SceneObject>> particleList;
    std::vector<engine::Ref<WeaponTrail>> WeaponTrailList;

private:
    // The model takes its sounds with it.
    void Destroyed() override;

    engine::Ref<engine::AudioSource> SFXHero, voiceHero, soundFXUI;
};
