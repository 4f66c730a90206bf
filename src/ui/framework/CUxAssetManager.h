#pragma once

#include "data/CUxAssetManager.Cache.h"

#include <cstdint>

namespace engine {
class Material;
}
namespace VORN {
enum class EElemental;
enum class ENodeState : uint8_t;
enum class ENodeType : uint8_t;
}  // namespace VORN

// The pictures and materials of the interface by their names. What is missing, or has no name, is none.
// All that was handed out stays loaded until the scene is left.
namespace CUxAssetManager {

// Items, heroes, currencies and players, by the whole name of their picture.
engine::Sprite* LoadAvatar(std::string_view name);
engine::Sprite* LoadHeroIcon(std::string_view heroID);
engine::Sprite* LoadItemIcon(std::string_view itemID);
engine::Sprite* LoadItemUI(std::string_view name);
engine::Sprite* LoadSkillIcon(std::string_view skillID);
engine::Sprite* LoadIconStatus(std::string_view name);
// Physical, darkness and light have neither a mark nor a frame.
engine::Sprite* LoadAvatarElement(VORN::EElemental element);
engine::Sprite* LoadElementFrame(VORN::EElemental element);
// "UnitQuality_3"
engine::Sprite* LoadQuality(std::string_view name);
engine::Sprite* LoadGrade(std::string_view name);
engine::Sprite* LoadBorderIcon(std::string_view borderID);
engine::Sprite* LoadBGLoading(std::string_view name);
engine::Sprite* LoadWorldMap(std::string_view name);

// From the sheet of general pictures; from single files beside it.
engine::Sprite* LoadAtlas_General(std::string_view spriteName);
engine::Sprite* LoadAtlas_General2(std::string_view spriteName);

engine::Sprite* LoadStarStatus(bool isEnable);
engine::Sprite* LoadWorldMapStarStatus(bool isEnable);
engine::Sprite* LoadWorldMapEliteStarStatus(int eliteIndex);
engine::Sprite* LoadEliteStarStatus(bool isEnable, int eliteIndex);

// The nodes of the campaign's and the crusade's map.
engine::Sprite* LoadNodeStatus(VORN::ENodeType type, VORN::ENodeState state);
engine::Material* LoadMaterialNodeStatus(VORN::ENodeType type, VORN::ENodeState state);
engine::Material* LoadMaterialNodeStatus(std::string_view nodeStatus);
engine::Material* LoadMaterialNodeV2Status(std::string_view nodeStatus);

// What makes a picture or text grey.
engine::Material* Get2DGray();
// That one, or none for the usual look.
inline engine::Material* GrayIf(bool isGray) { return isGray ? Get2DGray() : nullptr; }

// Lets go of everything but the picture of the loading screen, when a scene is left.
void ReleaseTexture();

}  // namespace CUxAssetManager
