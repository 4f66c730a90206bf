#pragma once

namespace engine {
class SceneObject;
}

// From now on the note is shown only while the button on that object is held down.
void ShowWhileHeld(engine::SceneObject* button, engine::SceneObject* note);
