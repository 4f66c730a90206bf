#pragma once

#include "engine/Component.h"

namespace engine {
class AudioSource;
class Button;
class ParticleSystem;
class Slider;
struct PointerEvent;
}  // namespace engine

// The heroes keep watch, and answer the player's horn. Then the horn needs a while for its next call.
class WelcomeScreen : public engine::Component {
protected:
    void Started() override;

private:
    void OnPress(const engine::PointerEvent*);
    void OnCall(const engine::PointerEvent*);
    void Breathe();
    void SetReady(bool ready);

    engine::Ref<engine::Button> mHorn;
    engine::Ref<engine::Slider> mBreath;
    engine::Ref<engine::AudioSource> mClick, mCall;
    engine::Ref<engine::ParticleSystem> mSparks;
};
