#pragma once

#include "engine/Json.h"

// A row of "Mine": how one of the mines produces at a level.
struct CMineData {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    std::string Type;  // "Gold", "EXP_Potion" or "Gem"
    int Level = 0;
    int Countdown = 0;  // milliseconds for a step
    int Amount = 0;     // of gold in a step
    int Capacity = 0;   // in gold; for the other two in steps
    int RewardID = 0;
    std::string MaxGemLevel;
};

// A row of "MineLevel": a level of the whole, and what it takes to reach it.
struct CMineLevelData {
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);
    engine::JsonObject SaveJSON() const;

    std::string Type;
    int Level = 0;
    int GoldLevel = 0, EXPLevel = 0, GemLevel = 0;
    int RequiredStars = 0;
    int RequiredGold = 0;
};

// Both tables. Each list runs from level 1 without gaps.
class CMineConfig {
public:
    // The row of a level in one of the lists; none for a mine that is locked, or beyond the list.
    template <class Row>
    static const Row* AtLevel(const std::vector<Row>& list, int level) {
        return level >= 1 && level <= std::ssize(list) ? &list[static_cast<size_t>(level) - 1] : nullptr;
    }

    std::vector<CMineData> GoldDataList, ExpDataList, GemDataList;
    std::vector<CMineLevelData> MineLevelDataList;
};
