/*
 * Fills one row with a hero's picture, element, quality, grade, level and stars, and shows the
 * state in which a screen offers it. Each Refresh draws the hero first and then sets the state to
 * Enable, so a screen that wants another state must set it afterwards. Taps reach OnClick once
 * AddListener was called.
 */
#include "ui/framework/cells/CCharacterSmall.h"

#include "battle/entities/character/CCharacterData.h"
#include "engine/drawing/Material.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/HeroMarks.h"

using engine::Image;
using engine::May;
using engine::Need;

CCharacterSmall::CCharacterSmall(engine::SceneObject* root, std::shared_ptr<ZCharacter> hero)
    : m_goCharacter(root), m_btnCharacter(Need<CUxButton>(root, "")) {
    Refresh(std::move(hero));
}

void CCharacterSmall::Refresh(std::shared_ptr<ZCharacter> hero) {
    m_pCharacter = std::move(hero);
    Refresh();
}

void CCharacterSmall::Refresh() {
    // Without its root there is nothing to draw on.
    if (!m_goCharacter) return;
    if (m_pCharacter) ShowHero();
    SetState(EButtonState::Enable);
}

// Needs a hero: Refresh checks for one before it calls this.
void CCharacterSmall::ShowHero() {
    const ZCharacter& hero = *m_pCharacter;
    const auto info = hero.Info();
    const CCharacterData* definition = hero.LevelData();
    // Without info the sprite is set to null, so that the picture of the hero before does not
    // stay.
    Need<Image>(Root(), "Avatar")->SetSprite(info ? info->Avatar() : nullptr);
    Need<Image>(Root(), "Element/Image")
        ->SetSprite(definition ? CUxAssetManager::LoadAvatarElement(definition->GetElemental()) : nullptr);
    Need<Image>(Root(), "UnitQuality")->SetSprite(HeroMarks::QualityFrame(hero.Quality()));
    // Grade 3 reads "+3", and grade 0 reads "+0".
    Need<engine::Label>(Root(), "Grade/Value")->SetText("+" + engine::ToText(hero.Grade()));
    Need<engine::Label>(Root(), "Level/Value")->SetText(engine::ToText(hero.Level()));
    HeroMarks::ShowStars(Need(Root(), "Stars/Grid"), hero.Star());
}

void CCharacterSmall::SetState(EButtonState state) {
    using enum EButtonState;
    // Ticked and SelectAndTick still take taps, so a ticked row can be tapped again.
    m_btnCharacter->SetEnable(state != Disable && state != Selected);
    May<Image>(Root(), "Avatar")->material = CUxAssetManager::GrayIf(state == Disable);
    May(Root(), "SignSelected").Show(state == Selected || state == SelectAndTick);
    // SelectAndTick passes both tests and shows both signs.
    May(Root(), "SignTicked").Show(state == Ticked || state == SelectAndTick);
}

void CCharacterSmall::SetSelected(bool isSelected) {
    m_isSelected = isSelected;
    // SetState shows and hides this same sign, so the later of the two calls decides what is seen.
    May(Root(), "SignSelected").Show(isSelected);
}

void CCharacterSmall::AddListener() {
    m_btnCharacter->onClick.Set(this, [this](const engine::PointerEvent*) { OnClick(*this); });
}

void CCharacterSmall::RemoveListener() { m_btnCharacter->onClick.Clear(); }
