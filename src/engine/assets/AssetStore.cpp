/*
 * Finds assets by path and loads them on demand. A store has one File for each key; Find picks the
 * key for a kind, and Take makes the asset once and remembers failure as well as success.
 * Asynchronous loads leave only the reading to AssetReader: they wait in Running until FinishLoads
 * hands their content to the same Take, so loaders run on the thread that calls the store.
 * ResolveAsset stands above the stores and asks the resolver first, then the maker of the kind.
 */
#include "engine/Log.h"
#include "engine/assets/Asset.h"
#include "engine/assets/AssetLoader.h"
#include "engine/assets/AssetReader.h"
#include "engine/device/Files.h"

namespace engine {

namespace {

// "Configs/FSM/x.txt" without ".txt".
std::string_view WithoutExtension(std::string_view path) {
    const size_t dot = path.rfind('.');
    const size_t slash = path.rfind('/');
    // A dot before the last slash belongs to a folder: in "v1.2/x" the dot is at 2 and the slash
    // at 4, so the path stays whole.
    return dot == path.npos || (slash != path.npos && dot < slash) ? path : path.substr(0, dot);
}

const AssetFormat* FormatOf(std::string_view path) {
    const std::string_view extension = path.substr(WithoutExtension(path).size());
    for (const AssetFormat& format : AssetFormats()) {
        if (Equal(format.extension, extension, Case::Ignore)) return &format;
    }
    return nullptr;
}

struct BuiltInAssets : Singleton<BuiltInAssets> {
    AssetStore store{FolderSource(GameFolders().content.string())};
};

Asset* ResolveBuiltIn(std::string_view path, AssetKind kind) {
    return AssetStore::BuiltIn().Load(path, kind);
}

AssetResolver resolverInUse = ResolveBuiltIn;

}  // namespace

// Shared, so that a waiting load can hold it weakly and notice when the store is gone.
struct AssetStore::Contents {
    // Neither asset nor `damaged` means not loaded yet, or released; such a file is read when
    // asked for. A damaged one is not tried again.
    struct File {
        std::string path;
        std::unique_ptr<Asset> asset;
        bool damaged = false;
    };
    // A load that waits for its file. One without `read` has nothing to wait for.
    struct Load {
        std::weak_ptr<Contents> store;
        std::string key;
        std::shared_ptr<AssetRead> read;
        std::shared_ptr<AssetRequest> request;
    };
    struct Running : Singleton<Running> {
        ~Running() {
            // Whoever polls a request sees it end, without a result.
            for (const Load& load : waiting) load.request->mDone = true;
        }
        std::vector<Load> waiting;
    };

    // The map is filled with keys made here, so a path must pass through here before it is looked
    // up. Reading uses File::path, which keeps the letters of the source.
    std::string Key(std::string_view path) const {
        return letters == Case::Exact ? std::string(path) : ToLower(path);
    }
    // The key of the file that holds this kind of asset, or "".
    std::string Find(std::string_view path, AssetKind kind) const;
    // The asset of a file, made of what was read beside the game, or read now.
    Asset* Take(const std::string& key, AssetRead* read = nullptr);
    void Make(File& file, std::string content);

    std::shared_ptr<const AssetSource> source;
    Case letters;
    std::map<std::string, File, std::less<>> files;
};

std::string AssetStore::Contents::Find(std::string_view path, AssetKind kind) const {
    // One kind may have several extensions, and the one registered first wins: with .png before
    // .jpg, "a/b" finds "a/b.png" even if "a/b.jpg" exists too.
    for (const AssetFormat& format : AssetFormats()) {
        if (format.kind != kind) continue;
        std::string key = Key(path) + format.extension;
        if (files.contains(key)) return key;
    }
    return "";
}

Asset* AssetStore::Contents::Take(const std::string& key, AssetRead* read) {
    const auto entry = files.find(key);
    // An unknown key gives none without a word in the log; only files that exist but fail are
    // logged.
    if (entry == files.end()) return nullptr;
    File& file = entry->second;
    // Also met when the file was loaded directly while its asynchronous read was under way: the
    // asset that exists is kept and the second content is dropped.
    if (file.asset || file.damaged) return file.asset.get();
    std::string content;
    if (read) content = std::move(read->content);
    const bool found = read ? read->found : source->Read(file.path, content);
    if (found) {
        Make(file, std::move(content));
    } else {
        LogError("cannot read " + file.path);
        file.damaged = true;
    }
    return file.asset.get();
}

void AssetStore::Contents::Make(File& file, std::string content) {
    std::string_view name = WithoutExtension(file.path);
    // "Configs/FSM/x" has its last slash at 11, so 12 letters go and "x" is left. Without a slash,
    // npos + 1 is 0 and nothing is removed.
    name.remove_prefix(name.rfind('/') + 1);
    // A loader that asks for the asset that it makes gets none.
    file.damaged = true;
    std::string why = "no asset has this extension";
    if (const AssetFormat* format = FormatOf(file.path)) {
        file.asset = format->load(std::string(name), std::move(content), why);
    }
    file.damaged = !file.asset;
    if (file.damaged) LogError(file.path + ": " + why);
}

AssetStore::AssetStore(std::unique_ptr<AssetSource> source, Case letters)
    : mContents(std::make_shared<Contents>()) {
    mContents->source = std::move(source);
    mContents->letters = letters;
    // Needs the source and the letter case set above. With Case::Ignore, paths that differ only in
    // case share a key, and the last one is read.
    for (const std::string& path : Paths()) mContents->files[mContents->Key(path)].path = path;
}

AssetStore::~AssetStore() = default;

AssetStore& AssetStore::BuiltIn() { return BuiltInAssets::Instance()->store; }

const std::vector<std::string>& AssetStore::Paths() const { return mContents->source->Paths(); }

Asset* AssetStore::Load(std::string_view path, AssetKind kind) {
    return mContents->Take(mContents->Find(path, kind));
}

Asset* AssetStore::LoadFile(std::string_view path) { return mContents->Take(mContents->Key(path)); }

std::vector<Asset*> AssetStore::LoadAll(std::string_view path) {
    const std::string wanted = mContents->Key(path);
    std::vector<Asset*> all;
    for (const std::string& file : Paths()) {
        const std::string key = mContents->Key(file);
        // The slash keeps "Art" from taking "Artwork/x.png". "Art.png" is still found, by its path
        // without extension.
        const bool below = wanted.empty() || key.starts_with(wanted + '/');
        if (!FormatOf(file) || (!below && WithoutExtension(key) != wanted)) continue;
        if (Asset* asset = mContents->Take(key)) all.push_back(asset);
    }
    return all;
}

std::shared_ptr<AssetRequest> AssetStore::LoadAsync(std::string_view path, AssetKind kind) {
    return StartLoad(mContents->Find(path, kind));
}

std::shared_ptr<AssetRequest> AssetStore::LoadFileAsync(std::string_view path) {
    return StartLoad(mContents->Key(path));
}

std::shared_ptr<AssetRequest> AssetStore::StartLoad(std::string key) {
    auto request = std::make_shared<AssetRequest>();
    std::shared_ptr<AssetRead> read;
    const auto file = mContents->files.find(key);
    // Only a file that has not been tried needs a read. Any other request still joins the queue,
    // so it too is done no earlier than the next FinishLoads.
    if (file != mContents->files.end() && !file->second.asset && !file->second.damaged) {
        read = std::make_shared<AssetRead>();
        // The read shares the source, which therefore outlives a store that is dropped meanwhile.
        read->source = mContents->source;
        read->path = file->second.path;
        AssetReader::Instance()->Start(read);
    }
    Contents::Running::Instance()->waiting.push_back({mContents, std::move(key), std::move(read), request});
    return request;
}

void AssetStore::FinishLoads(Loads loads) {
    if (!Contents::Running::Existing()) return;
    std::vector<Contents::Load>& waiting = Contents::Running::Existing()->waiting;
    // A loader may start loads of its own; they come in a later frame.
    std::vector<Contents::Load> now;
    now.swap(waiting);
    std::vector<Contents::Load> later;
    for (Contents::Load& load : now) {
        if (load.read && loads == Loads::All) AssetReader::Instance()->WaitFor(*load.read);
        if (load.read && !load.read->done) {
            later.push_back(std::move(load));
            continue;
        }
        // If the store is gone, the request ends without a result.
        if (const std::shared_ptr<Contents> store = load.store.lock()) {
            load.request->mResult = store->Take(load.key, load.read.get());
        }
        load.request->mDone = true;
    }
    // Unfinished loads go back in front of those that loaders have just started, which keeps the
    // order of starting.
    waiting.insert(waiting.begin(), std::make_move_iterator(later.begin()),
                   std::make_move_iterator(later.end()));
}

void AssetStore::ReleaseUnused() {
    // Assets refer to others: what only a released one held is released as well.
    for (bool released = true; released;) {
        released = false;
        for (auto& [key, file] : mContents->files) {
            // If "b.mat" holds "a.png", the first pass meets the picture while it is still held
            // and frees only the material; the second frees the picture, and a third finds nothing
            // and ends the loop. The File entries stay, so a released asset can be loaded again.
            if (!file.asset || file.asset->Watched()) continue;
            file.asset = nullptr;
            released = true;
        }
    }
}

void SetAssetResolver(AssetResolver resolver) { resolverInUse = resolver ? resolver : ResolveBuiltIn; }

Asset* ResolveAsset(std::string_view path, AssetKind kind) {
    if (Asset* found = resolverInUse(path, kind)) return found;
    const AssetMaker maker = MakerOf(kind);
    return maker ? maker(path) : nullptr;
}

}  // namespace engine
