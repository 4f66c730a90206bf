#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

// Packages that were fetched stay on the device, each under its address and hash, until room runs out. All
// but the first may be called beside the game.
namespace PackageCache {

std::filesystem::path PlaceOf(const std::string& address, const std::string& hash);
// Whether the hash, 32 hexadecimal digits, is the beginning of the file's SHA-256.
bool HasHash(const std::filesystem::path& file, const std::string& hash);
// Notes that a package is in use, and deletes those that were not for the longest time until all others take
// at most so many bytes.
void Keep(const std::filesystem::path& package, int64_t mostBytes);

}  // namespace PackageCache
