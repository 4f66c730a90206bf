/*
 * Plays what happens before the game proper: loading new content, choosing a server, and entering
 * as a guest or with a publisher's account. The test changes the server's directory and returns
 * the game to its start, so that the client reads it afresh, then checks the login panel, the
 * messages and what CUserCache has stored. Because that store lasts through a return to the start,
 * the stories can tell a first start from a later one.
 */
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/World.h"
#include "engine/Frame.h"
#include "engine/device/Files.h"
#include "engine/scene/Scene.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "support/Package.h"
#include "support/Player.h"
#include "support/TestLog.h"
#include "support/servers/WebServer.h"

namespace {

class Startup : public testing::Test {
protected:
    void SetDirectory(const std::string& json) {
        player.Server().GameWorld().ReplaceSetting("Directory", json);
    }
    // The first start has to be over before the directory is replaced, and the replacement has to
    // be in place before the game returns to its start, which is when the new one is read.
    void StartWith(const std::string& directory) {
        player.WaitFor("LoginPanel");
        SetDirectory(directory);
        ZServerManager::ReturnToStart();
        player.Wait(1).Settle();
    }

    Player player;
};

TEST_F(Startup, OffersToTryAgainAndShowsTheNewTexts) {
    AllowErrors();
    constexpr std::string_view File = "Configs/Localization/en.txt";
    const std::string shipped = engine::ReadFile(engine::GameFolders().content / File).value_or("");
    const std::string package =
        MakePackage({{std::string(File), engine::Replace(shipped, "\"Play\"", "\"Come in!\"")}});
    // The web server's handler reads this while the test changes it, perhaps from another thread,
    // so it is atomic.
    std::atomic<bool> works = false;
    WebServer web([&](const WebQuestion& question) -> WebAnswer {
        // The list of contents is served from the beginning and only the package itself fails,
        // with 503, until works is set. So the fault strikes in the middle of the loading.
        if (question.path != "/Android/info.txt") return {.body = package, .status = works ? 200 : 503};
        return {.body = R"({"dlc": [{"key": "texts", "hash": ")" + PackageHash(package) + "\"}]}"};
    });
    StartWith(R"({"ServerList": [], "DLC": ")" + web.Url("") + "\"}");
    player.WaitFor("The new content could not be loaded.");
    works = true;
    player.Tap("Try again").WaitFor("Come in!");
    EXPECT_EQ(player.Screen(), "LoginPanel");
}

TEST_F(Startup, TakesAFaultyDirectoryForNoConnection) {
    AllowErrors();
    // The entry has neither a displayed name nor a group, which makes the directory unusable
    // though it is proper JSON.
    StartWith(R"({"ServerList": [{"logicname": "nameless"}]})");
    EXPECT_THAT(player.Reads("Content"), testing::StartsWith("The server cannot be reached."));
}

TEST_F(Startup, ListsServersByGroupAndKeepsOthersOutOfAFullOne) {
    StartWith(R"({"ServerList": [
        {"logicname": "a", "displayname": "Jetty", "group": "South"},
        {"logicname": "b", "displayname": "Weir", "group": "North", "full": 100},
        {"logicname": "c", "displayname": "Ford", "group": "South", "full": 7, "default": true}]})");
    // Ford is preselected because it is marked as the default, not because of its place in the
    // list.
    EXPECT_EQ(player.Reads("Servername"), "Ford");
    EXPECT_TRUE(player.Sees("CurrentServer/Busy"));
    // Only the group of the current server is listed, so Weir in the North is missing until its
    // group is tapped.
    EXPECT_EQ(player.Tap("CurrentServer").Reads("Scroll"), "Jetty Ford");
    player.Tap("North").Tap("Weir");
    // The game goes by the logical name, while the panel shows the other one.
    EXPECT_EQ(ZServerManager::GAMENAME, "b");
    EXPECT_EQ(player.Reads("Servername"), "Weir");
    EXPECT_THAT(player.Tap("Start").Reads("Content"), testing::StartsWith("This server is full."));
}

TEST_F(Startup, APublisherWhoRefusesLeavesThePlayerTheOtherWays) {
    AllowErrors();
    player.Tap("Start");
    // Sent without an account, the publisher's answer counts as a refusal.
    engine::Scene::Send("ServerManager", "onLoginSuccessful");
    EXPECT_TRUE(player.WaitFor("ERROR").Tap("Close").CanTap("Play"));
}

TEST_F(Startup, APublishersAccountIsOneOfItsOwn) {
    player.Tap("Start");
    engine::Scene::Send("ServerManager", "onLoginSuccessful", R"({"_id": "4711", "token": "abc"})");
    player.Tap("Skip");
    ZUserProfile::Instance()->SetTutorial(0);
    player.Tap("Set out together").Tap("HUDUser").Tap("Support");
    EXPECT_TRUE(player.Sees("FB/Enable"));
    EXPECT_EQ(CUserCache::GetCustomData("RememberLoginType"), "4");
    EXPECT_EQ(CUserCache::GetCustomData("RememberPass"), "");
}

TEST_F(Startup, TellsAGuestThatTheKeyIsLostBeforeAnotherAccountIsMade) {
    const auto start = [&] {
        ZServerManager::ReturnToStart();
        player.WaitFor("LoginPanel").Tap("Play");
    };
    start();
    const std::string first = CUserCache::GetCustomData("GuestLoginAccount");
    // The account stays known while its key is gone, which is the state in which Play must ask
    // first. No keeps the old account, and Yes makes another.
    CUserCache::SetCustomData("GuestLoginPass", "");
    start();
    player.Picture("KeyLost").Tap("No");
    EXPECT_EQ(player.Screen(), "LoginPanel");
    EXPECT_EQ(CUserCache::GetCustomData("GuestLoginAccount"), first);
    player.Tap("Play").Tap("Yes").WaitFor("Skip");
    EXPECT_NE(CUserCache::GetCustomData("GuestLoginAccount"), first);
}

TEST_F(Startup, LetsTestersInByTheCornersAndTheCode) {
    const auto tap = [&](std::string_view letters) {
        for (const char letter : letters) player.Tap(std::string("Btn_") + letter);
    };
    // A false beginning, which must not spoil the proper order tapped after it.
    tap("LRR");
    tap("LRLRABAB");
    // The blank at the end makes the code a wrong one, and the corners have to be tapped again
    // before the next try.
    player.Type("Field", "7319 ").Tap("Confirm");
    EXPECT_FALSE(ZServerManager::CLIENT_VERSION_MINOR.ends_with("_debug"));
    tap("LRLRABAB");
    player.Type("Field", "7319").Tap("Confirm").WaitFor("LoginPanel");
    EXPECT_THAT(player.Reads("GameServer"), testing::HasSubstr("_android_debug:"));
}

TEST_F(Startup, ChoosesTheQualityOnlyOnceAndEndsAtTheBackKey) {
    player.WaitFor("LoginPanel");
    EXPECT_EQ(CUserCache::GetGraphicQuality(), 5);
    // Differs from the 5 that the first start chose, so a second choice would show.
    CUserCache::SetGraphicQuality(1);
    StartWith(R"({"ServerList": []})");
    EXPECT_EQ(CUserCache::GetGraphicQuality(), 1);
    player.PressBack();
    EXPECT_TRUE(engine::Frame::HasQuit());
}

}  // namespace
