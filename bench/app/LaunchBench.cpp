#include "../EndGame.h"
#include "../engine/SoftwareScreen.h"
#include "app/Registration.h"
#include "devserver/DevServer.h"
#include "devserver/game/Player.h"
#include "engine/Clock.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Rectangle.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

#include <benchmark/benchmark.h>

#include <thread>

namespace {

using namespace engine;

constexpr float FrameSeconds = 1.0f / 30;
constexpr double Patience = 30;
constexpr int TutorialOver = 410000;

// Passes with the frames, so that fades and other waits cost nothing here.
class FrameClock : public Clock {
public:
    FrameClock() { SetClock(this); }
    FrameClock(const FrameClock&) = delete;
    ~FrameClock() override { SetClock(nullptr); }

    double Seconds() const override { return Frame::Time(); }
    int64_t Utc() const override { return FromUnixMilliseconds(1'700'000'000'000); }
};

// The server and the disk take their real time.
void Step() {
    while (IsHttpUnderWay()) std::this_thread::sleep_for(std::chrono::microseconds(200));
    AssetStore::FinishLoads(AssetStore::Loads::All);
    Frame::Advance(FrameSeconds);
}

// Until that panel is shown and takes taps; false when it does not come.
bool WaitFor(std::string_view name) {
    while (Frame::Time() < Patience) {
        Step();
        const CUxManager* screens = CUxManager::Existing();
        const CUxBase* panel = screens && screens->IsAtRest() ? screens->GetCurrentUxBase() : nullptr;
        if (panel && panel->Name == name) return true;
    }
    return false;
}

void Tap(const SceneObject& button) {
    for (const bool isDown : {true, false}) {
        Input::FeedPointer(button.Rect()->OnCanvas().Center(), isDown);
        Step();
    }
}

// Each of the two screens is painted once, which makes its drawings.
bool Launch() {
    RegisterGame();
    SoftwareScreen screen;
    if (!Scene::Load("BootScene") || !WaitFor("LoginPanel")) return false;
    screen.Draw();
    Tap(*Scene::Find("TypeGuest"));
    if (!WaitFor("MainMenuPanel")) return false;
    screen.Draw();
    return true;
}

void SkipTutorial(devserver::Player& account) {
    account.profile["Tutorial"] = TutorialOver;
    account.AddCharacter("h2");
}

// What ./play does for a guest who taps "Play" at once: the server starts, the game boots, reads its tables
// and logs in. Below a second; "game_seconds" is how long the player sees it take, with all fades.
void LaunchToLobby(benchmark::State& state) {
    const FrameClock clock;
    std::unique_ptr<devserver::DevServer> server;
    bool isInLobby = false;
    for (auto _ : state) {
        server = devserver::DevServer::Start(GameFolders().persistent / "server");
        if (!server) return state.SkipWithError("the server does not start");
        server->GameWorld().onNewPlayer = SkipTutorial;
        setenv("VORN_SERVER", server->Address().c_str(), 1);
        isInLobby = Launch();
    }
    if (!isInLobby) state.SkipWithError("the lobby does not come");
    state.counters["game_seconds"] = Frame::Time();
    EndGame();
    unsetenv("VORN_SERVER");
}
// Only once: a second launch would find fonts and drawings ready.
BENCHMARK(LaunchToLobby)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace
