#pragma once

#include "engine/Json.h"

class ZShopItemInfo;

// What the shop's boards offer this player now.
class ZShopPack {
public:
    // One board.
    class ZShopPackItem {
    public:
        // Changes nothing without an "_ID".
        std::optional<engine::ParseError> LoadJSON(const engine::Json& data);

        // Both count the entries of ListItems.
        bool CanBuyItemAtIndex(int index) const;
        // The place by which the server knows an offer; -1 when there is none.
        int ServerIndexOf(int index) const;

        std::string ID;
        // Without offers that the shop table lacks.
        std::vector<std::shared_ptr<ZShopItemInfo>> ListItems;
        int64_t ResetTime = 0;  // a date in local time

    private:
        void ReadOffers(const engine::Json& list);

        std::vector<int> mServerIndexes;       // one for each of ListItems
        std::vector<std::string> mItemStatus;  // by the server's places
    };

    std::shared_ptr<ZShopPackItem> GetShopPackByName(std::string_view name) const;
    // Replaces all boards. A bad one does not stop the others; the answer tells of all.
    std::optional<engine::ParseError> LoadJSON(const engine::Json& list);
    // Updates those that it names in place, and adds those that are new.
    std::optional<engine::ParseError> UpdateJSON(const engine::Json& list);

private:
    std::vector<std::shared_ptr<ZShopPackItem>> mPacks;
};
