#pragma once

#include "engine/Json.h"

struct CMineData;

namespace VORN {
enum class EMineType : uint8_t { Gold, Exp, Gem };
}

// A player's three mines, which fill with time: of gold, experience potions and gems.
class ZMine {
public:
    // What lies in one of them.
    struct Stock {
        int64_t Amount = 0;     // in gold; for the other two in steps
        float Fullness = 0;     // up to 1
        double UntilFull = -1;  // milliseconds; see below
        bool IsFull = false;
    };

    // A null or a bad value leaves its field, as a missing key does.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    int LevelOf(VORN::EMineType mine) const;
    // Its row at a level; none when it is locked there.
    static const CMineData* RowOf(VORN::EMineType mine, int level);
    Stock StockOf(VORN::EMineType mine) const;

    // Milliseconds until a mine is full: -1 while it is locked, 0 when it is.
    double GetFullGoldMineTimeRemaining() const { return StockOf(VORN::EMineType::Gold).UntilFull; }
    double GetFullExpMineTimeRemaining() const { return StockOf(VORN::EMineType::Exp).UntilFull; }
    double GetFullGemMineTimeRemaining() const { return StockOf(VORN::EMineType::Gem).UntilFull; }

    // The gems that have been found or soon will be, by their items.
    std::vector<std::string> WaitingGems() const;

    int MineLevel = 1;                              // of the whole
    int GoldLevel = 1, ExpLevel = 1, GemLevel = 1;  // locked below 1
    // Since when each produces, in server milliseconds, and the part of a step that it had done by then.
    int64_t BeginGoldTime = 0, BeginExpTime = 0, BeginGemTime = 0;
    double PassGoldTime = 0, PassExpTime = 0, PassGemTime = 0;
    std::vector<engine::SharedJson> GemReward;  // the gems that wait, as the server sent them
};
