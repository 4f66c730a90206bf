#pragma once

#include <string_view>

namespace engine {
class SceneObject;
class Skin;
}  // namespace engine

// The model of a hero or a pet carries its looks as children, "LOD_<detail>_<skin>". These show one of them,
// by the quality and the character's stars, and hide the others. Other models are left alone.
namespace CLODUtility {

void HandleActionPhaseLOD(engine::SceneObject* obj, int star, bool isBoss, bool isCastShadow,
                          bool isReceiveShadow, std::string_view layer);
void HandleMenuLOD(engine::SceneObject* obj, int star, bool isCastShadow, bool isReceiveShadow,
                   std::string_view layer);

// Falls back on the first skin, then on another detail.
void _SwitchLOD(engine::SceneObject& obj, int targetLOD, int targetSkin, bool isCastShadow,
                bool isReceiveShadow, std::string_view layer);
void _ActiveSkin(engine::Skin* skin, bool isCastShadow, bool isReceiveShadow, std::string_view layer);
// A model stands on the layer "character" in a battle, else on "Default".
int LayerNamed(std::string_view layer);

}  // namespace CLODUtility
