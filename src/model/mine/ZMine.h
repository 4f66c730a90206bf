#pragma once

#include "engine/Json.h"

// A player's three mines, which fill with time: of gold, experience potions and gems.
class ZMine {
public:
    // A null or a bad value leaves its field, as a missing key does.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    // Milliseconds until a mine is full: -1 while it is locked, 0 when it is.
    double UntilGoldIsFull() const;
    double UntilExpIsFull() const;
    double UntilGemIsFull() const;

    int MineLevel = 1;                              // of the whole
    int GoldLevel = 1, ExpLevel = 1, GemLevel = 1;  // locked below 1
    // Since when each produces, in server milliseconds, and the part of a step that it had done by then.
    int64_t BeginGoldTime = 0, BeginExpTime = 0, BeginGemTime = 0;
    double PassGoldTime = 0, PassExpTime = 0, PassGemTime = 0;
    std::vector<engine::SharedJson> GemReward;  // the gems that wait, as the server sent them
};
