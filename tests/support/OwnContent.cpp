#include "support/OwnContent.h"

#include "engine/Numbers.h"

#include <fstream>

OwnContent::OwnContent() : mRealFolders(engine::GameFolders()) {
    engine::Folders folders = mRealFolders;
    folders.content = folders.temporary / "own-content";
    std::filesystem::create_directories(folders.content);
    engine::SetGameFolders(folders);
}

OwnContent::~OwnContent() {
    std::filesystem::remove_all(engine::GameFolders().content);
    engine::SetGameFolders(mRealFolders);
}

void OwnContent::Ship(const std::string& path, std::string_view content) const {
    const std::filesystem::path file = engine::GameFolders().content / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << content;
}

void OwnContent::Borrow(const std::string& path) const {
    Ship(path, engine::ReadFile(mRealFolders.content / path).value());
}

void OwnContent::ShipSilence(const std::string& path, float seconds) const {
    constexpr uint32_t Rate = 8000;  // samples of one byte a second
    const auto number = [](uint32_t value, size_t bytes) {
        return std::string(reinterpret_cast<const char*>(&value), bytes);
    };
    const auto count = engine::Round<uint32_t>(seconds * Rate);
    const std::string format =
        number(1, 2) + number(1, 2) + number(Rate, 4) + number(Rate, 4) + number(1, 2) + number(8, 2);
    Ship(path, "RIFF" + number(count + 36, 4) + "WAVEfmt " + number(16, 4) + format + "data" +
                   number(count, 4) + std::string(count, '\x80'));
}
