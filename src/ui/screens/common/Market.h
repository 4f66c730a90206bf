#pragma once

#include <optional>
#include <string>
#include <string_view>

// The way to the market, for all who lead the player there.
namespace Market {

// With the stall of that catalogue open: "guild". Any other one opens the first stall.
void Open(std::string_view catalog);
// For the market itself: the catalogue that was asked for since the last call, or none.
std::optional<std::string> TakeWish();

}  // namespace Market
