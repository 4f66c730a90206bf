/*
 * Ties the widgets of the battle screen to the heroes and turns clicks on them into actions.
 * Loading finds the widgets by name, gives the skill buttons their heroes and registers the click
 * handlers. From then on FrameStep refreshes the combination button and the tooltip, while hero
 * events refresh the gauge. A click on an ultimate ends as a queued command, but the combination
 * button calls the heroes directly. The gauge figures and the tooltip state are shared with Init,
 * which must set the milestone before the gauge is bound.
 */
#include "battle/control/input/CInputController.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/ControllerTypes.h"
#include "core/CGameUtility.Battle.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "match/CMatchManager.h"
#include "match/hud/CUxButtonBasicWithSlider.h"
#include "model/skills/SkillRows.h"
#include "presentation/audio/ScreenSounds.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/CUxManager.h"

using engine::May;
using engine::PointerEvent;

namespace {

// The position in this list is also the hero's position in ListHeroOwner. The names serve twice:
// to find the buttons when binding, and to tell from a clicked object's name which hero is meant.
constexpr std::array<std::string_view, 3> SkillButtons{"SkillV2_1", "SkillV2_2", "SkillV2_3"};
constexpr float TooltipSeconds = 5;

// Gives null while there is no screen manager, so callers have to test the result before they use
// it.
template <class Widget>
Widget* FindWidget(std::string_view name) {
    const CUxManager* screens = CUxManager::Existing();
    return screens ? screens->GetUxComponentByName<Widget>(name) : nullptr;
}

// Binding again must not answer a click twice.
template <class Operation>
void ListenOnce(CUxButton::UIButtonEvent& event, CInputController* controller, Operation operation) {
    event.Remove(controller);
    event.Add(controller, operation);
}

void PlayAnswer(bool accepted) { PlayUiSound(accepted ? "sfx_button_click" : "sfx_button_unavailable"); }

bool HasCombinations() {
    const VORN::EGameMode mode = CUserCache::GetGameMode();
    return mode == VORN::EGameMode::Campaign || mode == VORN::EGameMode::TestCampaign;
}

// A multiplayer client skips the check of the hero's state, but silence, sleep and a locked skill
// still block the cast there.
bool IsFreeToCast(const CCharacter& hero) {
    const bool canAct =
        CMatchManager::IsMPClient() || IsInState(hero, "NormalAttack") || IsInState(hero, "Move");
    return canAct && !hero.IsSilent() && !hero.IsSleep() && !hero.IsLockActiveSkill();
}

}  // namespace

// The result is a view, not a copy: it must not be kept across a LoadCharacterUI call that
// replaces the list. A list that was given but is empty still counts as given, so the entity
// manager's heroes do not step in for it.
std::span<CCharacter* const> CInputController::ListHeroOwner() const {
    return mListCharacter ? *mListCharacter : CEntityManager::Instance()->OwnerHeroes;
}

void CInputController::LoadCharacterUI(std::span<CCharacter* const> listHero) {
    // The pointers are copied because the caller's span may not outlive the call, while later
    // clicks look heroes up here again. The heroes themselves are not owned.
    mListCharacter = std::vector(listHero.begin(), listHero.end());
    LoadCharacterUI();
}

void CInputController::LoadCharacterUI() {
    BindSkillButtons();
    BindCombinationButton();
    BindGauge();
}

void CInputController::BindSkillButtons() {
    const std::span<CCharacter* const> heroes = ListHeroOwner();
    for (size_t place = 0; place < SkillButtons.size(); ++place) {
        auto* button = FindWidget<CUxButtonBasicWithSlider>(SkillButtons[place]);
        if (!button) continue;
        // Surplus buttons are switched off before the loop moves on. With two heroes, places 0 and
        // 1 are bound, and the button at place 2 is hidden and gets no hero.
        button->SetActive(place < heroes.size());
        if (place >= heroes.size()) continue;
        button->SetButtonEntity(heroes[place]);
        ListenOnce(button->OnButtonClick(), this, &CInputController::PlaySkillUltimate);
    }
}

void CInputController::RefeshCharacterUI() {
    const std::span<CCharacter* const> heroes = ListHeroOwner();
    // Stops at the shorter of the two lists, so a fourth hero has no button and a missing hero
    // leaves his button as it was.
    for (size_t place = 0; place < std::min(heroes.size(), SkillButtons.size()); ++place) {
        auto* button = FindWidget<CUxButtonBasicWithSlider>(SkillButtons[place]);
        if (!button) continue;
        button->SetActive(true);
        button->SetButtonEntity(heroes[place]);
        // The two handlers are called by hand, after the hero is set, so that the button reads the
        // present health and fury.
        button->OnCharacterHPChange();
        button->OnCharacterFuryChange();
    }
}

void CInputController::BindCombinationButton() {
    if (const std::optional<HeroPair> pair = FindPair(ListHeroOwner())) {
        mCharacterAlpha = pair->alpha;
        mCharacterBeta = pair->beta;
    }
    const bool isOffered = mCharacterAlpha && mCharacterBeta && HasCombinations();
    // Leaving this null is what switches the feature off: UpdateCombinationButton returns at once
    // when there is no button. When it is set, both heroes of the pair were known at binding.
    mSkillCombination = isOffered ? FindWidget<CUxButton>("Skill_Combination") : nullptr;
    if (!mSkillCombination) return;

    mSkillCombination.Show();
    ListenOnce(mSkillCombination->OnButtonClick(), this, &CInputController::PlaySkillCombination);
    const auto portrait = May<engine::Image>(mSkillCombination.Owner(), "//Combine");
    const auto combination =
        CDataManager::Instance()->GetCombinationSkillMapping(mCharacterAlpha->Name(), mCharacterBeta->Name());
    portrait->SetSprite(CUxAssetManager::LoadAvatar(combination->CombinationAvatar));
    portrait.Show();
    May(mSkillCombination.Owner(), "//FX").Show();
}

void CInputController::BindGauge() {
    CommandCountdown = FindWidget<engine::Image>("CommandFill");
    StackCount = FindWidget<engine::Label>("Stack");
    AnimCommand = FindWidget<engine::Animator>("Command");
    // Fills the gauge by the share of the first milestone that is held at the start; the test
    // avoids a division by zero. With a start of 16000 and a milestone of 32000 the fill is 0.5.
    if (CommandCountdown && MILESTONE_01 > 0) CommandCountdown->SetFillAmount(INITIALIZATION / MILESTONE_01);
    if (StackCount) StackCount->SetText("0");

    // The text is found first and its parent is kept, so that showing or hiding the tooltip takes
    // the whole panel and not just the words.
    if (const auto words = May<engine::Label>(engine::Scene::Find("Canvas"), "//ToolTipText")) {
        words->SetText(CLanguageManager::LoadKey("txtMoveCount"));
        mTooltip = words.Owner()->Parent();
    }
    if (auto* gauge = FindWidget<CUxButton>("Command")) {
        ListenOnce(gauge->OnButtonPress(), this, &CInputController::OnCommandToolTipPress);
        ListenOnce(gauge->OnButtonRelease(), this, &CInputController::OnCommandToolTipRelease);
    }
}

// FrameStep calls this once, when control becomes active; the flag set here keeps the heroes from
// being subscribed again in later frames.
void CInputController::ActivateHeroes() {
    mIsActivate = true;
    for (CCharacter* hero : ListHeroOwner()) {
        hero->SetInputController(this);
        hero->OnUpdateCommandSkillUI.Add(this, &CInputController::UpdateStackCountUI);
    }
}

void CInputController::UpdateCombinationButton() {
    // This test also covers the two heroes used below, since the button is bound only after both
    // were found.
    if (!mSkillCombination) return;
    const auto isReady = [](const CCharacter& hero) { return hero.IsAlive() && hero.IsFuryFull(); };
    // Runs from FrameStep, so the button comes and goes with the state of the pair. Both must be
    // alive with full fury, and the action phase must be running.
    mSkillCombination.Show(isReady(*mCharacterAlpha) && isReady(*mCharacterBeta) &&
                           CGameUtility::isUpdateActionPhase);
}

void CInputController::UpdateStackCountUI() {
    // On a multiplayer client the gauge is not worked out from the milestones here; RefreshUI
    // shows the values held by the input entity instead.
    if (!Input || !StackCount || CMatchManager::IsMPClient()) return;
    // The beginner's hint waits for the first change in the number of moves. Going from Due to
    // Showing makes this happen once, and the timer set here is run down by UpdateTooltip.
    if (mHint == Hint::Due && PreviousTurnToMove != Input->GetTurnToMove()) {
        mHint = Hint::Showing;
        mToolTipTimer.SetCountDown(TooltipSeconds);
        mTooltip.Show();
    }
    StackCount->SetText(engine::ToText(Input->GetTurnToMove()));
    // The fill is the share of the current band, not of the whole value. With a band that begins
    // at 40 and is 60 wide, a value of 70 gives (70 - 40) / 60 = 0.5. A width of zero leaves the
    // fill as it was.
    if (CURRENT_MILESTONE > 0)
        CommandCountdown->SetFillAmount((Input->GetCommandSkillValue() - LAST_MILESTONE) / CURRENT_MILESTONE);
}

void CInputController::RefreshUI() {
    if (!Input) return;
    StackCount->SetText(engine::ToText(Input->GetTurnToMove()));
    // This value goes in as a finished fill amount, without the milestone arithmetic of
    // UpdateStackCountUI.
    CommandCountdown->SetFillAmount(Input->GetCommandSkillUIValue());
}

// Called only while the match is playing, so the countdown stands still otherwise. Moving on to
// Given stops the timer from hiding the tooltip again when the player later holds the gauge.
void CInputController::UpdateTooltip(float seconds) {
    if (mHint != Hint::Showing) return;
    mToolTipTimer.Update(seconds);
    if (!mToolTipTimer.IsDone()) return;
    mHint = Hint::Given;
    mTooltip.Hide();
}

bool CInputController::AcceptsClick(const PointerEvent* eventData) const {
    // The pressed object is checked here because PlaySkillUltimate reads its name.
    return CMatchManager::IsPlaying() && mIsEnableControl && eventData && eventData->pressed;
}

void CInputController::PlaySkillUltimate(const PointerEvent* eventData) {
    if (!AcceptsClick(eventData)) return;
    // Turns the name into a hero's place: "SkillV2_2" is found at index 1, the second hero. An
    // unknown name gives the end of the list, and a place beyond the heroes is dropped too.
    const auto button = std::ranges::find(SkillButtons, eventData->pressed->Name());
    const auto place = static_cast<size_t>(button - SkillButtons.begin());
    if (button == SkillButtons.end() || place >= ListHeroOwner().size()) return;
    const CCharacter& hero = *ListHeroOwner()[place];
    // A dead or stunned hero ignores the click without a sound; the refusals further down do play
    // one.
    if (hero.IsDead() || hero.IsStun()) return;
    // A lesson waits for it, whatever the hero was doing when the fight stopped.
    const bool isAskedFor = IsTutorialCastSkill() && IsTutorialCastSkillCorrect(hero.UDID());
    // The lesson lifts the checks of state, silence, sleep and skill lock, but not the need for
    // full fury.
    if (!(isAskedFor || IsFreeToCast(hero)) || !hero.IsFuryFull()) return PlayAnswer(false);
    // A hero who already has a skill type set drops the click silently, so that no second cast is
    // queued on top.
    if (hero.GetSkillType() != VORN::ESkillSlotType::None) return;

    if (hero.GetSkillSlot(VORN::UltimateSlot)) {
        PlayAnswer(true);
        AddPlaySkillCommand(hero, VORN::UltimateSlot);
    } else if (CMatchManager::IsMPClient()) {
        // Only the server knows its skills.
        AddPlaySkillCommand(hero.UDID(), VORN::ESkillSlotType::None);
    }
}

void CInputController::PlaySkillCombination(const PointerEvent* eventData) {
    if (!AcceptsClick(eventData) || !mCharacterAlpha || !mCharacterBeta) return;
    const auto isHeld = [](const CCharacter& hero) { return hero.IsStun() || hero.IsLockActiveSkill(); };
    // One held hero is enough to refuse, since the combination needs both.
    if (isHeld(*mCharacterAlpha) || isHeld(*mCharacterBeta)) return PlayAnswer(false);
    PlayAnswer(true);
    // The trigger goes to the whole list, not just to the pair, and no command is queued for it.
    for (CCharacter* hero : ListHeroOwner()) hero->OnPressCombinationTrigger(IsTutorialCombination);
    // The cut scene hides the gauge, so its explanation goes too.
    if (!CGameUtility::isUpdateActionPhase) mTooltip.Hide();
}
