/*
 * Fills the four lookup tables of gems and tablets from JSON lists. Each loader names the fields
 * of its row, all of them required, and hands them to KeyedRows with the member that serves as the
 * key and the map to fill. That member decides where a row is found later: AtLevel(3) reads the
 * entry whose Level is 3.
 */
#include "model/gems/GemTables.h"

#include "model/Reading.h"

using engine::JsonField;
using enum engine::Presence;

std::vector<engine::ParseError> ZGemLevelUp::LoadJSON(const engine::Json& list) {
    using Row = GemLevelUpObject;
    // The JSON calls taking out a gem "UnEquip", while the fields call it Remove.
    static const JsonField<Row> Fields[] = {
        {"Level", &Row::Level, Required},
        {"UpgradePrice", &Row::UpgradePrice, Required},
        {"CurrencyUpgrade", &Row::UpgradeCurrency, Required},
        {"UnEquipPrice", &Row::RemovePrice, Required},
        {"CurrencyUnEquip", &Row::RemoveCurrency, Required},
        {"ReducedRate", &Row::ReducedRate, Required},
    };
    return Reading::KeyedRows(list, Fields, &Row::Level, GemLevelUpDictionary);
}

std::vector<engine::ParseError> ZGemRare::LoadJSON(const engine::Json& list) {
    using Row = GemRareObject;
    // The JSON key "Level" fills RareName, a text, and is no number as in ZGemLevelUp; the map is
    // keyed by "ID".
    static const JsonField<Row> Fields[] = {
        {"ID", &Row::RareID, Required},
        {"Level", &Row::RareName, Required},
        {"BonusRate", &Row::BonusRate, Required},
        {"RewardRate", &Row::RewardRate, Required},
        {"SellCurrency", &Row::SellCurrency, Required},
        {"SellPrice", &Row::SellPrice, Required},
    };
    return Reading::KeyedRows(list, Fields, &Row::RareID, GemRareDictionary);
}

std::vector<engine::ParseError> ZGemOffsetRate::LoadJSON(const engine::Json& list) {
    using Row = GemOffsetRateObject;
    static const JsonField<Row> Fields[] = {
        {"Offset", &Row::Offset, Required},
        {"Rate", &Row::Rate, Required},
    };
    return Reading::KeyedRows(list, Fields, &Row::Offset, GemOffsetRateDictionary);
}

std::vector<engine::ParseError> ZRecipeInfo::LoadJSON(const engine::Json& list) {
    using Row = RecipeOffsetObject;
    static const JsonField<Row> Fields[] = {
        {"RecipeOffset", &Row::RecipeOffset, Required}, {"RemovingCurrency", &Row::RemoveCurrency, Required},
        {"RemovingPrice", &Row::RemovePrice, Required}, {"SellingCurrency", &Row::SellCurrency, Required},
        {"SellingPrice", &Row::SellPrice, Required},
    };
    return Reading::KeyedRows(list, Fields, &Row::RecipeOffset, RecipeOffsetDictionary);
}
