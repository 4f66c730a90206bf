/*
 * Builds a pet's figure for the menus from the "_shop" variant of its model.
 */
#include "ui/screens/heroes/MenuModels.h"

#include "battle/entities/character/CCharacterData.h"
#include "engine/Text.h"
#include "engine/templates/Template.h"
#include "presentation/models/CSkinnedMeshUtility.h"

namespace MenuModels {

std::string PathOf(std::string_view model) {
    return engine::Format("{0}{1}_shop", CSkinnedMeshUtility::PATH_CHAR, model);
}

engine::SceneObject* BuildPet(const CCharacterData* definition) {
    if (!definition) return nullptr;
    const engine::TemplateAsset* prefab =
        CSkinnedMeshUtility::Instance()->LoadModel(PathOf(definition->GetModel()));
    // Null comes back for a missing definition as well as for a model that fails to load, so
    // callers must check.
    return prefab ? prefab->Build() : nullptr;
}

}  // namespace MenuModels
