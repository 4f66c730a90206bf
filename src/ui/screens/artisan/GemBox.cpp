/*
 * Takes the gems and tablets out of the player's profile, by way of Pieces, and gives them back
 * filtered and sorted for the lists.
 */
#include "ui/screens/artisan/GemBox.h"

#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/items/ItemTypes.h"
#include "model/profile/ZUserProfile.h"
#include "ui/framework/Screens.h"

using VORN::EArtisanFilter;
using VORN::EElemental;
using VORN::EItemType;

namespace GemBox {

namespace {

template <class Piece>
std::vector<std::shared_ptr<Piece>> Pieces(EItemType type) {
    ZUserProfile::Items items;
    Me().FilterItemByType(items, type);
    std::vector<std::shared_ptr<Piece>> pieces;
    for (const auto& item : items) {
        auto piece = std::dynamic_pointer_cast<Piece>(item);
        if (piece && piece->Info()) pieces.push_back(std::move(piece));
    }
    return pieces;
}

}  // namespace

EArtisanFilter FilterOf(const ZGem& gem) {
    using enum EElemental;
    constexpr EElemental Elements[] = {Fire, Ice, Lightning, Poison, Arcane};
    // An element not in the list is found at its end, place 5, and 1 + 5 is Count. This holds only
    // while the list keeps the order of the tabs and Count follows the last of them.
    const auto place = std::ranges::find(Elements, gem.eElemental) - Elements;
    return static_cast<EArtisanFilter>(static_cast<int>(EArtisanFilter::Fire) + place);
}

std::vector<std::shared_ptr<ZGem>> SortGem(EArtisanFilter filter) {
    auto gems = Pieces<ZGem>(EItemType::gem);
    std::erase_if(gems, [filter](const auto& gem) { return FilterOf(*gem) != filter; });
    // By level, then by rarity: level 2 of rarity 3 comes before level 3 of rarity 1. Equals keep
    // the order they came in.
    std::ranges::stable_sort(gems, {}, [](const auto& gem) { return std::pair(gem->Level, gem->Rare); });
    return gems;
}

std::vector<std::shared_ptr<ZRecipe>> SortRecipe() {
    auto tablets = Pieces<ZRecipe>(EItemType::tablet);
    std::ranges::stable_sort(tablets, {}, &ZRecipe::Offset);
    return tablets;
}

}  // namespace GemBox
