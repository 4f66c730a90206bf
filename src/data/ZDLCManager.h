#pragma once

#include "engine/Event.h"
#include "engine/Singleton.h"
#include "engine/assets/Asset.h"

#include <map>
#include <optional>

namespace engine {
class Routine;
}
class PackageLoad;
enum class AssetCache;

// Content packages: zip archives that add to what the game ships, or replace it. Some ship with the game;
// the others are named by an online list.
class ZDLCManager : public engine::Object, public engine::Singleton<ZDLCManager> {
public:
    // What the packages that were fetched may take on the device.
    static inline int64_t MAX_CACHING_SIZE_BYTE = 500 * 1024 * 1024;

    struct DLCPackageInfo {
        std::shared_ptr<engine::AssetStore> m_Package;  // none while it loads, and when that failed
        std::shared_ptr<PackageLoad> m_Downloader;
        std::string name;
        std::string m_Hash;
        bool IsStreaming = false;  // it ships with the game
    };

    ZDLCManager();
    ~ZDLCManager();

    // A list or a package failed; tells what, or which.
    engine::Event<const std::string&> OnDLCDownloadError;
    // Every package of the online list is in use.
    engine::Event<> OnDLCCheckComplete;
    engine::Event<> OnDLCBootComplete;
    // A package's name, and how much of it has come, from 0 to 1.
    engine::Event<const std::string&, float> OnDLCProgression;
    // In the order in which they were taken into use.
    std::vector<DLCPackageInfo> m_DowloadedList;

    // Takes the packages that ship with the game into use.
    engine::Routine UpdateBoot();
    void InvokeBootComplete() { OnDLCBootComplete.Raise(); }
    // Fetches the list "info.txt" at that address and then its packages. Those of the list before are gone,
    // with all their assets.
    void LoadDirectoryFile(std::string directoryUrl);
    // Once a frame.
    void Update(float seconds);
    bool IsDownloadComplete() const { return m_DLCWaitingPackage.empty(); }

    // By resource path in any letter case, without extension. None when no package has it.
    engine::Asset* LoadResource(std::string_view path, AssetCache cache);
    engine::Asset* LoadResource(std::string_view path, engine::AssetKind kind, AssetCache cache);
    std::shared_ptr<engine::AssetRequest> LoadResourceAcsync(std::string_view path);
    // The pictures of a sheet: those at and below its path, all from the package that was taken into use
    // last.
    std::vector<engine::Asset*> LoadAllSprite(std::string_view path) const;

    // A package by its name, and assets of it only.
    engine::AssetStore* GetDLCPack(std::string_view name) const;
    engine::Asset* LoadResourceFromPackage(std::string_view name, std::string_view path) const;
    std::shared_ptr<engine::AssetRequest> LoadResourceFromPackageAcsync(std::string_view name,
                                                                        std::string_view path) const;

    void ClearCache(std::string_view path);
    void ClearCacheSpriteAndTexture();

    // The packages that ship with the game, and their list.
    static std::string GetStreamingAssetsPath();
    static std::string GetPlatformFolder() { return "Android"; }

private:
    // Where an asset lies.
    struct DLCAssetInfo {
        std::string FullPath;
        size_t Index;  // in the list of packages in use
    };

    struct OnlinePackage;

    void _InitVariable();
    void OnOnlineConfigRequestComplete(int code, const std::string& text, const std::shared_ptr<void>&);
    void LoadDLCConfig(const std::string& text);
    void _Init(const std::vector<OnlinePackage>& packages);
    void TakeOver(DLCPackageInfo package);
    void OnPackComplete(const DLCPackageInfo& package, size_t position);
    engine::AssetStore* FindAsset(const std::string& key, std::string& fullPath) const;
    engine::Asset* Load(std::string_view path, std::optional<engine::AssetKind> kind, AssetCache cache);

    bool m_IsBooted = false;
    std::vector<DLCPackageInfo> m_DLCWaitingPackage;
    std::map<std::string, engine::Ref<engine::Asset>, std::less<>> m_AssetCache;
    std::map<std::string, DLCAssetInfo, std::less<>> DLCFileDirectory;
    std::string DirectoryFile;
};
