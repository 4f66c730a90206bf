/*
 * Checks how assets are found, loaded, shared and released, from a folder and from a zip archive.
 * The fixture writes a small content folder and registers a loader for a file type of its own,
 * whose assets refer to a text. The built-in store reads that folder, while some tests make a
 * store of their own over a source. Loads in the background are completed by FinishLoads, so a
 * test decides when their results arrive. Expected errors are announced before the load that logs
 * them.
 */
#include "engine/Singleton.h"
#include "engine/assets/Asset.h"
#include "engine/assets/AssetLoader.h"
#include "engine/device/Files.h"
#include "support/TestLog.h"

#include <zip.h>

namespace {

using namespace engine;

// Uses the material kind, so it can share a path with a text asset and still be told apart.
struct ProbeAsset : Asset {
    static constexpr AssetKind Kind = AssetKind::Material;
    using Asset::Asset;

    // Keeps the referred text in use for as long as the probe itself is.
    Ref<Asset> other;
};

// The content is the path of a text that the asset refers to.
std::unique_ptr<Asset> LoadProbe(const std::string& name, std::string content, std::string& why) {
    auto probe = std::make_unique<ProbeAsset>(name, AssetKind::Material);
    probe->other = ResolveAsset<TextAsset>(content);
    // A null result must come with a reason; this one is expected in the log when Broken is
    // loaded.
    if (!probe->other) why = "it refers to nothing";
    return probe->other ? std::move(probe) : nullptr;
}

class AssetTest : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::remove_all(mFolder);
        // Only the content folder is replaced; the persistent and temporary ones stay as they
        // were.
        SetGameFolders(
            {.content = mFolder, .persistent = mBefore.persistent, .temporary = mBefore.temporary});
        WriteFile(mFolder / "Configs/FSM/Hero.v2.txt", "hero");
        WriteFile(mFolder / "Configs/FSM/Boss.txt", "boss");
        // Has the same path as Boss.txt once the extension is gone, so only the kind separates the
        // two.
        WriteFile(mFolder / "Configs/FSM/Boss.probe", "Configs/FSM/Boss");
        WriteFile(mFolder / "Configs/FSM/Broken.probe", "Configs/None");
        WriteFile(mFolder / "Configs/FSMs.txt", "beside");
        WriteFile(mFolder / "README.md", "no asset");
        // Lands beside the content folder but still inside the temporary one. A store must not
        // reach it.
        WriteFile(mFolder / "../secret.txt", "outside");
        RegisterAssetLoader(AssetKind::Material, ".probe", LoadProbe);
    }
    void TearDown() override {
        DropAllSingletons();
        SetGameFolders(mBefore);
    }

    const Folders mBefore = GameFolders();
    const std::filesystem::path mFolder = GameFolders().temporary / "assets/content";
};

std::vector<std::string> NamesOf(const std::vector<Asset*>& assets) {
    std::vector<std::string> names;
    for (const Asset* asset : assets) names.push_back(asset->Name());
    return names;
}

TEST_F(AssetTest, LoadsByExactPathAndKind) {
    ExpectError("it refers to nothing");
    AssetStore& store = AssetStore::BuiltIn();
    TextAsset* boss = store.Load<TextAsset>("Configs/FSM/Boss");
    ASSERT_TRUE(boss);
    EXPECT_EQ(boss->Name() + boss->text, "Bossboss");
    // A second load gives the same object, not a copy, and the probe's reference leads to it as
    // well.
    EXPECT_EQ(store.Load<TextAsset>("Configs/FSM/Boss"), boss);
    EXPECT_EQ(store.Load<ProbeAsset>("Configs/FSM/Boss")->other, boss);
    // Only the last extension is cut off, so the dot in the name stays.
    EXPECT_EQ(store.Load<TextAsset>("Configs/FSM/Hero.v2")->Name(), "Hero.v2");
    // Paths must match in letter case and come without an extension. Parent steps are refused even
    // when they would end inside the folder.
    for (const char* path : {"", "Configs", "configs/FSM/Boss", "Configs/FSM/Boss.txt", "Configs/FSM/Hero",
                             "../secret", "Configs/../Configs/FSM/Boss", "/Configs/FSM/Boss"}) {
        EXPECT_EQ(store.Load<TextAsset>(path), nullptr) << path;
    }
    EXPECT_EQ(store.Load<ProbeAsset>("Configs/FSM/Broken"), nullptr);

    // Boss appears twice, once per kind, and Broken is left out because it fails to load. FSMs.txt
    // only shares the beginning of the folder's name and does not belong to it.
    EXPECT_EQ(NamesOf(store.LoadAll("Configs/FSM")), (std::vector<std::string>{"Boss", "Boss", "Hero.v2"}));
    EXPECT_EQ(NamesOf(store.LoadAll("Configs/FSM/Boss")), (std::vector<std::string>{"Boss", "Boss"}));
    // These are the two called Boss, Hero.v2 and FSMs; the README has no loader.
    EXPECT_EQ(store.LoadAll("").size(), 4u);
}

TEST_F(AssetTest, LoadsBesideTheGame) {
    AssetStore& store = AssetStore::BuiltIn();
    const auto boss = store.LoadAsync("Configs/FSM/Boss", AssetKind::Text);
    const auto again = store.LoadAsync("Configs/FSM/Boss", AssetKind::Text);
    const auto missing = store.LoadAsync("Configs/FSM/None", AssetKind::Text);
    // Even a load that will find nothing is not done until FinishLoads has run.
    EXPECT_FALSE(boss->Done() || missing->Done());
    AssetStore::FinishLoads(AssetStore::Loads::All);
    EXPECT_TRUE(boss->Done() && again->Done() && missing->Done());
    EXPECT_EQ(boss->Result(), store.Load("Configs/FSM/Boss", AssetKind::Text));
    EXPECT_EQ(again->Result(), boss->Result());
    EXPECT_EQ(missing->Result(), nullptr);

    // The store is destroyed while its load is under way. The operation must still become done,
    // with a null result, or whoever waits for it would never go on.
    auto package = std::make_unique<AssetStore>(FolderSource(mFolder.string()));
    const auto dropped = package->LoadAsync("Configs/FSM/Boss", AssetKind::Text);
    package = nullptr;
    while (!dropped->Done()) AssetStore::FinishLoads();
    EXPECT_EQ(dropped->Result(), nullptr);
}

TEST_F(AssetTest, ReleasesWhatNobodyHolds) {
    AssetStore& store = AssetStore::BuiltIn();
    Ref<Asset> probe = store.Load<ProbeAsset>("Configs/FSM/Boss");
    const Ref<Asset> held = store.Load<TextAsset>("Configs/FSM/Hero.v2");
    // Watches the text without holding it. Only the probe's reference keeps it alive through the
    // first release.
    const LifeRef text = store.Load<TextAsset>("Configs/FSM/Boss")->Watch();
    store.ReleaseUnused();
    EXPECT_TRUE(probe && held && text.Alive());
    probe = nullptr;
    store.ReleaseUnused();
    EXPECT_TRUE(held);
    DropAllSingletons();
    // Dropping the store ends even assets that are still held; the references turn empty and do
    // not dangle.
    EXPECT_FALSE(held || text.Alive());
}

TEST_F(AssetTest, ReadsPackagesInAnyLetterCase) {
    ExpectError("cannot read");
    const std::string file = (mFolder / "package.zip").string();
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE, nullptr);
    // The archive takes the buffer without copying and reads it in zip_close, so the contents must
    // live until then.
    const std::string large(300'000, 'x');
    const std::pair<const char*, std::string_view> entries[] = {
        {"Assets/Resources/Configs/B.txt", "b"},
        {"assets/resources/Configs/A.txt", large},
        {"Assets/../../secret.txt", "outside"},
        {"/Assets/x.txt", "outside"},
        {"other/Assets/Resources/C.txt", "elsewhere"}};
    for (const auto& [name, content] : entries) {
        zip_file_add(zip, name, zip_source_buffer(zip, content.data(), content.size(), 0), 0);
    }
    ASSERT_EQ(zip_close(zip), 0);

    AssetStore store(ArchiveSource(file, "Assets/"), Case::Ignore);
    // Only entries below the given prefix are listed, spelled as in the archive. Entries that
    // climb out, start at the root or lie elsewhere are left out.
    EXPECT_EQ(store.Paths(), (std::vector<std::string>{entries[0].first, entries[1].first}));
    // LoadFile takes the path with its extension, while Load further down takes it without. Both
    // reach the same object in any letter case.
    Asset* a = store.LoadFile("assets/resources/configs/a.txt");
    ASSERT_TRUE(a);
    EXPECT_EQ(a->Name(), "A");
    EXPECT_EQ(store.Load<TextAsset>("assets/resources/Configs/A"), a);
    EXPECT_EQ(static_cast<TextAsset*>(a)->text, large);
    const auto b = store.LoadFileAsync("assets/resources/configs/b.txt");
    AssetStore::FinishLoads(AssetStore::Loads::All);
    EXPECT_EQ(b->Result(), store.LoadAll("ASSETS").front());

    std::string damaged = ReadFile(file).value();
    // Skips the first "B.txt", the name in front of the entry's data, and changes the one byte of
    // content after it. The stored checksum no longer matches, so this entry is refused while the
    // other one still loads.
    damaged[damaged.find("b", damaged.find("B.txt") + 5)] = 'c';
    ASSERT_TRUE(WriteFile(file, damaged));
    AssetStore changed(ArchiveSource(file, ""), Case::Ignore);
    EXPECT_EQ(changed.LoadFile("assets/resources/configs/b.txt"), nullptr);
    EXPECT_TRUE(changed.LoadFile("assets/resources/configs/a.txt"));
    // A file that is no archive gives no source at all.
    EXPECT_EQ(ArchiveSource((mFolder / "README.md").string(), ""), nullptr);
}

}  // namespace
