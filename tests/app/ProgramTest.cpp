#include "support/Program.h"

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>

// Sounds are decoded by a library that would keep Ctrl+C to itself.
TEST(Game, EndsInOrderWhenToldTo) {
    Program game("vorn", {"--headless", "--seconds", "20"}, STDERR_FILENO);
    // Its first words come once it runs.
    EXPECT_NE(game.ReadLine(), "");
    const auto start = std::chrono::steady_clock::now();
    const int status = game.End(SIGINT);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << status;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15));
}
