/*
 * The parts of the game's button that need the full engine types: its default sound, its usable
 * state and its picture.
 */
#include "ui/framework/buttons/CUxButton.h"

#include "engine/scene/ComponentClass.h"
#include "engine/widgets/Image.h"
#include "ui/framework/buttons/ButtonParts.h"

void CUxButton::Created() { Owner()->GetOrAdd<CUxButtonSound>(); }

void CUxButton::SetUsable(bool usable) {
    // Taps and look are separate switches, so both are set here to keep them in step.
    SetInteractable(usable);
    SetGray(!usable);
}

void CUxButton::SetActive(bool active) { Owner()->SetActive(active); }

void CUxButton::SetImage(engine::Sprite* picture) {
    if (auto* image = Owner()->Get<engine::Image>()) image->SetSprite(picture);
}

void CUxButtonBasic::Describe(engine::ClassTable<CUxButtonBasic>& table) {
    table.Field("DisableState", &CUxButtonBasic::DisableState).Include<engine::Button>();
}
