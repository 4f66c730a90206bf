#pragma once

#include <algorithm>
#include <span>

// Of something that gets dearer each time, after it was bought so often. The last price repeats; 0 without
// any.
inline int PriceAt(std::span<const int> prices, int times) {
    if (prices.empty()) return 0;
    return prices[std::min(static_cast<size_t>(std::max(times, 0)), prices.size() - 1)];
}
