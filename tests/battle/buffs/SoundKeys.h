#pragma once

#include "battle/buffs/BuffTypes.h"
#include "battle/rules/Params.h"

// All keys that any buff reads, with values that make sense for this type. Times are short. Where a key asks
// for a character, its value is "hero", "ally" or "foe".
Params SoundKeys(BuffType type);
