/*
 * Hands a catalogue to the market through one shared slot: Open fills it before showing the panel,
 * TakeWish reads and empties it.
 */
#include "ui/screens/common/Market.h"

#include "engine/Singleton.h"
#include "ui/framework/Screens.h"

namespace Market {

namespace {

struct Wish : engine::Singleton<Wish> {
    std::optional<std::string> catalog;
};

}  // namespace

void Open(std::string_view catalog) {
    Wish::Instance()->catalog = catalog;
    ShowPanel("ShopPanel");
}

std::optional<std::string> TakeWish() { return std::exchange(Wish::Instance()->catalog, std::nullopt); }

}  // namespace Market
