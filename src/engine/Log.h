#pragma once

#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// The engine's own log, on standard error.
void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Where the lines go instead; none for standard error again. May be called from any thread.
using LogSink = void (*)(LogLevel level, std::string_view text);
void SetLogSink(LogSink sink);

}  // namespace engine
