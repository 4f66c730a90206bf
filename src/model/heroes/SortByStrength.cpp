/*
 * Folds level and power into one number for each hero and sorts by it, leaving equals in their
 * former order.
 */
#include "model/heroes/SortByStrength.h"

#include "engine/Numbers.h"
#include "model/heroes/ZCharacter.h"

void SortByStrength(std::vector<std::shared_ptr<ZCharacter>>& characters) {
    constexpr int64_t PerLevel = 100'000;  // outweighs any power
    for (const auto& character : characters) {
        // Level 30 with power 4,500 gives 3,004,500. Saturating keeps a sum too large for int from
        // wrapping.
        character->SetFormulaValue(engine::Saturate<int>(character->Power() + PerLevel * character->Level()));
    }
    std::ranges::stable_sort(characters, ZCharacter::CompareFormula);
}
