/*
 * Checks that stored settings and secrets survive a restart, a killed process and damaged files.
 * The fixture points the persistent folder at an empty directory, and dropping the singletons
 * makes the next access load from disk again. So a test writes values, restarts, and compares what
 * it reads with what reached the files. Two tests also edit the files by hand to see how loading
 * copes with them.
 */
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Singleton.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

using namespace engine;

// A device of its own for each test.
class PreferencesTest : public testing::Test {
protected:
    void SetUp() override {
        // Files left by an earlier test would otherwise be loaded as this one's settings.
        std::filesystem::remove_all(mFolder);
        SetGameFolders({.content = mBefore.content, .persistent = mFolder, .temporary = mBefore.temporary});
    }
    void TearDown() override {
        // Dropped while the folders still point at the test's device, so that nothing loaded from
        // there outlives the test.
        DropAllSingletons();
        SetGameFolders(mBefore);
    }
    // What the next start of the game does.
    void Restart() {
        Preferences::Save();
        DropAllSingletons();
    }

    // Both members read the folders at construction, before SetUp replaces them.
    const Folders mBefore = GameFolders();
    const std::filesystem::path mFolder = GameFolders().temporary / "device";
};

TEST_F(PreferencesTest, RememberEveryKindOfValue) {
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), -1);
    EXPECT_EQ(Preferences::GetText("SelectedHero"), "");
    // Chosen as values that a text format easily spoils: the lowest int, a fraction without an
    // exact binary form, quotes with a line break, and a byte that is not valid UTF-8.
    Preferences::SetInt("Graphic", std::numeric_limits<int>::min());
    Preferences::SetFloat("VolumeMusic", 0.1f);
    Preferences::SetText("SelectedHero", "\"Đấu\"\n");
    Preferences::SetText("Damaged", "a\xff z");
    Preferences::SetText("Gone", "x");
    Preferences::Delete("Gone");
    Restart();
    EXPECT_EQ(Preferences::GetInt("Graphic"), std::numeric_limits<int>::min());
    EXPECT_EQ(Preferences::GetFloat("VolumeMusic"), 0.1f);
    EXPECT_EQ(Preferences::GetText("SelectedHero"), "\"Đấu\"\n");
    EXPECT_EQ(Preferences::GetText("Damaged"), "a\xff z");
    EXPECT_FALSE(Preferences::Has("Gone"));
    Preferences::DeleteAll();
    Restart();
    EXPECT_FALSE(Preferences::Has("Graphic"));
}

TEST_F(PreferencesTest, SurviveAKillBetweenFrames) {
    int frames[2];
    ASSERT_EQ(pipe(frames), 0);
    const pid_t game = fork();
    if (game == 0) {
        for (int frame = 1;; ++frame) {
            Preferences::SetInt("Frame", frame);
            Preferences::SetInt("Same", frame);
            Preferences::Save();
            // The number is sent only after Save returned, so the file holds at least the last
            // frame that the parent has read. It may hold a later one, hence the check for greater
            // or equal.
            if (write(frames[1], &frame, sizeof frame) != sizeof frame) _exit(1);
        }
    }
    int last = 0;
    while (last < 20 && read(frames[0], &last, sizeof last) == sizeof last) {
    }
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    EXPECT_GE(Preferences::GetInt("Frame"), last);
    // Both keys were set before the same Save, so they differ only if a half-written state became
    // visible.
    EXPECT_EQ(Preferences::GetInt("Frame"), Preferences::GetInt("Same"));
    close(frames[0]);
    close(frames[1]);
}

TEST_F(PreferencesTest, KeepADamagedFileAside) {
    ASSERT_TRUE(WriteFile(mFolder / "preferences.json", "{\"Graphic\":3"));
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), -1);
    Preferences::SetInt("Graphic", 2);
    Restart();
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), 2);
    // The unreadable bytes are kept under another name, although the new value 2 has been saved in
    // their place.
    EXPECT_EQ(ReadFile(mFolder / "preferences.json.damaged"), "{\"Graphic\":3");
}

TEST_F(PreferencesTest, KeepSecretsUnreadable) {
    EXPECT_EQ(Secrets::Get("RememberPass"), "");
    Secrets::Set("RememberPass", "hunter2");
    Restart();
    EXPECT_EQ(Secrets::Get("RememberPass"), "hunter2");

    for (const auto& file : std::filesystem::directory_iterator(mFolder)) {
        EXPECT_EQ(ReadFile(file.path())->find("hunter2"), std::string::npos);
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file.path();
    }

    DropAllSingletons();
    std::string sealed = ReadFile(mFolder / "secrets").value();
    // Flipping one bit of the last byte is enough: the secret reads as empty and the altered bytes
    // move to the damaged file.
    sealed.back() ^= 1;
    ASSERT_TRUE(WriteFile(mFolder / "secrets", sealed));
    EXPECT_EQ(Secrets::Get("RememberPass"), "");
    EXPECT_EQ(ReadFile(mFolder / "secrets.damaged"), sealed);
}

}  // namespace
