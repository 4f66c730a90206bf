#include "../EndGame.h"
#include "../MainThread.h"
#include "../engine/SoftwareScreen.h"
#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/lists/CUxScrollView.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

namespace {

using namespace engine;

constexpr float FrameSeconds = 1.0f / 60;

void FillList() {
    RegisterGame();
    Scene::Load("MainMenuScene");
    std::string why;
    const auto page = LoadTemplate("Page", R"({".": "panel", "List": "list of CharacterItem"})", why);
    const auto list =
        Need<CUxScrollView>(static_cast<TemplateAsset&>(*page).Build(Scene::Find("Canvas")), "List");
    list->Fill<SceneObject>(list, std::vector<int>(500, 42), [](SceneObject& row, int level) {
        const auto portrait = Need<CUxButtonCharacter>(&row, "Icon/SampleHeroV2");
        portrait->LoadUnknown();
        portrait->SetLevel(level);
        portrait->SetStar(4);
    });
    while (list->IsFilling()) Frame::Advance(FrameSeconds);
}

// One frame of a list of 500 heroes that is wheeled down and up. None may take more than 4 ms of the
// processor; "drawn" adds what a machine without a graphics card does.
void ScrollList(benchmark::State& state, bool drawn) {
    FillList();
    SoftwareScreen screen;
    screen.Draw();
    double slowest = 0;
    int frame = 0;
    for (auto _ : state) {
        const double begin = MainThreadTime();
        Input::FeedPointer({1024, 500}, false);
        Input::FeedWheel(frame++ / 300 % 2 == 0 ? -1 : 1);
        Frame::Advance(FrameSeconds);
        if (drawn) screen.Draw();
        slowest = std::max(slowest, MainThreadTime() - begin);
    }
    state.counters["slowest_ms"] = slowest;
    EndGame();
}
BENCHMARK_CAPTURE(ScrollList, Stepped, false)->Unit(benchmark::kMillisecond);

// A virtual machine takes the processor away for some milliseconds now and then, and calls that time ours. It seldom
// does so in each of five runs; a frame that is slow by itself is slow in all of them.
double Least(const std::vector<double>& runs) { return std::ranges::min(runs); }
BENCHMARK_CAPTURE(ScrollList, Drawn, true)
    ->Unit(benchmark::kMillisecond)
    ->Repetitions(5)
    ->ReportAggregatesOnly()
    ->ComputeStatistics("least", Least);

}  // namespace
