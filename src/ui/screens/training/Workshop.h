#pragma once

#include <string_view>

namespace ZClientV2 {
class ZResponse;
}

// What the drill barn and the artisan do alike.
namespace Workshop {

// In gold or diamonds; 0 of anything else.
int BalanceOf(std::string_view currency);
// Whether the player has more than the price, in gold or diamonds. He is told when not.
bool CheckMoney(int price, std::string_view currency);
// Most of their refusals have texts of their own, by their codes.
void TellRefusal(const ZClientV2::ZResponse& answer);

}  // namespace Workshop
