/*
 * Plays battles in the test campaign mode and checks its report, its stop and its handling of
 * broken settings. The fixture moves into the temporary folder, because the report is read by a
 * bare file name, and goes back afterwards. Prepare comes first; then a test waits for a piece or
 * expects the error that Prepare logs.
 */
#include "engine/Frame.h"
#include "engine/Singleton.h"
#include "engine/Text.h"
#include "engine/device/Files.h"
#include "engine/scene/Scene.h"
#include "match/modes/campaign/CTestCampaignMode.h"
#include "model/campaign/ZCampaign.h"
#include "model/profile/ZUserProfile.h"
#include "support/Campaigner.h"
#include "support/OwnContent.h"
#include "support/TestLog.h"

namespace {

// The report is written into the current folder.
class Harness : public testing::Test {
protected:
    Harness() { std::filesystem::current_path(engine::GameFolders().temporary); }
    ~Harness() override { std::filesystem::current_path(mUsualFolder); }

private:
    // Initialised before the constructor's body runs, so it holds the folder from before the move.
    const std::filesystem::path mUsualFolder = std::filesystem::current_path();
};

TEST_F(Harness, FightsItsNodesFromTheLastToTheFirst) {
    Campaigner player({.level = 20});
    CTestCampaignMode* harness = CTestCampaignMode::Instance();
    harness->Prepare();
    for (int battle = 0; battle < 3; ++battle) {
        player.WaitForPiece(1).Wait(0.1f);
        EXPECT_EQ(engine::Frame::TimeScale(), 4);
        // Battles count from zero, so this falls into the second one, and the expected text has
        // two node headings before its time.
        if (battle == 1) harness->Report(1.5f);
        player.WaitUntil([] { return engine::Scene::Name() == "MainMenuScene"; }, 60);
    }
    const std::string report = engine::ReadFile("TestCampaign.txt").value_or("");
    EXPECT_TRUE(report.starts_with("*** 20001\n*** 20002\nCurrent time: 1.5\nCharacter h2 ")) << report;
    EXPECT_EQ(ZUserProfile::Instance()->Campaign().HighestNodeID, 20001);
}

TEST_F(Harness, StopsWithAPause) {
    Campaigner player;
    CTestCampaignMode::Instance()->Prepare();
    player.WaitForPiece(1);
    CTestCampaignMode::Instance()->Exit = true;
    player.WaitFor("Go on").Tap("Go on");
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
}

TEST_F(Harness, TellsHowFarItCameInAFaultyConfiguration) {
    const char* configurations[] = {
        "{",
        R"({"TimeScale": "fast"})",
        R"({"TimeScale": 2})",
        R"({"TimeScale": 2, "ListHero": "h2"})",
        R"({"TimeScale": 2, "ListHero": "h2", "ListPet": "", "ListNode": "20001,next"})",
    };
    int step = 0;
    for (const char* configuration : configurations) {
        // Without this, Instance() would hand back the mode of the pass before, with the values it
        // had already read.
        engine::DropAllSingletons();
        const OwnContent content;
        content.Ship("Configs/Campaign/TestCampaign.txt", configuration);
        // Each text gets one setting further than the last: the bare brace must log 0, the list
        // with "next" must log 4.
        ExpectError(engine::Format("exception value = {0}.", step++));
        CTestCampaignMode::Instance()->Prepare();
    }
    // The last pass fails at its node list, yet the hero read before it is kept.
    EXPECT_EQ(CTestCampaignMode::Instance()->GetSelectedHeroIDs(), std::vector<std::string>{"h2"});
}

}  // namespace
