/*
 * Follows the player from the start screen to the lobby and back: first login, language, name,
 * password, maintenance and lost connections. Restart returns a running client to the start, and
 * SetDirectory decides what the server's directory tells it there. Some of the state involved is
 * static, such as the server address and the language, so it outlasts a single screen. Expected
 * errors are announced before the step that causes them.
 */
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "model/heroes/ZCharacter.h"
#include "session/ZServerManager.h"
#include "session/connection/ZServerConnector.h"
#include "support/Documents.h"
#include "support/Player.h"
#include "support/Sight.h"
#include "support/TestLog.h"
#include "ui/framework/Screens.h"

namespace {

using testing::HasSubstr;
using testing::StartsWith;

// Replaces the whole directory setting, so a call without more lifts an earlier lock or update.
// The extra text is placed behind the server list and must therefore start with a comma.
void SetDirectory(Player& player, const std::string& more = "") {
    player.Server().GameWorld().ReplaceSetting(
        "Directory", R"({"ServerList": [{"logicname": "RUD_BETA", "displayname": "Home"}])" + more + "}");
}

// As when the game is started anew.
void Restart(Player& player) {
    ZServerManager::ReturnToStart();
    player.Settle();
}

TEST(MainRoad, ANewPlayerSeesTheIntroPicksAHeroAndStandsInTheLobby) {
    Player player;
    player.Tap("Play").Tap("Skip").WaitFor("StartingHeroPanel");
    player.Tap("Pellowin").Picture("Chosen").Tap("Set out together");
    ASSERT_EQ(player.Screen(), "MainMenuPanel+ChangeNamePopup");
    // Exactly one hero is demanded before front is used, which would be undefined on an empty
    // list.
    ASSERT_EQ(Me().ListHero().size(), 1u);
    EXPECT_EQ(Me().ListHero().front()->_ID(), "h3");
    EXPECT_EQ(player.Reads("Coin"), "10000");
    EXPECT_EQ(player.Reads("Energy"), "60/60");

    // A copy of the ID is kept, because the profile is loaded anew by the login. The same guest
    // must get the same account back.
    const std::string account = Me().ID();
    Me().SetTutorial(0);
    player.Tap("Exit").Tap("HUDUser").Tap("Log out").LogIn();
    EXPECT_EQ(Me().ID(), account);
}

TEST(MainRoad, AChangeOfLanguageIsSeenAtOnceAndKept) {
    Player player{Profile()};
    player.Tap("Option").Tap("R");
    EXPECT_EQ(player.Reads("Language"), "Tiếng Việt");
    player.Tap("Exit").Wait(1);
    // The lobby was already open, so its texts must change without being reopened.
    for (const char* words : {"Chiến dịch", "Rút thăm", "Quà chào mừng"}) EXPECT_TRUE(player.Sees(words));
    // The choice must survive a restart, before any account is logged in.
    Restart(player);
    EXPECT_EQ(player.WaitFor("TypeGuest").Reads("TypeGuest"), "Chơi ngay");
}

TEST(MainRoad, OnlyTheFirstChangeOfNameIsFree) {
    Player player(Profile().Has("Diamond", 60));
    player.Tap("HUDUser").Tap("ChangeName");
    EXPECT_TRUE(player.Sees("Free"));
    // Three characters do not enable the button; four do, and then the exclamation mark is
    // refused.
    EXPECT_FALSE(player.Type("Input", "Lan").CanTap("Check"));
    player.Type("Input", "Lan!").Tap("Check");
    EXPECT_THAT(player.Reads("Dialog1Button"), HasSubstr("not allowed"));
    player.Tap("Close").Type("Input", "hob ferry").Tap("Check");
    EXPECT_THAT(player.Reads("Dialog1Button"), HasSubstr("has that name"));
    player.Tap("Close").Type("Input", "Lê Lan").Tap("Check").Picture("Checked").Tap("Save");
    EXPECT_EQ(player.Reads("PopupAccount/Name"), "Lê Lan");
    EXPECT_EQ(player.Reads("HUDUser/Name"), "Lê Lan");
    // The two refused names did not use up the free change, so all 60 diamonds are still there.
    EXPECT_EQ(Me().Diamond(), 60);

    player.Tap("ChangeName").Type("Input", "小雨 [2]").Tap("Check").Tap("Save");
    // The second change costs 50. The 10 that remain do not pay for a third, and the name stays as
    // it was.
    EXPECT_EQ(Me().Diamond(), 10);
    player.Tap("ChangeName").Type("Input", "Third").Tap("Check").Tap("Save");
    EXPECT_THAT(player.Reads("Dialog1Button"), HasSubstr("too light"));
    EXPECT_EQ(Me().Name(), "小雨 [2]");
}

TEST(MainRoad, WithoutAServerThePlayerCanTryAgain) {
    AllowErrors("/directory");
    Player player{Profile()};
    // exchange stores an address where nothing answers and hands back the real one. It is static,
    // so it has to be put back before the retry, and for later tests.
    const std::string address = std::exchange(ZServerManager::DEFAULT_ZSERVER_ADDRESS, "127.0.0.1:1");
    Restart(player);
    EXPECT_THAT(player.WaitFor("Try again").Reads("Content"), StartsWith("The server cannot be reached."));
    ZServerManager::DEFAULT_ZSERVER_ADDRESS = address;
    player.Tap("Try again").LogIn();
}

TEST(MainRoad, MaintenanceAndAForcedUpdateHoldThePlayerUntilTheyAreOver) {
    Player player{Profile()};
    const std::string update = R"(, "IsNeedUpdate": true, "ForceUpdateURL": "https://vorn.example/new")";
    // Both conditions are set at once, and the lock's message has to win. The retry then meets the
    // update alone, and the one after that meets neither.
    SetDirectory(player, update + R"(, "IsLock": true, "LockMsg": "Back at noon.")");
    Restart(player);
    EXPECT_EQ(player.WaitFor("Try again").Reads("Content"), "Back at noon.");

    SetDirectory(player, update);
    player.Tap("Try again").WaitFor("Please update to the new version.").Picture("Update");
    SetDirectory(player);
    player.Tap("Try again").LogIn();
    // Exactly one entry: the update page was opened once, in spite of the repeated tries.
    EXPECT_THAT(engine::DeviceRecorder::Instance()->opened, testing::ElementsAre("https://vorn.example/new"));
}

TEST(MainRoad, AWrongPasswordIsToldAndForgotten) {
    Player player{Profile()};
    const auto logIn = [&](std::string_view password) {
        player.Type("Username", "lan").Type("Password", password).Picture("Fields").Tap("Log in");
    };
    Restart(player);
    player.Tap("Name and password");
    logIn("secret");
    player.WaitFor("MainMenuPanel");
    Restart(player);
    EXPECT_EQ(player.Tap("Name and password").Reads("Username"), "lan");
    logIn("guess");
    EXPECT_EQ(player.Reads("Content"), "Wrong user name or password.");
    // The wrong password must clear the remembered one, so the next start does not try with it.
    EXPECT_EQ(CUserCache::GetCustomData("RememberPass"), "");
    player.Tap("Close");
    logIn("secret");
    player.WaitFor("MainMenuPanel");
}

TEST(MainRoad, ALostConnectionLeadsBackToTheStart) {
    ExpectError("No answer from");
    // An amount unlike the usual 10,000 proves that the login brings back this account and not a
    // new one.
    Player player(Profile().Has("Gold", 777));
    player.Tap("HUDUser").Tap("ChangeName");
    // The connection is redirected in mid-session, so the next request fails. The test never puts
    // the address back; returning to the start has to do that.
    ZClientV2::ZServerConnector::GetInstance()->SetServer("http", "127.0.0.1:1");
    player.Tap("Check").WaitFor("CONNECTION LOST").Tap("Close").LogIn();
    EXPECT_EQ(player.Reads("Coin"), "777");
}

struct Device {
    const char* name;
    VORN::ELanguage language;
    engine::Vector2 screen;
};

class MainRoadOn : public testing::TestWithParam<Device> {};

TEST_P(MainRoadOn, EveryScreenCanBeReachedAndShowsNoKey) {
    // Screen size and language are both set before the lobby is built, the language through the
    // function handed to Player.
    engine::Input::FeedScreen(GetParam().screen, 0);
    Player player(Profile().Level(12).Hero("h3").Hero("h18").Has("Energy", 20),
                  [] { CLanguageManager::LoadLanguage(GetParam().language); });
    player.Wait(3).Picture("Lobby");
    // One continuous walk: a dialog has to be closed before the next button can be reached, so the
    // order cannot be changed freely. The two Exits in a row close customer service and then the
    // account dialog beneath it.
    for (const char* button :
         {"GuildWar", "Button_1", "HUDUser", "ChangeAvatar",    "Exit", "ChangeFrame", "Exit",   "ChangeName",
          "Exit",     "GiftCode", "Exit",    "CustomerService", "Exit", "Exit",        "Option", "About",
          "Back",     "HUDUser",  "Logout",  "CurrentServer",   "Exit", "TypeWin32"})
        player.Tap(button);
    player.Picture("Fields");
}

// The last argument turns each device's name into part of the test's name, so names must be unique
// and free of spaces. The tablet is 4:3, the other two are 16:9.
INSTANTIATE_TEST_SUITE_P(MainRoad, MainRoadOn,
                         testing::Values(Device{"English", VORN::ELanguage::EN, {2048, 1152}},
                                         Device{"VietnameseTablet", VORN::ELanguage::VI, {2048, 1536}},
                                         Device{"Chinese", VORN::ELanguage::CN, {2048, 1152}}),
                         [](const auto& device) { return device.param.name; });

}  // namespace
