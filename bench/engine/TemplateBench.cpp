/*
 * Times the building of a large list from a template, with and without asking for its size. The
 * template is loaded once before each loop, so that only building and clearing away are timed.
 */
#include "engine/Frame.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Rectangle.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// Fifty rows of six objects, as a full list has them.
std::unique_ptr<Asset> LargeTemplate() {
    std::string file =
        R"_({ ".": "panel", "List": { ".": "list of Row", "Grid": { "Row_0..49": { ".": "card tight",
        "Face": "image left 100x100", "(words)": { ".": "column left", "Name": "text gold = Ilse", "Gift": "small = Tea" },
        "Count": { ".": "box right @gift", "Text": "text = 3" } } } } })_";
    std::string why;
    return LoadTemplate("Large", std::move(file), why);
}

void BuildTemplate(benchmark::State& state) {
    const std::unique_ptr<Asset> asset = LargeTemplate();
    for (auto _ : state) {
        static_cast<TemplateAsset&>(*asset).Build();
        // Belongs to the timed work, and keeps the trees of earlier passes from piling up.
        Frame::Reset();
    }
}
BENCHMARK(BuildTemplate)->Unit(benchmark::kMicrosecond);

void BuildAndLayOut(benchmark::State& state) {
    const std::unique_ptr<Asset> asset = LargeTemplate();
    for (auto _ : state) {
        // Differs from BuildTemplate only in asking for the root's size, so the difference between
        // the two times is what that answer costs.
        benchmark::DoNotOptimize(static_cast<TemplateAsset&>(*asset).Build()->Rect()->Size());
        Frame::Reset();
    }
}
BENCHMARK(BuildAndLayOut)->Unit(benchmark::kMicrosecond);

}  // namespace
