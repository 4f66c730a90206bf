#pragma once

#include "engine/Object.h"

#include <memory>
#include <string_view>

namespace engine {
class Asset;
class Sprite;
}  // namespace engine

// What the interface keeps at hand until the next screen scene: pictures from the web by their address, and
// templates that the game ships by their path.
namespace CUxAssetManager {

// None when there is no such picture.
engine::Sprite* GetWebTexture(std::string_view name);
// The cache owns it from now on; an earlier one of that name is gone.
engine::Sprite* UpdateCacheWebTexture(std::string_view name, std::unique_ptr<engine::Sprite> picture);

engine::Asset* QueryResourcePrefabCache(std::string_view name);
void CacheResourcePrefab(std::string_view name, engine::Asset* asset);

void ClearCaches();

}  // namespace CUxAssetManager
