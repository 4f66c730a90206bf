/*
 * Filters messages by level, writes each to the file or else to the platform's log, adds it to a
 * text that grows until ClearLog, and last tells the listeners.
 */
#include "core/ZLog.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/device/Files.h"

#include <fstream>

namespace ZCore::ZLog {

namespace {

std::string sLogInfo;

engine::LogLevel PlatformLevel(int level) {
    if (level == LOG_EXCEPTION || level == LOG_IMPORTANT) return engine::LogLevel::Error;
    return level == LOG_WARNING ? engine::LogLevel::Warning : engine::LogLevel::Info;
}

bool AppendToFile(std::string_view text) {
    const std::filesystem::path& folder = engine::GameFolders().persistent;
    std::error_code error;
    // The error code only keeps this from throwing; without the folder the file fails to open, and
    // the result below is false.
    std::filesystem::create_directories(folder, error);
    std::ofstream file(folder / LogPath, std::ios::binary | std::ios::app);
    file << '[' << engine::ToText(static_cast<float>(engine::SecondsSinceStart())) << "]: " << text
         << std::flush;
    return file.good();
}

}  // namespace

void Log(int level, std::string_view text) {
    if (level > LogLevel) return;
    // What the file cannot take must not be lost.
    if (!LogToFile || !AppendToFile(text)) engine::Log(PlatformLevel(level), text);
    // Added before the event is raised, so a listener that calls GetLog finds the message there.
    sLogInfo.append(text) += '\n';
    OnNewLog.Raise(std::string(text));
}

const std::string& GetLog() { return sLogInfo; }
void ClearLog() { sLogInfo.clear(); }

}  // namespace ZCore::ZLog
