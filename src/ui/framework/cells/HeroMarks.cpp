/*
 * Loads the quality pictures of heroes by number and lights the stars in a row of them.
 */
#include "ui/framework/cells/HeroMarks.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/CUxAssetManager.h"

namespace HeroMarks {

engine::Sprite* QualityFrame(int quality) {
    // Quality 3 loads "UnitQuality_3"; 0 or less has no frame.
    return quality > 0 ? CUxAssetManager::LoadQuality("UnitQuality_" + engine::ToText(quality)) : nullptr;
}

engine::Sprite* QualityBar(int quality) {
    return CUxAssetManager::LoadQuality("UnitQualityMini_" + engine::ToText(quality));
}

void ShowStars(const engine::SceneObject* stars, int count) {
    if (!stars) return;
    // With a count of 3 and five children, 0 to 2 show and 3 and 4 are hidden.
    for (int index = 0; index < stars->ChildCount(); ++index) stars->Child(index)->SetActive(index < count);
}

}  // namespace HeroMarks
