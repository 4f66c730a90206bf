#include "engine/device/Files.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

// Sounds are decoded by a library that would keep Ctrl+C to itself.
TEST(Program, EndsInOrderWhenToldTo) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("vorn");
    std::string words[] = {"env",       "XDG_DATA_HOME=" + engine::GameFolders().persistent.string(),
                           program,     "--headless",
                           "--seconds", "20"};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(),
                         words[4].data(), words[5].data(), nullptr};
    int ends[2];
    ASSERT_EQ(pipe2(ends, O_CLOEXEC), 0);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDERR_FILENO);
    pid_t game = 0;
    ASSERT_EQ(posix_spawnp(&game, "env", &actions, nullptr, arguments, environ), 0);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    // Its first words come once it runs.
    char letter = 0;
    EXPECT_EQ(read(ends[0], &letter, 1), 1);
    const auto start = std::chrono::steady_clock::now();
    kill(game, SIGINT);
    int status = 0;
    waitpid(game, &status, 0);
    close(ends[0]);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << status;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15));
}
