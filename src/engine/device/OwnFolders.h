#pragma once

#include <filesystem>
#include <string_view>

namespace engine {

// For programs that play the game beside the player's own: while this exists, they save into folders that are
// gone afterwards, and neither see nor change what the player has saved.
class OwnFolders {
public:
    explicit OwnFolders(std::string_view program);
    OwnFolders(const OwnFolders&) = delete;
    ~OwnFolders();

private:
    std::filesystem::path mPath;
};

}  // namespace engine
