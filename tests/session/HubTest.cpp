/*
 * Drives a ZServerManager on a scene object of its own: hand-written JSON goes in, and the server
 * list, login callbacks, web links and recorded device calls are read back. Tests that need a
 * player's level, VIP or energy log one in from a small JSON profile. A HandClock is in place for
 * the whole fixture, and the energy test compares times to the millisecond, so time must stand
 * still while it runs.
 */
#include "app/Registration.h"
#include "core/crypto/ZCrypto.h"
#include "engine/device/Device.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "model/profile/ProfileRecords.h"
#include "platform/ZWebViewHelper.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "support/Documents.h"
#include "support/GameTime.h"

namespace {

class Hub : public testing::Test, public engine::Object {
public:
    // Has to be public: the tests are derived classes, and C++ does not let them form
    // &Hub::OnLogin for a protected member.
    void OnLogin(bool succeeded, const std::string& token) { logins.push_back(succeeded ? token : "failed"); }

protected:
    Hub() {
        RegisterGame();
        hub = engine::SceneObject::Create("ServerManager")->Add<ZServerManager>();
        hub->OnBootComplete();
    }

    // Both texts are pasted in as they are, so a status has to bring its own leading comma.
    bool Parse(const std::string& servers, const std::string& status = "") {
        return hub->ParseLogicGameServer(*JsonOf(R"({"ServerList": [)" + servers + "]" + status + "}"));
    }
    static std::string Server(const std::string& name, const std::string& more) {
        return R"({"displayname": "Home", "logicname": ")" + name + "\", " + more + "}";
    }

    HandClock clock;
    ZServerManager* hub;
    std::vector<std::string> logins;
};

TEST_F(Hub, ListsTheServersOfTheDirectory) {
    ASSERT_TRUE(Parse(Server("S1", R"("group": "b")") + "," +
                          Server("S2", R"("group": "a", "default": true)") + "," +
                          Server("S3", R"("group": "b")") + "," + Server("S4", R"("default": true)"),
                      R"(, "IsLock": "TRUE", "LockMsg": "Soon", "ForceUpdateURL": "https://example.net")"));
    // Groups come in the order of their first server, and S4, which names none, lands in
    // "default". S2 and S4 both claim to be the default server; the first one wins.
    EXPECT_THAT(hub->GetAllGroupServer(), testing::ElementsAre("b", "a", "default"));
    EXPECT_EQ(hub->GetDefaultLogicGameServer(), hub->GetLogicGameServerByLogicName("S2"));
    EXPECT_TRUE(hub->ServerStatus.IsMaintenance);

    // An empty list clears the lock, its message and the default server, but the update URL of the
    // earlier answer stays.
    ASSERT_TRUE(Parse(""));
    EXPECT_FALSE(hub->ServerStatus.IsMaintenance || hub->GetDefaultLogicGameServer());
    EXPECT_EQ(hub->ServerStatus.MaintenanceMsg + hub->ServerStatus.ForceUpdateURL, "https://example.net");

    // The second entry lacks its display name, so parsing fails there, yet S1, read before it,
    // stays in the list.
    EXPECT_FALSE(Parse(Server("S1", R"("full": 1)") + R"(, {"logicname": "S2"})"));
    EXPECT_EQ(hub->GetAllLogicGameServer().size(), 1u);
    EXPECT_FALSE(Parse(Server("S1", R"("full": "very")")));
    EXPECT_FALSE(Parse("", R"(, "IsNeedUpdate": "perhaps")"));
}

// The cases sit on the edges: 99 still lets players in and 100 does not, while the icon changes
// between 10 and 9.
TEST_F(Hub, TellsHowFullAServerIs) {
    const struct {
        int full, icon;
        bool allowsLogin;
    } cases[] = {{100, 0, false}, {99, 0, true}, {10, 0, true}, {9, 1, true},
                 {5, 1, true},    {0, 2, true},  {-1, 3, true}};
    for (const auto& [full, icon, allowsLogin] : cases) {
        ASSERT_TRUE(Parse(Server("S1", R"("full": )" + engine::ToText(full))));
        EXPECT_EQ(hub->GetAllLogicGameServer()[0].GetServerStatus(), icon) << full;
        EXPECT_EQ(hub->GetAllLogicGameServer()[0].IsAllowLogin, allowsLogin) << full;
    }
}

TEST_F(Hub, ThePublishersLoginArrivesByNameAndSignsWebLinks) {
    hub->OnLoginCallback(this, &Hub::OnLogin);
    engine::Scene::Call(*hub->Owner(), "onLoginSuccessful", R"({"_id": "12&45", "token": "abc"})");
    hub->OffLoginCallback(this, &Hub::OnLogin);
    // Nobody is registered any more, so this login must not reach the list. It carries no id
    // either, and the links below still use the one from the first login.
    engine::Scene::Call(*hub->Owner(), "onLoginSuccessful", "{}");
    EXPECT_THAT(logins, testing::ElementsAre("abc"));

    ZServerManager::SwitchServer("S1");
    // The id is escaped in the link, where & becomes %26, but enters the checksum raw; escaping it
    // first would give a different MD5.
    const std::string visitor =
        "TaviID=12%2645&serverID=S1&checksum=" + ZCore::ZCrypto::CalculateMD5("12&45_S1_v0rn1");
    EXPECT_EQ(ZServerManager::WebViewURLAddParam("https://a.net/p"), "https://a.net/p?" + visitor);
    EXPECT_EQ(ZServerManager::WebViewURLAddParam("https://a.net/?p=1"), "https://a.net/?p=1&" + visitor);
}

TEST_F(Hub, OpensOnlyWebPages) {
    ZWebViewHelper::Init();
    engine::DeviceRecorder& device = *engine::DeviceRecorder::Instance();
    // Cleared after Init, so that only the calls of the three attempts below are counted.
    device.calls.clear();
    ZServerManager::ShowWebView("file:///etc/passwd", false, false);
    ZServerManager::ShowWebView("https://a.net/inside", false, false);
    ZServerManager::ShowWebView("https://a.net/outside", false, true);
    ASSERT_EQ(device.calls.size(), 1u);
    EXPECT_EQ(device.calls[0].arguments.at(0), engine::DeviceArgument("https://a.net/inside"));
    EXPECT_THAT(device.opened, testing::ElementsAre("https://a.net/outside"));
}

TEST_F(Hub, AMonthlyProductHasAPaymentOfItsOwn) {
    const auto methodFor = [&](std::string_view product) {
        hub->Payment(product);
        return engine::DeviceRecorder::Instance()->calls.back().method;
    };
    EXPECT_NE(methodFor("card.monthly.1"), methodFor("pack.1"));
    // The capital M is enough to make it an ordinary product: the name is matched with regard to
    // case.
    EXPECT_EQ(methodFor("card.Monthly.1"), methodFor("pack.1"));
}

// 700 seconds are two whole periods, so 57 becomes 59 and 100 seconds carry over. 1600 seconds are
// five, but 59 stops at 60, again with 100 left. A quantity already above the limit is kept and
// its time starts anew, as it does when the begin time lies in the future.
TEST_F(Hub, EnergyComesBackByWholePeriods) {
    // A point in 300 seconds, up to 60.
    const struct {
        int energy, secondsAgo, energyAfter, secondsAgoAfter;
    } cases[] = {
        {57, 700, 59, 100}, {59, 1600, 60, 100}, {75, 700, 75, 0}, {10, 299, 10, 299}, {10, -5, 10, 0}};
    ZEnergy& energy = LogInWith(R"({"Level": 1})").Energy();
    const int64_t now = ZTimeManager::GetServerTimeNow();
    for (const auto& [before, secondsAgo, after, secondsAgoAfter] : cases) {
        energy.SetQuantity(before);
        energy.SetBeginTime(now - secondsAgo * 1000);
        ZServerManager::UpdateEnergy();
        EXPECT_EQ(energy.Quantity(), after);
        EXPECT_EQ(energy.BeginTime(), now - secondsAgoAfter * 1000);
    }
}

TEST_F(Hub, FiltersLookAtLevelAndVIPUntilTheyPassOnce) {
    LogInWith(R"({"Level": 10, "VIP": {"_VIP": 3}})");
    // Spaces and case do not matter. A text without a complete condition, such as ">=99" or
    // "level", passes, whereas an unknown name or a value that is not a plain number, such as -1,
    // never does.
    const std::pair<const char*, bool> cases[] = {
        {" le vel > = 10", true}, {"Level>10", false}, {"userLevel=10", true}, {"VIP<3", false},
        {"vip<=3", true},         {"gold>0", false},   {"level>-1", false},    {"level>many", false},
        {">=99", true},           {"level", true},
    };
    for (const auto& [text, passes] : cases) {
        std::optional<ZServerManager::Filter> filter = ZServerManager::ParseFilter(text);
        EXPECT_EQ(ZServerManager::CheckValidFilter(filter), passes) << text;
        // A filter that has passed is emptied by the check, and one that failed stays to be asked
        // again.
        EXPECT_EQ(filter.has_value(), !passes) << text;
    }
}

}  // namespace
