/*
 * Starts the game from its boot scene and reads the status label to see how far it has come, once
 * without a content address and once against a local web server that first refuses and then
 * delivers. Each test sets the address before it loads the scene, then lets game time pass until
 * the expected text shows. The fixture takes down frame, translator and asset resolver afterwards,
 * so that no downloaded text or asset reaches the next test.
 */
#include "app/Registration.h"
#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "data/HubSlots.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/SceneObject.h"
#include "engine/templates/Caption.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "support/GameTime.h"
#include "support/Package.h"
#include "support/WebServer.h"

namespace {

using namespace engine;

class Startup : public testing::Test {
protected:
    void SetUp() override {
        RegisterGame();
        // Empties the list of what was missing, so that a test finds only its own entries there.
        TakeMissing();
    }
    void TearDown() override {
        Frame::Reset();
        SetTranslator(nullptr);
        SetAssetResolver(nullptr);
    }

    static bool Shows(std::string_view text) {
        // Looked up anew on each call, because the scene changes while the test waits. A label
        // that is not there yet counts as not showing the text.
        const SceneObject* status = Scene::Find("Canvas/Screen/Status");
        return status && status->Get<Label>()->Text().starts_with(text);
    }
};

TEST_F(Startup, GoesOnWithoutAContentAddress) {
    HubSlots::Instance()->contentAddress = "";
    ASSERT_TRUE(Scene::Load("BootScene"));
    EXPECT_TRUE(AdvanceUntil([] { return Shows("Đã sẵn sàng"); }));
    EXPECT_EQ(Scene::Name(), "StartingupScene");
    EXPECT_THAT(TakeMissing(), testing::IsEmpty());
}

TEST_F(Startup, OffersToTryAgainAndShowsTheNewTexts) {
    const std::string package =
        MakePackage({{"Configs/Localization/vi.txt", R"({"_startup_ready": "Chào mừng!"})"},
                     {"Configs/FSM/Guest.txt", R"({"FiniteStateMachine": {"State": [], "Condition": []}})"}});
    std::atomic<bool> works = false;
    WebServer server([&](const WebQuestion& question) -> WebAnswer {
        if (!works) return {.status = 503};
        // Whatever is asked for besides the info gets the package, whose hash the info must
        // announce.
        if (question.path != "/info.txt") return {.body = package};
        return {.body = R"({"dlc": [{"key": "texts", "hash": ")" + PackageHash(package) + "\"}]}"};
    });
    HubSlots::Instance()->contentAddress = server.Url("");
    ASSERT_TRUE(Scene::Load("BootScene"));
    ASSERT_TRUE(AdvanceUntil([] { return Shows("Không tải được"); }));
    const SceneObject* retry = Scene::Find("Canvas/Screen/Retry");
    ASSERT_TRUE(retry && retry->IsActiveInHierarchy());
    works = true;
    retry->Get<Button>()->onClick.Raise(nullptr);
    EXPECT_TRUE(AdvanceUntil([] { return Shows("Chào mừng!"); }));
    EXPECT_FALSE(retry->IsActiveInHierarchy());
    // Guest lies in the package made above, so this checks that its files are found as well as its
    // texts.
    EXPECT_TRUE(CJsonStateTransitionInfo::LoadFromResource("Configs/FSM/Guest"));
}

}  // namespace
