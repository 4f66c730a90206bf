/*
 * Plays the intro as a new guest sees it, from login to the choice of a hero, and checks its
 * speakers, survivors, skipping and visual details. The fixture logs in and waits for the Skip
 * button, so its tests begin inside the running intro. They move time through Player and read the
 * state from CHookMode, CVORN and CEntityManager. The last test does without the fixture because
 * it has to look earlier than that button.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/drawing/Material.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "match/CVORN.h"
#include "match/modes/intro/CHookMode.h"
#include "match/modes/intro/HookCamera.h"
#include "match/modes/intro/HookWords.h"
#include "support/Documents.h"
#include "support/Player.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

class Intro : public testing::Test {
protected:
    // A new guest logs in.
    Intro() { player.Tap("TypeGuest").WaitUntil(CHookMode::Instance).WaitFor("Skip"); }

    // With a picture every other second.
    void WatchUntil(const std::function<bool()>& done) {
        // Gives up after 1999 steps, so an event that never comes fails the test instead of
        // hanging it. The ASSERT leaves only this helper; the calling test carries on.
        for (int frame = 1; frame < 2000 && !done(); ++frame) {
            player.Step();
            if (frame % 80 == 0) player.Picture("show");
        }
        ASSERT_TRUE(done());
    }

    // Of the next bubble, which is tapped away.
    std::string NextSpeaker() {
        WatchUntil([] { return CHookMode::Instance()->IsPause(); });
        // The time is taken before a wait of three seconds and compared after it, which shows that
        // the battle stands still while a bubble is open. Tapping Dim closes the bubble, so the
        // next call waits for the next speaker.
        const float time = CVORN::Instance()->GetSimulateTime();
        const std::string name = player.Wait(3).Picture("talk").Reads("Name");
        EXPECT_EQ(CVORN::Instance()->GetSimulateTime(), time);
        player.Tap("Dim");
        return name;
    }

    // Keeps the order of the entity manager's list, so a comparison with the result checks order
    // as well as names. The dead may still be in that list and are filtered out.
    static std::vector<std::string> Living() {
        std::vector<std::string> names;
        for (const CCharacter* character : CEntityManager::Instance()->Characters) {
            if (character->IsAlive()) names.push_back(character->Name());
        }
        return names;
    }

    Player player;
};

TEST_F(Intro, IsPlayedToItsEnd) {
    EXPECT_THAT(player.Wait(1).Reads("Words"), HasSubstr("valley of Vorn"));
    for (const char* speaker : {"The Snuffer", "Rimsa", "Squall Ram", "Dorrowin"})
        EXPECT_EQ(NextSpeaker(), speaker);
    // The number of fighters is checked between two bubbles, so all four speakers above must have
    // been tapped away first; two bubbles later only two fighters are left.
    EXPECT_EQ(Living().size(), 10u);
    for (const char* speaker : {"The Snuffer", "Rimsa"}) EXPECT_EQ(NextSpeaker(), speaker);
    EXPECT_EQ(Living(), (std::vector<std::string>{"h26", "h20"}));

    WatchUntil([&] { return player.Sees("Text_0"); });
    EXPECT_THAT(player.Wait(1.9f).Picture("end").Reads("Text_0"), HasSubstr("one spark"));
    player.WaitFor("StartingHeroPanel", 3);
}

TEST_F(Intro, IsSkippedEvenWhileSomebodySpeaks) {
    player.WaitUntil([] { return CHookMode::Instance()->IsPause(); });
    // Slowed down on purpose, so that the check at the end proves that skipping puts the time
    // scale back to 1.
    engine::Frame::SetTimeScale(0.5f);
    player.Tap("Skip").WaitFor("StartingHeroPanel", 3);
    EXPECT_EQ(engine::Frame::TimeScale(), 1);
}

TEST_F(Intro, LeadsToTheLobbyWhoeverHasAHero) {
    // The hero arrives after the login but before the skip, so the choice between lobby and hero
    // panel has to be made when the intro is left.
    Receive(R"({"ListHero": [{"_ID": "h2", "Level": 1}]})");
    player.Tap("Skip").WaitFor("MainMenuPanel", 3);
}

TEST_F(Intro, ItsStorylineKeepsTwoLinesAndItsSkyMayOvershoot) {
    auto& storyline = *engine::Scene::Find("CanvasOnTop")->GetBelow<CHookStoryline>();
    storyline.Owner()->SetActive(true);
    // Four lines are sent without a frame between them; after one step only the last two, Text_2
    // and Text_3, may be visible.
    for (const char* line : {"a", "b", "c", "d"}) storyline.SetText(line, 0.1f);
    player.Step();
    EXPECT_TRUE(!player.Sees("Text_1") && player.Sees("Text_2") && player.Sees("Text_3"));

    CHookSkybox& sky = *CHookMode::Instance()->GetSkybox();
    // A fresh material takes the place of the sky's own, so the angle read below can only have
    // been written by Rotate. After one second it is 92, two degrees past the 90 asked for.
    sky.mSkyboxMaterial = engine::Material::Create("Sky");
    sky.Rotate(0, 90, 4);
    player.Wait(1);
    EXPECT_EQ(sky.mSkyboxMaterial->Float("_Rotation"), 92);
}

TEST(IntroScene, IsDarkAsSoonAsItIsSeen) {
    Player player;
    // Gives null while there is no main camera or no grading on it, so WaitUntil stops at the
    // first moment both exist. The look-up texture must be set by then and not some frames later.
    const auto colors = [] {
        const auto* camera = engine::Camera::Main();
        return camera ? camera->Owner()->Get<engine::ColorGrading>() : nullptr;
    };
    player.Tap("TypeGuest").WaitUntil(colors);
    EXPECT_TRUE(colors()->lookUpTexture);
}

}  // namespace
