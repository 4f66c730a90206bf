/*
 * Holds two maps in one singleton, sprites from the web and assets from the game's resources, both
 * by name, and answers lookups with bare pointers. A lookup adds no entry, so an unknown name
 * gives null. ClearCaches drops both maps together.
 */
#include "data/CUxAssetManager.Cache.h"

#include "engine/Singleton.h"
#include "engine/drawing/Sprite.h"

#include <map>
#include <string>

namespace CUxAssetManager {

namespace {

struct Caches : engine::Singleton<Caches> {
    std::map<std::string, std::unique_ptr<engine::Sprite>, std::less<>> webTextures;
    std::map<std::string, engine::Ref<engine::Asset>, std::less<>> prefabs;
};

}  // namespace

engine::Sprite* GetWebTexture(std::string_view name) {
    const auto& pictures = Caches::Instance()->webTextures;
    const auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : found->second.get();
}

// Assigning to the entry destroys the sprite that was there, so a pointer handed out earlier for
// this name must not be used after this call.
engine::Sprite* UpdateCacheWebTexture(std::string_view name, std::unique_ptr<engine::Sprite> picture) {
    auto& place = Caches::Instance()->webTextures[std::string(name)];
    place = std::move(picture);
    return place.get();
}

engine::Asset* QueryResourcePrefabCache(std::string_view name) {
    const auto& prefabs = Caches::Instance()->prefabs;
    const auto found = prefabs.find(name);
    return found == prefabs.end() ? nullptr : found->second.Get();
}

void CacheResourcePrefab(std::string_view name, engine::Asset* asset) {
    Caches::Instance()->prefabs[std::string(name)] = asset;
}

void ClearCaches() { Caches::Drop(); }

}  // namespace CUxAssetManager
