#pragma once

#include <string_view>

namespace engine {
class SceneObject;
}

// The child that is named as a template of "Prefabs/Ux/". When there is none, one from the pool becomes the
// first child. None without a holder.
engine::SceneObject* FindOrTakePart(engine::SceneObject* holder, std::string_view name);
