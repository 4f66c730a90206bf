/*
 * Names, checks and clears out the package files on the device. There is no index beside the
 * folder: the file name carries hash and address, and the time of last writing serves as the time
 * of last use. Keep therefore has to be called for each use, or a package in use looks old and is
 * deleted early.
 */
#include "data/PackageCache.h"

#include "core/crypto/ZCrypto.h"
#include "engine/device/Files.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <fstream>

namespace PackageCache {

namespace {

namespace fs = std::filesystem;

// Keep tells packages by this ending; files with another one are removed by age and do not count
// towards the room.
constexpr const char* Extension = ".zip";
// Half a package that nobody went on with for so long is not wanted any more.
constexpr auto AbandonedAfter = std::chrono::hours(24 * 7);

struct KeptPackage {
    fs::path path;
    fs::file_time_type used;
    int64_t bytes;
};

}  // namespace

fs::path PlaceOf(const std::string& address, const std::string& hash) {
    // A hash of 32 digits gives a name of 53 characters: 32, a dash, 16 digits of the address's
    // own hash, and the extension.
    const std::string name = hash + "-" + ZCore::ZCrypto::CalculateSHA256(address).substr(0, 16) + Extension;
    return engine::GameFolders().persistent / "packages" / name;
}

bool HasHash(const fs::path& file, const std::string& hash) {
    std::ifstream stream(file, std::ios::binary);
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (!stream || !digest || !EVP_DigestInit_ex(digest.get(), EVP_sha256(), nullptr)) return false;
    std::vector<char> piece(1 << 18);
    do {
        stream.read(piece.data(), static_cast<std::streamsize>(piece.size()));
        // The last read usually comes up short and sets the stream's fail state, so gcount says
        // how much of the piece is new.
        EVP_DigestUpdate(digest.get(), piece.data(), static_cast<size_t>(stream.gcount()));
    } while (stream);
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    // Without the end of the file the loop stopped on a read error, and the digest covers only a
    // part.
    if (!stream.eof() || !EVP_DigestFinal_ex(digest.get(), bytes, &size)) return false;
    const std::string digits = fmt::format("{:02x}", fmt::join(std::span(bytes, size), ""));
    // Every text starts with an empty one, so an empty hash has to be refused separately.
    return !hash.empty() && digits.starts_with(hash);
}

void Keep(const fs::path& package, int64_t mostBytes) {
    std::error_code error;
    const auto now = fs::file_time_type::clock::now();
    fs::last_write_time(package, now, error);
    std::vector<KeptPackage> others;
    for (const fs::directory_entry& file : fs::directory_iterator(package.parent_path(), error)) {
        const auto used = file.last_write_time(error);
        if (error || file.path() == package) continue;
        if (file.path().extension() == Extension) {
            others.push_back({file.path(), used, static_cast<int64_t>(file.file_size(error))});
        } else if (now - used > AbandonedAfter) {
            fs::remove(file.path(), error);
        }
    }
    std::ranges::sort(others, std::greater(), &KeptPackage::used);
    int64_t room = mostBytes - static_cast<int64_t>(fs::file_size(package, error));
    // Goes from the latest used to the oldest. With 100 bytes allowed, 40 for this package and
    // others of 50, 20 and 5, room runs 60, 10, -10, -15: the last two go, although the 5 alone
    // would have fitted.
    for (const KeptPackage& other : others) {
        room -= other.bytes;
        if (room < 0) fs::remove(other.path, error);
    }
}

}  // namespace PackageCache
