#pragma once

#include "engine/Object.h"
#include "engine/Text.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class AssetKind { Text, Template, Sprite, Font, Clip, Material };

// Something that content brings. Assets belong to the store that loaded them; everybody else holds a Ref.
class Asset : public Object {
public:
    Asset(std::string name, AssetKind kind) : mName(std::move(name)), mKind(kind) {}
    Asset(const Asset&) = delete;
    virtual ~Asset() = default;

    // The last piece of its path.
    const std::string& Name() const { return mName; }
    AssetKind Kind() const { return mKind; }

private:
    std::string mName;
    AssetKind mKind;
};

class TextAsset : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Text;
    TextAsset(std::string name, std::string content)
        : Asset(std::move(name), Kind), text(std::move(content)) {}

    const std::string text;
};

// An asynchronous load.
class AssetRequest {
public:
    bool Done() const { return mDone; }
    Asset* Result() const { return mResult.Get(); }

private:
    friend class AssetStore;

    bool mDone = false;
    Ref<Asset> mResult;
};

// Where the files of a store come from: a folder, or a content package.
class AssetSource {
public:
    virtual ~AssetSource() = default;
    // Every path, with extensions, in the order of the source.
    virtual const std::vector<std::string>& Paths() const = 0;
    // May be called from a worker. False when there is no such file, or it cannot be read.
    virtual bool Read(const std::string& path, std::string& content) const = 0;
};

// The assets of one source. A store that is dropped takes all its assets with it.
class AssetStore {
public:
    // With Case::Ignore for content packages, which are asked in any letter case.
    explicit AssetStore(std::unique_ptr<AssetSource> source, Case letters = Case::Exact);
    AssetStore(const AssetStore&) = delete;
    ~AssetStore();

    // What the game ships.
    static AssetStore& BuiltIn();
    // Ends the asynchronous loads whose files have been read. Every frame begins with it. A game that is
    // advanced by hand waits for all of them.
    enum class Loads { ThatAreRead, All };
    static void FinishLoads(Loads loads = Loads::ThatAreRead);

    const std::vector<std::string>& Paths() const;
    // By path without extension; each asset is loaded once. None when it is missing or damaged.
    Asset* Load(std::string_view path, AssetKind kind);
    template <class T>
    T* Load(std::string_view path) {
        return static_cast<T*>(Load(path, T::Kind));
    }
    // By one of Paths(), extension included, whatever it is.
    Asset* LoadFile(std::string_view path);
    // Everything at or below a path without extension, in the order of the source.
    std::vector<Asset*> LoadAll(std::string_view path);
    // Reads beside the game; done in a later frame, also when there is nothing to load.
    std::shared_ptr<AssetRequest> LoadAsync(std::string_view path, AssetKind kind);
    std::shared_ptr<AssetRequest> LoadFileAsync(std::string_view path);
    // Frees what no handle refers to.
    void ReleaseUnused();

private:
    std::shared_ptr<AssetRequest> StartLoad(std::string key);

    struct Contents;
    std::shared_ptr<Contents> mContents;
};

std::unique_ptr<AssetSource> FolderSource(const std::string& folder);
// A zip archive; only entries whose name begins with `prefix` count, and they keep it. None when the file is
// no archive.
std::unique_ptr<AssetSource> ArchiveSource(const std::string& file, std::string_view prefix);

// How assets refer to others by path. The data layer sets one that asks its packages first.
using AssetResolver = Asset* (*)(std::string_view path, AssetKind kind);
void SetAssetResolver(AssetResolver resolver);
Asset* ResolveAsset(std::string_view path, AssetKind kind);
template <class T>
T* ResolveAsset(std::string_view path) {
    return static_cast<T*>(ResolveAsset(path, T::Kind));
}

}  // namespace engine
