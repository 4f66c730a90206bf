/*
 * Swaps the engine's content folder for one below the temporary folder while the object lives, and
 * fills it file by file.
 */
#include "support/OwnContent.h"

#include "support/Wav.h"

#include <fstream>

OwnContent::OwnContent() : mRealFolders(engine::GameFolders()) {
    engine::Folders folders = mRealFolders;
    folders.content = folders.temporary / "own-content";
    std::filesystem::create_directories(folders.content);
    engine::SetGameFolders(folders);
}

OwnContent::~OwnContent() {
    // Deletes the test's folder, so it has to run before the real folders are set back.
    std::filesystem::remove_all(engine::GameFolders().content);
    engine::SetGameFolders(mRealFolders);
}

void OwnContent::Ship(const std::string& path, std::string_view content) const {
    const std::filesystem::path file = engine::GameFolders().content / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << content;
}

void OwnContent::Borrow(const std::string& path) const {
    // The kept folders still lead to the game's content, while the current ones lead to the
    // test's.
    Ship(path, engine::ReadFile(mRealFolders.content / path).value());
}

void OwnContent::ShipSilence(const std::string& path, float seconds) const { Ship(path, SilentWav(seconds)); }
