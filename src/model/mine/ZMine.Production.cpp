/*
 * Works out what a mine holds from the time that has passed, with no timer and no stored amount.
 * The mine's kind picks an entry of `Shafts`, its level picks the row, and StockOf turns the
 * elapsed time into whole steps. Nothing here changes the player's state.
 */
#include "model/mine/ZMine.h"

#include "model/mine/CMineConfig.h"
#include "model/modes/ModeTimes.h"
#include "tables/CDataManager.h"

using VORN::EMineType;

namespace {

struct Shaft {
    std::vector<CMineData> CMineConfig::*rows;
    int ZMine::*level;
    int64_t ZMine::*beginTime;
    double ZMine::*passTime;
};

// In the order of EMineType, whose value is the index: a new kind needs its entry at the same
// place.
constexpr Shaft Shafts[] = {
    {&CMineConfig::GoldDataList, &ZMine::GoldLevel, &ZMine::BeginGoldTime, &ZMine::PassGoldTime},
    {&CMineConfig::ExpDataList, &ZMine::ExpLevel, &ZMine::BeginExpTime, &ZMine::PassExpTime},
    {&CMineConfig::GemDataList, &ZMine::GemLevel, &ZMine::BeginGemTime, &ZMine::PassGemTime},
};

const Shaft& ShaftOf(EMineType mine) { return Shafts[static_cast<size_t>(mine)]; }

}  // namespace

int ZMine::LevelOf(EMineType mine) const { return this->*ShaftOf(mine).level; }

const CMineData* ZMine::RowOf(EMineType mine, int level) {
    const std::shared_ptr<CMineConfig> config = CDataManager::Instance()->MineConfig();
    return config ? CMineConfig::AtLevel((*config).*ShaftOf(mine).rows, level) : nullptr;
}

ZMine::Stock ZMine::StockOf(EMineType mine) const {
    const CMineData* row = RowOf(mine, LevelOf(mine));
    const double eachStep = row && mine == EMineType::Gold ? row->Amount : 1;
    // A zero in the row would end up as a divisor below. The default Stock has UntilFull at -1,
    // which stands for locked.
    if (!row || row->Countdown <= 0 || row->Capacity <= 0 || eachStep <= 0) return {};
    const double running = static_cast<double>(MillisecondsSince(this->*ShaftOf(mine).beginTime)) +
                           this->*ShaftOf(mine).passTime;
    // With 10 gold per 60000 ms, a capacity of 100 and 150000 ms running: 2 steps, 20 gold, room
    // for 80, a fullness of 0.25, and 60000 * (2 + 8) - 150000 = 450000 ms until full.
    const double steps = std::floor(running / row->Countdown);
    const double room = row->Capacity - eachStep * steps;
    if (steps < 0 || room <= 0) return {row->Capacity, 1, 0, true};
    const double fullness = running * eachStep / (static_cast<double>(row->Countdown) * row->Capacity);
    return {.Amount = static_cast<int64_t>(eachStep * steps),
            .Fullness = static_cast<float>(std::min(fullness, 1.0)),
            .UntilFull = row->Countdown * (steps + std::trunc(room / eachStep)) - running};
}

std::vector<std::string> ZMine::WaitingGems() const {
    std::vector<std::string> gems;
    if (GemReward.empty()) return gems;
    // Only the first entry is read; "a||b" gives two gems.
    const auto list = engine::Get<std::string>(*GemReward.front(), "ListItemID");
    for (const std::string_view gem : engine::Split(list, '|')) {
        if (!gem.empty()) gems.emplace_back(gem);
    }
    return gems;
}
