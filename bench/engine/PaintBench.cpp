/*
 * Times frames that are advanced and painted in software, for a whole scene and for a single popup
 * built from its template. Each benchmark registers the game, feeds the screen and sets up what is
 * to be seen; DrawFrames then runs the loop and resets the frame state.
 */
#include "SoftwareScreen.h"
#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

void DrawFrames(benchmark::State& state, float seconds) {
    SoftwareScreen screen;
    for (auto _ : state) {
        Frame::Advance(seconds);
        screen.Draw();
    }
    Frame::Reset();
}

void PaintCampfire(benchmark::State& state) {
    RegisterGame();
    Input::FeedScreen(Input::UsualScreen, 0);
    Scene::Load("StartingupScene");
    DrawFrames(state, 1.0f / 60);
}
BENCHMARK(PaintCampfire)->Unit(benchmark::kMillisecond);

void PaintOptions(benchmark::State& state) {
    RegisterGame();
    Input::FeedScreen(Input::UsualScreen, 0);
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    Build("Prefabs/Ux/PopupOption", canvas);
    // No time passes between these frames, unlike the 60th of a second at the campfire.
    DrawFrames(state, 0);
}
BENCHMARK(PaintOptions)->Unit(benchmark::kMillisecond);

}  // namespace
