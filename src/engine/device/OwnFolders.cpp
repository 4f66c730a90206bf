/*
 * Gives a program a folder of its own, named from the program and its process number, and points
 * both places in GameFolders at it for the whole process. The constructor first clears away what
 * earlier runs left, and the destructor removes the folder. It has to be constructed before other
 * code reads a path from GameFolders and keeps it.
 */
#include "engine/device/OwnFolders.h"

#include "engine/Text.h"
#include "engine/device/Files.h"

#include <unistd.h>

namespace engine {

namespace {

namespace fs = std::filesystem;

// A program that is killed leaves its folder behind. None runs for a day.
void RemoveOld(const fs::path& among, std::string_view program) {
    const auto yesterday = fs::file_time_type::clock::now() - std::chrono::hours(24);
    std::error_code error;
    // Collected first and removed after the loop, so that the directory does not change while it
    // is iterated.
    std::vector<fs::path> old;
    for (fs::directory_iterator at(among, error), end; !error && at != end; at.increment(error)) {
        // The dash keeps similar names apart: "bot" matches "bot-4711" but not "bots-12".
        const bool isOurs = at->path().filename().string().starts_with(std::string(program) + "-");
        std::error_code isGone;
        const auto written = fs::last_write_time(at->path(), isGone);
        if (isOurs && !isGone && written < yesterday) old.push_back(at->path());
    }
    for (const fs::path& folder : old) fs::remove_all(folder, error);
}

}  // namespace

OwnFolders::OwnFolders(std::string_view program) {
    Folders folders = GameFolders();
    RemoveOld(folders.temporary, program);
    mPath = folders.temporary / Format("{0}-{1}", program, getpid());
    // Process numbers come again.
    std::error_code ignored;
    fs::remove_all(mPath, ignored);
    folders.persistent = folders.temporary = mPath;
    SetGameFolders(std::move(folders));
}

OwnFolders::~OwnFolders() {
    std::error_code ignored;
    fs::remove_all(mPath, ignored);
}

}  // namespace engine
