/*
 * Checks that OwnFolders gives a program folders of its own while it lives, removes them at its
 * end, and clears away old ones that bear the same prefix.
 */
#include "engine/device/Files.h"
#include "engine/device/OwnFolders.h"

TEST(OwnFolders, GoWithTheirProgramAndWithThoseThatWereKilled) {
    const engine::Folders players = engine::GameFolders();
    const auto leave = [&](const char* name, int hoursAgo) {
        std::filesystem::create_directories(players.temporary / name);
        const auto now = std::filesystem::file_time_type::clock::now();
        // The time is set last, since creating the folder stamps it with the present.
        std::filesystem::last_write_time(players.temporary / name, now - std::chrono::hours(hoursAgo));
    };
    leave("room-1", 25);
    leave("room-2", 1);
    leave("music", 25);
    std::filesystem::path own;
    {
        const engine::OwnFolders folders("room");
        // The path is copied out, because GameFolders names other folders once this block ends.
        own = engine::GameFolders().persistent;
        EXPECT_NE(own, players.persistent);
        EXPECT_TRUE(engine::WriteFile(own / "preferences.json", "{}"));
    }
    EXPECT_FALSE(std::filesystem::exists(own));
    EXPECT_FALSE(std::filesystem::exists(players.temporary / "room-1"));
    // An hour-old folder may belong to a program that still runs, and music lacks the prefix
    // despite its 25 hours.
    EXPECT_TRUE(std::filesystem::exists(players.temporary / "room-2"));
    EXPECT_TRUE(std::filesystem::exists(players.temporary / "music"));
}
