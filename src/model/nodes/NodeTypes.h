/*
 * Names the kinds of node and the looks of a node on its map; the kinds are also described to
 * Boost, so that one can be read by its name.
 */
#pragma once

#include "engine/Enum.h"

#include <cstdint>

namespace VORN {

enum class ENodeType : uint8_t {
    Arena,
    SuperArena,
    Campaign,
    Campaign_Main,
    Campaign_Extra,  // a side node: fought once, without stars
    Campaign_Elite,
    Crusade_Unknown,
    Crusade_Normal,
    Crusade_Ancient,
    Crusade_Rune,
    Crusade_Sentry,
    Crusade_Portal,
    Crusade_Hard,
    Crusade_Tower,
    Crusade_Boss,
    Crusade_Treasure,
    Unknown,
};
// Repeats the list above. An enumerator added there has to be added here as well, or a lookup
// through this description won't find it.
BOOST_DESCRIBE_ENUM(ENodeType, Arena, SuperArena, Campaign, Campaign_Main, Campaign_Extra, Campaign_Elite,
                    Crusade_Unknown, Crusade_Normal, Crusade_Ancient, Crusade_Rune, Crusade_Sentry,
                    Crusade_Portal, Crusade_Hard, Crusade_Tower, Crusade_Boss, Crusade_Treasure, Unknown)

// How a node looks on its map.
enum class ENodeState : uint8_t { Unknown, Unavailable, Available, Completed };

}  // namespace VORN
