#pragma once

#include "battle/entities/BattleTypes.h"
#include "model/items/ZItem.h"

#include <array>

// A gem of the player: it is set into a hero's tablet, fed to another gem, or sold.
class ZGem : public ZItem {
public:
    static constexpr size_t AbilityCount = 5;
    // The level at which each ability opens, which is also the rarity that the gem has from then on.
    static constexpr std::array<uint16_t, AbilityCount> UNLOCK_ABILITY = {1, 4, 7, 10, 14};

    using ZItem::ZItem;

    std::shared_ptr<ZItemInfo> Info() const override { return RowOf(mType); }
    std::optional<engine::ParseError> LoadJSON(const engine::Json& data) override;
    // Takes description and element from its row.
    std::optional<engine::ParseError> FillData();

    // Raises the rarity to what its level has reached.
    void CalculateRare() { Rare = CalculateRare(Level); }
    // The rarity that it would have at another level.
    uint16_t CalculateRare(int level) const;

    // Whether the player has yet to look at it.
    bool isNew() const;
    void SetIsNew(bool isNew);

    // What it costs to take it out of a tablet unharmed, and what selling it pays.
    int RemovePrice() const;
    std::string RemoveCurrency() const;
    int SellPrice() const;
    std::string SellCurrency() const;

    uint16_t Level = 0;
    uint16_t Rare = 0;    // a VORN::EGemRare
    float BonusRate = 0;  // added to the chance of its upgrade
    VORN::EElemental eElemental = VORN::EElemental::Fire;
    // Skills, and how far each one's level lies above the gem's, plus 1; an offset of 0 is no ability.
    std::array<uint32_t, AbilityCount> Abilities{};
    std::array<uint16_t, AbilityCount> AbilityOffsets{};
    std::string Description;
    std::string DescriptionDebug;
    bool isEquiped = false;

private:
    void ReadAbilities(const engine::Json& list);

    std::string mType;  // the ID of its row
};

// A gem's skill, with the conditions under which it applies.
class ZGemSkill {
public:
    // `detail` lists values between commas.
    void AddCondition(std::string_view condition, std::string_view detail);
    void RemoveCondition(std::string_view condition);
    void ResetFilter() { Filter.emplace(); }

    std::string ID;
    // Takes no conditions before it was reset.
    std::optional<std::map<std::string, std::vector<std::string>>> Filter;
};
