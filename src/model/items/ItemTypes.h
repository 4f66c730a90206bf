#pragma once

#include "engine/Enum.h"

#include <cstdint>

namespace VORN {

// As a filter, `all` chooses every kind; `unknow` marks a row that names none.
enum class EItemType : uint8_t {
    all,
    avatar,
    consumable_item,
    equipable_item,
    equipable_item_piece,
    fragment_boss,
    frame,
    gem,
    piece_item,
    recipe_item,
    soulstone,
    tablet,
    gift_box,
    castle_worship,
    unknow
};
BOOST_DESCRIBE_ENUM(EItemType, all, avatar, consumable_item, equipable_item, equipable_item_piece,
                    fragment_boss, frame, gem, piece_item, recipe_item, soulstone, tablet, gift_box,
                    castle_worship, unknow)

// Each value is the gem level at which the rarity is reached.
enum class EGemRare : uint16_t { Common = 1, Uncommon = 4, Rare = 7, Epic = 10, Legendary = 14 };
BOOST_DESCRIBE_ENUM(EGemRare, Common, Uncommon, Rare, Epic, Legendary)

}  // namespace VORN
