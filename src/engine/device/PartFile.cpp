/*
 * Keeps an unfinished file in ".part" beside its final name, and the version mark in ".version".
 * The constructor opens and locks an earlier part and leaves the write position at its end, so
 * that Append carries on after the first Size bytes; Restart empties it, and Finish renames it
 * into place. A negative mFile means that nothing is open, and Restart, Append and Finish need it
 * open.
 */
#include "engine/device/PartFile.h"

#include "engine/device/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace {

std::filesystem::path Beside(std::filesystem::path path, const char* ending) { return path += ending; }

}  // namespace

PartFile::PartFile(const std::filesystem::path& path)
    : mPath(path), mPartPath(Beside(path, ".part")), mVersionPath(Beside(path, ".version")) {
    std::error_code error;
    std::filesystem::create_directories(mPath.parent_path(), error);
    mFile = open(mPartPath.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (mFile < 0) return;
    const off_t size = lseek(mFile, 0, SEEK_END);
    // LOCK_NB makes a second writer fail here instead of waiting. The lock lasts until the
    // descriptor is closed.
    if (flock(mFile, LOCK_EX | LOCK_NB) != 0 || size < 0) {
        close(mFile);
        mFile = -1;
        return;
    }
    mSize = static_cast<uint64_t>(size);
    mVersion = ReadFile(mVersionPath).value_or("");
}

PartFile::~PartFile() {
    if (mFile >= 0) close(mFile);
}

bool PartFile::Restart(const std::string& version) {
    // Empty first: a part must never stand beside the mark of another version.
    if (ftruncate(mFile, 0) != 0 || lseek(mFile, 0, SEEK_SET) != 0) return false;
    mSize = 0;
    mVersion = version;
    if (!version.empty()) return WriteFile(mVersionPath, version);
    std::error_code error;
    std::filesystem::remove(mVersionPath, error);
    return !error;
}

bool PartFile::Append(std::string_view piece) {
    if (!WriteAll(mFile, piece)) return false;
    mSize += piece.size();
    return true;
}

bool PartFile::Finish() {
    // The content is forced to disk before the rename, so that the final name does not come to
    // stand for a file that is only half written after a crash.
    if (fsync(mFile) != 0 || rename(mPartPath.c_str(), mPath.c_str()) != 0) return false;
    std::error_code error;
    std::filesystem::remove(mVersionPath, error);
    return true;
}

}  // namespace engine
