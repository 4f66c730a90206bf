#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// A file that arrives piece by piece, perhaps over several starts of the game. It has its own name only once
// it is whole; until then it stands beside it, together with the server's mark of the version that it is a
// part of.
class PartFile {
public:
    explicit PartFile(const std::filesystem::path& path);
    PartFile(const PartFile&) = delete;
    ~PartFile();

    // False when the file cannot be written, or somebody else is writing it.
    bool Open() const { return mFile >= 0; }
    uint64_t Size() const { return mSize; }
    // Empty when the server gave none.
    const std::string& Version() const { return mVersion; }

    // Drops what there is and begins a part of this version. False, here and below, when the disk refuses.
    bool Restart(const std::string& version);
    bool Append(std::string_view piece);
    // Gives the file, now whole, its own name.
    bool Finish();

private:
    const std::filesystem::path mPath, mPartPath, mVersionPath;
    int mFile = -1;
    uint64_t mSize = 0;
    std::string mVersion;
};

}  // namespace engine
