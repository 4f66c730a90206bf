#include "support/Tables.h"

#include "engine/Singleton.h"
#include "engine/device/Files.h"

#include <fstream>

namespace {

struct Documents : engine::Singleton<Documents> {
    std::vector<engine::SharedJson> kept;
};

void SetContentFolder(const std::filesystem::path& content) {
    engine::Folders folders = engine::GameFolders();
    folders.content = content;
    engine::SetGameFolders(folders);
}

}  // namespace

const engine::Json& Doc(std::string_view text) {
    std::string why;
    const engine::SharedJson document = engine::ParseShared(text, &why);
    if (!document) throw std::invalid_argument(why);
    return *Documents::Instance()->kept.emplace_back(document);
}

OwnTables::OwnTables(std::initializer_list<std::pair<std::string, std::string>> tables)
    : mShippedContent(engine::GameFolders().content) {
    const std::filesystem::path content = engine::GameFolders().persistent / "content";
    const std::filesystem::path database = content / "Configs/Database";
    std::filesystem::create_directories(database);
    for (const auto& [name, text] : tables) std::ofstream(database / (name + ".txt")) << text;
    SetContentFolder(content);
}

OwnTables::~OwnTables() { SetContentFolder(mShippedContent); }
