#pragma once

#include <functional>

namespace engine {
class Button;
class SceneObject;
}  // namespace engine

// From now on the note is shown only while the button on that object is held down.
void ShowWhileHeld(engine::SceneObject* button, engine::SceneObject* note);

// For a button that shows a note, too, while it is held: whoever holds it to read does not tap it. The note's
// own handlers are set first.
std::function<void()> UnlessHeld(engine::Button& button, std::function<void()> tapped);
