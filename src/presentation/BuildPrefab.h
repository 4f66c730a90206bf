#pragma once

#include <string_view>

namespace engine {
class SceneObject;
}

// A new object from the template at that path; none, and a line in the log, when there is no such template.
engine::SceneObject* BuildPrefab(std::string_view path, engine::SceneObject* parent = nullptr);
// The same for a template of a folder ("Prefabs/Tutorials/"), under the template's own name.
engine::SceneObject* BuildNamedPrefab(std::string_view folder, std::string_view name,
                                      engine::SceneObject* parent);
