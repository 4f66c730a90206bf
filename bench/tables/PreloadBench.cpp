#include "tables/CDataManager.h"

#include <benchmark/benchmark.h>

namespace {

// All tables of the start-up, from their files: below 20 ms.
void PreloadTables(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        engine::DropAllSingletons();
        state.ResumeTiming();
        CDataManager::Instance()->PreloadTables();
    }
}
BENCHMARK(PreloadTables)->Unit(benchmark::kMillisecond);

}  // namespace
