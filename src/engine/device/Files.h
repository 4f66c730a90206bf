#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The folders that the game may use. A test or a command line sets others before the game starts.
struct Folders {
    std::filesystem::path content;     // what the game ships; only read
    std::filesystem::path persistent;  // what must be there tomorrow
    std::filesystem::path temporary;   // what may be gone at any time
};
const Folders& GameFolders();
void SetGameFolders(Folders folders);

// The whole file, or none.
std::optional<std::string> ReadFile(const std::filesystem::path& path);
// Replaces the whole file and makes its folder. Whatever happens meanwhile, the file holds its old content or
// the new one. False when it could not be written; the old content is still there then. Only the player's own
// user may read it.
bool WriteFile(const std::filesystem::path& path, std::string_view content);
// Writes all of it to an open file, at its present place.
bool WriteAll(int file, std::string_view content);

}  // namespace engine
