#pragma once

#include "engine/Json.h"
#include "engine/Singleton.h"

// The figures of training. Each table is empty until the table store has preloaded it; LoadJSON tells what it
// could not read.

// How far "HP", "Damage" and "SkillPower" can be trained.
class ZHeroTraining_Attributes : public engine::Singleton<ZHeroTraining_Attributes> {
public:
    struct TrainingBonusLevel {
        int Base = 0;
    };
    struct TrainingAttribute {
        // At training level 1, 2 and so on; "HP" has as many as there are levels.
        std::vector<float> arrLevelLimit;
        // "1" for normal training, "2" for high, from "3" on for the VIP modes.
        std::map<std::string, TrainingBonusLevel> dicBonusLevel;
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<std::string, TrainingAttribute, std::less<>> AttributeDictionary;
};

// One training in each mode: "Normal", "High", "Vip1" and so on.
class ZHeroTraining_General : public engine::Singleton<ZHeroTraining_General> {
public:
    struct TrainingPhase {
        int A = 0, B = 0, C = 0;
        int Max = 0;
        int Total = 0;
    };
    struct TrainingBonusLevel {
        std::string Currency;
        int Price = 0;
        std::vector<TrainingPhase> ListTrainingPhase;
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<std::string, TrainingBonusLevel, std::less<>> BonusLevelDictionary;
};

class ZHeroTraining_Level : public engine::Singleton<ZHeroTraining_Level> {
public:
    struct TrainingLevel {
        int Level = 0;
        std::string Currency;
        int LevelUpPrice = 0;
        int ExpRequire = 0;  // the running total at which this level is complete
        int LevelLimitPercent = 0;
        int RequiredTrainingPoint = 0;  // for one training
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<int, TrainingLevel> TrainingLevelDictionary;
};
