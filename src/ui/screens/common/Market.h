#pragma once

#include <optional>
#include <string>
#include <string_view>

// The way to the market, for all who lead the player there.
namespace Market {

// With the stall of that catalogue open: "guild". For any other word it is the one that was asked for last.
void Open(std::string_view catalog);
// For the market itself: the catalogue that was asked for since the last call, or none.
std::optional<std::string> TakeWish();

}  // namespace Market
