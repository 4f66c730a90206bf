/*
 * Runs one room as a program of its own. The command line becomes options, the game and its modes
 * are registered, and Host opens the room, prints its port and loops until the match is over, a
 * signal comes or the master wants it to quit. The loop serves the room and the master by turns.
 * The exit code is 2 for a bad command line, 1 when hosting failed and otherwise 0.
 */
#include "app/Registration.h"
#include "core/ZLog.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Singleton.h"
#include "engine/Text.h"
#include "engine/device/OwnFolders.h"
#include "engine/device/Parent.h"
#include "realtime/server/ZServerComunicateCompoment.h"
#include "room/HostMode.h"
#include "room/MatchRoom.h"

#include <boost/json.hpp>

#include <csignal>
#include <cstdio>
#include <random>
#include <thread>

namespace {

constexpr const char* Usage =
    "vorn_room              hosts one real-time match on this machine, and writes its port on one line\n"
    "  -port N              else it takes a free one\n"
    "  -parent PID          ends with the process that started it, which is this one\n"
    "  -patient yes         fights on only when the players have seen everything so far\n"
    "  -alone S             seconds until a lone player meets his own team; 30\n"
    "  -roomid ID -startuplink URL -keepallivelink URL\n"
    "                       whom it tells of itself, and under which name\n"
    "  -gamename NAME -externalip ADDRESS\n"
    "                       what it belongs to, and where the world finds it; both stand in its log\n"
    "  -loglevel N          what it logs: from errors alone (-1) to everything (3); -1\n";

// What ties it to its master reads these for itself.
constexpr std::string_view ForTheMaster[] = {"-roomid", "-startuplink", "-keepallivelink", "-gamename",
                                             "-externalip"};
constexpr int SecondsBetweenPosts = 2, SecondsWithoutPlayers = 30;
// A turn lasts 100 milliseconds, so a pause of 5 spares the processor and still leaves many passes
// in each turn.
constexpr std::chrono::milliseconds Pause(5);

struct Options {
    MatchRoom::Settings match;
    int parent = 0;
    int logLevel = ZCore::ZLog::LOG_EXCEPTION;
    std::string all;  // for whoever else reads them
};

// None when the command line makes no sense.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i += 2) {
        // Options come in pairs, and a last word without its value is an error.
        if (i + 1 == count) return std::nullopt;
        const std::string_view word = words[i], value = words[i + 1];
        const auto number = engine::ParseNumber<int>(value);
        // A bad value makes the condition false and falls through to the last branch: -port 70000
        // isn't among the master's options and so gives None.
        if (word == "-port" && number && *number >= 0 && *number <= 65535) {
            options.match.port = *number;
        } else if (word == "-parent" && number && *number > 0) {
            options.parent = *number;
        } else if (word == "-loglevel" && number) {
            options.logLevel = *number;
        } else if (word == "-alone" && number) {
            options.match.secondsAlone = static_cast<float>(*number);
        } else if (word == "-patient") {
            options.match.waitsForPlayers = value == "yes";
        } else if (std::ranges::count(ForTheMaster, word) == 0) {
            return std::nullopt;
        }
        options.all += (options.all.empty() ? "" : " ") + std::string(word) + " " + std::string(value);
    }
    return options;
}

// A type that a signal handler may write; RunUntilOver reads it on each pass.
volatile std::sig_atomic_t toldToEnd = 0;

void TellOfPlaces(ZNetworkLayer::ZServerComunicateCompoment& master, MatchRoom& room) {
    static std::optional<bool> told;
    // An empty optional equals neither true nor false, so the first call gets through, and later
    // ones only when the answer has changed.
    if (told == room.HasFreePlace()) return;
    told = room.HasFreePlace();
    master.SetRoomInfo("port", room.Server().GetServerPort());
    master.SetRoomInfo("free", *told);
}

void RunUntilOver(MatchRoom& room, ZNetworkLayer::ZServerComunicateCompoment& master) {
    // Comes before the startup post, so that the port and the free places are already set for it.
    TellOfPlaces(master, room);
    master.SendStartupInfo();
    double last = engine::SecondsSinceStart();
    while (!toldToEnd && !room.IsOver() && !master.NeedQuit) {
        const double now = engine::SecondsSinceStart();
        const auto seconds = static_cast<float>(now - last);
        last = now;
        // Once there is a battle, it moves the frames itself in Load and Advance, so the loop must
        // not do it as well.
        room.Update(seconds);
        // The posts to the master travel in frames.
        if (!room.IsFighting()) engine::Frame::Advance(seconds);
        TellOfPlaces(master, room);
        master.Update(seconds);
        std::this_thread::sleep_for(Pause);
    }
}

// False when it cannot listen, or whom it tells of itself cannot be read.
bool Host(const Options& options) {
    MatchRoom room(options.match);
    ZNetworkLayer::ZServerComunicateCompoment master(room.Server(), SecondsBetweenPosts,
                                                     SecondsWithoutPlayers);
    const int port = room.Server().GetServerPort();
    // Checked before the port is printed, so that a failed start writes no port.
    if (port == 0 || !master.ParseCommandline(options.all)) return false;
    std::printf("%d\n", port);
    // Output into a pipe is buffered, and without the flush whoever waits for the port might not
    // get it while the room runs.
    std::fflush(stdout);
    RunUntilOver(room, master);
    return true;
}

}  // namespace

int main(int count, char** words) {
    std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { toldToEnd = 1; });
    if (options->parent != 0 && !engine::EndWithParent(options->parent)) return 0;
    ZCore::ZLog::LogLevel = options->logLevel;
    const engine::OwnFolders folders("room");
    RegisterGame();
    // The host mode has to be in the table before a HostedBattle needs it.
    RegisterHostMode();
    // The shift drops the lowest of 32 bits, so the seed is never negative: 4294967295 becomes
    // 2147483647.
    options->match.seed = static_cast<int>(std::random_device()() >> 1);
    const bool hasHosted = Host(*options);
    // By now Host has destroyed the room and its battle, whose destructor clears the scene. The
    // singletons have to outlive both, so they go last.
    engine::Frame::Reset();
    engine::DropAllSingletons();
    return hasHosted ? 0 : 1;
}
