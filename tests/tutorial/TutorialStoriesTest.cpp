/*
 * Plays the lessons outside the battles against the development server, from the first name to the
 * last step. PupilAt makes a profile that stands at a given step, and Beginner then does what each
 * lesson asks while noting its name in steps. LearnUntil stops at a progress, GoOn takes a single
 * step, and loops with GoOn serve where a test must stop at a certain lesson or screen. Those
 * loops also end on a failure, since they might otherwise run for ever.
 */
#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "model/assault/ZAssaultV2.h"
#include "model/items/ZItem.h"
#include "model/profile/ZUserProfile.h"
#include "session/connection/ZServerConnector.h"
#include "support/Beginner.h"
#include "support/TestLog.h"
#include "tutorial/CTutorialManager.h"
#include "tutorial/TutorialSteps.h"
#include "ui/framework/Screens.h"

namespace {

using namespace TutorialSteps;

// Somebody who has come so far, with a party of three.
Profile PupilAt(int progress, int level, int lastWon) {
    // Both heroes get the player's own level. Together with the hero that the profile brings along
    // they make the three.
    return Profile().Level(level).Won(lastWon).Hero("h3", level).Hero("h18", level).Learning(progress);
}

// tools/soak/Lessons.cpp plays all of them, and the fights between.
TEST(TutorialStories, TheLightLeadsFromTheFirstNameToASecondHeroAndTheRoad) {
    Beginner player;
    // LearnUntil looks at the progress and not at the overlay, so the loop after it goes on until
    // Tut_07 is the latest step.
    player.Arrive("Jorvel").LearnUntil(SecondHero);
    while (player.steps.back() != "Tut_07" && !HasFailure()) player.GoOn();
    EXPECT_EQ(engine::Join(player.steps, " "), "Tut_01 Tut_02 Tut_03 Tut_04 Tut_05 Tut_06 Tut_Node_1 Tut_07");
    EXPECT_EQ(Me().ListHero().size(), 2u);
}

TEST(TutorialStories, WhatTheFirstVictoryBringsStaysBrightAndUncovered) {
    Beginner player(PupilAt(SecondHero, 1, 0));
    while (Beginner::LessonName() != "Tut_08" && !HasFailure()) player.GoOn();
    player.Picture("Victory");
    const engine::Rect spoils = player.Find("Spoils")->Rect()->OnCanvas();
    for (const engine::SceneObject* shade : player.Find("Shades")->Children()) {
        const engine::Rect dark = shade->Rect()->OnCanvas();
        // A shade may lie over the spoils as long as it is switched off.
        EXPECT_FALSE(shade->IsActive() && dark.Contains(spoils.Center())) << shade->Name();
    }
    const engine::Rect words = player.Find("Tut_08//Board")->Rect()->OnCanvas();
    const engine::Rect prizes = player.Find("PopupCampaignVictory/Items")->Rect()->OnCanvas();
    const engine::Rect covered = Intersection(words, prizes);
    // Rectangles that only touch have an overlap without width or height, so an area of zero
    // allows that.
    EXPECT_EQ(covered.width * covered.height, 0);
}

TEST(TutorialStories, AllThatFitsIsPutOnBeforeTheLessonGoesBack) {
    // Three pieces fit, so the lesson has to repeat its step before Tut_15 leads back.
    Beginner player(PupilAt(FirstNodeWon, 1, 20001).Item("itm_11").Item("itm_12").Item("itm_13"));
    player.LearnUntil(ItemEquipped);
    while (player.steps.back() != "Tut_15" && !HasFailure()) player.GoOn();
    EXPECT_EQ(engine::Join(player.steps, " "), "Tut_10 Tut_11 Tut_12 Tut_13 Tut_14 Tut_14 Tut_15");
    // The row of an item stays in the profile when its last piece is put on, with a quantity of
    // zero.
    for (const char* piece : {"itm_11", "itm_12", "itm_13"}) EXPECT_EQ(Me().GetItem(piece)->Quantity, 0);
}

TEST(TutorialStories, AFrogIsCalledAndJoinsTheParty) {
    Beginner player(PupilAt(TaskClaimed, 4, 20003).Item("sou_p1", 10));
    player.LearnUntil(PetChosen);
    // The names are compared letter by letter with those of the overlays.
    EXPECT_EQ(engine::Join(player.steps, " "),
              "Tut_24 Tut_25 Tut_26 Tut_27 Tut_28 Tut_06 Tut_Node_4 "
              "Tut_ChooesNewPet_01 Tut_ChooseNewPet_02 Tut_ChooseNewPet_03");
    EXPECT_TRUE(Me().GetCharacter("p1"));
}

TEST(TutorialStories, OnlyWhatIsLitTakesTapsAndTheRingCallsBack) {
    Beginner player(PupilAt(SkillsUnlocked, 7, 20006));
    EXPECT_TRUE(player.CanTap("Dock/Heroes"));
    EXPECT_FALSE(player.CanTap("Campaign") || player.CanTap("Dock/Shop") || player.CanTap("HUDUser"));
    // Neither the back key nor a tap on the dark part ends the lesson: the lit button still works
    // afterwards, and the way back is still closed on the next screen.
    EXPECT_FALSE(player.PressBack().Tap("Dim (1)").Tap("Dock/Heroes").CanTap("HUDBack"));
}

TEST(TutorialStories, WhoeverLeavesTheGuildListGoesOnWithoutAGuild) {
    Beginner player(PupilAt(GuildUnlocked, 5, 20004));
    player.Tap("Dock/Guild").Tap("HUDBack");
    // Leaving is saved as a step of its own, from which the lessons can go on to the fifth node.
    EXPECT_EQ(Beginner::Progress(), GuildPassedOver);
    player.LearnUntil(FifthNodeWon);
}

TEST(TutorialStories, WithoutAGuildTheLastLessonsEndAtTheDoor) {
    Beginner player(PupilAt(BossUnlocked, 18, 20020));
    player.Tap("Boss").Tap("Close");
    player.LearnUntil(Finished);
    EXPECT_EQ(Beginner::LessonName(), "");
    EXPECT_EQ(player.Settle().Screen(), "MainMenuPanel+Dialog1ButtonPopup");
    // The first press closes the popup, the second leaves the shop. No lesson holds the player any
    // more.
    EXPECT_EQ(player.PressBack().Tap("Dock/Shop").PressBack().Screen(), "MainMenuPanel");
}

TEST(TutorialStories, AfterThreeTapsInVainTheHandOnlyPoints) {
    // Without gold the robbery cannot be carried out, so each visit ends without progress.
    Beginner player(PupilAt(RobberyUnlocked, 12, 20010).Has("Gold", 0));
    for (int visit = 0; visit < 3; ++visit) {
        EXPECT_FALSE(player.CanTap("Campaign"));
        player.Tap("Robbery").Tap("HUDBack");
    }
    // After the third visit the lesson is still shown, but it no longer blocks the other buttons.
    EXPECT_TRUE(player.Sees("Tut_Robbery_03") && player.CanTap("Campaign"));
}

TEST(TutorialStories, WithoutPotionsTheLessonOfThePotionIsOver) {
    // The profile holds no potions, so the lesson has to reach PotionUsed without one being drunk.
    Beginner player(PupilAt(ThirdHero, 6, 20006));
    player.LearnUntil(PotionUsed);
    EXPECT_EQ(player.steps.back(), "Tut_UseEXP04");
}

TEST(TutorialStories, WhoeverWearsAllSixPiecesIsShownHowToPromote) {
    Profile profile = PupilAt(SkillUpgraded, 7, 20006);
    for (const char* piece : {"itm_11", "itm_12", "itm_13", "itm_14", "itm_15", "itm_16"})
        profile.Item(piece);
    Beginner player(profile);
    player.Tap("Dock/Heroes").Tap("Dorrowin").Tap("EquipAll").Tap("Yes");
    // A single step is enough, since with six pieces on, the promotion is the next thing to do.
    player.GoOn();
    EXPECT_EQ(engine::Join(player.steps, " "), "Tut_GradeUp");
    player.WaitFor("NewGrade").Tap("Confirm").Settle();
    EXPECT_EQ(Beginner::LessonName(), "");
}

TEST(TutorialStories, TheFirstGateIsThatOfABeginner) {
    Beginner player(PupilAt(AssaultUnlocked, 9, 20008));
    player.Tap("Assault").Settle().Tap("Bot/Rank/Button").Settle().Picture("Gate");
    EXPECT_EQ(Me().AssaultV2().LeagueRank, 18);
    // The label shows one less than the stored rank: 18 is read as 17.
    EXPECT_EQ(player.Reads("Rank/Text"), "17");
}

TEST(TutorialStories, ThePotionsWaitUntilTheirLessonWasRead) {
    Beginner player(PupilAt(AssaultUnlocked, 9, 20008));
    while (player.Settle().Screen() != "AssaultV2AttackTeamSelection2DPanel" && !HasFailure()) player.GoOn();
    player.GoOn();
    // The long wait shows that the popup does not move on by itself while its lesson is unread.
    player.WaitFor("PopupAssaultV2UsingItem", 60).Wait(30).Picture("Potions");
    EXPECT_EQ(Beginner::LessonName(), "Tut_AssaultUsingItem_01");
    player.LearnUntil(AssaultDone);
}

// The game itself saves no such step.
TEST(TutorialStories, TheYardOfTheAssaultIsShownTabByTab) {
    // The step is set by hand, so the story starts at Tut_Assault_06.
    Beginner player(PupilAt(AssaultScreen, 9, 20008));
    player.Tap("Assault");
    player.LearnUntil(AssaultDone);
    EXPECT_EQ(engine::Join(player.steps, " "), "Tut_Assault_06 Tut_Assault_07 Tut_Assault_08");
}

// As in saved games that are older than the lessons.
TEST(TutorialStories, WhoeverHasOneStarWinsAgainAndFindsTheElite) {
    // Changes the account on the server: the first node keeps one star, and the elite node 21001
    // is gone as if never opened.
    const auto forgetStars = [](devserver::Player& account) {
        engine::JsonObject& nodes = account.profile["Campaign"].as_object()["ListNode"].as_object();
        nodes["20001"] = 1;
        nodes.erase("21001");
    };
    Beginner player(PupilAt(EliteUnlocked, 11, 20010).With(forgetStars));
    player.LearnUntil(EliteOpened);
}

TEST(TutorialStories, ALevelThatARaidBringsBeginsItsLesson) {
    // One ticket allows one raid, whose experience has to lift the player from level 6 to the
    // next.
    Beginner player(PupilAt(PotionUsed, 6, 20006).Set("Exp", "5").Has("RaidTicket", 1));
    player.Tap("Campaign").Tap("Node_0").Tap("Raid/Raid").Tap("Onward").Tap("Exit").Settle();
    EXPECT_EQ(Beginner::LessonName(), "Tut_SkillUp_02");
    player.LearnUntil(SkillUpgraded);
}

TEST(TutorialStories, ALostConnectionIsToldAboveTheLight) {
    // The lost connection writes an error to the log, which has to be announced before it happens.
    ExpectError("No answer from");
    Beginner player(Profile().Learning(NameChanged));
    player.GoOn();
    // Nothing answers at this port, so the next step that needs the server fails.
    ZClientV2::ZServerConnector::GetInstance()->SetServer("http", "127.0.0.1:1");
    player.GoOn();
    // The popup has to take the tap although a lesson is lit. After the new login the lessons go
    // on from where they stood.
    player.WaitFor("CONNECTION LOST").Tap("Close").LogIn();
    player.LearnUntil(SecondHero);
}

}  // namespace
