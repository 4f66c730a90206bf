/*
 * Hands each line to the sink if one is set, and otherwise writes it to standard error behind a
 * prefix for its level.
 */
#include "engine/Log.h"

#include <atomic>
#include <cstdio>

namespace engine {

namespace {
std::atomic<LogSink> logSink = nullptr;
}

void Log(LogLevel level, std::string_view text) {
    // The sink is read once, so another thread cannot take it away between the test and the call.
    if (const LogSink sink = logSink) return sink(level, text);
    static constexpr const char* Names[] = {"", "warning: ", "error: "};
    // The length is passed along because a string_view need not end in a zero.
    std::fprintf(stderr, "%s%.*s\n", Names[static_cast<int>(level)], static_cast<int>(text.size()),
                 text.data());
}

void SetLogSink(LogSink sink) { logSink = sink; }

}  // namespace engine
