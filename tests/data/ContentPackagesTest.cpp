/*
 * Runs the package manager against a local web server and checks which copy of a file the game
 * then gets: the shipped one, one from a package shipped with the game, or one from the online
 * list. The fixture ships small files, boots the manager and sets what the server answers; Fetch
 * then loads a list and returns the events it caused. Nothing proceeds without frames, so the
 * tests wait by advancing them until an event arrives. The events go into one static list, which
 * has to be cleared before each new wait.
 */
#include "core/ZThread.h"
#include "data/CDlcUtility.h"
#include "data/ZConfigPackageDLC.h"
#include "data/ZDLCBoot.h"
#include "data/ZDLCManager.h"
#include "engine/Frame.h"
#include "engine/assets/AssetLoader.h"
#include "engine/device/Files.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "support/GameTime.h"
#include "support/OwnContent.h"
#include "support/Package.h"
#include "support/TestLog.h"
#include "support/servers/WebServer.h"

#include <fstream>

namespace {

using namespace engine;
using testing::ElementsAre;

// The bytes of a picture of that width.
std::string Picture(int width) { return EncodePng(Bitmap(width, 1)); }

// The hash comes from the package passed here, so an entry can be made wrong on purpose by serving
// or shipping other bytes under that name.
std::string Entry(const std::string& name, const std::string& package) {
    return R"({"key": ")" + name + R"(", "hash": ")" + PackageHash(package) + R"("})";
}

// What the hub does in every frame.
class ContentSteps : public Component {
    // Boot puts this into the scene. Without it the frames that AdvanceUntil runs would not reach
    // the manager, and each wait would fail.
    void FrameStep(float seconds) override {
        CDlcUtility::Update(seconds);
        ZDLCManager::Instance()->Update(seconds);
        ZCore::ZThread::Update();
    }
};

// A game that ships two texts and a picture, and a web server that may replace them.
class ContentPackages : public testing::Test {
protected:
    void SetUp() override {
        RegisterSprites();
        mContent.Ship("Configs/News.txt", "shipped");
        mContent.Ship("Configs/Rules.txt", "rules");
        // Shipped pictures are 1 wide and packaged ones 3, so the width tells which copy was
        // loaded.
        mContent.Ship("Textures/Flag.png", Picture(1));
        mContent.Ship("Atlas/Marks/Star.png", Picture(1));
        mPackages = ZDLCManager::Instance();
        // The plus sign turns each lambda into a plain function pointer. Such a lambda cannot
        // capture the fixture, which is why Events is static.
        mPackages->OnDLCCheckComplete.Add(+[] { Events().push_back("complete"); });
        mPackages->OnDLCDownloadError.Add(+[](const std::string& what) { Events().push_back(what); });
        mPackages->OnDLCBootComplete.Add(+[] { Events().push_back("booted"); });
        Events().clear();
    }

    // The limit is static and some tests lower it, so it is put back to 500 MiB for the next one.
    void TearDown() override {
        Frame::Reset();
        ZDLCManager::MAX_CACHING_SIZE_BYTE = 500 * 1024 * 1024;
    }

    // Holds "complete", "booted" or the text of an error in the order of arrival. For a package
    // that fails, that text is the package's name.
    static std::vector<std::string>& Events() {
        static std::vector<std::string> events;
        return events;
    }

    // Insists that booting causes one event and no error, then clears the list so that Fetch sees
    // just its own. A failed ASSERT leaves this function, not the test that called it.
    void Boot() {
        SceneObject::Create("Hub")->Add<ContentSteps>();
        auto* boot = SceneObject::Create("Boot")->Add<ZDLCBoot>();
        boot->DelaySeconds = 1000;
        ASSERT_TRUE(AdvanceUntil([] { return !Events().empty(); }));
        EXPECT_THAT(Events(), ElementsAre("booted"));
        Events().clear();
    }

    // Fetches the online list, and waits for as many events.
    std::vector<std::string> Fetch(const std::string& list, size_t events = 1) {
        // The list must be in place before the load starts, because the server answers from mList.
        mList = list;
        Events().clear();
        mPackages->LoadDirectoryFile(mServer.Url("/Android"));
        // If the time runs out, this fails but the events so far are still returned, so the
        // caller's comparison shows what did arrive.
        EXPECT_TRUE(AdvanceUntil([=] { return Events().size() >= events; }));
        return Events();
    }

    // Serves a package that the list names "new".
    std::vector<std::string> FetchPackage(const std::string& package) {
        // The handler keeps its own copy of the package, since it stays in mAnswer after this call
        // has returned.
        mAnswer = [package](const WebQuestion& question) { return Ranged(question, package); };
        return Fetch(R"({"dlc": [)" + Entry("new", package) + "]}");
    }

    // Tells a download from a reuse: a package taken from the device leaves this count as it was.
    int Asked(const std::string& path) const {
        const std::vector<WebQuestion> questions = mServer.Questions();
        return static_cast<int>(std::ranges::count(questions, path, &WebQuestion::path));
    }

    static std::string News() { return CDlcUtility::GetConfig("Configs/News").value_or("none"); }
    // The sprite is used without a check, so some copy of the flag has to exist whenever this is
    // called.
    static float FlagWidth() { return CDlcUtility::GetPrefab<Sprite>("Textures/Flag")->Size().x; }

    const OwnContent mContent;
    ZDLCManager* mPackages = nullptr;
    std::string mList;
    std::function<WebAnswer(const WebQuestion&)> mAnswer;
    // Declared last and so destroyed first: the handler reads mList and mAnswer, which must
    // outlive the server. A test that lets anything but the list be asked for has to set mAnswer
    // before.
    WebServer mServer{[this](const WebQuestion& question) {
        return question.path == "/Android/info.txt" ? WebAnswer{.body = mList} : mAnswer(question);
    }};
};

TEST_F(ContentPackages, ReplaceWhatTheGameShipsUntilTheNextList) {
    // Announces the error that asking for the flag as a TextAsset logs further down.
    ExpectError("Textures/Flag is not found");
    Boot();
    EXPECT_EQ(News(), "shipped");
    EXPECT_EQ(FlagWidth(), 1);
    // NEWS differs from the shipped News in case alone and must still replace it, while the entry
    // ending in a tilde must not be taken for it. Moon has no shipped counterpart.
    const std::string package = MakePackage({{"Configs/NEWS.txt", "online"},
                                             {"Configs/NEWS.txt~", "of yesterday"},
                                             {"Textures/Flag.png", Picture(3)},
                                             {"Atlas/Marks/Star.png", Picture(3)},
                                             {"Atlas/Marks/Moon.png", Picture(3)}});
    mAnswer = [&](const WebQuestion& question) { return Ranged(question, package); };
    // The list opens with a UTF-8 byte order mark, which must not upset the parser. Its streaming
    // entry must not bring an event ahead of "complete".
    EXPECT_THAT(
        Fetch("\xEF\xBB\xBF{\"dlc\": [" + Entry("new", package) +
              R"(, {"key": "old", "hash": "00000000000000000000000000000000", "streaming": "TRUE"}]})"),
        ElementsAre("complete"));
    EXPECT_EQ(News(), "online");
    EXPECT_EQ(CDlcUtility::GetConfig("Configs/Rules"), "rules");
    EXPECT_EQ(FlagWidth(), 3);
    // Resources are asked for without their extension, so this finds nothing, while the name of a
    // package matches in any case.
    EXPECT_EQ(mPackages->LoadResource("configs/news.txt", AssetCache::Use), nullptr);
    EXPECT_NE(mPackages->LoadResourceFromPackage("NEW", "Configs/News"), nullptr);
    // Star is in the package and in the game but counts once, which makes two with Moon.
    EXPECT_EQ(CDlcUtility::GetAllSprite("Atlas/Marks").size(), 2u);
    // Another kind than the package has.
    EXPECT_EQ(CDlcUtility::GetPrefab<TextAsset>("Textures/Flag"), nullptr);

    // Held over the next list to show that a replaced package takes its assets along: the
    // reference then reads as null, so users must ask for the sprite again.
    const Ref<Sprite> flag = CDlcUtility::GetPrefab<Sprite>("Textures/Flag");
    EXPECT_THAT(Fetch(R"({"dlc": []})"), ElementsAre("complete"));
    EXPECT_EQ(flag, nullptr);
    EXPECT_EQ(CDlcUtility::GetAllSprite("Atlas/Marks").size(), 1u);
    EXPECT_EQ(News(), "shipped");
    EXPECT_EQ(FlagWidth(), 1);

    // The device still has the package; only its list is asked for.
    EXPECT_THAT(FetchPackage(package), ElementsAre("complete"));
    EXPECT_EQ(News(), "online");
    EXPECT_EQ(Asked("/Android/new"), 1);
}

TEST_F(ContentPackages, ArriveThoughTheConnectionDrops) {
    Boot();
    const std::string package = MakePackage({{"Configs/News.txt", "online"}});
    mAnswer = [&](const WebQuestion& question) {
        WebAnswer answer = Ranged(question, package);
        // Each answer breaks off after a third, so the package arrives only if the next request
        // goes on where the last one stopped. With 400 bytes the cuts come after 133, and a fourth
        // request brings the last byte; hence at least three below.
        answer.cutAfter = package.size() / 3;
        return answer;
    };
    // Static because the callback cannot capture. A set keeps each share once and sorted, so its
    // last element is the furthest progress, which must be exactly 1.
    static std::set<float> progress;
    progress.clear();
    mPackages->OnDLCProgression.Add(+[](const std::string&, float share) { progress.insert(share); });
    EXPECT_THAT(Fetch(R"({"dlc": [)" + Entry("new", package) + "]}"), ElementsAre("complete"));
    EXPECT_EQ(News(), "online");
    EXPECT_GE(Asked("/Android/new"), 3);
    EXPECT_GT(progress.size(), 2u);
    EXPECT_EQ(*progress.rbegin(), 1);
}

TEST_F(ContentPackages, AreNotUsedWhenTheyAreNotWhatTheListSays) {
    ExpectError("package new: ");
    ZDLCManager::MAX_CACHING_SIZE_BYTE = 100'000;
    Boot();
    const std::string package = MakePackage({{"Configs/News.txt", "online"}});
    // Differs from the listed package in its text alone, and both texts have six letters, so it is
    // a sound archive that the hash has to refuse.
    const std::string other = MakePackage({{"Configs/News.txt", "forged"}});
    const std::pair<const char*, WebAnswer> cases[] = {
        {"nothing", {.status = 404}},
        {"stops at once", {.body = package, .cutAfter = 0}},
        {"another package", {.body = other}},
        {"a page", {.body = "<html>Log in</html>"}},
        {"too much", {.body = std::string(10'000, 'x'), .endless = true}},
    };
    for (const auto& [name, answer] : cases) {
        // Names the array's element by reference; the array outlives every use, as mAnswer is
        // replaced after the loop.
        mAnswer = [&answer = answer](const WebQuestion&) { return answer; };
        EXPECT_THAT(Fetch(R"({"dlc": [)" + Entry("new", package) + "]}"), ElementsAre("new")) << name;
        EXPECT_EQ(News(), "shipped") << name;
        // A refused download must not stay behind as a finished package, where a later fetch could
        // pick it up.
        for (const auto& file : std::filesystem::directory_iterator(GameFolders().persistent / "packages")) {
            EXPECT_NE(file.path().extension(), ".zip") << name;
        }
    }
    // Five failures under this name and hash must not keep the right package from being accepted.
    EXPECT_THAT(FetchPackage(package), ElementsAre("complete"));
    EXPECT_EQ(News(), "online");
}

TEST_F(ContentPackages, AreFetchedAgainWhenTheDeviceHoldsADamagedOne) {
    Boot();
    const std::string package = MakePackage({{"Configs/News.txt", "online"}});
    FetchPackage(package);
    for (const auto& file : std::filesystem::directory_iterator(GameFolders().persistent / "packages")) {
        // Opening for reading and writing does not truncate, so the file keeps its length and just
        // its first eight bytes change. A check of the size alone would miss that.
        std::fstream(file.path(), std::ios::in | std::ios::out) << "tampered";
    }
    EXPECT_THAT(FetchPackage(package), ElementsAre("complete"));
    EXPECT_EQ(News(), "online");
    // Once for the first fetch and once more after the damage.
    EXPECT_EQ(Asked("/Android/new"), 2);
}

TEST_F(ContentPackages, TakeOnlySoMuchOfTheDevice) {
    Boot();
    std::string noise;
    // Varied bytes keep the archives from shrinking to almost nothing. The largest square, 19,999
    // times itself, is below 400 million and fits an int; the cast keeps the low byte.
    for (int i = 0; i < 20'000; ++i) noise += static_cast<char>(i * i >> 3);
    const std::string first = MakePackage({{"Configs/A.txt", "a" + noise}});
    const std::string second = MakePackage({{"Configs/B.txt", "b" + noise}});
    // Room for one and a half packages: at 20,000 bytes each the limit is 30,000, so either fits
    // alone but not both.
    ZDLCManager::MAX_CACHING_SIZE_BYTE = static_cast<int64_t>(first.size() * 3 / 2);
    mAnswer = [&](const WebQuestion& question) {
        return Ranged(question, question.path == "/Android/first" ? first : second);
    };
    Fetch(R"({"dlc": [)" + Entry("first", first) + "]}");
    Fetch(R"({"dlc": [)" + Entry("second", second) + "]}");
    const std::filesystem::directory_iterator files(GameFolders().persistent / "packages");
    // The second fetch has to make room by removing a file. The test leaves open which of the two
    // remains.
    EXPECT_EQ(std::distance(begin(files), end(files)), 1);
}

TEST_F(ContentPackages, TellWhatIsWrongWithTheirList) {
    Boot();
    // Well formed, so the last case can fail over its "streaming" value and nothing else.
    const std::string hash(32, 'a');
    const std::pair<std::string, std::string> cases[] = {
        {"<html>", "DLC Directory Parsing Error"},
        {"[]", "DLC Directory Parsing Error"},
        {R"({"packages": []})", "DLC Directory Missing Key dlc"},
        {R"({"dlc": {}})", "DLC Directory Parsing Error"},
        {R"({"dlc": [{"key": "a"}]})", "DLC Directory Parsing Error"},
        {R"({"dlc": [{"key": "a", "hash": "../../../../etc/passwd"}]})", "DLC Directory Parsing Error"},
        {R"({"dlc": [{"key": "a", "hash": ")" + hash + R"(", "streaming": "perhaps"}]})",
         "DLC Directory Parsing Error"},
    };
    // Each bad list causes a single event, and a list that lacks "dlc" is told apart from one that
    // cannot be read. An entry is refused for a missing hash as well as for one that is a path.
    for (const auto& [list, error] : cases) EXPECT_THAT(Fetch(list), ElementsAre(error)) << list;
    mPackages->LoadDirectoryFile(mServer.Url("/nowhere"));
    mAnswer = [](const WebQuestion&) { return WebAnswer{.status = 500}; };
    Events().clear();
    AdvanceUntil([] { return !Events().empty(); });
    // A status of 500 is reported as a failed download, not as a list that does not parse.
    EXPECT_THAT(Events(), ElementsAre("DLC Directory Donwload Error"));
}

TEST_F(ContentPackages, MayShipWithTheGame) {
    ExpectError("package forged: ");
    const std::string sound = MakePackage({{"Configs/News.txt", "boot"}, {"Configs/Extra.txt", "extra"}});
    const std::string forged = MakePackage({{"Configs/Rules.txt", "forged"}});
    mContent.Ship("Android/sound", sound);
    mContent.Ship("Android/forged", forged);
    // The shipped list is a bare array, unlike the online one. "forged" stands in it once without
    // a hash and once with the hash of the other package, and neither entry may let its rules
    // through.
    mContent.Ship("Android/info.txt",
                  "[{\"key\": \"forged\"}," + Entry("forged", sound) + "," + Entry("sound", sound) + "]");
    // Shipped packages count from the boot on; before it the plain file answers.
    EXPECT_EQ(News(), "shipped");
    Boot();
    EXPECT_EQ(News(), "boot");
    EXPECT_EQ(CDlcUtility::GetConfig("Configs/Rules"), "rules");
    // An empty online list drops what came from online lists but not what was shipped. Extra
    // exists in the package alone, so finding it proves the package is still in use.
    EXPECT_THAT(Fetch(R"({"dlc": []})"), ElementsAre("complete"));
    EXPECT_EQ(CDlcUtility::GetConfig("Configs/Extra"), "extra");
}

TEST_F(ContentPackages, LoadBesideTheGameInTheOrderOfAsking) {
    RegisterAssetLoader(AssetKind::Template, ".json", LoadTemplate);
    mContent.Ship("Prefabs/Hero.json", "{}");
    const std::string package = MakePackage({{"Prefabs/Boss.json", "{}"}});
    mContent.Ship("Android/base", package);
    mContent.Ship("Android/info.txt", "[" + Entry("base", package) + "]");
    Boot();
    static std::vector<std::string> loaded;
    loaded.clear();
    // The extra pointer comes back untyped, so the cast must name the type it was made with, here
    // a string. It labels each answer: "2" and the asset Hero give "2Hero", and a missing asset
    // gives "1 none".
    const auto remember = +[](Asset* asset, const std::shared_ptr<void>& extra) {
        loaded.push_back(*std::static_pointer_cast<std::string>(extra) + (asset ? asset->Name() : " none"));
    };
    CDlcUtility::GetPrefabAcsync("Prefabs/Missing", remember, std::make_shared<std::string>("1"));
    CDlcUtility::GetPrefabAcsync("Prefabs/Hero", remember, std::make_shared<std::string>("2"));
    CDlcUtility::GetPrefabAcsync("Prefabs/Boss", remember, std::make_shared<std::string>("3"));
    // No callback runs inside the call that asks, not even for the missing asset; answers come
    // with later frames.
    EXPECT_THAT(loaded, ElementsAre());
    ASSERT_TRUE(AdvanceUntil([] { return loaded.size() == 3; }));
    // The three come from nowhere, from the game and from a package, yet the order of asking
    // holds.
    EXPECT_THAT(loaded, ElementsAre("1 none", "2Hero", "3Boss"));
}

TEST_F(ContentPackages, OpenAsPlainArchivesToo) {
    const std::string package = MakePackage({{"Configs/News.txt", "local"}});
    mContent.Ship("local.zip", package);
    ZConfigPackageDLC archive;
    EXPECT_FALSE(archive.LoadLocalFile("/no/such/file"));
    ASSERT_TRUE(archive.LoadLocalFile((GameFolders().content / "local.zip").string()));
    // Paths inside an archive match in any case but have to be complete: the bare file name below
    // finds nothing.
    EXPECT_TRUE(archive.ContainFile("assets/resources/CONFIGS/news.txt"));
    EXPECT_EQ(archive.ReadFileAsString("Assets/Resources/Configs/News.txt"), "local");
    EXPECT_EQ(archive.ReadFileAsString("News.txt"), std::nullopt);
}

}  // namespace
