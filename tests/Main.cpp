#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Singleton.h"

namespace {

// Every test begins as the first start of the game on a new device.
class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        engine::Frame::Reset();
        engine::DropAllSingletons();
        engine::Folders folders = engine::GameFolders();
        folders.persistent = folders.temporary / "persistent";
        std::filesystem::remove_all(folders.persistent);
        engine::SetGameFolders(folders);
    }
    void OnTestProgramEnd(const testing::UnitTest&) override { engine::DropAllSingletons(); }
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return RUN_ALL_TESTS();
}
