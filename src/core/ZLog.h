#pragma once

#include "engine/Event.h"
#include "engine/Text.h"

// The game's log. A message passes when its level is at most LogLevel, and then goes to the platform's log or
// to a file, to the text in memory and to whoever listens. Main thread only.
namespace ZCore::ZLog {

constexpr int LOG_EXCEPTION = -1;
constexpr int LOG_IMPORTANT = 0;
constexpr int LOG_WARNING = 1;
constexpr int LOG_FUNCTION = 2;
constexpr int LOG_OTHER = 3;

inline int LogLevel = LOG_EXCEPTION;
inline bool LogToFile = false;
// In the persistent folder.
inline std::string LogPath = "core.log";
inline engine::Event<const std::string&> OnNewLog;

void Log(int level, std::string_view text);
// Fills "{0}", "{1}" and so on, but only for a message that passes.
template <class First, class... More>
void Log(int level, std::string_view msg, const First& first, const More&... more) {
    if (level <= LogLevel) Log(level, engine::Format(msg, first, more...));
}

const std::string& GetLog();
void ClearLog();

}  // namespace ZCore::ZLog
