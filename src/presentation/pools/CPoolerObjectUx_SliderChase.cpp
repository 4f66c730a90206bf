/*
 * Shows a character's health as two sliders: one jumps to the current share at each change of
 * health, the other trails behind it through HealthBar::Chase. Init binds the widgets, then runs
 * one health change and one step by hand, so that the bar is filled and placed without waiting for
 * an event.
 */
#include "presentation/pools/CPoolerObjectUx_SliderChase.h"

#include "battle/entities/character/CCharacter.h"
#include "engine/Frame.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/world/Camera.h"

namespace {

constexpr engine::Color OwnColor = engine::Color::Hex(0x93CC2F);
constexpr engine::Color EnemyColor = engine::Color::Hex(0xF64F3F);

}  // namespace

void CPoolerObjectUx_SliderChase::Init() {
    HealthBar::Init();
    Slider = engine::Need<engine::Slider>(Owner(), "");
    SliderPre = engine::Need<engine::Slider>(Owner(), "//SliderChasePre");
    Background = engine::Need(Owner(), "//Background");
    if (!Character || !Slider || !SliderPre) return ReturnToPool();

    SetTeam(Character->GetTeam());
    // From 0 the delayed fill lies at or below the current one, so Chase lets it jump there at
    // once instead of draining from the value of an earlier use.
    SliderPre->SetValue(0);
    OnCharacterHPChange();
    UpdatePoolerObject();
}

void CPoolerObjectUx_SliderChase::UpdatePoolerObject() {
    if (!HasTarget()) return SetVisible(false);
    const engine::Camera* eye = SceneCamera();
    if (!eye) return;
    SetPosition2D(Target->Position());
    const bool isInView = IsInView(eye->ToViewport(Target->Position()));
    SetVisible(isInView);
    // Out of view the delayed fill stands still, so a loss suffered there is played when the
    // character comes back.
    if (isInView) AnimSliderChase();
}

void CPoolerObjectUx_SliderChase::OnCharacterHPChange() {
    if (Character) Slider->SetValue(Character->GetHealthPercentage());
}

void CPoolerObjectUx_SliderChase::AnimSliderChase() {
    SliderPre->SetValue(Chase(SliderPre->Value(), Slider->Value(), engine::Frame::Seconds()));
}

void CPoolerObjectUx_SliderChase::SetTeam(VORN::ETeam team) {
    if (const auto fill = engine::Need<engine::Image>(Owner(), "//Background/Fill")) {
        fill->color = team == TeamOfOwnHeroes() ? OwnColor : EnemyColor;
    }
}

void CPoolerObjectUx_SliderChase::SetVisible(bool active) {
    if (Background) Background->SetActive(active);
}
