/*
 * Ties a note to the press and release of a button, and keeps a long hold from counting as a tap.
 */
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

std::function<void()> UnlessHeld(engine::Button& button, std::function<void()> tapped) {
    // Shared, because the two handlers and the returned function all outlive this call.
    const auto isHeld = std::make_shared<bool>(false);
    // Each press starts afresh, so a hold cancels only the tap that ends it.
    button.onPress.Add(&button, [isHeld](const engine::PointerEvent*) { *isHeld = false; });
    button.onHold.Set(&button, [isHeld](const engine::PointerEvent*) { *isHeld = true; });
    return [isHeld, tapped = std::move(tapped)] {
        if (!*isHeld) tapped();
    };
}
