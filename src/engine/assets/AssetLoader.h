#pragma once

#include "engine/assets/Asset.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// Makes an asset of the content of its file, or tells in `why` what is wrong with it.
using AssetLoader = std::unique_ptr<Asset> (*)(const std::string& name, std::string content,
                                               std::string& why);

// Extensions tell what a file holds: .txt a text, .json a template, .png and .jpg a sprite, .font a font,
// .ogg and .wav a clip, .mat a material. Registering one again replaces its loader.
void RegisterAssetLoader(AssetKind kind, std::string_view extension, AssetLoader loader);

// For assets that need no file: asked by ResolveAsset when no file answers a path.
using AssetMaker = Asset* (*)(std::string_view path);
void RegisterAssetMaker(AssetKind kind, AssetMaker maker);
// None when this kind always needs a file.
AssetMaker MakerOf(AssetKind kind);

struct AssetFormat {
    AssetKind kind;
    std::string extension;
    AssetLoader load;
};
// In the order of registering; texts are always there.
const std::vector<AssetFormat>& AssetFormats();

}  // namespace engine
