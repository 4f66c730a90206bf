#include "engine/Log.h"
#include "engine/device/Memory.h"
#include "engine/device/OwnFolders.h"

#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

bool hasLoggedError = false;

void ShowOnlyErrors(engine::LogLevel level, std::string_view text) {
    if (level != engine::LogLevel::Error) return;
    hasLoggedError = true;
    std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
}

}  // namespace

// The benchmarks run on a device of their own: the player's options would change what they measure, and they
// would change the player's saved game. An error in the log fails the run.
int main(int count, char** arguments) {
    engine::PrepareMemory();
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return EXIT_FAILURE;

    const engine::OwnFolders folders("bench");
    engine::SetLogSink(ShowOnlyErrors);

    benchmark::RunSpecifiedBenchmarks();
    return hasLoggedError ? EXIT_FAILURE : EXIT_SUCCESS;
}
