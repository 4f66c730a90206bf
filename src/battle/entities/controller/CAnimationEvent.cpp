/*
 * Carries out what animation events ask for: showing and stopping particle effects, drawing weapon
 * trails and playing sounds. Describe registers the calls by name. They pick effects and trails by
 * list index, some from a text that holds a number, a bar and a further part. A trail is switched
 * by these calls but grows and shrinks in its own LateStep. The last sound of each sort is
 * remembered, so that it can be stopped on destruction.
 */
#include "battle/entities/controller/CAnimationEvent.h"

#include "engine/Numbers.h"
#include "engine/scene/ComponentClass.h"
#include "engine/world/AudioSource.h"
#include "engine/world/ParticleSystem.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

using engine::SceneObject;

namespace {

constexpr float TrailPoints = 8;  // one a frame

// An index outside the list gives null, so callers have one check for a wrong number and an empty
// slot. The -1 of NumberBeforeBar ends here too.
template <class T>
T* At(const std::vector<engine::Ref<T>>& list, int index) {
    return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)].Get() : nullptr;
}

// "3|Lobby" gives 3. Without a bar the whole text is taken as the number, and text that is no
// number gives -1, which no list has.
int NumberBeforeBar(std::string_view text) {
    return engine::ParseNumber<int>(text.substr(0, text.find('|'))).value_or(-1);
}

// "3|Lobby" gives "Lobby", and a second bar would end that part. The result is a view into the
// text, so it must not outlive it.
std::string_view BehindBar(std::string_view text) {
    const std::vector<std::string_view> parts = engine::Split(text, '|');
    return parts.size() > 1 ? parts[1] : "";
}

// False while there is no screen manager or no current panel; asking does not create the manager.
bool IsCurrentPanel(std::string_view name) {
    const CUxManager* screens = CUxManager::Existing();
    const CUxBase* panel = screens ? screens->GetCurrentUxBase() : nullptr;
    return panel && panel->Name == name;
}

// Goes down the whole tree, because a child that was switched off itself would stay hidden under
// an active parent.
void ShowAll(SceneObject& object) {
    object.SetActive(true);
    for (SceneObject* child : object.Children()) ShowAll(*child);
}

}  // namespace

// Also ends a fade in progress; with a rate of 0 the trail keeps its full length until told
// otherwise.
void WeaponTrail::Activate() {
    mLength = 1;
    mFadePerSecond = 0;
}

void WeaponTrail::Deactivate() {
    mLength = 0;
    points.clear();
}

void WeaponTrail::FadeOut(float seconds) {
    // Without a positive time there is nothing to fade over, and the division below would fail or
    // give a trail that grows.
    if (seconds <= 0) return Deactivate();
    // A rate, not a deadline: 0.5 seconds gives 2 a second, which brings a full trail of length 1
    // to 0 in that time.
    mFadePerSecond = 1 / seconds;
}

void WeaponTrail::LateStep(float seconds) {
    mLength -= mFadePerSecond * seconds;
    // A trail that is off has length 0 and leaves here on each step, so it gathers no points.
    if (mLength <= 0) return Deactivate();
    points.insert(points.begin(), Owner()->Position());
    // The newest point is in front, so the cut takes the oldest. A length of 0.3 allows 2.4
    // points, rounded up to 3. The minimum keeps resize from adding blank points while a trail is
    // still short.
    points.resize(std::min(points.size(), engine::Ceil<size_t>(mLength * TrailPoints)));
}

void CAnimationEvent::Describe(engine::ClassTable<CAnimationEvent>& table) {
    // The two lists are registered under names other than those of their members, so renaming a
    // member does not change the name in the table.
    table.Field("Particles", &CAnimationEvent::particleList)
        .Field("WeaponTrails", &CAnimationEvent::WeaponTrailList)
        .Call("PlayParticle", &CAnimationEvent::PlayParticle)
        .Call("StopParticle", &CAnimationEvent::StopParticle)
        .Call("DeactiveParticle", &CAnimationEvent::DeactiveParticle)
        .Call("ActiveParticle", &CAnimationEvent::ActiveParticle)
        .Call("PlayParticleInsideScene", &CAnimationEvent::PlayParticleInsideScene)
        .Call("PlaySFXHero", &CAnimationEvent::PlaySFXHero)
        .Call("PlayVoiceHero", &CAnimationEvent::PlayVoiceHero)
        .Call("PlaySoundFXUI", &CAnimationEvent::PlaySoundFXUI)
        .Call("ActiveWeaponTrail", &CAnimationEvent::ActiveWeaponTrail)
        .Call("DeactiveWeaponTrail", &CAnimationEvent::DeactiveWeaponTrail)
        .Call("DeactiveSmoothlyWeaponTrail", &CAnimationEvent::DeactiveSmoothlyWeaponTrail);
}

void CAnimationEvent::PlayParticle(int index) {
    SceneObject* effect = At(particleList, index);
    if (!effect) return;
    ShowAll(*effect);
    for (auto* system : effect->GetAllBelow<engine::ParticleSystem>()) {
        // StopParticle leaves emits off, so it has to be set again even for a system that still
        // plays. One that plays is not started anew.
        system->visible = system->emits = true;
        if (!system->IsPlaying()) system->Play();
    }
}

void CAnimationEvent::StopParticle(int index) {
    const SceneObject* effect = At(particleList, index);
    if (!effect) return;
    // Only the emission ends; the object stays active, unlike with DeactiveParticle.
    for (auto* system : effect->GetAllBelow<engine::ParticleSystem>()) system->emits = false;
}

void CAnimationEvent::DeactiveParticle(int index) {
    if (SceneObject* effect = At(particleList, index)) effect->SetActive(false);
}

void CAnimationEvent::ActiveParticle(std::string_view indexAndPanel) {
    SceneObject* effect = At(particleList, NumberBeforeBar(indexAndPanel));
    // Activates just the object itself: children that are switched off stay so, and no system is
    // started. PlayParticle does both.
    if (effect && IsCurrentPanel(BehindBar(indexAndPanel))) effect->SetActive(true);
}

void CAnimationEvent::PlayParticleInsideScene(std::string_view indexAndPanel) {
    // The panel is checked first, so an event for a screen that is no longer current has no
    // effect.
    if (IsCurrentPanel(BehindBar(indexAndPanel))) PlayParticle(NumberBeforeBar(indexAndPanel));
}

// A sound that was not heard is asked for once more.
void CAnimationEvent::PlaySFXHero(std::string_view text) {
    const auto play = [&] {
        // The part behind the bar is the clip; what stands before it is not used.
        return CAudioManager::Instance()->PlaySFX2D(CDataManager::SFX_CHARACTER_BASE_PATH, BehindBar(text),
                                                    false);
    };
    SFXHero = play();
    if (!SFXHero) SFXHero = play();
}

void CAnimationEvent::PlayVoiceHero(std::string_view text) {
    voiceHero =
        CAudioManager::Instance()->PlayVoice2D(CDataManager::SFX_CHARACTER_BASE_PATH, BehindBar(text), false);
}

void CAnimationEvent::PlaySoundFXUI(std::string_view clip) {
    // Here the whole text is the clip name, with no bar to split at.
    soundFXUI = CAudioManager::Instance()->PlaySFX2D(CDataManager::SFX_UI_BASE_PATH, clip, false);
}

void CAnimationEvent::ActiveWeaponTrail(int index) {
    if (WeaponTrail* trail = At(WeaponTrailList, index)) trail->Activate();
}

void CAnimationEvent::DeactiveWeaponTrail(int index) {
    if (WeaponTrail* trail = At(WeaponTrailList, index)) trail->Deactivate();
}

void CAnimationEvent::DeactiveSmoothlyWeaponTrail(std::string_view indexAndSeconds) {
    if (WeaponTrail* trail = At(WeaponTrailList, NumberBeforeBar(indexAndSeconds))) {
        // "2|0.5" fades trail 2 within half a second. Seconds that are missing or unreadable count
        // as 0, which switches the trail off at once.
        trail->FadeOut(engine::ParseNumber<float>(BehindBar(indexAndSeconds)).value_or(0));
    }
}

void CAnimationEvent::Destroyed() {
    // Each member holds just the latest sound of its sort; an earlier one that was replaced is not
    // stopped here.
    for (const engine::Ref<engine::AudioSource>& sound : {SFXHero, voiceHero, soundFXUI}) {
        if (sound) sound->Stop();
    }
}
