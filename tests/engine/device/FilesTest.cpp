/*
 * Checks that WriteFile puts the new content in place as a whole and that ReadFile gives back the
 * same bytes, or nothing where no file can be read.
 */
#include "engine/device/Files.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

using namespace engine;

TEST(Files, ReplacesWholeFilesAndMakesFolders) {
    const std::filesystem::path folder = GameFolders().temporary / "files";
    const std::filesystem::path file = folder / "deep/er/save.txt";
    EXPECT_EQ(ReadFile(file), std::nullopt);
    EXPECT_TRUE(WriteFile(file, "first"));
    // The explicit length of 8 keeps the leading zero byte, at which a plain C string would end.
    EXPECT_TRUE(WriteFile(file, std::string_view("\0second\n", 8)));
    EXPECT_EQ(ReadFile(file), std::string("\0second\n", 8));
    EXPECT_TRUE(WriteFile(file, ""));
    EXPECT_EQ(ReadFile(file), "");

    EXPECT_EQ(ReadFile(folder), std::nullopt);
    EXPECT_FALSE(WriteFile(folder / "deep", "a folder stands here"));
    EXPECT_FALSE(WriteFile(file / "below a file", ""));
    // One entry means that three writes left no helper file beside save.txt.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "deep/er"), {}), 1);
}

TEST(Files, HoldTheOldOrTheNewContentWhenTheGameIsKilled) {
    const std::filesystem::path file = GameFolders().temporary / "killed.txt";
    const std::string contents[] = {std::string(3'000'000, 'a'), std::string(2'000'000, 'b')};
    ASSERT_TRUE(WriteFile(file, contents[0]));
    for (int i = 0; i < 10; ++i) {
        const pid_t game = fork();
        if (game == 0) {
            // The child never leaves this loop, so only SIGKILL ends it. The contents differ in
            // letter and length, so a mixture matches neither.
            for (int round = 1;; ++round) WriteFile(file, contents[round % 2]);
        }
        usleep(2000 + 1700 * i);
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        const std::optional<std::string> left = ReadFile(file);
        EXPECT_TRUE(left == contents[0] || left == contents[1]) << "killed " << i;
    }
}

}  // namespace
