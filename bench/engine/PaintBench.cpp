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

void PaintScene(benchmark::State& state, const char* scene, float seconds) {
    RegisterGame();
    Input::FeedScreen({2048, 1152}, 0);
    Scene::Load(scene);
    DrawFrames(state, seconds);
}
BENCHMARK_CAPTURE(PaintScene, Battle, "SampleBattle", 0)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PaintScene, Campfire, "StartingupScene", 1.0f / 60)->Unit(benchmark::kMillisecond);

void PaintShop(benchmark::State& state) {
    RegisterGame();
    Input::FeedScreen({2048, 1152}, 0);
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    Build("Prefabs/Samples/Shop", canvas);
    DrawFrames(state, 0);
}
BENCHMARK(PaintShop)->Unit(benchmark::kMillisecond);

}  // namespace
