/*
 * Finds the game's folders, and reads and replaces whole files. Replacing writes a hidden
 * neighbour file, syncs it, renames it over the old name and then syncs the folder, in that order.
 * The folders are one shared value, worked out from the environment at the first use and kept
 * until SetGameFolders replaces it.
 */
#include "engine/device/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>

namespace engine {

namespace {

namespace fs = std::filesystem;

// A variable that is set but empty counts as unset.
fs::path FromEnvironment(const char* name, const fs::path& otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? fs::path(value) : otherwise;
}

fs::path HomeFolder() {
    const passwd* user = getpwuid(getuid());
    return FromEnvironment("HOME", user ? user->pw_dir : ".");
}

Folders DefaultFolders() {
    const fs::path home = HomeFolder();
    return {.content = FromEnvironment("VORN_CONTENT", VORN_CONTENT_DIR),
            .persistent = FromEnvironment("XDG_DATA_HOME", home / ".local/share") / "vorn",
            .temporary = FromEnvironment("XDG_CACHE_HOME", home / ".cache") / "vorn"};
}

Folders& FoldersInUse() {
    static Folders folders = DefaultFolders();
    return folders;
}

// A new name is only safe on disk when its folder is.
void SyncFolder(const fs::path& folder) {
    const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return;
    fsync(file);
    close(file);
}

}  // namespace

const Folders& GameFolders() { return FoldersInUse(); }
void SetGameFolders(Folders folders) { FoldersInUse() = std::move(folders); }

std::optional<std::string> ReadFile(const fs::path& path) {
    std::error_code error;
    // A folder can be opened as a stream too, so it is turned away here.
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string content(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(content.data(), static_cast<std::streamsize>(content.size()))) return std::nullopt;
    return content;
}

bool WriteFile(const fs::path& path, std::string_view content) {
    const fs::path folder = path.has_parent_path() ? path.parent_path() : fs::path(".");
    std::error_code error;
    fs::create_directories(folder, error);
    // In the same folder, since rename cannot cross file systems. "a/save" gives "a/.save.XXXXXX",
    // and mkostemp replaces the X's in place.
    std::string beside = (folder / ("." + path.filename().string() + ".XXXXXX")).string();
    const int file = mkostemp(beside.data(), O_CLOEXEC);
    if (file < 0) return false;
    // Synced before the rename, or a power cut could leave the new name with missing content.
    const bool written = WriteAll(file, content) && fsync(file) == 0;
    // Closing comes first, so that the descriptor is freed even after a failed write.
    if (close(file) != 0 || !written || rename(beside.c_str(), path.c_str()) != 0) {
        unlink(beside.c_str());
        return false;
    }
    SyncFolder(folder);
    return true;
}

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        // May take less than offered: if it takes 4 of 10 bytes, the next round offers 6.
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

}  // namespace engine
