#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/device/Files.h"
#include "engine/device/Memory.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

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

    engine::Folders folders = engine::GameFolders();
    folders.temporary = std::filesystem::temp_directory_path() / ("vorn-bench-" + engine::ToText(getpid()));
    folders.persistent = folders.temporary / "persistent";
    engine::SetGameFolders(folders);
    engine::SetLogSink(ShowOnlyErrors);

    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folders.temporary);
    return hasLoggedError ? EXIT_FAILURE : EXIT_SUCCESS;
}
