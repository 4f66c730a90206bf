/*
 * Checks that Preferences and Secrets come back from their files after a restart, a kill or
 * damage. Restart saves the preferences and drops the singletons, so the next Get has to load from
 * disk. Tests that damage files do so right after a Restart, while nothing is loaded, and the
 * following Get then meets the damage. ExpectError announces the log messages that this brings.
 */
#include "engine/Singleton.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "support/TestLog.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

using namespace engine;

const std::filesystem::path& Device() { return GameFolders().persistent; }

// What the next start of the game does.
void Restart() {
    // Saving comes first, since dropping the singletons throws away what is held in memory.
    Preferences::Save();
    DropAllSingletons();
}

TEST(Preferences, RememberEveryKindOfValue) {
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), -1);
    EXPECT_EQ(Preferences::GetText("SelectedHero"), "");
    Preferences::SetInt("Graphic", std::numeric_limits<int>::min());
    Preferences::SetFloat("VolumeMusic", 0.1f);
    // Quotes, a line break and, below, a byte that is not valid UTF-8 are what a text format has
    // to escape to give them back unchanged.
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

TEST(Preferences, SurviveAKillBetweenFrames) {
    int frames[2];
    ASSERT_EQ(pipe(frames), 0);
    const pid_t game = fork();
    if (game == 0) {
        // The number goes into the pipe only after Save has returned, so every frame that the
        // parent reads is already on disk.
        for (int frame = 1;; ++frame) {
            Preferences::SetInt("Frame", frame);
            Preferences::SetInt("Same", frame);
            Preferences::Save();
            if (write(frames[1], &frame, sizeof frame) != sizeof frame) _exit(1);
        }
    }
    int last = 0;
    while (last < 20 && read(frames[0], &last, sizeof last) == sizeof last) {
    }
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    // The child may have saved further frames between the last read and the kill, so the stored
    // number can be higher than the one read, but not lower.
    EXPECT_GE(Preferences::GetInt("Frame"), last);
    // Both values were set before the same Save, so a difference would mean that half a state was
    // stored.
    EXPECT_EQ(Preferences::GetInt("Frame"), Preferences::GetInt("Same"));
    close(frames[0]);
    close(frames[1]);
}

TEST(Preferences, KeepADamagedFileAside) {
    ExpectError("is damaged");
    ASSERT_TRUE(WriteFile(Device() / "preferences.json", "{\"Graphic\":3"));
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), -1);
    Preferences::SetInt("Graphic", 2);
    Restart();
    EXPECT_EQ(Preferences::GetInt("Graphic", -1), 2);
    // The file lacks its closing brace. Its bytes stay available under another name, though new
    // preferences have been saved since.
    EXPECT_EQ(ReadFile(Device() / "preferences.json.damaged"), "{\"Graphic\":3");
}

TEST(Preferences, KeepSecretsUnreadable) {
    ExpectError("is damaged");
    EXPECT_EQ(Secrets::Get("RememberPass"), "");
    Secrets::Set("RememberPass", "hunter2");
    Restart();
    EXPECT_EQ(Secrets::Get("RememberPass"), "hunter2");

    for (const auto& file : std::filesystem::directory_iterator(Device())) {
        EXPECT_EQ(ReadFile(file.path())->find("hunter2"), std::string::npos);
        // Only the owner may read or write these files; the key lies in the same folder as what it
        // opens.
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file.path();
    }

    // One damaged file costs nothing, and is put aside at once.
    const auto damage = [](const char* file) {
        std::string content = ReadFile(Device() / file).value();
        // Flipping the lowest bit of the last byte keeps the length, so the damage shows only in
        // the content.
        content.back() ^= 1;
        EXPECT_TRUE(WriteFile(Device() / file, content));
        return content;
    };
    Restart();
    const std::string sealed = damage("secrets");
    const std::string key = damage("secrets.key");
    // Both first files are damaged now, and the value comes from their copies.
    EXPECT_EQ(Secrets::Get("RememberPass"), "hunter2");
    EXPECT_EQ(ReadFile(Device() / "secrets.damaged"), sealed);
    EXPECT_EQ(ReadFile(Device() / "secrets.key.damaged"), key);
    Restart();
    damage("secrets.copy");
    damage("secrets.key.copy");
    // This time the copies are damaged, so the value can only come from first files that were made
    // good again after the damage above.
    EXPECT_EQ(Secrets::Get("RememberPass"), "hunter2");

    // The loss of both does not spoil what comes after.
    Restart();
    damage("secrets");
    damage("secrets.copy");
    EXPECT_EQ(Secrets::Get("RememberPass"), "");
    // The earlier damaged file keeps its name and content, and the later one gets a number, so
    // neither overwrites the other.
    EXPECT_EQ(ReadFile(Device() / "secrets.damaged"), sealed);
    EXPECT_TRUE(ReadFile(Device() / "secrets.damaged2"));
    Secrets::Set("RememberPass", "hunter3");
    Restart();
    for (const char* file : {"secrets.key", "secrets.key.copy"})
        ASSERT_TRUE(WriteFile(Device() / file, "short"));
    // Without a usable key the stored secret cannot be opened, and Get answers as if there were
    // none. The next Set has to work with a new key.
    EXPECT_EQ(Secrets::Get("RememberPass"), "");
    Secrets::Set("RememberPass", "hunter4");
    EXPECT_TRUE(Secrets::Save());
    Restart();
    EXPECT_EQ(Secrets::Get("RememberPass"), "hunter4");

    std::filesystem::remove(Device() / "secrets");
    // A folder under the file's name makes the write fail.
    std::filesystem::create_directory(Device() / "secrets");
    ExpectError("cannot write");
    Secrets::Set("RememberPass", "hunter5");
    EXPECT_FALSE(Secrets::Save());
    // A failed save must not count as done: the change is still waiting, so the second try fails
    // as well instead of reporting success.
    EXPECT_FALSE(Secrets::Save());
}

}  // namespace
