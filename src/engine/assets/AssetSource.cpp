/*
 * Offers the files of a folder or a zip archive as a source. Both list their paths once, in the
 * constructor, and Read finds only what is on that list, so a file that appears later is not
 * found. The lists do not change afterwards, which lets a worker search them without a lock; only
 * the archive itself needs one.
 */
#include "engine/Log.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"

#include <zip.h>

#include <mutex>
#include <unordered_map>

namespace engine {

namespace {

namespace fs = std::filesystem;

// In bytes: 128 * 1048576 = 134217728. Compared with the stated size before any memory is taken
// for an entry.
constexpr uint64_t LargestEntry = 128u << 20;

class Folder : public AssetSource {
public:
    explicit Folder(const std::string& folder) : mFolder(folder) {
        std::error_code error;
        // With an error code the iterator does not throw. An error ends the walk, and the paths
        // found so far stay.
        for (fs::recursive_directory_iterator file(mFolder, error), end; !error && file != end;
             file.increment(error)) {
            if (file->is_regular_file(error))
                mPaths.push_back(file->path().lexically_relative(mFolder).string());
        }
        if (error) LogError("cannot read the folder " + folder + ": " + error.message());
        // Folders are walked in no particular order; Read's binary search needs a sorted list.
        std::sort(mPaths.begin(), mPaths.end());
    }

    const std::vector<std::string>& Paths() const override { return mPaths; }
    bool Read(const std::string& path, std::string& content) const override {
        if (!std::binary_search(mPaths.begin(), mPaths.end(), path)) return false;
        std::optional<std::string> read = ReadFile(mFolder / path);
        if (read) content = std::move(*read);
        return read.has_value();
    }

private:
    const fs::path mFolder;
    std::vector<std::string> mPaths;
};

// Whether a name from an archive stays below the place where the archive is used.
bool StaysInside(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find('\\') != name.npos) return false;
    // Whole pieces are compared: "a/../b.txt" is refused, "a..b.txt" is not.
    const std::vector<std::string_view> pieces = Split(name, '/');
    return std::find(pieces.begin(), pieces.end(), "..") == pieces.end();
}

class Archive : public AssetSource {
public:
    // Takes over the archive, which the destructor closes. The prefix is compared in any letter
    // case, but names are stored as the archive spells them, and Read wants that spelling.
    Archive(zip_t* archive, std::string_view prefix) : mArchive(archive) {
        const zip_int64_t count = zip_get_num_entries(archive, 0);
        for (zip_int64_t i = 0; i < count; ++i) {
            const auto index = static_cast<zip_uint64_t>(i);
            const char* text = zip_get_name(archive, index, 0);
            const std::string_view name = text ? text : "";
            if (!Equal(name.substr(0, prefix.size()), prefix, Case::Ignore) || name.ends_with('/')) continue;
            if (!StaysInside(name)) {
                LogWarning("an archive names a file outside of it: " + std::string(name));
            } else if (mEntries.emplace(name, index).second) {
                // Reached only for a new name: of two entries with the same name the first counts,
                // and the path is listed once.
                mPaths.emplace_back(name);
            }
        }
    }
    Archive(const Archive&) = delete;
    ~Archive() override { zip_discard(mArchive); }

    const std::vector<std::string>& Paths() const override { return mPaths; }
    bool Read(const std::string& path, std::string& content) const override;

private:
    zip_t* const mArchive;
    mutable std::mutex mLock;  // an archive is read by one thread at a time
    std::unordered_map<std::string, zip_uint64_t> mEntries;
    std::vector<std::string> mPaths;
};

bool Archive::Read(const std::string& path, std::string& content) const {
    const auto entry = mEntries.find(path);
    if (entry == mEntries.end()) return false;
    const std::lock_guard guard(mLock);
    zip_stat_t stat;
    if (zip_stat_index(mArchive, entry->second, 0, &stat) != 0 || !(stat.valid & ZIP_STAT_SIZE)) return false;
    if (stat.size > LargestEntry) return false;
    zip_file_t* file = zip_fopen_index(mArchive, entry->second, 0);
    if (!file) return false;
    content.resize(stat.size);
    size_t at = 0;
    // One call may give less than was asked for, so it goes on until the buffer is full. An early
    // end or an error leaves `at` short, and the entry then counts as not read.
    while (at < content.size()) {
        const zip_int64_t size = zip_fread(file, content.data() + at, content.size() - at);
        if (size <= 0) break;
        at += static_cast<size_t>(size);
    }
    // The end of an entry is where its checksum is compared; there must be nothing more.
    char more;
    const bool whole = at == content.size() && zip_fread(file, &more, 1) == 0;
    zip_fclose(file);
    return whole;
}

}  // namespace

std::unique_ptr<AssetSource> FolderSource(const std::string& folder) {
    return std::make_unique<Folder>(folder);
}

std::unique_ptr<AssetSource> ArchiveSource(const std::string& file, std::string_view prefix) {
    zip_t* archive = zip_open(file.c_str(), ZIP_RDONLY, nullptr);
    return archive ? std::make_unique<Archive>(archive, prefix) : nullptr;
}

}  // namespace engine
