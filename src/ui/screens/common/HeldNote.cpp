#include "ui/screens/common/HeldNote.h"

#include "engine/templates/Template.h"
#include "engine/widgets/Button.h"

void ShowWhileHeld(engine::SceneObject* button, engine::SceneObject* note) {
    if (!note) return;
    note->SetActive(false);
    const auto held = engine::Need<engine::Button>(button, "");
    held->onPress.Set(note, [note](const engine::PointerEvent*) { note->SetActive(true); });
    held->onRelease.Set(note, [note](const engine::PointerEvent*) { note->SetActive(false); });
}
