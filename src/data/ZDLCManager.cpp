/*
 * Loads assets out of the content packages in use, by a path in small letters without extension.
 * TakeOver puts a package at the end of m_DowloadedList, and OnPackComplete enters its files in
 * DLCFileDirectory under that position, so packages must keep their places while the directory
 * names them. Loads by path go through the directory, where the package taken last wins; loads by
 * package name search that package's own files. LoadResource also uses m_AssetCache, which the
 * asynchronous, sheet and by-name loads pass by.
 */
#include "data/ZDLCManager.h"

#include "data/CDlcUtility.h"
#include "data/PackageLoad.h"
#include "engine/Log.h"
#include "engine/assets/AssetLoader.h"

namespace {

// Names within packages are known in small letters.
std::string PackageName(std::string_view path) {
    return engine::ToLower(PackageLoad::AssetFolder + std::string(path));
}

// From the first dot on; folders have none in their names.
std::string WithoutExtension(std::string_view name) { return std::string(name.substr(0, name.find('.'))); }

// Archives also bring what an editor left beside a text: "vi.txt~".
bool IsAsset(std::string_view name) {
    return std::ranges::any_of(engine::AssetFormats(), [name](const engine::AssetFormat& format) {
        return name.ends_with(format.extension);
    });
}

// The file of a package that holds the asset, or "".
std::string FileOf(const engine::AssetStore& package, std::string_view path) {
    const std::string wanted = PackageName(path);
    const auto found = std::ranges::find_if(package.Paths(), [&wanted](const std::string& file) {
        const std::string name = engine::ToLower(file);
        return IsAsset(name) && WithoutExtension(name) == wanted;
    });
    return found == package.Paths().end() ? "" : *found;
}

}  // namespace

ZDLCManager::ZDLCManager() = default;
ZDLCManager::~ZDLCManager() = default;

void ZDLCManager::_InitVariable() {
    m_IsBooted = true;
    // The directory and the list are emptied together: a position left in the directory would
    // point past the end of the list.
    DLCFileDirectory.clear();
    m_DLCWaitingPackage.clear();
    m_DowloadedList.clear();
    m_AssetCache.clear();
}

void ZDLCManager::TakeOver(DLCPackageInfo package) {
    // This may be text inside the downloader, so it is used before the downloader is let go below.
    const std::string& error = package.m_Downloader->Error();
    if (!error.empty()) engine::LogError("package " + package.name + ": " + error);
    package.m_Package = package.m_Downloader->Package();
    package.m_Downloader = nullptr;
    // The size before push_back is the place the package is about to get: with two in the list it
    // is 2. This has to happen before package is moved from.
    OnPackComplete(package, m_DowloadedList.size());
    m_DowloadedList.push_back(std::move(package));
}

void ZDLCManager::OnPackComplete(const DLCPackageInfo& package, size_t position) {
    // A failed package adds no names but still takes a place in the list.
    if (!package.m_Package) return;
    for (const std::string& path : package.m_Package->Paths()) {
        std::string name = engine::ToLower(path);
        if (!IsAsset(name)) continue;
        std::string key = WithoutExtension(name);
        // An asset that an earlier package also has now leads to this one, even if the extension
        // differs, because the key has none.
        DLCFileDirectory.insert_or_assign(std::move(key), DLCAssetInfo{std::move(name), position});
    }
}

engine::AssetStore* ZDLCManager::FindAsset(const std::string& key, std::string& fullPath) const {
    const auto found = DLCFileDirectory.find(key);
    if (found == DLCFileDirectory.end()) return nullptr;
    fullPath = found->second.FullPath;
    return m_DowloadedList[found->second.Index].m_Package.get();
}

engine::Asset* ZDLCManager::Load(std::string_view path, std::optional<engine::AssetKind> kind,
                                 AssetCache cache) {
    const auto fits = [kind](const engine::Asset* asset) {
        return asset && (!kind || asset->Kind() == *kind);
    };
    const std::string key = PackageName(path);
    const auto known = m_AssetCache.find(key);
    // A cached asset of another kind does not count, and the package is asked instead. The cache
    // is read even when the caller does not want the result stored.
    if (known != m_AssetCache.end() && fits(known->second.Get())) return known->second.Get();
    std::string fullPath;
    engine::AssetStore* package = FindAsset(key, fullPath);
    if (!package) return nullptr;
    engine::Asset* loaded = package->LoadFile(fullPath);
    if (!fits(loaded)) return nullptr;
    if (cache == AssetCache::Use) m_AssetCache[key] = loaded;
    return loaded;
}

engine::Asset* ZDLCManager::LoadResource(std::string_view path, AssetCache cache) {
    return Load(path, std::nullopt, cache);
}

engine::Asset* ZDLCManager::LoadResource(std::string_view path, engine::AssetKind kind, AssetCache cache) {
    return Load(path, kind, cache);
}

std::shared_ptr<engine::AssetRequest> ZDLCManager::LoadResourceAcsync(std::string_view path) {
    std::string fullPath;
    engine::AssetStore* package = FindAsset(PackageName(path), fullPath);
    return package ? package->LoadFileAsync(fullPath) : nullptr;
}

std::vector<engine::Asset*> ZDLCManager::LoadAllSprite(std::string_view path) const {
    const std::string sheet = PackageName(path);
    const DLCAssetInfo* newest = nullptr;
    // Names with the same beginning lie together in the sorted map, so this walks just that
    // stretch.
    for (auto part = DLCFileDirectory.lower_bound(sheet);
         part != DLCFileDirectory.end() && part->first.starts_with(sheet); ++part) {
        const auto& [name, place] = *part;
        // For the sheet "ui/hero", "ui/hero/1" belongs but "ui/hero2" does not. Strangers are
        // skipped rather than ending the walk, as "ui/hero-b" sorts before "ui/hero/1".
        const bool belongs = name.size() == sheet.size() || name[sheet.size()] == '/';
        if (belongs && (!newest || place.Index > newest->Index)) newest = &place;
    }
    engine::AssetStore* package = newest ? m_DowloadedList[newest->Index].m_Package.get() : nullptr;
    std::vector<engine::Asset*> sprites;
    if (package) sprites = package->LoadAll(sheet);
    std::erase_if(sprites,
                  [](const engine::Asset* asset) { return asset->Kind() != engine::AssetKind::Sprite; });
    return sprites;
}

engine::AssetStore* ZDLCManager::GetDLCPack(std::string_view name) const {
    // Passes over failed packages; of two with equal names the one taken first is found.
    const auto found = std::ranges::find_if(m_DowloadedList, [name](const DLCPackageInfo& package) {
        return package.m_Package && engine::Equal(package.name, name, engine::Case::Ignore);
    });
    return found == m_DowloadedList.end() ? nullptr : found->m_Package.get();
}

// Reaches the named package's asset even where a later package has replaced it in the directory.
engine::Asset* ZDLCManager::LoadResourceFromPackage(std::string_view name, std::string_view path) const {
    engine::AssetStore* package = GetDLCPack(name);
    return package ? package->LoadFile(FileOf(*package, path)) : nullptr;
}

std::shared_ptr<engine::AssetRequest> ZDLCManager::LoadResourceFromPackageAcsync(
    std::string_view name, std::string_view path) const {
    engine::AssetStore* package = GetDLCPack(name);
    return package ? package->LoadFileAsync(FileOf(*package, path)) : nullptr;
}

void ZDLCManager::ClearCache(std::string_view path) { m_AssetCache.erase(PackageName(path)); }

void ZDLCManager::ClearCacheSpriteAndTexture() {
    // The cache lets go of its sprites before the packages are asked to release what is unused;
    // other kinds stay cached.
    std::erase_if(m_AssetCache, [](const auto& entry) {
        return entry.second && entry.second->Kind() == engine::AssetKind::Sprite;
    });
    for (const DLCPackageInfo& package : m_DowloadedList) {
        if (package.m_Package) package.m_Package->ReleaseUnused();
    }
}
