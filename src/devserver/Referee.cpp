/*
 * Lets a separate program decide a bout and reports who won. The question goes out as a file in a
 * fresh folder, the answer comes back as another, and the folder is removed at the end. FightOut
 * counts the callers, waits in Ask, and opens a transaction only to store the replay. No result is
 * a normal outcome that callers must expect.
 */
#include "devserver/Referee.h"

#include "devserver/Helper.h"
#include "devserver/Secrets.h"
#include "devserver/game/modes/Matches.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Files.h"

#include <thread>

namespace devserver {

namespace {

constexpr int MostAtOnce = 2;
constexpr std::chrono::milliseconds Pause(20);

std::atomic<int> underWay = 0;

// What it wrote; nothing when it failed, or did not end in time.
engine::SharedJson Ask(const Bout& bout, std::chrono::seconds patience) {
    // Named as the referee's own folders, of which it removes those that a killed server has left.
    const std::filesystem::path folder = engine::GameFolders().temporary / ("referee-" + NewSecret());
    const std::filesystem::path question = folder / "bout.json", answer = folder / "result.json";
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    engine::SharedJson result;
    const engine::JsonObject terms{
        {"mode", bout.mode}, {"seed", bout.seed}, {"attacker", bout.attacker}, {"defender", bout.defender}};
    if (engine::WriteFile(question, engine::WriteJson(terms))) {
        const auto program = Helper::Start("vorn_referee", {question, answer});
        const auto end = std::chrono::steady_clock::now() + patience;
        while (program && program->IsRunning() && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(Pause);
        const std::optional<std::string> text = engine::ReadFile(answer);
        // A program still running may have written only half of its answer, so its file does not
        // count.
        if (text && program && !program->IsRunning()) result = engine::ParseShared(*text);
    }
    std::filesystem::remove_all(folder, ignored);
    return result;
}

}  // namespace

std::optional<BoutResult> FightOut(World& world, const Bout& bout, std::chrono::seconds patience) {
    // Counted before the comparison, so two threads cannot both take the last place: a third
    // caller gets 3, skips the fight and returns nothing at once.
    const bool hasRoom = ++underWay <= MostAtOnce;
    const engine::SharedJson result = hasRoom ? Ask(bout, patience) : nullptr;
    --underWay;
    if (!result) return std::nullopt;
    // One of the two is the player.
    const int64_t player = std::max(PlayerNumber(Data(bout.attacker)["_id"].Text()),
                                    PlayerNumber(Data(bout.defender)["_id"].Text()));
    // Begun after the wait, so this transaction is not open while the battle runs.
    Transaction turn(world.database);
    const std::string key = KeepReplay(world.database, player, Data(*result)["replay"].Text());
    turn.Commit();
    return BoutResult{engine::Get<bool>(*result, "win"), key};
}

}  // namespace devserver
