#include "../EndGame.h"
#include "../MainThread.h"
#include "../engine/SoftwareScreen.h"
#include "app/Registration.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/Clock.h"
#include "engine/assets/Asset.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Rectangle.h"
#include "match/modes/assault/CAssaultV2UsingItemPopup.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/UxCatalog.h"
#include "ui/screens/heroes/CCheerHeroPopup.h"
#include "ui/screens/heroes/EvolutionPopups.h"
#include "ui/screens/shop/CShopMainPanel.h"
#include "ui/screens/shop/TradePopups.h"

#include <benchmark/benchmark.h>

#include <thread>

namespace {

using namespace engine;

constexpr float FrameSeconds = 1.0f / 60;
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
        if (panel && panel->Name == name && panel->TakesTaps()) return true;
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
    JsonObject& hero = account.AddCharacter("h2");
    hero["Grade"] = hero["Star"] = hero["Quality"] = 2;
}

// A guest in the lobby, on a server of his own.
class Visit {
public:
    Visit() : mServer(devserver::DevServer::Start(GameFolders().persistent / "server")) {
        if (!mServer) return;
        mServer->GameWorld().onNewPlayer = SkipTutorial;
        setenv("VORN_SERVER", mServer->Address().c_str(), 1);
        mIsInLobby = Launch();
    }
    Visit(const Visit&) = delete;
    ~Visit() {
        EndGame();
        unsetenv("VORN_SERVER");
    }
    bool IsInLobby() const { return mIsInLobby; }

private:
    const FrameClock mClock;
    std::unique_ptr<devserver::DevServer> mServer;
    bool mIsInLobby = false;
};

// What ./play does for a guest who taps "Play" at once: the server starts, the game boots, reads its tables
// and logs in. Below a second; "game_seconds" is how long the player sees it take, with all fades.
void LaunchToLobby(benchmark::State& state) {
    std::optional<Visit> visit;
    for (auto _ : state) visit.emplace();
    if (!visit->IsInLobby()) state.SkipWithError("the lobby does not come");
    state.counters["game_seconds"] = Frame::Time();
}
// Only once: a second launch would find fonts and drawings ready.
BENCHMARK(LaunchToLobby)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// Looks at the lobby's screens as they open.
class Onlooker {
public:
    Onlooker() { mWindow.Draw(); }

    // Plays and paints until the screen that `open` asks for has come to rest.
    void Watch(std::string_view name, const std::function<void()>& open) {
        const double end = Frame::Time() + Patience;
        double& slowest = mSlowest[name];
        double begin = MainThreadTime();
        open();
        do {
            Step();
            mWindow.Draw();
            const double now = MainThreadTime();
            slowest = std::max(slowest, now - begin);
            begin = now;
        } while (Frame::Time() < end && !CUxManager::Instance()->IsAtRest());
    }

    // The screens with the slowest frames, each with that frame's milliseconds.
    std::vector<std::pair<double, std::string_view>> Slowest(size_t count) const {
        std::vector<std::pair<double, std::string_view>> screens;
        for (const auto& [name, milliseconds] : mSlowest) screens.emplace_back(milliseconds, name);
        std::ranges::sort(screens, std::greater());
        screens.resize(std::min(count, screens.size()));
        return screens;
    }

private:
    SoftwareScreen mWindow;
    std::map<std::string_view, double> mSlowest;
};

void NameHero(CUxBase& popup) { dynamic_cast<EvolutionPopup&>(popup).SetCharacter(Me().ListHero().front()); }

void NameCheer(CUxBase& popup) {
    dynamic_cast<CCheerHeroPopup&>(popup).SetCheerHeroSlot(*CheerSlot::Of(Me().ListHero().front(), 1));
}

void NamePotions(CUxBase& popup) {
    Me().AssaultV2().HPQuantityUseInMatch = 1;
    dynamic_cast<CAssaultV2UsingItemPopup&>(popup).SetData(nullptr, Me().shared_from_this());
}

template <class Popup>
void NameWare(CUxBase& popup, std::string_view id) {
    SceneObject* shop = CUxManager::Instance()->GetPanel<CUxBase>("ShopPanel")->Owner();
    CShopMainPanel stall(Need(shop, "PanelShop"));
    dynamic_cast<Popup&>(popup).SetShopInfo(stall, CDataManager::Instance()->GetShopItemByID(id));
}

// These popups are about something that whoever opens them must name.
struct Topic {
    std::string_view popup;
    void (*name)(CUxBase& popup);
};
constexpr Topic Topics[] = {
    {"ShopBlackMarketInfoPopup", [](CUxBase& popup) { NameWare<CShopBlackMarketInfoPopup>(popup, "1301"); }},
    {"ShopGreenMarketInfoPopup", [](CUxBase& popup) { NameWare<CShopGreenMarketInfoPopup>(popup, "1201"); }},
    {"CheerHeroPopup", NameCheer},
    {"AssaultV2UsingItemPopup", NamePotions},
    {"EvolveQualityPopup", NameHero},
    {"EvolveGradeConfirmPopup", NameHero},
    {"EvolveStarConfirmPopup", NameHero},
    {"EvolveQualityConfirmPopup", NameHero}};

void OpenPopup(std::string_view name) {
    const std::shared_ptr<CUxBase> popup = ShowPopup(name);
    const Topic* topic = std::ranges::find(Topics, name, &Topic::popup);
    if (topic != std::end(Topics)) topic->name(*popup);
}

// Frames of a village in which nobody does anything, step and painting: less than half a millisecond each.
void IdleLobby(benchmark::State& state) {
    constexpr int FramesToSettle = 90;
    const Visit visit;
    if (!visit.IsInLobby()) return state.SkipWithError("the lobby does not come");
    SoftwareScreen screen;
    for (int frame = 0; frame < FramesToSettle; ++frame) {
        Step();
        screen.Draw();
    }
    for (auto _ : state) {
        Frame::Advance(FrameSeconds);
        screen.Draw();
    }
}
BENCHMARK(IdleLobby)->Unit(benchmark::kMillisecond)->Iterations(600);

// Opens every panel and popup of the lobby for the first time. No frame may take more than 50 ms.
void OpenScreens(benchmark::State& state) {
    const Visit visit;
    if (!visit.IsInLobby()) return state.SkipWithError("the lobby does not come");
    Onlooker player;
    CUxManager* ux = CUxManager::Instance();
    for (auto _ : state) {
        for (const UxCatalog::Panel& panel : UxCatalog::Scenes()[1].panels)
            player.Watch(panel.name, [&] { ux->ShowPanelOfScene(panel.name); });
        player.Watch("MainMenuPanel", [&] { ux->ShowPanelOfScene("MainMenuPanel"); });
        for (const UxCatalog::Popup& popup : UxCatalog::Popups()) {
            player.Watch(popup.name, [&] { OpenPopup(popup.name); });
            player.Watch(popup.name, [&] { ux->HideAllPopup(); });
        }
    }
    std::string label;
    for (const auto& [milliseconds, name] : player.Slowest(10))
        label += Format("{0} {1:0}, ", name, milliseconds);
    state.counters["slowest_ms"] = player.Slowest(1).front().first;
    state.SetLabel(label);
}
BENCHMARK(OpenScreens)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
