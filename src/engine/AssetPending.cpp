// Stands in for the asset store until it lands.
#include "engine/Asset.h"

namespace engine {

struct AssetStore::Contents {};
AssetStore::AssetStore(std::unique_ptr<AssetSource>) {}
AssetStore::~AssetStore() = default;
AssetStore& AssetStore::BuiltIn() {
    static AssetStore store(nullptr);
    return store;
}
std::shared_ptr<AssetRequest> AssetStore::LoadAsync(std::string_view, AssetKind) {
    return std::make_shared<AssetRequest>();
}
Asset* ResolveAsset(std::string_view, AssetKind) { return nullptr; }

}  // namespace engine
