/*
 * Charges and spends the gauge that earns a player command moves. The gauge is worked through
 * events: a charge raised on a character goes to his input controller, the gauge listens there,
 * and the results are stored in CInput. The first two tests build these parts by hand, while the
 * last uses those that the fight has given the hero and lets frames pass.
 */
#include "battle/control/input/CInputController.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/skills/CCommandSkillCompoment.h"
#include "battle/skills/TestSkills.h"
#include "engine/Frame.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "match/CGameplayConfig.h"
#include "tables/CDataManager.h"

#include <gtest/gtest.h>

namespace {

TEST(CommandGauge, FillsUpToThreeMovesAndKeepsItsFillWhenOneIsSpent) {
    Skirmish fight({Post("hero", {})}, {Post("foe", {200, 0, 0})});
    CGameplayConfig& config = *CDataManager::Instance()->GameplayConfig();
    // Each milestone is the size of one stack, not a running total: the moves are reached at 100,
    // 300 and 700. A value of 400 is therefore two moves and 100 of the next 400, a fill of 0.25.
    config.F1_MILESTONE = 100;
    config.F2_MILESTONE = 200;
    config.F3_MILESTONE = 400;
    CInput input(VORN::EEntityType::UserInput, "input", nullptr, true, false);
    CInputController controller;
    controller.Input = &input;
    // Constructing it is enough, since it acts only on the controller's events. It refers to the
    // controller and so is declared after it, to be destroyed first.
    const CCommandSkillCompoment gauge(controller);

    // Marks a row that spends a move; the real charges in the table are positive.
    constexpr float Spend = -1;
    const struct {
        float charge, value;
        int moves;
        float fill;
    } story[] = {
        {50, 50, 0, 0.5f},    {Spend, 50, 0, 0.5f},   {150, 200, 1, 0.5f}, {Spend, 50, 0, 0.5f},
        {350, 400, 2, 0.25f}, {Spend, 150, 1, 0.25f}, {9000, 700, 3, 1},   {Spend, 300, 2, 0},
    };
    // The rows build on one another, so the start must be known.
    input.SetCommandSkillValue(0);
    for (const auto& [charge, value, moves, fill] : story) {
        const int movesBefore = input.GetTurnToMove();
        if (charge == Spend) {
            // Spending keeps the share, not the amount: 400 is two moves and a quarter, and
            // becomes one move and a quarter of 200, so 100 + 50 = 150. Without a move nothing
            // changes. The full gauge of 700 has no begun stack and falls to 300 with a fill of 0.
            controller.OnCalculateCommandSkillValue.Raise();
        } else {
            controller.OnUpdateCommandSkillValue.Raise(charge);
        }
        EXPECT_EQ(input.GetCommandSkillValue(), value);
        EXPECT_EQ(input.GetTurnToMove(), moves) << value;
        EXPECT_EQ(input.GetCommandSkillUIValue(), fill) << value;
        EXPECT_EQ(controller.PreviousTurnToMove, movesBefore);
    }
}

TEST(CommandGauge, TakesTheChargeOfItsHeroesAndCallsOutEachNewStack) {
    Skirmish fight({Post("hero", {})}, {Post("foe", {200, 0, 0})});
    // Read from the shared configuration, so it holds whatever size the test above has set.
    const float stack = CDataManager::Instance()->GameplayConfig()->F1_MILESTONE;
    CInput input(VORN::EEntityType::UserInput, "input", nullptr, true, false);
    input.SetCommandSkillValue(0);
    CInputController controller;
    controller.Input = &input;
    controller.AnimCommand = engine::SceneObject::Create("Command")->Add<engine::Animator>();
    const CCommandSkillCompoment gauge(controller);
    fight["hero"].SetInputController(&controller);
    // "Silence" is a marker: if it is still the state afterwards, the charge has played no cue.
    const auto cueAfterCharge = [&](float charge) {
        controller.AnimCommand->Play("Silence");
        fight["hero"].OnUpdateCommandSkillValue.Raise(charge);
        return controller.AnimCommand->State();
    };

    EXPECT_EQ(cueAfterCharge(stack - 1), "Silence");
    // This charge completes the first stack; the next one only adds to the second and stays
    // silent.
    EXPECT_EQ(cueAfterCharge(1), "FXCommand_Ping");
    EXPECT_EQ(cueAfterCharge(1), "Silence");
    controller.OnCalculateCommandSkillValue.Raise();
    EXPECT_EQ(controller.AnimCommand->State(), "FXCommand_Default");
    EXPECT_EQ(cueAfterCharge(100 * stack), "FXCommand_Ping");
    EXPECT_EQ(cueAfterCharge(0), "FXCommand_Ping") << "a full gauge keeps calling";
}

TEST(CommandGauge, IsFilledByTimeAndByItsOwnTeam) {
    Skirmish fight({Post("hero", {})}, {Post("foe", {200, 0, 0})});
    CInput& input = *fight["hero"].InputController()->Input;
    // Splits one second into the given number of frames. Starting from 0 makes the value reached
    // equal to the gain.
    const auto gainOfASecond = [&](int frames) {
        input.SetCommandSkillValue(0);
        for (int frame = 0; frame < frames; ++frame) engine::Frame::Advance(1 / static_cast<float>(frames));
        return input.GetCommandSkillValue();
    };
    const float gain = gainOfASecond(40);
    EXPECT_GT(gain, 0);
    // Ten long frames must bring about as much as forty short ones, so the gain has to follow the
    // time and not the number of frames.
    EXPECT_NEAR(gainOfASecond(10), gain, 1) << "on a slow device";

    input.SetCommandSkillValue(0);
    fight["foe"].OnUpdateCommandSkillValue.Raise(100);
    EXPECT_EQ(input.GetCommandSkillValue(), 0);
    fight["hero"].OnUpdateCommandSkillValue.Raise(100);
    // Exactly 100, because no frame passes between the reset and the charge.
    EXPECT_EQ(input.GetCommandSkillValue(), 100);
}

}  // namespace
