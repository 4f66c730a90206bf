/*
 * Keeps the clock of the game and runs its systems once per frame in a set order. Advance first
 * fixes the real and scaled lengths of the frame, then hands them to input, fixed steps, routines,
 * tweens, the world and animators. All of it shares one state, which the setters change and Reset
 * replaces.
 */
#include "engine/Frame.h"

#include "engine/assets/Asset.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneWorld.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/EventSystem.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float LongestFrame = 1.0f / 3;

struct FrameState {
    float seconds = 0;
    float realSeconds = 0;
    double time = 0;
    double untilFixed = 0;  // scaled time that no fixed step has used yet
    float fixedSeconds = 0.05f;
    float timeScale = 1;
    int count = 0;
    int rate = 60;
    bool quit = false;
};
FrameState frame;

void RunFixedSteps() {
    // Sums of frame lengths must not miss a step by their last bit.
    constexpr double Tolerance = 1e-6;
    frame.untilFixed += frame.seconds;
    // A frame of 1/3 second runs six steps of 0.05 and leaves about 0.033 for the next. The scale
    // is checked again before each step, so a step that sets it to 0 stops the rest.
    while (frame.timeScale > 0 && frame.untilFixed + Tolerance >= frame.fixedSeconds) {
        frame.untilFixed -= frame.fixedSeconds;
        Input::BeginFixedStep();
        SceneWorld::Get().RunFixed(frame.fixedSeconds);
        Input::EndFixedStep();
    }
}

}  // namespace

void Frame::Advance(float seconds) {
    SceneWorld& world = SceneWorld::Get();
    frame.realSeconds = std::clamp(seconds, 0.0f, LongestFrame);
    // Computed once, so a new time scale changes the frame's length only from the next Advance on.
    frame.seconds = frame.realSeconds * frame.timeScale;
    frame.time += frame.seconds;
    ++frame.count;
    Scene::DeliverMessages();
    AssetStore::FinishLoads();
    Scene::FinishLoads();
    Input::BeginFrame();
    EventSystem::Run(frame.realSeconds);
    RunFixedSteps();
    Routines::Run(frame.seconds);
    Tween::Run(frame.seconds, frame.realSeconds);
    world.RunFrame(frame.seconds);
    Animator::Run(frame.seconds, frame.realSeconds);
    world.RunLate(frame.seconds);
    // Comes after the frame, late and animator steps, so what they destroy can still go in this
    // frame.
    world.Bury(frame.seconds);
    Preferences::Save();
}

void Frame::Pause(bool begins) {
    SceneWorld::Get().RunPause(begins);
    // A game in the background may be ended without another frame.
    Preferences::Save();
}

void Frame::Quit() {
    // The flag is set before the quit steps run, so a step that calls Quit again returns here.
    if (std::exchange(frame.quit, true)) return;
    SceneWorld::Get().RunQuit();
    Preferences::Save();
}

bool Frame::HasQuit() { return frame.quit; }
float Frame::Seconds() { return frame.seconds; }
float Frame::RealSeconds() { return frame.realSeconds; }
double Frame::Time() { return frame.time; }
int Frame::Count() { return frame.count; }
float Frame::FixedSeconds() { return frame.fixedSeconds; }
// The lower limit also keeps RunFixedSteps finite: a step of 0 would never use up the waiting
// time.
void Frame::SetFixedSeconds(float seconds) { frame.fixedSeconds = std::max(seconds, 0.001f); }
float Frame::TimeScale() { return frame.timeScale; }
void Frame::SetTimeScale(float scale) { frame.timeScale = std::max(scale, 0.0f); }

int Frame::Rate() { return frame.rate; }
void Frame::SetRate(int perSecond) { frame.rate = std::max(perSecond, 1); }

// The scene is cleared before Bury, and the clock goes last, which also takes back the quit flag.
void Frame::Reset() {
    Scene::Clear();
    SceneWorld::Get().Bury(0);
    Routines::Clear();
    Tween::Clear();
    EventSystem::Reset();
    Input::Reset();
    frame = FrameState();
}

}  // namespace engine
