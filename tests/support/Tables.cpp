#include "support/Tables.h"

#include "engine/device/Files.h"

#include <fstream>

namespace {

void SetContentFolder(const std::filesystem::path& content) {
    engine::Folders folders = engine::GameFolders();
    folders.content = content;
    engine::SetGameFolders(folders);
}

}  // namespace

OwnTables::OwnTables(std::initializer_list<std::pair<std::string, std::string>> tables)
    : mShippedContent(engine::GameFolders().content) {
    const std::filesystem::path content = engine::GameFolders().persistent / "content";
    const std::filesystem::path database = content / "Configs/Database";
    std::filesystem::create_directories(database);
    for (const auto& [name, text] : tables) std::ofstream(database / (name + ".txt")) << text;
    SetContentFolder(content);
}

OwnTables::~OwnTables() { SetContentFolder(mShippedContent); }
