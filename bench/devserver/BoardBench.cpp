#include "devserver/game/world/Boards.h"
#include "devserver/game/world/Turn.h"
#include "engine/Text.h"
#include "engine/device/Files.h"

#include <benchmark/benchmark.h>

namespace {

using namespace devserver;

constexpr int Players = 5000, OnAPage = 100;

void Settle(World& world) {
    Turn turn(world);
    if (world.Knows(Players)) return;  // from the benchmark's trial run
    for (int number = 1; number <= Players; ++number) {
        Run(world.database,
            "insert into player (id, kind, name, salt, password, profile) values (?, 'email', ?, '', '', '')",
            {number, AccountId(number)});
        Player& player = world.Welcome(number);
        player.profile["Level"] = 1 + number % 30;
        for (const char* id : {"h1", "h2", "h3"}) player.AddCharacter(id)["Level"] = 1 + number % 30;
    }
    turn.Commit();
}

// A page of a leaderboard with the asker's own rank, as the menu asks for at every log-in. Others wait
// meanwhile, so it stays below 5 ms with 5,000 players in the file.
void BoardPage(benchmark::State& state) {
    const std::filesystem::path folder = engine::GameFolders().persistent;
    std::filesystem::create_directories(folder);
    World world(folder / "players.sqlite");
    Settle(world);
    for (auto _ : state) {
        Turn turn(world);
        benchmark::DoNotOptimize(devserver::BoardPage(world.Meet(Players / 2), "hpow", 0, OnAPage));
    }
}
BENCHMARK(BoardPage)->Unit(benchmark::kMillisecond);

}  // namespace
