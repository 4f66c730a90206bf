#pragma once

#include <memory>
#include <span>

namespace engine {
class SceneObject;
}
class ZCharacter;

// Shows a team in the portraits that a template has in this object, one a place; they take no taps. Who is
// none leaves his place empty, and so does whoever the object has no portrait for. Of a team that is not
// visible only the number shows.
void ShowTeam(engine::SceneObject* row, std::span<const std::shared_ptr<ZCharacter>> team,
              bool isVisible = true);
