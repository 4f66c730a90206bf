#pragma once

#include "engine/Math.h"
#include "presentation/models/DummyTypes.h"

#include <string_view>

class CEntity;
namespace engine {
class SceneObject;
}

// The model of an entity.
namespace CGameUtility {

// One of its attachment points; none for an entity without any.
engine::SceneObject* FindDummy(const CEntity* entity, EDummyType type);
// Where that point is, else where the entity is.
engine::Vector3 GetDummyPosition(const CEntity* entity, EDummyType type);
// Hides a character's figure, or shows it again. Its effects and its bar stay.
void HideSkinMeshRenderer(CEntity* entity, bool value);
// Its figure flinches under a blow in these inks: "fire".
void ShowHit(const CEntity* entity, std::string_view inks);

}  // namespace CGameUtility
