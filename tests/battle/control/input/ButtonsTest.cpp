/*
 * Plays campaign battles through the screen to check the skill buttons, the gauge of moves and the
 * combination button. Campaigner enters a battle, taps, waits and reads what is shown, while the
 * tests set fury, silence or speed directly to reach the wanted situation. Results are read from
 * the input controller's counts, the characters' states and the visible widgets.
 */
#include "battle/control/input/CInputController.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "core/CGameUtility.Battle.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "match/hud/CPlayPanel.h"
#include "presentation/audio/ScreenSounds.h"
#include "support/Campaigner.h"
#include "support/Finger.h"

namespace {

constexpr float FullFury = 1000;

TEST(SkillButtons, CastOnlyWithFullFuryAndAFreeHand) {
    Campaigner player({.members = {"h2", "h18"}});
    CCharacter& hero = player.Enter().Fighter("h2");
    const CInputController& hand = *hero.InputController();
    // Waiting for the first normal attack makes sure that the battle is under way. The tap itself
    // comes with too little fury and must do nothing.
    player.WaitUntil([&] { return IsInState(hero, "NormalAttack"); }).Tap("SkillV2_1");
    // With two members there is no third skill button, and this pair has no combination to offer.
    EXPECT_FALSE(player.Sees("SkillV2_3") || player.Sees("Skill_Combination"));

    hero.SetFury(FullFury);
    hero.AddSilent();
    player.Tap("SkillV2_1");
    // Fury is full here, so the silence alone refuses the cast.
    EXPECT_EQ(hand.GetNumOfCastFuryAction(), 0);
    hero.CleanSilent();
    player.Tap("SkillV2_1");
    // One and not two: the tap made under silence was dropped, not kept until the silence ended.
    EXPECT_EQ(hand.GetNumOfCastFuryAction(), 1);
    EXPECT_TRUE(IsInState(hero, "UltimateSkill"));
}

TEST(SkillButtons, AnswerATapWithOneSound) {
    Campaigner player({.members = {"h2", "h18"}});
    player.Enter();
    // Gathered over all frames, because a short sound may be over by the time Tap returns.
    bool isTaken = false, isRefused = false;
    player.onFrame = [&] {
        isTaken |= IsUiSoundPlaying("sfx_button_click");
        isRefused |= IsUiSoundPlaying("sfx_button_unavailable");
    };
    // No fury has been given, so this tap is a refused one.
    player.Tap("SkillV2_1");
    EXPECT_TRUE(isRefused);
    EXPECT_FALSE(isTaken);
}

TEST(Gauge, CountsTheMovesAndExplainsItselfOnceToABeginner) {
    Campaigner player;
    player.Enter().Wait(0.5f);
    EXPECT_EQ(player.Reads("Stack"), "3");
    EXPECT_TRUE(player.Sees("ToolTipText"));
    player.Picture("tooltip").Wait(5);

    // The finger moves the whole game on with each of its steps. One drag costs one of the three
    // moves and also closes the explanation.
    Finger([&] { player.Step(); }).Touch(player.Fighter("h3")).DragTo({-1200, 0, -150}).Lift();
    EXPECT_EQ(player.Reads("Stack"), "2");
    EXPECT_FALSE(player.Picture("sent").Sees("ToolTipText"));
}

TEST(Gauge, ExplainsItselfToAVeteranOnlyWhileItIsHeld) {
    Campaigner player({.level = 10});
    EXPECT_FALSE(player.Enter().Wait(0.5f).Sees("ToolTipText"));
    // The widget's own place on the screen is used as the pointer position, so the test does not
    // depend on the layout.
    const engine::Vector3 gauge = player.Find("Command")->Position();
    // Pressed first and then released, so the second round also lifts the pointer again for
    // whatever runs next.
    for (const bool isHeld : {true, false}) {
        engine::Input::FeedPointer({gauge.x, gauge.y}, isHeld);
        EXPECT_EQ(player.Wait(0.1f).Sees("ToolTipText"), isHeld);
    }
}

TEST(Gauge, ShowsWhatItsEntityWasTold) {
    Campaigner player;
    const CInputController& hand = *player.Enter().Fighter("h2").InputController();
    // The values are written to the entity directly, without any order, and reach the screen
    // through RefreshUI.
    hand.Input->SetTurnToMove(1);
    hand.Input->SetCommandSkillUIValue(0.25f);
    hand.Input->RefreshUI();
    EXPECT_EQ(player.Reads("Stack"), "1");
    // A quarter has an exact float value, so plain equality is enough.
    EXPECT_EQ(hand.CommandCountdown->FillAmount(), 0.25f);
}

TEST(CombinationButton, ShowsWhenBothAreReadyAndMakesBothCast) {
    Campaigner player({.members = {"h7", "h8"}, .level = 6, .node = 20006});
    player.Enter().Wait(2);
    CCharacter &ringer = player.Fighter("h7"), &spark = player.Fighter("h8");
    ringer.SetFury(FullFury);
    // One ready partner is not enough; the button waits for the other.
    EXPECT_FALSE(player.Wait(0.1f).Sees("Skill_Combination"));
    spark.SetFury(FullFury);
    player.Wait(0.3f).Picture("ready").Tap("Skill_Combination").Wait(0.5f).Picture("cut-scene");
    // The fight stands still while the cut scene runs, so both casts can begin only after it.
    EXPECT_FALSE(CGameUtility::isUpdateActionPhase);
    // Both have to be in the state at the same moment; one after the other would not end the wait.
    player.WaitUntil(
        [&] { return IsInState(ringer, "CombinationSkill") && IsInState(spark, "CombinationSkill"); });
    player.WaitUntil([&] { return player.Fighter(11).IsStun(); }, 3).Picture("stunned");
}

TEST(CombinationButton, ItsCutSceneCanBeSkippedAndIsLeftOutOfAFastBattle) {
    for (const int speed : {1, 2}) {
        SCOPED_TRACE(speed);
        Campaigner player({.members = {"h7", "h8"}, .level = 6, .node = 20006});
        player.Enter().Wait(2);
        CPlayPanel::Current()->SetSpeed(speed);
        CCharacter &ringer = player.Fighter("h7"), &spark = player.Fighter("h8");
        for (CCharacter* hero : {&ringer, &spark}) hero->SetFury(FullFury);
        player.Tap("Skill_Combination");
        // Only normal speed shows the cut scene, so only there are the buttons hidden and is there
        // something to skip.
        if (speed == 1) {
            EXPECT_FALSE(player.Sees("SkillV2_1") || player.Sees("Stack") || player.Sees("ToolTipText"));
            player.Wait(0.3f).Picture("cut-scene").Tap("Skip");
        }
        // Holds for both speeds: either the scene has been skipped, or there was none to stop the
        // fight.
        EXPECT_TRUE(CGameUtility::isUpdateActionPhase);
        // Half a second is the limit here, so a cut scene that still ran in the background would
        // fail the test.
        player.WaitUntil(
            [&] { return IsInState(ringer, "CombinationSkill") && IsInState(spark, "CombinationSkill"); },
            0.5f);
        EXPECT_TRUE(player.Picture("both-cast").Sees("SkillV2_1"));
        EXPECT_FALSE(player.Sees("Skip"));
    }
}

TEST(CombinationButton, BringsTheFusionInThePairsPlace) {
    Campaigner player({.members = {"h26", "h1"}, .level = 6, .node = 20006});
    player.Enter().Wait(2);
    for (const char* id : {"h26", "h1"}) player.Fighter(id).SetFury(FullFury);
    // The fusion can be looked up before it appears: it is there from the start, but confined.
    // Being on the field therefore means not being confined.
    const auto isOnField = [&](const char* id) { return !player.Fighter(id).IsConfine(); };
    player.Tap("Skill_Combination").WaitUntil([&] { return isOnField("h28"); });
    player.Wait(1).Picture("kettle");
    EXPECT_FALSE(isOnField("h26") || isOnField("h1"));
    // The exchange is for a time only: the fusion leaves, and both partners come back.
    player.WaitUntil([&] { return !isOnField("h28") && isOnField("h26") && isOnField("h1"); });
}

}  // namespace
