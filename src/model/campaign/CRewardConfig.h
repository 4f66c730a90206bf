#pragma once

#include <string>
#include <vector>

// A reward of chance: some coins, experience, and items that may drop.
struct CRewardConfig {
    struct ItemInfo {
        int Percent = 0;
        std::string ID;
    };

    int MinCoin = 0;
    int MaxCoin = 0;
    int Exp = 0;
    std::vector<ItemInfo> Items;
};
