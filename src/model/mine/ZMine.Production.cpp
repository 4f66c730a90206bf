#include "model/mine/ZMine.h"

#include "model/mine/CMineConfig.h"
#include "model/modes/ModeTimes.h"
#include "tables/CDataManager.h"

namespace {

enum class Counted { InGold, InSteps };

double UntilFull(std::vector<CMineData> CMineConfig::*list, int level, int64_t beginTime, double passTime,
                 Counted counted) {
    const std::shared_ptr<CMineConfig> config = CDataManager::Instance()->MineConfig();
    const CMineData* row = config ? CMineConfig::AtLevel((*config).*list, level) : nullptr;
    if (!row) return -1;
    const double eachStep = counted == Counted::InGold ? row->Amount : 1;
    if (row->Countdown <= 0 || eachStep <= 0) return -1;
    const double running = static_cast<double>(MillisecondsSince(beginTime)) + passTime;
    const double steps = std::floor(running / row->Countdown);
    const double room = row->Capacity - eachStep * steps;
    if (steps < 0 || room <= 0) return 0;
    return row->Countdown * (steps + std::trunc(room / eachStep)) - running;
}

}  // namespace

double ZMine::UntilGoldIsFull() const {
    return UntilFull(&CMineConfig::GoldDataList, GoldLevel, BeginGoldTime, PassGoldTime, Counted::InGold);
}

double ZMine::UntilExpIsFull() const {
    return UntilFull(&CMineConfig::ExpDataList, ExpLevel, BeginExpTime, PassExpTime, Counted::InSteps);
}

double ZMine::UntilGemIsFull() const {
    return UntilFull(&CMineConfig::GemDataList, GemLevel, BeginGemTime, PassGemTime, Counted::InSteps);
}
