/*
 * Checks the scene around an ultimate: the field turns grey, the caster moves to a layer of his
 * own, time slows, and everything is put back. The first test drives the component by hand with
 * chosen time spans, the second lets enemies set it off in a fight, and the third plays it through
 * the user interface. Time scale, camera grading and configuration are shared by the whole
 * process, so the way back to normal matters as much as the effect.
 */
#include "battle/buffs/BuffTypes.h"
#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/controller/BattleLayers.h"
#include "battle/entities/controller/CSpecialCharEffectCompoment.h"
#include "engine/Frame.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/world/Camera.h"
#include "engine/world/ColorGrading.h"
#include "match/CGameplayConfig.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "support/Campaigner.h"
#include "support/Skirmish.h"
#include "tables/CDataManager.h"

namespace {

using State = CSpecialCharEffectCompoment::EffectState;
using engine::Frame;

TEST(Cinematic, GreysTheFieldSlowsTimeAndPutsEverythingBack) {
    Skirmish fight({{"h2"}, {"h3"}}, {{"c1"}});
    CGameplayConfig& config = *CDataManager::Instance()->GameplayConfig();
    config.SpecialEffectFadeInDuration = config.SpecialEffectFadeOutDuration = 1;
    config.SpecialEffectFadingDuration = 2;
    config.SpecialEffectSlowMotionValue = 0.2f;
    CSpecialCharEffectCompoment cinematic;
    const auto& grading = *engine::Camera::Main()->Owner()->Get<engine::ColorGrading>();
    const auto layerOf = [&](const char* name) { return fight[name].SceneObject()->Layer(); };
    // The texture by itself is not enough; the blend must also have arrived at 0.
    const auto isGrey = [&] {
        return grading.blendAmount == 0 && grading.lookUpTexture &&
               grading.lookUpTexture->Name() == "LUT_gray";
    };
    EXPECT_FALSE(isGrey());

    cinematic.SetupScene(&fight["h2"]);
    cinematic.UpdateData(1);
    EXPECT_TRUE(isGrey());
    EXPECT_EQ(layerOf("h2"), BattleLayers::SpecialCharacter);
    EXPECT_EQ(layerOf("h3"), BattleLayers::Character);
    cinematic.UpdateData(1);
    // Time goes evenly from 1 to 0.2, so 0.6 is the middle, and the next second reaches the end.
    EXPECT_FLOAT_EQ(Frame::TimeScale(), 0.6f);
    cinematic.UpdateData(1);
    EXPECT_FLOAT_EQ(Frame::TimeScale(), 0.2f);

    // Another ultimate during the fade back takes it up where it is.
    cinematic.UpdateData(0.25f);
    // The second hero is set up before the first scene has ended. It has to fade in again from
    // there, and h2 must still get his layer back in the end.
    cinematic.SetupScene(&fight["h3"]);
    cinematic.UpdateData(0.25f);
    EXPECT_EQ(cinematic.State(), State::FADING_IN);
    EXPECT_EQ(layerOf("h3"), BattleLayers::SpecialCharacter);

    cinematic.UpdateData(2);
    cinematic.UpdateData(1);
    EXPECT_EQ(cinematic.State(), State::IDLE);
    EXPECT_FALSE(isGrey());
    EXPECT_EQ(Frame::TimeScale(), 1);
    for (const char* name : {"h2", "h3"}) EXPECT_EQ(layerOf(name), BattleLayers::Character);
}

TEST(Cinematic, AlsoShowsTheGreatMomentsOfEnemiesWhomNobodyPlays) {
    Skirmish fight({{"h2"}}, {{"h20"}, {"h28"}});
    // The component hangs on the input controller of the player's hero. The enemies have none, so
    // their great moments must find their way to this one.
    CSpecialCharEffectCompoment& cinematic = *fight["h2"].InputController()->SpecialCharEffectComponent();
    ASSERT_FALSE(fight["h20"].InputController()) << "nor does he fill the player's gauge";

    fight["h20"].Order(VORN::EAction::CHARACTER_INPUT_PLAY_SKILL, VORN::ESkillSlotType::None);
    fight.Step();
    EXPECT_EQ(cinematic.State(), State::FADE_IN);

    // Without the reset, the FADE_IN left by the ultimate would pass for the one that the fusion
    // has to start.
    cinematic.ResetAll();
    // The body that the buff names is entered among the enemy fusions before the buff begins.
    CEntityManager::Instance()->EnemyFusions = {&fight["h28"]};
    fight.Buff("h20", BuffType::TransformFusion, {{"BuffTime", "3"}, {"Fusion", "h28"}});
    fight.Step(3);
    EXPECT_EQ(cinematic.State(), State::FADE_IN);
}

TEST(Cinematic, DimsTheOtherBarsAndWaitsWhileTheBattleIsPaused) {
    Campaigner player({.members = {"h2", "h18"}});
    player.Enter().Wait(1);
    CCharacter& hero = player.Fighter("h2");
    const CSpecialCharEffectCompoment& cinematic = *hero.InputController()->SpecialCharEffectComponent();
    // A bar counts as dimmed when its fill has any color but the default one.
    const auto isDimmed = [&](const char* id) {
        const engine::SceneObject* fill = player.Fighter(id).FilledChase->Owner()->FindDescendant("Fill_2");
        return fill->Get<engine::Image>()->color != engine::Color();
    };

    hero.Order(VORN::EAction::CHARACTER_INPUT_PLAY_SKILL, VORN::ESkillSlotType::None);
    player.WaitUntil([&] { return cinematic.State() == State::FADING_IN; }).Picture("ultimate");
    EXPECT_FALSE(isDimmed("h2"));
    const engine::CanvasGroup& face = *player.Find("UltimatePower")->Get<engine::CanvasGroup>();
    const engine::Image& frame = *player.Find("UltimatePower/Frame")->Get<engine::Image>();
    EXPECT_EQ(frame.GetSprite()->Name(), "ElementFrame_Fire");
    EXPECT_GT(face.opacity, 0);
    EXPECT_TRUE(isDimmed("h18"));

    // The cinematic sets the time scale too, so it must neither overwrite the 0 of the pause nor
    // move on during these 5 seconds.
    player.Tap("Pause").Wait(5);
    EXPECT_EQ(Frame::TimeScale(), 0);
    EXPECT_EQ(cinematic.State(), State::FADING_IN);

    player.Tap("Go on").WaitUntil([&] { return cinematic.State() == State::IDLE; });
    EXPECT_EQ(Frame::TimeScale(), 1);
    EXPECT_FALSE(isDimmed("h18"));
    // The picture of the hero fades out by itself and may outlast the cinematic, hence the extra
    // wait after IDLE.
    player.Wait(1.2f);
    EXPECT_EQ(face.opacity, 0);
}

}  // namespace
