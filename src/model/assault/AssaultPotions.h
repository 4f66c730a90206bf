#pragma once

#include "model/assault/ZAssaultV2.h"

// The three kinds of potions, in the order in which the screens show them.
struct AssaultPotion {
    using Row = std::shared_ptr<ZAssaultV2Info::Potion>;

    // None while the kind is locked.
    Row OpenRow(const ZAssaultV2& assault) const { return assault.*level > 0 ? row(assault) : nullptr; }

    std::string_view name;         // of its object on the screens between battles
    std::string_view nameInMatch;  // and in a battle
    std::string_view catalog;      // of the exchange that sells it
    int ZAssaultV2::*level;        // 0 while it is locked
    int ZAssaultV2::*useInMatch;   // what is left of those that were packed
    int (ZAssaultV2::*quantity)();
    int (ZAssaultV2::*regenTime)() const;
    Row (*row)(const ZAssaultV2&);
    int (*point)(const ZAssaultV2&);  // the health that it gives; 0 for none
    uint16_t particle;                // over the finger that gives one
};

extern const std::array<AssaultPotion, 3> AssaultPotions;
