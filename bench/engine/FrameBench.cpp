#include "engine/Canvas.h"
#include "engine/Frame.h"
#include "engine/Image.h"
#include "engine/Input.h"
#include "engine/Label.h"
#include "engine/SceneObject.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

class Stepper : public Component {
protected:
    void FrameStep(float) override { benchmark::DoNotOptimize(++mCount); }

private:
    int mCount = 0;
};

// A busy screen without a window: 2,000 objects, 500 of them stepped, 300 widgets. Each frame one label may
// get another text, and the pointer may move.
void HeadlessFrame(benchmark::State& state, std::vector<std::string> texts, float pointerSpeed) {
    Frame::Reset();
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    Label* clock = nullptr;
    for (int i = 0; i < 2000; ++i) {
        SceneObject* above = i >= 300 ? nullptr : i % 20 ? canvas->Child(canvas->ChildCount() - 1) : canvas;
        SceneObject* object = SceneObject::Create("Object", above);
        if (above && i % 2) {
            clock = object->Add<Label>();
            clock->SetText(texts[0]);
        } else if (above) {
            object->Add<Image>();
        }
        if (i % 4 == 0) object->Add<Stepper>();
    }
    size_t frame = 0;
    for (auto _ : state) {
        clock->SetText(texts[++frame % texts.size()]);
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

}  // namespace
