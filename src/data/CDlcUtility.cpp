/*
 * Looks up texts, templates, fonts and sprites, first through ZDLCManager and then in the built-in
 * AssetStore. The combined functions call the package half and turn to the local half when it
 * finds nothing, and the local halves write the log entry. Loads in the background take another
 * path: GetPrefabAcsync puts a job into the shared AcsyncJobs list, and Update must run regularly
 * to find the finished ones and call back.
 */
#include "data/CDlcUtility.h"

#include "core/ZLog.h"
#include "data/CUxAssetManager.Cache.h"
#include "data/ZDLCManager.h"
#include "engine/assets/AssetLoader.h"
#include "engine/templates/Template.h"

namespace CDlcUtility {

namespace {

using engine::Asset;
using engine::AssetKind;
using engine::AssetStore;

// A load that somebody waits for.
struct AcsyncJob {
    AssetCallback Callback;
    std::shared_ptr<engine::AssetRequest> Request;
    std::shared_ptr<void> ExtraData;
};

// Holds the waiting jobs between GetPrefabAcsync, which adds them, and Update, which removes them.
struct AcsyncJobs : engine::Singleton<AcsyncJobs> {
    std::vector<AcsyncJob> jobs;
};

std::string FontPath(std::string_view name) { return "Font/" + std::string(name); }

void LogMissing(std::string_view name, int level = ZCore::ZLog::LOG_EXCEPTION) {
    ZCore::ZLog::Log(level, std::string(name) + " is not found");
}

}  // namespace

std::optional<std::string> GetConfig(std::string_view path) {
    // The cast relies on having asked for AssetKind::Text. A text that is found but empty counts
    // as found, so the local one is not read.
    const auto* text =
        static_cast<engine::TextAsset*>(GetResourceFromDLC(path, AssetKind::Text, AssetCache::Use));
    return text ? text->text : LoadTextFromLocalResource(path);
}

std::optional<std::string> GetConfigID() { return GetConfig("Configs/__confighash__"); }

std::optional<std::string> LoadTextFromLocalResource(std::string_view path) {
    if (const auto* text = AssetStore::BuiltIn().Load<engine::TextAsset>(path)) return text->text;
    // A missing text is logged as a warning, while the other look-ups here use the exception level
    // that LogMissing has by default.
    LogMissing(path, ZCore::ZLog::LOG_WARNING);
    return std::nullopt;
}

engine::TemplateAsset* GetPrefab(std::string_view path, AssetCache cache) {
    Asset* found = GetResourceFromDLC(path, AssetKind::Template, cache);
    return found ? static_cast<engine::TemplateAsset*>(found) : GetPrefabFromLocalResource(path);
}

Asset* GetPrefab(std::string_view path, AssetKind kind, AssetCache cache) {
    Asset* found = GetResourceFromDLC(path, kind, cache);
    return found ? found : GetPrefabFromLocalResourceWithType(path, kind);
}

// Keeps built-in templates in the cache of CUxAssetManager under their path. The cast at the end
// holds only as long as nothing but templates gets into that cache. A failure is not stored, so
// the next call searches and logs again.
engine::TemplateAsset* GetPrefabFromLocalResource(std::string_view path) {
    Asset* found = CUxAssetManager::QueryResourcePrefabCache(path);
    if (!found) {
        found = GetPrefabFromLocalResourceWithType(path, AssetKind::Template);
        if (found) CUxAssetManager::CacheResourcePrefab(path, found);
    }
    return static_cast<engine::TemplateAsset*>(found);
}

Asset* GetPrefabFromLocalResourceWithType(std::string_view path, AssetKind kind) {
    Asset* found = AssetStore::BuiltIn().Load(path, kind);
    // Pictures that nobody drew have no file.
    const engine::AssetMaker maker = engine::MakerOf(kind);
    // Some kinds have a maker that produces the asset from its path. It is asked only after the
    // store has found no file, so a real file wins, and the log entry comes only when both have
    // failed.
    if (!found && maker) found = maker(path);
    if (!found) LogMissing(path);
    return found;
}

// Callers give the bare name: "Main" is looked up as "Font/Main" in both places, but logged as
// "Main".
Asset* GetTextFont(std::string_view name, AssetCache cache) {
    Asset* found = GetResourceFromDLC(FontPath(name), AssetKind::Font, cache);
    return found ? found : GetTextFontFromLocalResource(name);
}

Asset* GetTextFontFromLocalResource(std::string_view name) {
    Asset* found = AssetStore::BuiltIn().Load(FontPath(name), AssetKind::Font);
    if (!found) LogMissing(name);
    return found;
}

// The two sources are not mixed: a single sprite from the packages is enough to leave the built-in
// sheet unread.
std::vector<Asset*> GetAllSprite(std::string_view sheetPath) {
    std::vector<Asset*> sprites = GetSpriteFromDLC(sheetPath);
    return sprites.empty() ? GetSpriteFromLocalResourceWithType(sheetPath) : sprites;
}

// Without a ZDLCManager the answer is an empty list, which sends GetAllSprite on to the built-in
// sheet. The other package halves answer null for the same purpose.
std::vector<Asset*> GetSpriteFromDLC(std::string_view sheetPath) {
    ZDLCManager* packages = ZDLCManager::Existing();
    return packages ? packages->LoadAllSprite(sheetPath) : std::vector<Asset*>();
}

std::vector<Asset*> GetSpriteFromLocalResourceWithType(std::string_view sheetPath) {
    std::vector<Asset*> sprites = AssetStore::BuiltIn().LoadAll(sheetPath);
    // LoadAll may bring assets of other kinds along. They go before the check for emptiness, so a
    // path with assets but no sprites is logged as missing too.
    std::erase_if(sprites, [](const Asset* asset) { return asset->Kind() != AssetKind::Sprite; });
    if (sprites.empty()) LogMissing(sheetPath);
    return sprites;
}

std::vector<Asset*> GetPackage(std::string_view path) {
    std::vector<Asset*> assets = AssetStore::BuiltIn().LoadAll(path);
    if (assets.empty()) LogMissing(path);
    return assets;
}

Asset* GetResourceFromDLC(std::string_view path, AssetCache cache) {
    ZDLCManager* packages = ZDLCManager::Existing();
    return packages ? packages->LoadResource(path, cache) : nullptr;
}

Asset* GetResourceFromDLC(std::string_view path, AssetKind kind, AssetCache cache) {
    ZDLCManager* packages = ZDLCManager::Existing();
    return packages ? packages->LoadResource(path, kind, cache) : nullptr;
}

std::shared_ptr<engine::AssetRequest> GetResourceFromDLCAcsync(std::string_view path) {
    ZDLCManager* packages = ZDLCManager::Existing();
    return packages ? packages->LoadResourceAcsync(path) : nullptr;
}

// The source is chosen by whether the packages give a request, not by how that request ends. A
// package load that finishes without an asset is not repeated from the built-in store.
std::shared_ptr<engine::AssetRequest> GetPrefabAcsyncV2(std::string_view path) {
    const std::shared_ptr<engine::AssetRequest> request = GetResourceFromDLCAcsync(path);
    return request ? request : AssetStore::BuiltIn().LoadAsync(path, AssetKind::Template);
}

// Only queues the job. Even a load that is done immediately waits for Update to call back.
void GetPrefabAcsync(std::string_view path, AssetCallback callback, std::shared_ptr<void> extraData) {
    AcsyncJobs::Instance()->jobs.push_back(
        {std::move(callback), GetPrefabAcsyncV2(path), std::move(extraData)});
}

void Update(float) {
    // A reference to the list itself, which stays valid when a callback adds jobs and the elements
    // move in memory.
    std::vector<AcsyncJob>& jobs = AcsyncJobs::Instance()->jobs;
    // A callback may queue more.
    for (size_t i = 0; i < jobs.size();) {
        if (!jobs[i].Request->Done()) {
            ++i;
            continue;
        }
        // The job is moved out and erased before its callback runs, since a job queued by the
        // callback could reallocate the list and leave a reference into it dangling.
        const AcsyncJob job = std::move(jobs[i]);
        // The index stays where it is, because the next job slides into the gap. With A, B and C
        // waiting and B done, C moves to index 1 and is looked at next.
        jobs.erase(jobs.begin() + static_cast<ptrdiff_t>(i));
        job.Callback(job.Request->Result(), job.ExtraData);
    }
}

}  // namespace CDlcUtility
