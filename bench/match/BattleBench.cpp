#include "../EndGame.h"
#include "../engine/SoftwareScreen.h"
#include "app/Registration.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/ZFileHelper.h"
#include "engine/Frame.h"
#include "engine/Random.h"
#include "engine/device/Files.h"
#include "engine/device/Input.h"
#include "match/CMatchManager.h"
#include "match/IMatchMode.h"
#include "match/MatchRecords.h"
#include "match/replay/CReplayManager.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/pools/CPoolerManager.h"
#include "referee/Unattended.h"
#include "tables/CDataManager.h"

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

namespace {

using namespace Unattended;

constexpr int FirstNodeID = 20001, Nodes = 24;

struct Battle {
    int seed = 1;  // of both random sources
    int nodeID = FirstNodeID;
    std::string layout;  // in place of the node's own
    std::vector<std::string> team{"h2", "h1", "h18", "h3", "h13"};
};

void PrepareRecord(const Battle& battle) {
    engine::JsonArray heroes;
    for (const std::string& id : battle.team)
        heroes.push_back({{"_ID", id}, {"Level", 20}, {"Skills", {10, 10, 10, 10, 1}}});
    const auto profile = std::make_shared<ZUserProfile>();
    profile->CreateInstance();
    profile->UpdateProfile(
        engine::JsonObject{{"Level", 20}, {"Tutorial", TutorialOver}, {"ListHero", heroes}});

    CDataManager* data = CDataManager::Instance();
    data->LoadCampaignMatchInfo("", battle.seed, battle.nodeID, battle.team, nullptr);
    std::shared_ptr<ZNodeInfo>& node = data->CampaignMatchInfo->NodeInfo;
    node = std::make_shared<ZNodeInfo>(*node);
    if (!battle.layout.empty()) node->LogicID = battle.layout;
}

// In a fresh game, up to the first step of the fight; false when that never comes.
bool Load(const Battle& battle) {
    EndGame();
    RegisterGame();
    engine::SeedRandom(static_cast<uint32_t>(battle.seed));
    PrepareRecord(battle);
    return Begin(*CDataManager::Instance()->CampaignMatchInfo);
}

// With VORN_RECORDINGS=DIR each battle leaves the text of its recording there, for scripts/compare-builds.
void KeepRecording(const std::string& name) {
    const char* folder = std::getenv("VORN_RECORDINGS");
    if (!folder) return;
    const std::string file = CReplayManager::FilePath();
    while (!std::filesystem::exists(file)) engine::Frame::Advance(StepSeconds);
    engine::WriteFile(std::filesystem::path(folder) / name,
                      ZCore::ZFileHelper::ReadCompressTextFromFile(file).value());
}

// One battle an iteration, with automatic skills, overlay and recording. Loading is not timed.
void Fight(benchmark::State& state, Battle (*battleOf)(int number)) {
    double secondsFought = 0;
    int number = 0;
    for (auto _ : state) {
        state.PauseTiming();
        const Battle battle = battleOf(++number);
        if (!Load(battle)) return state.SkipWithError("the battle does not begin");
        state.ResumeTiming();

        while (!IsDecided()) engine::Frame::Advance(StepSeconds);

        state.PauseTiming();
        secondsFought += CMatchManager::Mode()->TotalNodeTime / 1000;
        KeepRecording(engine::Format("{0}-{1}-{2}.txt", battle.nodeID, battle.layout, battle.seed));
        state.ResumeTiming();
    }
    EndGame();
    state.counters["seconds_fought"] = benchmark::Counter(secondsFought, benchmark::Counter::kAvgIterations);
    state.counters["times_real_time"] = benchmark::Counter(secondsFought, benchmark::Counter::kIsRate);
}

// Five heroes against five: some 1,600 times real time.
void WholeBattle(benchmark::State& state) {
    Fight(state, [](int number) { return Battle{.seed = number, .layout = "five_against_five"}; });
}
BENCHMARK(WholeBattle)->Unit(benchmark::kMillisecond)->Iterations(20);

// So many of all the heroes that a player can have, in their order, and round again.
std::vector<std::string> HeroesFrom(size_t first, size_t count) {
    std::vector<std::string> all, team;
    for (const auto& info : CDataManager::Instance()->ListCharacterInfo()) {
        if (info->IsHero() && info->VisibleState()) all.push_back(info->_ID());
    }
    while (team.size() < count) team.push_back(all[(first + team.size()) % all.size()]);
    return team;
}

// The main road, each node with other heroes. The walks take time here, but do not count as fought.
void EveryNode(benchmark::State& state) {
    Fight(state, [](int number) {
        return Battle{.seed = number,
                      .nodeID = FirstNodeID + number - 1,
                      .team = HeroesFrom(static_cast<size_t>(number), 3)};
    });
}
BENCHMARK(EveryNode)->Unit(benchmark::kMillisecond)->Iterations(Nodes);

// The first ten seconds of a fight of twenty, with effects and overlay, each drawing made when it is first
// needed. Only the painting is timed.
void PaintBattle(benchmark::State& state) {
    if (!Load({.layout = "five_against_fifteen"})) return state.SkipWithError("the battle does not begin");
    CPoolerManager& pools = *CPoolerManager::Instance();
    pools.isShowText = pools.isShowBar = true;
    engine::Input::FeedScreen(engine::Input::UsualScreen, 0);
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
    EndGame();
}
BENCHMARK(PaintBattle)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
