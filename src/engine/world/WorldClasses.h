#pragma once

namespace engine {

// Makes the components and assets of the 3D world and of sound known by their names.
void RegisterWorldClasses();

}  // namespace engine
