/*
 * Reaches from a battle entity to its model for attachment points, visibility and the flinch under
 * a blow. Each function accepts a null entity and an entity without a model, and then does nothing
 * or falls back.
 */
#include "presentation/models/CGameUtility.Models.h"

#include "battle/entities/CEntity.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Figure.h"
#include "presentation/models/CDummyMapping.h"

namespace CGameUtility {

engine::SceneObject* FindDummy(const CEntity* entity, EDummyType type) {
    const engine::SceneObject* model = entity ? entity->SceneObject() : nullptr;
    const CDummyMapping* dummies = model ? model->Get<CDummyMapping>() : nullptr;
    return dummies ? dummies->GetDummy(type) : nullptr;
}

engine::Vector3 GetDummyPosition(const CEntity* entity, EDummyType type) {
    // GetDummy falls back on the model, so the entity's own position counts only when there is no
    // model or no mapping on it.
    if (const engine::SceneObject* dummy = FindDummy(entity, type)) return dummy->Position();
    return entity ? entity->GetPosition() : engine::Vector3();
}

void HideSkinMeshRenderer(CEntity* entity, bool value) {
    if (!entity || entity->GetEntityType() != VORN::EEntityType::Character || !entity->SceneObject()) return;
    if (engine::Skin* skin = engine::Skin::Of(*entity->SceneObject())) skin->SetEnabled(!value);
}

void ShowHit(const CEntity* entity, std::string_view inks) {
    const engine::SceneObject* model = entity ? entity->SceneObject() : nullptr;
    // Only a skin that is a Figure can flinch; other kinds are passed over.
    if (auto* figure = model ? dynamic_cast<engine::Figure*>(engine::Skin::Of(*model)) : nullptr)
        figure->Flinch(inks);
}

}  // namespace CGameUtility
