#pragma once

#include "engine/Callback.h"
#include "engine/assets/Asset.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TemplateAsset;
}

// Whether an asset that was loaded stays at hand for the next caller.
enum class AssetCache { Use, Skip };

// The one door to texts and assets, by resource path without extension: content packages first, then what the
// game ships. What is missing answers none and is logged.
namespace CDlcUtility {

// A configuration text: GetConfig("Configs/Gameplay/gameplay").
std::optional<std::string> GetConfig(std::string_view path);
// Tells which state the configuration is in.
std::optional<std::string> GetConfigID();

// The template of a screen, model or effect.
engine::TemplateAsset* GetPrefab(std::string_view path, AssetCache cache = AssetCache::Use);
engine::Asset* GetPrefab(std::string_view path, engine::AssetKind kind, AssetCache cache = AssetCache::Use);
// Anything else: GetPrefab<engine::Sprite>("Textures/Ux/Avatar/ava_h12").
template <class T>
T* GetPrefab(std::string_view path, AssetCache cache = AssetCache::Use) {
    return static_cast<T*>(GetPrefab(path, T::Kind, cache));
}
// A font of the folder "Font/".
engine::Asset* GetTextFont(std::string_view name, AssetCache cache = AssetCache::Use);
// The pictures of a sheet.
std::vector<engine::Asset*> GetAllSprite(std::string_view sheetPath);
// Everything at or below a path, only of what the game ships.
std::vector<engine::Asset*> GetPackage(std::string_view path);

// Templates that are read beside the game. The callback gets the asset, or none, in a later frame; and what
// the caller gave with it.
using AssetCallback = engine::Callback<engine::Asset*, const std::shared_ptr<void>&>;
void GetPrefabAcsync(std::string_view path, AssetCallback callback,
                     std::shared_ptr<void> extraData = nullptr);
std::shared_ptr<engine::AssetRequest> GetPrefabAcsyncV2(std::string_view path);
// Calls back for the loads that are done; once a frame.
void Update(float seconds);

// Either half of a look-up.
engine::Asset* GetResourceFromDLC(std::string_view path, AssetCache cache = AssetCache::Use);
engine::Asset* GetResourceFromDLC(std::string_view path, engine::AssetKind kind,
                                  AssetCache cache = AssetCache::Use);
std::shared_ptr<engine::AssetRequest> GetResourceFromDLCAcsync(std::string_view path);
std::vector<engine::Asset*> GetSpriteFromDLC(std::string_view sheetPath);
std::optional<std::string> LoadTextFromLocalResource(std::string_view path);
engine::Asset* GetTextFontFromLocalResource(std::string_view name);
engine::TemplateAsset* GetPrefabFromLocalResource(std::string_view path);
engine::Asset* GetPrefabFromLocalResourceWithType(std::string_view path, engine::AssetKind kind);
std::vector<engine::Asset*> GetSpriteFromLocalResourceWithType(std::string_view sheetPath);

}  // namespace CDlcUtility
