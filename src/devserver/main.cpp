/*
 * Runs the server as a process of its own. The command line becomes Options, then the signals that
 * end it are blocked, the server starts, and its world is given the options before the address
 * goes out on stdout. After that main sleeps until a signal comes. It returns 2 for a command line
 * it cannot read, 1 when the server does not start or the newcomers' file cannot be read, and 0
 * otherwise.
 */
#include "devserver/DevServer.h"
#include "devserver/Referee.h"
#include "devserver/game/world/World.h"
#include "engine/Text.h"
#include "engine/device/Files.h"
#include "engine/device/Parent.h"

#include <malloc.h>

#include <csignal>
#include <cstdio>

namespace {

constexpr const char* Usage =
    "vorn_devserver         serves the game on this machine, and writes its address on one line\n"
    "  --data FOLDER        where the players are kept\n"
    "  --port N             else it takes a free one\n"
    "  --play-money         believes receipts, and lets videos pay\n"
    "  --newcomers FILE     what new players begin with: content/Server/Veteran.json\n"
    "  --parent PID         ends with the process that started it, which is this one\n";

struct Options {
    std::filesystem::path data = engine::GameFolders().persistent / "server";
    uint16_t port = 0;
    std::filesystem::path newcomers;
    int parent = 0;
    bool isPlayMoney = false;
};

// None when the command line makes no sense.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string_view word = words[i];
        if (word == "--play-money") {
            options.isPlayMoney = true;
            // The flag has no value, so the loop's step of two must become one: from 1 back to 0,
            // then on to 2.
            --i;
            continue;
        }
        // Whatever is left takes a value, so a last word without one is refused.
        if (i + 1 == count) return std::nullopt;
        const std::string_view value = words[i + 1];
        const std::optional<int> number = engine::ParseNumber<int>(value);
        if (word == "--data") {
            options.data = value;
        } else if (word == "--port" && number && *number >= 0 && *number <= 65535) {
            options.port = static_cast<uint16_t>(*number);
        } else if (word == "--newcomers") {
            options.newcomers = value;
        } else if (word == "--parent" && number && *number > 0) {
            options.parent = *number;
        } else {
            // Unknown words land here, and so do numbers out of range, such as --port 70000.
            return std::nullopt;
        }
    }
    return options;
}

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    // Before any thread begins, so that none of them takes the signals.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) sigaddset(&ends, signal);
    if (options->parent != 0) {
        // Ctrl+C reaches the game that started it as well, which still sends what the player did last.
        sigdelset(&ends, SIGINT);
        std::signal(SIGINT, SIG_IGN);
    }
    // Blocked signals wait for sigwait below; otherwise they would end the process at once, before
    // main can return and let go of the server.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    // Hashing a password takes 16 MB for a moment; they must go back to the system afterwards.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);

    const auto server = devserver::DevServer::Start(options->data, options->port);
    if (!server) return 1;
    devserver::World& world = server->GameWorld();
    world.isPlayMoney = options->isPlayMoney;
    world.referee = [&world](const devserver::Bout& bout) { return devserver::FightOut(world, bout); };
    if (!options->newcomers.empty()) {
        const std::optional<std::string> start = engine::ReadFile(options->newcomers);
        if (!start) return 1;
        server->GameWorld().ReplaceSetting("NewPlayer", *start);
    }
    // When this gives false, the process ends before an address is written.
    if (options->parent != 0 && !engine::EndWithParent(options->parent)) return 0;
    std::puts(server->Address().c_str());
    // Output to a pipe is buffered, so without this the line would stay here while main sleeps.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
}
