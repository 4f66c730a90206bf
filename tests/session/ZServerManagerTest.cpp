/*
 * Checks the hub object that lives in the scene, passes boot, frames, pauses and server starts on
 * to its managers, and sets up the names and addresses the client uses. A manager registered
 * before the hub is made writes each call into one list, and every look empties that list, so
 * whole sequences can be compared. The last test reads server addresses as text and needs neither
 * hub nor server.
 */
#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "session/SessionFixture.h"
#include "session/ZServerManager.h"
#include "session/connection/ServerSetting.h"
#include "session/connection/ZGMManagerClient.h"
#include "support/TestLog.h"

namespace {

// What the hub told its managers since the last look.
std::vector<std::string> told;

// The hub creates this manager from its type, so the notes go to a list outside the class that the
// test can reach.
class NotingManager : public HubManager {
public:
    void OnBootComplete() override { told.push_back("boot"); }
    void OnServerStarting(const std::string& pushURL) override { told.push_back("start " + pushURL); }
    void Update(float) override { told.push_back("frame"); }
    void OnApplicationPause() override { told.push_back("pause"); }
    void OnApplicationResume() override { told.push_back("resume"); }
};

struct ZServerManagerTest : SessionFixture {
    // The list outlives a single test, so it starts empty here.
    ZServerManagerTest() { told.clear(); }

    static ZServerManager* MakeHub() { return engine::SceneObject::Create("Hub")->Add<ZServerManager>(); }
    static std::vector<std::string> Told() { return std::exchange(told, {}); }
};

// Quitting reaches the managers as a pause, which is why the list ends with a second "pause" and
// no resume.
TEST_F(ZServerManagerTest, DrivesItsManagers) {
    RegisterHubManager<NotingManager>();
    ZServerManager* hub = MakeHub();
    EXPECT_NE(hub->Manager<NotingManager>(), nullptr);
    hub->OnBootComplete();
    engine::Frame::Advance(0.01f);
    engine::Frame::Pause(true);
    engine::Frame::Pause(false);
    engine::Frame::Quit();
    EXPECT_EQ(Told(), (std::vector<std::string>{"boot", "frame", "pause", "resume", "pause"}));
    EXPECT_NE(ZCore::ZLog::GetLog().find("Pause True"), std::string::npos);
    EXPECT_NE(ZCore::ZLog::GetLog().find("Pause False"), std::string::npos);
}

// A second hub gives way to the first. The frame in between lets the surplus object go, after
// which the name "Hub" finds the first one's owner. The switched game name survives this, and so
// does the hub when a scene fails to load.
TEST_F(ZServerManagerTest, ThereIsOneForTheWholeRun) {
    ExpectError("there is no scene");
    ZServerManager* hub = MakeHub();
    EXPECT_EQ(ZServerManager::Instance(), hub);
    ZServerManager::SwitchServer("RUD_TWO");
    MakeHub();
    engine::Frame::Advance(0.01f);
    EXPECT_EQ(ZServerManager::Instance(), hub);
    EXPECT_EQ(engine::Scene::Find("Hub"), hub->Owner());
    EXPECT_EQ(ZServerManager::GAMENAME, "RUD_TWO");
    engine::Scene::Load("There is no such scene");
    EXPECT_EQ(ZServerManager::Instance(), hub);
}

TEST_F(ZServerManagerTest, ConnectsTheGameToItsServer) {
    RegisterHubManager<NotingManager>();
    ZServerManager* hub = MakeHub();
    EXPECT_EQ(ZServerManager::CLIENT_VERSION_MAJOR + ZServerManager::CLIENT_VERSION_MINOR, "2.0.2.1_android");
    // Without a push address the managers get a default one, whereas an address that is given is
    // handed on as it stands.
    hub->ZServerStarting("http", "127.0.0.1:1", std::nullopt);
    hub->ZServerStarting("http", server.Address(), "");
    EXPECT_EQ(Told(), (std::vector<std::string>{
                          "start ws://127.0.0.1:3000/socket.io/?EIO=3&transport=websocket", "start "}));
    EXPECT_EQ(ZClientV2::ZGMManagerClient::GameName, "zrud_betagm");
    // With DEBUG set, the service name gains "_test". The rest is the game's name in small letters
    // between "z" and "gm", so RUD_Two becomes zrud_twogm_test.
    ZServerManager::DEBUG = true;
    ZServerManager::SwitchServer("RUD_Two");
    EXPECT_EQ(ZClientV2::ZGMManagerClient::GameName, "zrud_twogm_test");
}

// Without a scheme, this machine gets http and any other host https, even if its name merely
// begins like a loopback address. A scheme that is written wins, in small letters and without the
// trailing slash. Other schemes, a port that is no number, a user or a path give no setting.
TEST(ServerSetting, AsksOnlyThisMachineInClear) {
    const struct {
        const char* text;
        const char* server;
    } cases[] = {
        {"127.0.0.1:8080", "http://127.0.0.1:8080"},
        {"localhost", "http://localhost"},
        {"[::1]:80", "http://[::1]:80"},
        {"play.example.net:42344", "https://play.example.net:42344"},
        {"HTTPS://localhost/", "https://localhost"},
        {"http://play.example.net", "http://play.example.net"},
        {"127.0.0.1.example.net", "https://127.0.0.1.example.net"},
        {"", nullptr},
        {"ftp://example.net", nullptr},
        {"example.net:port", nullptr},
        {"user@example.net", nullptr},
        {"example.net/path", nullptr},
    };
    for (const auto& [text, server] : cases) {
        const std::optional<ServerSetting> setting = ServerSetting::Parse(text);
        // Has to be an ASSERT, since the check below reads the setting whenever a server is
        // expected.
        ASSERT_EQ(setting.has_value(), server != nullptr) << text;
        if (server) {
            EXPECT_EQ(setting->protocol + "://" + setting->Address(), server);
        }
    }
}

}  // namespace
