/*
 * Lets a button call the heroes, and holds it back for four seconds after each call. Started looks
 * up the parts, adds the handlers and begins the first wait, so the horn is gray at the start too.
 * OnCall sets the sounds, sparks and answers going and begins the wait anew.
 */
#include "app/WelcomeScreen.h"

#include "app/Sentry.h"
#include "engine/Scene.h"
#include "engine/Tween.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/world/AudioSource.h"
#include "engine/world/ParticleSystem.h"

using namespace engine;

void WelcomeScreen::Started() {
    mHorn = Need<Button>(Owner(), "Horn");
    mClick = Need<AudioSource>(Owner(), "Horn");
    mBreath = Need<Slider>(Owner(), "Breath");
    mCall = Need<AudioSource>(Owner(), "Breath");
    mSparks = Need<ParticleSystem>(Scene::Find("Campfire"), "Sparks");
    if (!mHorn || !mClick || !mBreath || !mCall || !mSparks) return;
    mHorn->onPress.Add(this, &WelcomeScreen::OnPress);
    mHorn->onClick.Add(this, &WelcomeScreen::OnCall);
    Breathe();
}

void WelcomeScreen::OnPress(const PointerEvent*) { mClick->Play(); }

void WelcomeScreen::OnCall(const PointerEvent*) {
    mCall->Play();
    if (SceneObject* heroes = Scene::Find("Heroes")) {
        float delay = 0.5f;
        for (SceneObject* hero : heroes->Children()) {
            // The first child answers after 0.5 seconds, the second after 0.75. A child without a
            // Sentry still uses up its turn.
            if (auto* sentry = hero->Get<Sentry>()) sentry->Answer(delay);
            delay += 0.25f;
        }
    }
    mSparks->Play();
    Breathe();
}

void WelcomeScreen::Breathe() {
    SetReady(false);
    Tween::Start(*mBreath, "value", 0, 1, [this](float share) { mBreath->SetValue(share); },
                 {.seconds = 4, .ease = Ease::Linear, .done = {this, [this] { SetReady(true); }}});
}

void WelcomeScreen::SetReady(bool ready) {
    mHorn->interactable = ready;
    mHorn->gray = !ready;
}
