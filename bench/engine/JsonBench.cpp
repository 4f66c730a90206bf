/*
 * Times the parsing of one large JSON text, which is built once before the loop.
 */
#include "engine/Json.h"

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

namespace {

// As large as the game's largest tables: 5 MB of rows.
std::string LargeTable() {
    std::string text = "[";
    while (text.size() < 5'000'000) {
        text +=
            R"_({"id": "hero_1024", "name": "Sương mù", "level": 31, "rate": 0.125, "skills": [12, 13, 14],)_"
            R"_( "bonus": {"attack": 1250, "health": 98000.5}, "open": true},)_";
        text += '\n';
    }
    // Each row ends with a comma, so an empty object closes the array; without it the text would
    // not be valid JSON.
    return text + "{}]";
}

void ParseTable(benchmark::State& state) {
    const std::string text = LargeTable();
    for (auto _ : state) {
        if (!engine::ParseJson(text)) state.SkipWithError("the table is damaged");
    }
    // Lets the report give bytes per second beside the time.
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(ParseTable)->Unit(benchmark::kMillisecond);

}  // namespace
