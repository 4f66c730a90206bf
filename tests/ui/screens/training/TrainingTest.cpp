/*
 * Plays the training panel by taps and checks each drill's result on the screen, in the client's
 * model and, in some stories, after a fresh login. Four stories share a fixture with two heroes,
 * since much depends on whose result is still undecided: it can be kept, given up through a
 * question, or left waiting while the player goes elsewhere. The last two stories set up players
 * of their own, one with many heroes for the picker, one that fights twice to measure what
 * training adds in battle.
 */
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "devserver/game/player/Player.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "model/training/ZTraining.h"
#include "session/ZServerManager.h"
#include "support/Campaigner.h"
#include "support/StorySteps.h"
#include "ui/framework/Screens.h"

namespace {

using testing::HasSubstr;

class TrainingStories : public testing::Test {
protected:
    // Reads the client's model and not the panel, but as text, so that it compares directly with
    // what Reads returns. A hero without training gives "0".
    static std::string TrainedHealth(const char* hero) {
        return engine::ToText(Me().GetHero(hero)->TrainingData().HP());
    }
    // What was kept survives this, while a result still undecided is gone afterwards.
    void Restart() {
        ZServerManager::ReturnToStart();
        ExpectAgreement(player.Settle().LogIn());
    }

    // The two levels must differ, because the stories find the second hero in the picker by
    // tapping "Frame/19".
    Player player{
        Profile().Level(20).Has("TrainingPoint", 500).Has("Gold", 100'000).Hero("h2", 20).Hero("h3", 19)};
};

TEST_F(TrainingStories, OnlyTheResultThatIsKeptCounts) {
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training");
    ASSERT_EQ(player.Screen(), "TrainingPanel");
    player.Picture("Barn").Tap("Train").Picture("Result").Tap("Forget it");
    EXPECT_EQ(TrainedHealth("h2"), "0");
    ExpectAgreement(player);

    // Until something is gained.
    do {
        // A drill may bring no health at all, and then keeping it would look the same as
        // forgetting it.
        player.Tap("Train");
    } while (ZTraining::Instance()->TrainHP == 0);
    // Copied before the drill is settled, as the later checks need the amount after "Keep it" and
    // after the login.
    const std::string gained = engine::ToText(ZTraining::Instance()->TrainHP);
    EXPECT_THAT(player.Tap("HUDBack").Reads("Content"), HasSubstr("undecided"));
    ExpectAgreement(player.Tap("No").Tap("Keep it"));
    EXPECT_EQ(TrainedHealth("h2"), gained);
    EXPECT_EQ(player.Reads("HP/Value"), gained + " / 120");
    Restart();
    EXPECT_EQ(TrainedHealth("h2"), gained);
}

TEST_F(TrainingStories, ADrillIsNeverKeptForAnotherHero) {
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training").Tap("Train").Tap("Next, please");
    EXPECT_THAT(player.Picture("Question").Reads("Content"), HasSubstr("undecided"));
    // Neither "No" nor the way to the market and back may settle the drill.
    player.Tap("No").Tap("TrainingPoint").Settle().Tap("HUDBack").Settle();
    EXPECT_TRUE(player.CanTap("Keep it")) << "He has only looked at the market.";

    // "Yes" gives the drill up and goes on to the picker, so the next hero starts with nothing to
    // keep.
    player.Tap("Next, please").Tap("Yes").Tap("Frame/19").Tap("Confirm").Settle();
    EXPECT_EQ(player.Reads("HeroName"), "Pellowin");
    EXPECT_FALSE(player.CanTap("Keep it"));
    player.Tap("Next, please").Settle();
    EXPECT_TRUE(player.Sees("CharacterView")) << "There is nothing more to ask.";
}

TEST_F(TrainingStories, AnUndecidedDrillWaitsForWhoeverLeftByTheMenu) {
    // Leaving by the menu asks no question, so this is the way to reach another hero's panel while
    // a result is still waiting.
    const auto enter = [&](const char* hero) {
        player.Tap("HUDMenu").Tap("Menu/Heroes").Settle().Tap(hero).Tap("Training").Settle();
    };
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training").Tap("Train").Settle();
    // The hero starts from 0, so the new value is also his whole trained health. The same text
    // therefore serves for the panel now and for the model after keeping.
    const std::string result = player.Reads("HP/NewValue");
    enter("Pellowin");
    EXPECT_FALSE(player.CanTap("Keep it")) << "It is not his.";
    // Single drills and whole packs must both ask before they replace the waiting result. Both are
    // answered with "No", so Dorrowin still finds his own later.
    EXPECT_THAT(player.Tap("ManualOptionView/btnTrain").Reads("Content"), HasSubstr("undecided"));
    player.Tap("No").Tap("Train all day");
    EXPECT_THAT(player.Tap("AutoTrainingView/btnTrain").Reads("Content"), HasSubstr("undecided"));
    player.Tap("No").Tap("AutoTrainingView/Exit");
    enter("Dorrowin");
    EXPECT_EQ(player.Picture("Waiting").Reads("HP/NewValue"), result);
    ExpectAgreement(player.Tap("Keep it"));
    EXPECT_EQ(TrainedHealth("h2"), result);

    player.Tap("Train").Settle();
    enter("Pellowin");
    // Here "Yes" drops Dorrowin's second result and trains Pellowin in the same step.
    player.Tap("ManualOptionView/btnTrain").Tap("Yes").Settle();
    EXPECT_TRUE(player.CanTap("Keep it")) << "Now it is his result that waits.";
    Restart();
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training").Settle();
    EXPECT_FALSE(player.CanTap("Keep it")) << "A new login brings no result.";
}

TEST_F(TrainingStories, APackAddsUpAndALevelRaisesTheLimits) {
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training").Tap("Train all day").Picture("Pack");
    player.Tap("TrainingAutoPack/btnNext").Tap("TrainingAutoPack/btnNext");
    player.Tap("AutoTrainingView/btnTrain").Picture("Log");
    // The pack needs no "Keep it": its total must already be what the hero holds.
    EXPECT_THAT(player.Reads("AutoTrainingLogView"), HasSubstr("All in all 0 " + TrainedHealth("h2")));
    ExpectAgreement(player.Tap("AutoTrainingLogView/btnClose").Tap("AutoTrainingView/Exit"));

    player.Tap("More room to grow").Picture("Level").Tap("Raise the level");
    ExpectAgreement(player.Tap("TrainingLevelUpPopup/btnExit"));
    EXPECT_THAT(player.Reads("HP/Value"), HasSubstr(" / 240"));
    player.Tap("Next, please").Picture("Heroes").Tap("Frame/19").Tap("Confirm");
    // The raised limit holds for both heroes, but trained points stay with the one who earned
    // them.
    EXPECT_EQ(player.Reads("HP/Value"), "0 / 240") << "for a hero who has not been here";
    Restart();
}

TEST(TrainingStory, ThePickerKeepsItsFilterForAllHeroes) {
    Profile profile = Profile().Level(20);
    for (int hero = 1; hero <= 14; ++hero) profile.Hero("h" + engine::ToText(hero), 20);
    Player player(profile.Hero("h18", 20).Hero("h26", 20));
    const auto listed = [&] { return player.Settle().Wait(1).Reads("CharacterView/Frame"); };
    player.Tap("Heroes").Tap("Dorrowin").Tap("Training").Tap("Next, please").Tap("Filter/Tanker");
    const std::string defenders = listed();
    player.Tap("CharacterView/Exit").Tap("Next, please");
    // The filter is not tapped a second time, so equal lists mean that it outlived the closing of
    // the picker.
    EXPECT_EQ(listed(), defenders);
}

TEST(TrainingStory, WhatWasLearnedHelpsInBattle) {
    using Figures = std::array<int, 2>;
    // Both fights differ only in the "Train" record of h2, so a difference in the figures can come
    // from nothing else.
    const auto fight = [](const char* trained) {
        const auto train = [=](devserver::Player& account) {
            account.Character("h2")["Train"] = engine::ParseJson(trained).value();
        };
        Campaigner player({.members = {"h2"}, .level = 14, .change = train});
        const CCharacter& hero = player.EnterOffline(1).Fighter("h2");
        return Figures{hero.GetHealth(), hero.GetCharacterData()->GetDamage(VORN::EElemental::Fire)};
    };
    const Figures before = fight("{}"), after = fight(R"({"HP": 120, "Damage_Fire": 8})");
    // Compares differences, so the hero's own figures may change in the tables without breaking
    // this. Points count one to one: a health of 1000 would have to become 1120.
    EXPECT_EQ(after, (Figures{before[0] + 120, before[1] + 8}));
}

}  // namespace
