#pragma once

namespace engine {

// Makes the components of the 3D world and of sound known by their names, and sounds, materials and fonts by
// their files.
void RegisterWorldClasses();

}  // namespace engine
