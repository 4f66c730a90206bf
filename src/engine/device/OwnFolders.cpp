#include "engine/device/OwnFolders.h"

#include "engine/Text.h"
#include "engine/device/Files.h"

#include <unistd.h>

namespace engine {

OwnFolders::OwnFolders(std::string_view program) {
    Folders folders = GameFolders();
    mPath = folders.temporary / Format("{0}-{1}", program, getpid());
    folders.persistent = folders.temporary = mPath;
    SetGameFolders(std::move(folders));
}

OwnFolders::~OwnFolders() {
    std::error_code ignored;
    std::filesystem::remove_all(mPath, ignored);
}

}  // namespace engine
