/*
 * Times whole frames of a crowded scene, first without painting and then with it. MakeBusyScreen
 * clears the previous scene and builds the objects; the headless cases change one label's text or
 * move the pointer before each frame, so that their times can be compared with the case where both
 * stay the same. DrawnFrame leaves the scene alone and paints it after each advance.
 */
#include "SoftwareScreen.h"
#include "engine/Frame.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/world/Camera.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

class Stepper : public Component {
protected:
    void FrameStep(float) override { benchmark::DoNotOptimize(++mCount); }

private:
    int mCount = 0;
};

// 2,000 objects, 500 of them stepped, 300 widgets. Gives one of its labels.
Label* MakeBusyScreen() {
    Frame::Reset();
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    Label* clock = nullptr;
    SceneObject* panel = nullptr;
    for (int i = 0; i < 2000; ++i) {
        // The first 300 objects are widgets in 15 panels: object 40 is a panel on the canvas, and
        // 41 to 59 are its children. Odd ones are labels and even ones images, so the label
        // returned is that of object 299. The other 1,700 objects have no parent.
        const bool isWidget = i < 300;
        const bool isPanel = isWidget && i % 20 == 0;
        SceneObject* object = SceneObject::Create("Object", isPanel ? canvas : isWidget ? panel : nullptr);
        if (isPanel) panel = object;
        if (isWidget && i % 2) {
            clock = object->Add<Label>();
            clock->SetText("12:34");
        } else if (isWidget) {
            object->Add<Image>();
        }
        if (i % 4 == 0) object->Add<Stepper>();
    }
    return clock;
}

// Each frame one label may get another text, and the pointer may move.
void HeadlessFrame(benchmark::State& state, std::vector<std::string> texts, float pointerSpeed) {
    Label* clock = MakeBusyScreen();
    size_t frame = 0;
    for (auto _ : state) {
        // A single text is set again unchanged in each frame, while two texts take turns.
        clock->SetText(texts[++frame % texts.size()]);
        // At speed 7 the pointer starts again from the left after 292 frames: frame 293 gives
        // 2051, which wraps to 3.
        if (pointerSpeed > 0)
            Input::FeedPointer({std::fmod(static_cast<float>(frame) * pointerSpeed, 2048.0f), 500}, false);
        Frame::Advance(0.001f);
    }
    Frame::Reset();
}
BENCHMARK_CAPTURE(HeadlessFrame, Still, {"12:34"}, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HeadlessFrame, ClockRuns, {"12:34", "12:35"}, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HeadlessFrame, TextGrows, {"9", "10"}, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HeadlessFrame, PointerMoves, {"12:34"}, 7)->Unit(benchmark::kMicrosecond);

void DrawnFrame(benchmark::State& state) {
    MakeBusyScreen();
    SceneObject::Create("Eye")->Add<Camera>()->clear = Camera::Clear::Depth;
    SoftwareScreen screen;
    for (auto _ : state) {
        Frame::Advance(0.001f);
        screen.Draw();
    }
    Frame::Reset();
}
BENCHMARK(DrawnFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
