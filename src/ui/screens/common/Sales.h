#pragma once

#include <memory>
#include <optional>
#include <string>

class ZShopItemInfo;

// What running events make of a price.
namespace Sales {

// None while it is not on sale.
std::optional<int> PriceOf(const ZShopItemInfo& offer, int price);
// For its badge; "" while it is not on sale.
std::string TextOf(const ZShopItemInfo& offer);
// Gives a row the prices of the events that are open now.
void Update(const std::shared_ptr<ZShopItemInfo>& offer);

}  // namespace Sales
