/*
 * Keeps two tables that other code fills at run time: loaders with the kind and extension they
 * serve, and makers by kind. Both live inside functions, so they are built on first use and may be
 * filled from static initializers elsewhere.
 */
#include "engine/assets/AssetLoader.h"

namespace engine {

namespace {

std::unique_ptr<Asset> LoadText(const std::string& name, std::string content, std::string&) {
    return std::make_unique<TextAsset>(name, std::move(content));
}

std::vector<AssetFormat>& RegisteredFormats() {
    static std::vector<AssetFormat> formats{{AssetKind::Text, ".txt", LoadText}};
    return formats;
}

std::map<AssetKind, AssetMaker>& RegisteredMakers() {
    static std::map<AssetKind, AssetMaker> makers;
    return makers;
}

}  // namespace

void RegisterAssetLoader(AssetKind kind, std::string_view extension, AssetLoader loader) {
    std::vector<AssetFormat>& formats = RegisteredFormats();
    // The new entry goes to the end, so replacing a loader also moves its extension behind the
    // others in AssetFormats().
    std::erase_if(formats, [extension](const AssetFormat& format) { return format.extension == extension; });
    formats.push_back({kind, std::string(extension), loader});
}

const std::vector<AssetFormat>& AssetFormats() { return RegisteredFormats(); }

void RegisterAssetMaker(AssetKind kind, AssetMaker maker) { RegisteredMakers()[kind] = maker; }

AssetMaker MakerOf(AssetKind kind) {
    const auto found = RegisteredMakers().find(kind);
    // Looked up with find, because [] would add an empty entry.
    return found == RegisteredMakers().end() ? nullptr : found->second;
}

}  // namespace engine
