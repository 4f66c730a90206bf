#pragma once

#include "engine/Json.h"
#include "engine/Singleton.h"

// The figures of gems and tablets. Each table is empty until the table store has preloaded it. Of two rows
// with one key the later holds; a row that lacks a value is left out, and LoadJSON tells of it.

// The row of that key, or one of zeros and empty texts.
template <class Row>
Row RowOrEmpty(const std::map<int, Row>& table, int key) {
    const auto found = table.find(key);
    return found != table.end() ? found->second : Row();
}

// What upgrading and taking out a gem costs, by its level.
class ZGemLevelUp : public engine::Singleton<ZGemLevelUp> {
public:
    struct GemLevelUpObject {
        int Level = 0;
        int UpgradePrice = 0;
        std::string UpgradeCurrency;
        int RemovePrice = 0;  // out of a tablet, unharmed
        std::string RemoveCurrency;
        float ReducedRate = 0;  // taken from the chance of an upgrade
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);
    static GemLevelUpObject AtLevel(int level) { return RowOrEmpty(Instance()->GemLevelUpDictionary, level); }

    std::map<int, GemLevelUpObject> GemLevelUpDictionary;
};

// What a gem is worth, by its rarity, a VORN::EGemRare.
class ZGemRare : public engine::Singleton<ZGemRare> {
public:
    struct GemRareObject {
        int RareID = 0;
        std::string RareName;
        float BonusRate = 0;  // added to the chance of an upgrade that is fed with such a gem
        float RewardRate = 0;
        std::string SellCurrency;
        int SellPrice = 0;
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<int, GemRareObject> GemRareDictionary;
};

// The chance of an upgrade, by how many levels the gem lies above the one that it is fed.
class ZGemOffsetRate : public engine::Singleton<ZGemOffsetRate> {
public:
    struct GemOffsetRateObject {
        int Offset = 0;
        float Rate = 0;
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<int, GemOffsetRateObject> GemOffsetRateDictionary;
};

// What selling and taking out a tablet costs, by its offset.
class ZRecipeInfo : public engine::Singleton<ZRecipeInfo> {
public:
    struct RecipeOffsetObject {
        int RecipeOffset = 0;
        std::string RemoveCurrency;
        int RemovePrice = 0;
        std::string SellCurrency;
        int SellPrice = 0;
    };

    std::vector<engine::ParseError> LoadJSON(const engine::Json& list);

    std::map<int, RecipeOffsetObject> RecipeOffsetDictionary;
};
