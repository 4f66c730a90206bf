/*
 * Builds the ability and condition texts of gems and tablets. Both ability loaders skip empty
 * places, marked by an offset of 0, and let Describe word the rest for the artisan's character.
 */
#include "ui/screens/inventory/GemTexts.h"

#include "data/CLanguageManager.h"
#include "engine/Numbers.h"
#include "model/gems/ZArtisan.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/skills/CAbility.h"

namespace {

std::string Describe(uint32_t abilityID, int itemLevel, int offset) {
    // An offset of 1 means the item's own level; level 5 with offset 3 gives 7. The result is
    // saturated to fit 16 bits.
    const auto level = engine::Saturate<uint16_t>(itemLevel + offset - 1);
    return CAbility(ZArtisan::Instance()->Character(), abilityID, level).Description();
}

}  // namespace

std::string LoadGemAbility(const ZGem& gem) {
    std::string text;
    for (size_t position = 0; position < ZGem::AbilityCount; ++position) {
        const bool isOpen = gem.Level >= ZGem::UNLOCK_ABILITY[position];
        // The last ability stays out of the text until its level is reached; the earlier ones
        // appear in grey.
        const bool isSecret = !isOpen && position == ZGem::AbilityCount - 1;
        if (gem.AbilityOffsets[position] == 0 || isSecret) continue;
        const std::string line =
            Describe(gem.Abilities[position], gem.Level, gem.AbilityOffsets[position]) + "\n";
        text += isOpen ? line : "<color=#7A7A7AFF>" + line + "</color>";
    }
    return text;
}

std::string LoadRecipeAbility(const ZRecipe& tablet) {
    std::string text;
    for (size_t position = 0; position < tablet.Abilities.size(); ++position) {
        const int offset = tablet.AbilityOffsets[position];
        // The newline in front leaves a blank line between two abilities.
        if (offset != 0) text += "\n" + Describe(tablet.Abilities[position], tablet.Level, offset) + "\n";
    }
    return text;
}

std::string LoadRecipeConditions(const ZRecipe& tablet) {
    std::string text;
    for (const std::string& condition : {tablet.CharacterDescription(), tablet.GemsDescription(),
                                         tablet.GradeDescription(), tablet.StarDescription()}) {
        text += CLanguageManager::LoadKey(condition) + "\n";
    }
    return text;
}
