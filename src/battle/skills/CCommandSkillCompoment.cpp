/*
 * Converts fury into a gauge value and that value into stacks. Both update methods end in Charge,
 * which adds to the value on the controller's CInput, and spending goes through
 * CalculateCommandSkillValue; either way CalculateStackCount then derives stacks, bar fill and cue
 * from the new value. The value itself lives in CInput, so the components of several characters
 * can feed the same gauge, and this class keeps only the milestones.
 */
#include "battle/skills/CCommandSkillCompoment.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "engine/scene/Animator.h"
#include "engine/scene/SceneObject.h"
#include "match/CGameplayConfig.h"
#include "match/CMatchManager.h"
#include "tables/CDataManager.h"

namespace {

void PlayCue(const CInputController& controller, std::string_view state) {
    const engine::Ref<engine::Animator>& animator = controller.AnimCommand;
    if (!animator || !animator->Owner()->IsActive()) return;
    // At a full gauge every hero asks for it in every step: it plays to its end before it begins again.
    const bool isUnderWay = animator->State() == state && animator->NormalizedTime() < 1;
    if (!isUnderWay) animator->Play(state);
}

}  // namespace

CCommandSkillCompoment::CCommandSkillCompoment(CCharacter& character) : mCharacter(&character) {
    character.OnUpdateCommandSkillValue.Add(this, &CCommandSkillCompoment::UpdateCommandSkillValue);
    ReadMilestones();
}

CCommandSkillCompoment::CCommandSkillCompoment(CInputController& controller) : mInputController(&controller) {
    controller.OnUpdateCommandSkillValue.Add(this,
                                             &CCommandSkillCompoment::UpdateCommandSkillValueForController);
    controller.OnCalculateCommandSkillValue.Add(this, &CCommandSkillCompoment::CalculateCommandSkillValue);
    ReadMilestones();
}

// Config gives the width of each band, and the milestones are their running sum: widths 10, 20 and
// 30 give 10, 30 and 60. Index 0 stays 0, which lets Width(0) work like the others.
void CCommandSkillCompoment::ReadMilestones() {
    const std::shared_ptr<CGameplayConfig> config = CDataManager::Instance()->GameplayConfig();
    if (!config) return;
    mMilestones[1] = config->F1_MILESTONE;
    mMilestones[2] = mMilestones[1] + config->F2_MILESTONE;
    mMilestones[3] = mMilestones[2] + config->F3_MILESTONE;
}

void CCommandSkillCompoment::UpdateCommandSkillValue(float furyCharge) {
    if (mCharacter) Charge(mCharacter->InputController(), furyCharge);
}

void CCommandSkillCompoment::UpdateCommandSkillValueForController(float furyCharge) {
    Charge(mInputController.Get(), furyCharge);
}

void CCommandSkillCompoment::Charge(CInputController* controller, float furyCharge) const {
    CInput* input = controller ? controller->Input.Get() : nullptr;
    if (!input || !CMatchManager::IsPlaying()) return;
    // Capped at the last milestone, so charge beyond a full gauge is lost.
    input->SetCommandSkillValue(std::min(input->GetCommandSkillValue() + furyCharge, mMilestones[MaxStacks]));
    CalculateStackCount(*controller);
}

// Each band includes its lower milestone and excludes the upper one. With milestones 10, 30 and
// 60, a value of 9 gives 0 stacks, 10 gives 1 and 30 gives 2.
size_t CCommandSkillCompoment::Stacks(float value) const {
    for (size_t stacks = 1; stacks < MaxStacks; ++stacks) {
        if (mMilestones[stacks] <= value && value < mMilestones[stacks + 1]) return stacks;
    }
    constexpr float NearlyFull = 0.01f;
    // The top is compared with a tolerance, as float sums may end just beside it.
    return std::abs(value - mMilestones[MaxStacks]) < NearlyFull ? MaxStacks : 0;
}

void CCommandSkillCompoment::CalculateCommandSkillValue() {
    CInput* input = mInputController ? mInputController->Input.Get() : nullptr;
    if (!input) return;
    const float value = input->GetCommandSkillValue();
    const size_t stacks = Stacks(value);
    if (stacks == MaxStacks) {
        // A full gauge has no band in progress, so it drops to the start of the last band: 60
        // becomes 30, two stacks and an empty bar.
        input->SetCommandSkillValue(mMilestones[stacks - 1]);
    } else if (stacks > 0) {
        // Bands differ in width, so the part filled is scaled to the band below. With milestones
        // 10, 30 and 60, a value of 20 is halfway through the second band; it becomes 0 + 10 * (10
        // / 20) = 5, halfway through the first.
        input->SetCommandSkillValue(mMilestones[stacks - 1] +
                                    (value - mMilestones[stacks]) * (Width(stacks - 1) / Width(stacks)));
    }
    CalculateStackCount(*mInputController);
}

void CCommandSkillCompoment::CalculateStackCount(CInputController& controller) const {
    CInput* input = controller.Input.Get();
    // A multiplayer client leaves here, before cue, stack count and bar are touched.
    if (!input || CMatchManager::IsMPClient()) return;
    const float value = input->GetCommandSkillValue();
    const size_t stacks = Stacks(value);
    // LAST_MILESTONE still holds the band of the previous call, so a cue is asked for when the
    // band has changed. At a full gauge it was set to 0, which differs from the top milestone, so
    // the ping is asked for on each call.
    if (controller.LAST_MILESTONE != mMilestones[stacks])
        PlayCue(controller, stacks > 0 ? "FXCommand_Ping" : "FXCommand_Default");

    controller.PreviousTurnToMove = input->GetTurnToMove();
    input->SetTurnToMove(static_cast<int>(stacks));
    // A full gauge is shown as one full band, and so never stops calling for attention.
    const bool isFull = stacks == MaxStacks;
    controller.LAST_MILESTONE = isFull ? 0 : mMilestones[stacks];
    controller.CURRENT_MILESTONE = isFull ? mMilestones[stacks] : Width(stacks);
    // At 20 with milestones 10, 30 and 60 this is (20 - 10) / 20 = 0.5; at a full 60 it is 60 / 60
    // = 1.
    const float fill = (value - controller.LAST_MILESTONE) / controller.CURRENT_MILESTONE;
    // A band of zero width would divide by zero; the bar then keeps its last fill.
    if (std::isfinite(fill)) input->SetCommandSkillUIValue(fill);
}
