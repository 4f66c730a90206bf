#pragma once

#include "engine/device/Files.h"

#include <string>
#include <string_view>

// For one test the game ships only what the test gives it. Give everything before the first asset is loaded.
class OwnContent {
public:
    OwnContent();
    OwnContent(const OwnContent&) = delete;
    ~OwnContent();

    // By its path below the content folder, with its extension.
    void Ship(const std::string& path, std::string_view content) const;
    // A file of the real game.
    void Borrow(const std::string& path) const;
    void ShipSilence(const std::string& path, float seconds) const;

private:
    engine::Folders mRealFolders;
};
