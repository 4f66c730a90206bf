// The first evening as it is seen: every frame is painted, as in a window on a machine without a graphics
// card.

#include "../../../bench/engine/SoftwareScreen.h"
#include "../Memory.h"
#include "../Soak.h"
#include "Newcomer.h"
#include "engine/Random.h"
#include "engine/device/Memory.h"

#include <fmt/format.h>

namespace {

// After the first of them he has seen most kinds of screens, and new heroes: nothing may grow any more.
constexpr int FirstNodes = 4, Nodes = 8;
// With the server, and what the game fetches ahead.
constexpr int MostMegabytes = 800, SpareMegabytes = 50;

TEST(Painting, FillsNoMemory) {
    engine::PrepareMemory();
    engine::SeedRandom(Soak::Seed());
    SoftwareScreen screen;
    Newcomer player;
    player.onFrame = [&] {
        screen.Draw();
        // At once, while the machine has some left.
        if (const int now = MegabytesTaken(); now > MostMegabytes)
            throw std::runtime_error(fmt::format("{} MB at {}", now, player.Screen()));
    };
    player.Arrive("Pellowin");
    int before = 0;
    for (int node = 1; node <= Nodes && player.Conquer(node); ++node) {
        fmt::print("{} MB after node {}\n", MegabytesTaken(), node);
        std::fflush(stdout);
        if (node == FirstNodes) before = MegabytesTaken();
    }
    EXPECT_LE(MegabytesTaken(), before + SpareMegabytes);
}

}  // namespace
