#pragma once

#include <memory>
#include <vector>

class ZGem;
class ZRecipe;

namespace VORN {

// The tabs of the gem box: the tablets, or the gems of one element.
enum class EArtisanFilter { Recipe, Fire, Ice, Lightning, Poison, Arcane, Count };

}  // namespace VORN

// What the player has of gems and tablets, in the order of the lists.
namespace GemBox {

// Count for a gem of an element that has no tab.
VORN::EArtisanFilter FilterOf(const ZGem& gem);
// From the lowest level up, those that heroes wear included.
std::vector<std::shared_ptr<ZGem>> SortGem(VORN::EArtisanFilter filter);
// From the lowest offset up.
std::vector<std::shared_ptr<ZRecipe>> SortRecipe();

}  // namespace GemBox
