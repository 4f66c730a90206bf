#pragma once

#include <string_view>

class ZShopItemInfo;

namespace CAnalyticTrackingMethod {

// An offer of that catalog was bought. It counts towards the day's report; a potion is reported at once.
void CountExchange(std::string_view catalog, const ZShopItemInfo& offer);

}  // namespace CAnalyticTrackingMethod
