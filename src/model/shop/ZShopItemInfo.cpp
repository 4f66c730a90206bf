/*
 * Reads a shop row and answers what it costs: on sale, or by VIP level. The VIP prices stand in an
 * array where place 0 is level 1 and NotForSale marks a level without a price. LoadJSON fills that
 * array anew on each load, and the VIP methods only search it. SalePrice rests on two members that
 * are not in the field table, so loading a row again does not end a running sale.
 */
#include "model/shop/ZShopItemInfo.h"

#include "engine/Numbers.h"
#include "tables/CDataManager.h"

using engine::Json;

std::optional<engine::ParseError> ZShopItemInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZShopItemInfo> Fields[] = {
        {"_ID", &ZShopItemInfo::_ID},
        {"RewardID", &ZShopItemInfo::RewardID},
        {"Tag", &ZShopItemInfo::Tag},
        {"Promotion", &ZShopItemInfo::Promotion},
        {"Price", &ZShopItemInfo::Price},
        {"DisplayPrice", &ZShopItemInfo::DisplayPrice},
        {"Currency", &ZShopItemInfo::Currency},
        {"Cat", &ZShopItemInfo::Cat},
        {"Avatar", &ZShopItemInfo::AvatarID},
        {"Quantity", &ZShopItemInfo::Quantity},
        {"TrackingID", &ZShopItemInfo::TrackingID},
        {"TrackingNote", &ZShopItemInfo::TrackingNote},
        {"TradeItem", &ZShopItemInfo::TradeItem},
        {"Grey", &ZShopItemInfo::IsGrey},
        {"DisplayItem", &ZShopItemInfo::DisplayItem},
        {"DisplayItem2", &ZShopItemInfo::DisplayItem2},
        {"RequireVIP", &ZShopItemInfo::RequireVIP},
    };
    // Reset before reading, so that a key missing from the new data cannot leave the value of an
    // earlier load standing.
    TradeItem = "null";
    IsGrey = false;
    RequireVIP = 0;
    PriceVIPs = {};
    if (auto error = engine::ReadRecord(data, *this, Fields)) return error;
    for (size_t place = 0; place < PriceVIPs.size(); ++place) {
        // Place 0 asks for "VIP1", place 15 for "VIP16". A missing key means not for sale at that
        // level, but a value that is no number ends the load, with the places after it still at 0.
        const std::string key = "VIP" + engine::ToText(place + 1);
        const Json* value = engine::Find(data, key);
        const std::optional<int> price = value ? engine::As<int>(*value) : NotForSale;
        if (!price) return engine::ParseError{key + ": not a number"};
        PriceVIPs[place] = *price;
    }
    return std::nullopt;
}

std::shared_ptr<ZRewardInfo> ZShopItemInfo::GetRewardInfo() const {
    return CDataManager::Instance()->GetRewardInfo(RewardID);
}

int ZShopItemInfo::SalePrice() const {
    // A fixed price wins over a factor. The factor's result is rounded up: 99 at 0.5 is 49.5, so
    // 50. With both at -1 the shown price stands.
    if (SaleOffValue >= 1) return SaleOffValue;
    return SaleOffMulti > 0 ? engine::Ceil(static_cast<float>(DisplayPrice) * SaleOffMulti) : DisplayPrice;
}

int ZShopItemInfo::GetBestPriceVIP(int vip) const {
    int best = NotForSale;
    // The clamp gives VIP 0 the price of level 1 and keeps the span inside the array. With prices
    // 100, -1, 80, level 2 gets 100 and level 3 gets 80.
    for (const int price : std::span(PriceVIPs).first(static_cast<size_t>(std::clamp(vip, 1, VIPLevels)))) {
        if (price != NotForSale && (best == NotForSale || price < best)) best = price;
    }
    // Without a price at level 1, RequireVIP holds back even a price already found: with -1, 50
    // and RequireVIP 3, level 2 gets -1 and level 3 gets 50.
    const bool isLocked = PriceVIPs.front() == NotForSale && vip < RequireVIP;
    return isLocked ? NotForSale : best;
}

int ZShopItemInfo::GetNextBestPriceVIP(int vip) const {
    // Leaving out the first vip places starts the search at level vip + 1. At level 16 nothing is
    // left, and the answer is NotForSale.
    for (const int price : std::span(PriceVIPs).subspan(static_cast<size_t>(std::clamp(vip, 0, VIPLevels)))) {
        if (price != NotForSale) return price;
    }
    return NotForSale;
}

int ZShopItemInfo::GetVIPByPrice(int price) const {
    const auto found = std::ranges::find(PriceVIPs, price);
    return found != PriceVIPs.end() ? static_cast<int>(found - PriceVIPs.begin()) + 1 : 1;
}

std::optional<engine::ParseError> ZShopPackInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZShopPackInfo> Fields[] = {
        {"ID", &ZShopPackInfo::ID},
        {"Currency", &ZShopPackInfo::Currency},
        {"ResetPrice", &ZShopPackInfo::ResetPrice},
        {"MaxItem", &ZShopPackInfo::MaxItem},
    };
    return engine::ReadRecord(data, *this, Fields);
}
