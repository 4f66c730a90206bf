#pragma once

#include "battle/entities/BattleTypes.h"
#include "model/items/ZItem.h"

// A recipe tablet of the player: it gives a hero abilities while the right gems stand around it.
class ZRecipe : public ZItem {
public:
    using ZItem::ZItem;

    std::shared_ptr<ZItemInfo> Info() const override { return RowOf(mType); }
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data) override;
    // Takes the conditions and their texts from its row.
    std::optional<engine::ParseError> FillData();

    // Who may take it, from which star and grade on, and with which gems it works.
    bool IsContainHero(std::string_view heroID) const;
    int Star() const { return mCondition.star; }
    int Grade() const { return mCondition.grade; }
    const std::vector<VORN::EElemental>& GemCondition() const { return mCondition.gems; }
    // Whether each ID names a gem of the player for which the condition has a place.
    bool GemsCorrect(std::span<const std::string> gemIDs) const;

    // The conditions in words.
    std::string CharacterDescription() const { return DescriptionOf("CharID"); }
    std::string GemsDescription() const { return DescriptionOf("Gems"); }
    std::string StarDescription() const { return DescriptionOf("Star"); }
    std::string GradeDescription() const { return DescriptionOf("Grade"); }

    // The mean of its abilities' offsets, which decides its prices.
    int Offset() const;
    int RemovePrice() const;
    std::string RemoveCurrency() const;
    int SellPrice() const;
    std::string SellCurrency() const;

    uint16_t Level = 0;
    // Skills, and how far each one's level lies above the tablet's, plus 1; an offset of 0 is no ability.
    std::vector<uint32_t> Abilities;
    std::vector<uint16_t> AbilityOffsets;
    std::string DescriptionDebug;
    bool isEquiped = false;
    // Noted by the artisan screen: its hero may take it; that hero's gems would make it work.
    bool WillEquip = false;
    bool WillActive = false;

private:
    struct Condition {
        std::vector<std::string> heroes;
        int star = 0;
        int grade = 0;
        std::vector<VORN::EElemental> gems;
    };

    void ReadAbilities(const engine::Json& list);
    void ReadDescriptions(const engine::Json& descriptions, const engine::Json& filter);
    std::string DescriptionOf(std::string_view condition) const;

    std::string mType;  // the ID of its row
    Condition mCondition;
    std::map<std::string, std::string, std::less<>> mDescriptions;
};
