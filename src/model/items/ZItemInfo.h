#pragma once

#include "battle/entities/character/StatBonus.h"
#include "engine/Json.h"
#include "model/items/ItemTypes.h"

namespace engine {
class Sprite;
}

// A row of "ItemStarInfo": an item's rarity class and what its points cost.
class ZItemStarInfo {
public:
    enum class EItemType : uint8_t { NORMAL, UNCOMMON, RARE, EPIC, LEGENDARY };
    BOOST_DESCRIBE_NESTED_ENUM(EItemType, NORMAL, UNCOMMON, RARE, EPIC, LEGENDARY)

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    std::string ItemID;
    EItemType ItemType = EItemType::NORMAL;
    std::vector<int> RequiredPointList;  // one a step
    int RequiredGoldPerPoint = 0;
    int RequiredDiamondPerPoint = 0;
    int PointValue = 0;
};

// A row of "ItemInfo": a kind of item.
class ZItemInfo {
public:
    using AttributeSet = StatBonus;

    std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

    // In the player's language.
    std::string Name() const;
    std::string Description() const;
    engine::Sprite* Avatar() const;

    int MaxStar() const { return static_cast<int>(ListAttributesStar.size()); }
    // What it gives without stars; none when it gives nothing.
    const AttributeSet* Attributes() const { return GetExtraAttribute(0); }
    // The same for a star that it does not have.
    const AttributeSet* GetExtraAttribute(int star) const;
    std::shared_ptr<ZItemStarInfo> starInfo() const;

    std::string _ID;
    std::string AvatarID;
    std::string Tag;
    VORN::EItemType Type = VORN::EItemType::all;
    int RequiredLevel = 0;  // of the hero who wears it
    int RequiredVIPLevel = 0;
    int MaxQuantity = 0;
    int SellPrice = 0;
    std::string SellCurrency;
    int RewardID = -1;
    int ExpHero = 0;  // of a potion
    int ExpPet = 0;
    int64_t ValidTime = 0;                            // above 0 for an item that expires
    std::vector<std::pair<std::string, int>> Recipe;  // materials and how many of each
    std::vector<AttributeSet> ListAttributesStar;     // without stars, then one a star
    std::vector<int> ListDropLocation;                // nodes
    std::vector<std::string> GiftShopItemIDList;      // what a gift box offers
    int GreenMaterial = 0;
    std::string ItemFindInfo;
    // Objects, or none when they are missing or empty.
    engine::SharedJson ExtraData;      // for gems and tablets
    engine::SharedJson VIPInfo;        // the offer to buy it at once
    engine::SharedJson DirectionInfo;  // where else to get it

private:
    std::string mName;
    std::string mDescription;
};
