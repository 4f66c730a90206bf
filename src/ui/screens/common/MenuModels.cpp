/*
 * Finds and places the models shown in menus. Pets are built within the call, while heroes are
 * loaded with a callback that puts them on their stage.
 */
#include "ui/screens/common/MenuModels.h"

#include "battle/entities/character/CCharacterData.h"
#include "engine/Text.h"
#include "engine/templates/Template.h"
#include "model/heroes/ZCharacter.h"
#include "presentation/models/CSkinnedMeshUtility.h"

namespace MenuModels {

std::string PathOf(std::string_view model) {
    // For "h2" this is PATH_CHAR followed by "h2_shop".
    return engine::Format("{0}{1}_shop", CSkinnedMeshUtility::PATH_CHAR, model);
}

engine::SceneObject* BuildPet(const CCharacterData* definition) {
    if (!definition) return nullptr;
    const engine::TemplateAsset* prefab =
        CSkinnedMeshUtility::Instance()->LoadModel(PathOf(definition->GetModel()));
    return prefab ? prefab->Build() : nullptr;
}

void Stand(engine::SceneObject& feet, const ZCharacter& hero) {
    const auto arrive = [&feet](engine::SceneObject* model) {
        // The old figure goes only when the new one has arrived, so the stage is not bare during
        // loading.
        if (engine::SceneObject* before = feet.Child(0)) before->Destroy();
        model->SetParent(&feet);
        model->SetActive(true);
    };
    CSkinnedMeshUtility::Instance()->LoadAcsync(hero._ID(), hero.Star(), false, false, {&feet, arrive});
}

}  // namespace MenuModels
