#include "../engine/SoftwareScreen.h"
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/Singleton.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "match/MatchRecords.h"
#include "match/hud/CPlayPanel.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/quality/ZAutoQualitySetting.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

namespace {

constexpr float StepSeconds = 0.025f;
constexpr int MostLoadingSteps = 1000;

void PrepareRecord(int seed, const char* layout) {
    const std::vector<std::string> team{"h2", "h1", "h18", "h3", "h13"};
    engine::JsonArray heroes;
    for (const std::string& id : team)
        heroes.push_back({{"_ID", id}, {"Level", 20}, {"Skills", {10, 10, 10, 10, 1}}});
    const auto profile = std::make_shared<ZUserProfile>();
    profile->CreateInstance();
    profile->UpdateProfile(engine::JsonObject{{"Level", 20}, {"ListHero", heroes}});

    CDataManager* data = CDataManager::Instance();
    data->LoadCampaignMatchInfo("", seed, 20001, team, nullptr);
    std::shared_ptr<ZNodeInfo>& node = data->CampaignMatchInfo->NodeInfo;
    node = std::make_shared<ZNodeInfo>(*node);
    node->LogicID = layout;
}

// Up to the first step of the fight; false when that never comes.
bool LoadBattle(int seed, const char* layout) {
    RegisterGame();
    PrepareRecord(seed, layout);
    engine::Scene::Load("PlayScene01");
    CUxManager::Init("PlayScene01");
    ZAutoQualitySetting::GetInstance()->NotifyGameState(ZAutoQualitySetting::EGameState::Gameplay);
    for (int step = 0; step < MostLoadingSteps && !CMatchManager::IsPlaying(); ++step)
        engine::Frame::Advance(StepSeconds);
    if (!CMatchManager::IsPlaying()) return false;
    CPlayPanel::Current()->SetAuto(true);
    return true;
}

// Five heroes against five, with automatic skills, overlay and recording. Only the fight is timed.
void WholeBattle(benchmark::State& state) {
    double secondsFought = 0;
    int seed = 0;
    for (auto _ : state) {
        state.PauseTiming();
        const bool isLoaded = LoadBattle(++seed, "five_against_five");
        state.ResumeTiming();
        if (!isLoaded) return state.SkipWithError("the battle does not begin");

        while (CMatchManager::IsPlaying()) engine::Frame::Advance(StepSeconds);

        state.PauseTiming();
        secondsFought += CMatchManager::Mode()->TotalNodeTime / 1000;
        engine::Frame::Reset();
        engine::DropAllSingletons();
        state.ResumeTiming();
    }
    state.counters["times_real_time"] = benchmark::Counter(secondsFought, benchmark::Counter::kIsRate);
}
BENCHMARK(WholeBattle)->Unit(benchmark::kMillisecond)->Iterations(20);

// The first ten seconds of a fight of twenty, with effects and overlay, each drawing made when it is first
// needed. Only the painting is timed.
void PaintBattle(benchmark::State& state) {
    engine::Input::FeedScreen(engine::Input::UsualScreen, 0);
    if (!LoadBattle(1, "five_against_fifteen")) return state.SkipWithError("the battle does not begin");
    SoftwareScreen screen;
    for (auto _ : state) {
        state.PauseTiming();
        engine::Frame::Advance(1.0f / 60);
        state.ResumeTiming();
        screen.Draw();
    }
    const auto survivors =
        std::ranges::count_if(CEntityManager::Instance()->Characters, &CCharacter::IsAlive);
    state.counters["survivors"] = static_cast<double>(survivors);
    engine::Frame::Reset();
    engine::DropAllSingletons();
}
BENCHMARK(PaintBattle)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
